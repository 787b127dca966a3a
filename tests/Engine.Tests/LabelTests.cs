/*
 * Measures labels without drawing them. Make builds a label of a given size in the test's world,
 * and the tests compare SizeFor, PreferredSize and WidthOf for different texts, marks and styles.
 */
namespace FernWick.Engine.Tests;

/// <summary>How texts are laid out.</summary>
public sealed class LabelTests
{
    readonly World _world = Worlds.WithContent();

    [Theory]
    [InlineData("one two three four five six", 200, 2)]
    [InlineData("one\ntwo", 0, 2)]
    [InlineData("Donaudampfschifffahrtsgesellschaft", 150, 3)]     // longer than a line: broken anyway
    [InlineData("加金币屏蔽引导剧情设置当前等级", 200, 3, "NotoSansSC_500Medium_Tools")] // seven to a line, without blanks
    [InlineData("", 200, 1)]
    public void Breaks_lines(string text, float width, int lines, string? face = null)
    {
        Label label = Make(text, width, 100);
        label.Face = face;
        // A line is 36 high in the default style, so two lines give 72, and an empty text still
        // has the height of one.
        Assert.Equal(lines * 36, label.SizeFor(width).Y);
        // A width of 0 sets no limit; only the line breaks in the text count then.
        Assert.True(width == 0 || label.SizeFor(width).X <= width + 0.1f);
    }

    [Fact]
    public void Marks_take_no_room_and_are_shown_when_they_are_not_read()
    {
        float plain = Make("Win 5 coins", 400, 40).PreferredSize.X;
        Label marked = Make("Win <color=#FF0000>5</color> coins", 400, 40);
        Assert.Equal(plain, marked.PreferredSize.X, 0.5f);
        marked.Tags = false;
        Assert.True(marked.PreferredSize.X > plain * 2);
        // A lone < opens no mark, so it is shown and takes room.
        Assert.True(Make("a < b", 400, 40).PreferredSize.X > Make("a b", 400, 40).PreferredSize.X);
    }

    [Fact]
    public void Larger_letters_take_more_room()
    {
        Assert.Equal(2, Make("<size=52>Hello</size>", 400, 40).PreferredSize.X / Make("Hello", 400, 40).PreferredSize.X, 0.01f);
    }

    [Theory]
    [InlineData("display.caption")]
    [InlineData("button.main")]
    [InlineData("heading")]
    public void Words_stay_apart_between_their_outlines(string style)
    {
        Label label = Make("", 400, 40);
        label.Style = style;
        TextStyle look = _world.Get<Theme>().FindStyle(style)!;
        float blank = label.WidthOf("Log in") - label.WidthOf("Log") - label.WidthOf("in");
        // The outlines of both neighbours grow into the blank, so twice the edge is taken off.
        // More than a tenth of the letter size must be left.
        Assert.True(blank - 2 * look.EdgeWidth > look.Size * 0.1f, $"{blank} of {look.Size}");
    }

    static Label Make(string text, float width, float height)
    {
        var label = new Node("label") { Size = new(width, height) }.Add<Label>();
        label.Text = text;
        return label;
    }
}

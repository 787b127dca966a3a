/*
 * Looks pictures up by path and checks which rectangles an Image hands to the draw list. Make puts
 * an image with a picture on a node, and Recorder stands in for the real list and keeps source and
 * target of what is drawn. Targets count from the node's middle, with y upwards.
 */
namespace FernWick.Engine.Tests;

/// <summary>Pictures by the paths that the game uses, and how images lay them out.</summary>
public sealed class PictureTests
{
    readonly World _world = Worlds.WithContent();
    readonly Recorder _drawn = new();

    Pictures Pictures => _world.Get<Pictures>();

    [Theory]
    [InlineData("UI/button_main", "UI/button_main")]
    [InlineData("Icon/coin", "Icons/coin")]                                             // as tables call it
    [InlineData("Icon/common/pic_weekly_3", "Icons/menu_challenge")]                          // the first line that fits
    [InlineData("Match3/Texture/elements/NORMAL_A", "Board/NORMAL_A")]
    [InlineData("Bundle/Rooms/room_kitchen/rug/modern_icon", "Rooms/room_kitchen/rug/modern_icon")]
    [InlineData("Rooms/room_kitchen/after", "Pictures/rooms/kitchen")]                  // the card, not the room
    [InlineData("Rooms/room_kitchen/before", "Pictures/rooms/kitchen_locked")]
    [InlineData("Story/house1/story_bg_1", "Pictures/story/story_bg_1")]
    public void Finds_a_picture_by_each_of_its_paths(string path, string name)
    {
        // The prefix may be there or not: the paths without it must be found as well.
        Pictures.OptionalPrefix = "Bundle/";
        Assert.Equal(name, Pictures.Get(path).Path);
    }

    [Fact]
    public void An_unknown_picture_shows_a_placeholder()
    {
        Assert.Null(Pictures.Find("UI/nothing"));
        // Find answers null where Get gives a placeholder that has a width, so a caller of Get can
        // lay it out like any other picture.
        Assert.True(Pictures.Get("UI/nothing") is { IsMissing: true, Width: > 0 });
        Assert.False(Pictures.Exists("UI/nothing"));
    }

    [Fact]
    public void Body_of_a_piece_covers_the_node_and_its_shadow_hangs_out()
    {
        Image image = Make("UI/button_main", 300, 88); // 200 x 88, bleed 16 10 16 24, slice 45 on both sides
        image.Draw(_drawn);
        // The node spans 150 and 44 to each side of its middle. The bleed adds 16 left and right,
        // 10 above and 24 below.
        Assert.Equal(Rect.Between(new(-166, -68), new(166, 54)), _drawn.Bounds);
        // The slice of 45 and the bleed of 16 make 61. Two such rims leave 332 - 122 = 210 for the
        // middle.
        Assert.Contains(_drawn.Targets, t => t.X == -166 && t.Width == 61);   // the left rim keeps its width
        Assert.Contains(_drawn.Targets, t => t.X == -105 && t.Width == 210);  // the middle takes the rest
    }

    [Theory]
    [InlineData(FillKind.LeftToRight, -50, -10)]
    [InlineData(FillKind.RightToLeft, 10, 50)]
    public void Shows_the_filled_part(FillKind kind, float left, float right)
    {
        Image image = Make("Particles/dot", 100, 100);
        (image.Fill, image.FillKind) = (0.4f, kind);
        image.Draw(_drawn);
        Assert.Equal((left, right), (_drawn.Bounds.X, _drawn.Bounds.Max.X));
        // The source is cut to the same 0.4 as the target, so the picture is cropped and not
        // squeezed.
        Assert.Equal(0.4f * image.Picture!.Width, _drawn.Sources[0].Width, 3);
    }

    [Fact]
    public void Can_be_hit_only_where_it_is_solid()
    {
        Image image = Make("Icons/coin", 128, 128);
        image.HitsShape = true;
        Assert.True(image.Hits(Vector2.Zero));
        // This point lies inside the node, which reaches 64 from its middle, but on the empty
        // corner of the picture.
        Assert.False(image.Hits(new(-63, 63)));
    }

    Image Make(string path, float width, float height) => new Node("image") { Size = new(width, height) }.Add<Image>().SetPicture(path);

    sealed class Recorder : IDrawList
    {
        public List<Rect> Sources { get; } = [];
        public List<Rect> Targets { get; } = [];
        public bool Additive { get; set; }
        /// <summary>
        /// Aggregate without a start value throws on an empty list, so a test has to draw something
        /// first.
        /// </summary>
        public Rect Bounds => Targets.Aggregate((a, b) => Rect.Between(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max)));

        public void Picture(Picture picture, Rect source, Rect target, Color color)
        {
            Sources.Add(source);
            Targets.Add(target);
        }

        /// <summary>
        /// Leaves no source, so the two lists match by index only as long as nothing plain is
        /// drawn.
        /// </summary>
        public void Plain(Rect target, Color color) => Targets.Add(target);
        public void Quad(Picture? picture, in DrawPoint a, in DrawPoint b, in DrawPoint c, in DrawPoint d) { }
        public void Text(TextBlock text, Vector2 upperLeft, Color color) { }
    }
}

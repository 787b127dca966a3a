/*
 * Builds single controls by hand or from a template, attaches a helper, and moves time or input
 * forward to see what it does. The tests share no game: the runner makes a new instance of the
 * class for each test, so each gets a bare world of its own. Input and timed effects take hold
 * only when that world is stepped, through Wait or Step.
 */
namespace FernWick.Game.Tests;

/// <summary>The small helpers that templates put on their controls.</summary>
public sealed class WidgetTests
{
    readonly World _world = GameContent.CreateBareWorld();

    /// <summary>
    /// The condition is never true, so the world runs for the whole time in steps of 0.02 seconds.
    /// </summary>
    void Wait(double seconds) => _world.StepUntil(() => false, seconds, 0.02);

    /// <summary>
    /// At 8 a second, 0.4 seconds give 3.2 and so 3 letters, and 0.7 seconds give 5.6, enough for
    /// all 5. In the last row 0.6 seconds give 4.8: the four are H, i, the space and the picture,
    /// while tags count for nothing.
    /// </summary>
    [Theory]
    [InlineData("Hello", 8, 0.4, "Hel")]
    [InlineData("Hello", 8, 0.7, "Hello")]
    [InlineData("Hello", 0, 2.5, "He")]             // one a second at least
    [InlineData("<b>Hi</b> 🦔!", 8, 0.6, "<b>Hi</b> 🦔")] // neither tags nor pictures are cut in two
    public void A_text_is_written_letter_by_letter(string text, int speed, double seconds, string shown)
    {
        Label label = new Node("text").Add<Label>();
        label.Text = text;
        label.Node.Add(new WriteTextEffect { charsPerSecond = speed });
        Wait(seconds);
        Assert.Equal(shown, label.Text);
    }

    /// <summary>
    /// Switching the node off and on during a rest must enable the button at once. The second click
    /// then shows that an undisturbed rest ends within 1.1 seconds.
    /// </summary>
    [Fact]
    public void A_button_rests_after_a_click_but_not_for_ever()
    {
        Button button = new Node("button").Add<Button>();
        button.Node.Add<QButtonCoolDown>();
        Wait(0.1);
        button.Click();
        Assert.False(button.Enabled);
        button.Node.SetActive(false);       // a rest cut short
        button.Node.SetActive(true);
        Assert.True(button.Enabled);
        button.Click();
        Wait(1.1);
        Assert.True(button.Enabled);
    }

    [Fact]
    public void The_menu_is_marked_for_new_mail_but_not_again_for_the_same()
    {
        QMenuButtonManager menu = QMenuButtonManager.Instance;
        // The values are what each round expects: the same calls mark the menu in the first and,
        // after it was cleared, no longer in the second.
        foreach (bool isMarked in (bool[])[true, false])
        {
            menu.SetNotify(QMenuButtonManager.MenuButtonId.MAIL, true);
            menu.SetNewFeature(QMenuButtonManager.MenuButtonId.MAIL, true);
            Assert.Equal((isMarked, isMarked), (menu.menuNotify, menu.menuNewFeature));
            menu.ClearMenuState();
        }
    }

    [Fact]
    public void Dots_follow_the_pages()
    {
        var row = new Node("dots");
        QPageIndicator dots = row.Add(new QPageIndicator { _icon = Templates.Make("Kit/Mark", row).Get<Image>()! });
        // Going from 5 to 3 and back to 5 tests both hiding dots and showing them again.
        foreach (int count in (int[])[5, 3, 5])
        {
            dots.count = count;
            Assert.Equal(count, row.Children.Count(dot => dot.ActiveSelf));
        }
        dots.index = 4;
        dots.index = 1;
        // This reads the children whether active or not, so five digits also prove that no surplus
        // dots were made on the way. The index went from 4 to 1, so the last 0 shows that the
        // former dot was reset.
        Assert.Equal("01000", string.Concat(row.Children.Select(dot => dot.Get<Image>()!.Picture!.Path == dots._enableSprite ? 1 : 0)));
    }

    [Fact]
    public void A_list_opens_at_its_end_also_when_it_still_grows()
    {
        var window = new Node("window") { Size = new(100, 100) };
        var content = new Node("content", window) { Size = new(100, 300) };
        ScrollView view = window.Add<ScrollView>();
        window.Add(new QScrollViewDefault { defaultPos = QScrollViewDefault.Pos.BOTTOM });
        _world.Step(0.02);
        content.Size = new(100, 500);
        _world.Step(0.02);
        // The end is the content's height less the window's: 500 - 100 = 400. Staying at the end
        // of the first layout would give 200.
        Assert.Equal(400, view.Offset.Y);
    }

    [Fact]
    public void A_press_is_told_before_the_click_and_an_onlooker_hears_last()
    {
        var heard = new List<string>();
        var node = new Node("both") { Size = new(100, 100), Position = new(500, 500) };
        node.Add<TouchArea>();
        node.Add(new QNonDrawingPressedButton { pressedCallback = () => heard.Add("press") }).Clicked += () => heard.Add("button");
        // The onlooker's callback is set before the unit's, yet must be heard after it, so the
        // order doesn't come from the order of assignment.
        node.Add(new QSelectableUnit { clickCallback = () => heard.Add("onlooker"), onClick = () => heard.Add("unit") });
        var input = _world.Get<InputState>();
        _world.Step(0.02);
        input.Move(node.WorldRect.Center);
        input.Press();
        _world.Step(0.02);
        Assert.Equal(["press"], heard);
        input.Release();
        _world.Step(0.02);
        Assert.Equal(["press", "button", "unit", "onlooker"], heard);
    }

    /// <summary>
    /// The listener sets the text from within the change event. After "Mo", the "!!!" is taken out
    /// again, and "ss" must then land at the end of the shortened text to give "Moss".
    /// </summary>
    [Fact]
    public void A_listener_may_shorten_the_text_that_is_being_typed()
    {
        QInputField field = Templates.Make<QInputField>("Kit/Input")!;
        field.Changed += text => field.Text = text.Replace("!", "");
        _world.Get<Focus>().Give(field);
        foreach (string typed in (string[])["Mo", "!!!", "ss"]) ((IKeyTarget)field).OnText(typed);
        Assert.Equal("Moss", field.Label!.Text);
    }
}

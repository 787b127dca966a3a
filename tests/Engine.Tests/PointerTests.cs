/*
 * Sends moves, presses and keys into InputState and checks what the controls under the pointer do
 * with them. Area makes a bare rectangle to touch, MakeView a scrolling one and MakeInput a text
 * field; other controls come from templates. Press steps a frame before it presses, because a new
 * node has to be seen before it can be pressed. Tests that call the input directly leave this
 * frame out, to continue a gesture or to put two clicks into one frame.
 */
namespace FernWick.Engine.Tests;

/// <summary>What the pointer reaches, and what the controls under it make of it.</summary>
public sealed class PointerTests
{
    /// <summary>
    /// Takes part in presses, clicks and drags at once, so one list shows which of them a gesture
    /// turns into.
    /// </summary>
    sealed class Listener : Component, IPressTarget, IClickTarget, IDragTarget
    {
        public readonly List<string> Heard = [];
        public void OnPressed(Pointer pointer) => Heard.Add("down");
        public void OnReleased(Pointer pointer) => Heard.Add("up");
        public void OnClicked(Pointer pointer) => Heard.Add("click");
        public void OnDragBegan(Pointer pointer) => Heard.Add("begin");
        public void OnDragged(Pointer pointer) => Heard.Add("drag");
        public void OnDragEnded(Pointer pointer) => Heard.Add("end");
    }

    readonly World _world = Worlds.WithContent();
    readonly InputState _input;

    public PointerTests()
    {
        _input = _world.Get<InputState>();
        // The result is dropped: the call is made for its effect, before any input is sent.
        _world.Get<Pointer>();
    }

    /// <summary>A rectangle that can be touched, 100 wide and high; x and y are its middle in the world.</summary>
    Node Area(string name, float x, float y, Node? parent = null)
    {
        var node = new Node(name, parent) { SizeDelta = new(100) };
        // Set after the parent is known, so x and y hold in the world wherever the parent stands.
        node.WorldPosition = new(x, y);
        node.Add<TouchArea>();
        return node;
    }

    [Fact]
    public void What_a_click_will_need_loads_while_the_pointer_comes()
    {
        List<Sheet> asked = [];
        _world.Get<Pictures>().Loading = (sheet, _) => asked.Add(sheet);
        Picture picture = _world.Get<Pictures>().Get("Cast/cat_smile");
        Area("play", 500, 500).Add<LoadsAhead>().Picture = picture;

        _input.Move(new(500, 300));
        // The area reaches from 450 to 550, so the first move misses it. The second one enters it,
        // and this alone, without a press, must ask for the sheet.
        Assert.Empty(asked);
        _input.Move(new(500, 500));
        Assert.Equal([picture.Sheet], asked);
    }

    void Click(float x, float y)
    {
        Press(x, y);
        _input.Release();
    }

    /// <summary>After a frame, for nothing takes a press before it has been seen.</summary>
    void Press(float x, float y)
    {
        // A frame without time: new nodes are taken in, and nothing moves on.
        _world.Step(0);
        _input.Move(new(x, y));
        _input.Press();
    }

    [Fact]
    public void The_second_half_of_a_double_click_does_not_reach_what_the_first_has_opened()
    {
        int opened = 0, pressed = 0;
        Area("open", 500, 500).Add<Button>().Clicked += () =>
        {
            opened++;
            Area("pay", 500, 500).Add<Button>().Clicked += () => pressed++;
        };
        Click(500, 500);
        // Click would step a frame first and so let the new button be seen. Here the press must
        // reach neither it nor the old one below it.
        _input.Press(); // a slow machine hands out both in one frame
        _input.Release();
        Assert.Equal((1, 0), (opened, pressed));
        Click(500, 500);
        Assert.Equal((1, 1), (opened, pressed));
    }

    [Fact]
    public void The_topmost_one_takes_it()
    {
        List<string> clicks = [];
        Node AddButton(Node node)
        {
            node.Add<Button>().Clicked += () => clicks.Add(node.Name);
            return node;
        }

        Node below = AddButton(Area("below", 500, 500)), above = AddButton(Area("above", 550, 500));
        // Has no button itself, so a click on it goes up to the one on its parent.
        Node onIt = Area("on it", 550, 500, above);
        // 540 lies on both buttons, which reach from 450 to 550 and from 500 to 600; 470 lies on
        // the first alone.
        Click(540, 500);
        Click(470, 500);
        below.SortingLayer = SortingLayer.UI;
        Click(540, 500);
        below.Touchable = false;
        Click(540, 500);
        Assert.Equal(["above", "below", "below", "above"], clicks);

        // A disabled button keeps the click from the one around it.
        AddButton(onIt).Get<Button>()!.Enabled = false;
        Click(540, 500);
        Assert.Equal(4, clicks.Count);
    }

    [Theory] // moved by, released elsewhere
    [InlineData(0, "down up click")]
    [InlineData(8, "down up click")]                    // a trembling hand
    [InlineData(30, "down begin drag up end")]
    public void A_drag_is_no_click(float way, string heard)
    {
        var listener = Area("a", 500, 500).Add(new Listener());
        Press(480, 500);
        _input.Move(new(480 + way, 500));
        _input.Release();
        // Both sides are sorted, so this checks which calls come and how often, not their order.
        Assert.Equal(heard.Split(' ').Order(), listener.Heard.Order());
    }

    [Fact]
    public void A_button_taken_away_while_it_is_held_comes_back_whole()
    {
        Button button = Templates.Make<Button>("Kit/Button")!;
        // A scale other than 1 shows that the button returns to its own size and not to a fixed
        // one.
        button.Node.Scale = new(2);
        Press(button.Node.WorldPosition.X, button.Node.WorldPosition.Y);
        _world.Step(0.1);
        Assert.True(button.Node.Scale.X < 2);
        button.Node.SetActive(false);
        // The button never hears the release, so being switched off has to undo the press.
        button.Node.SetActive(true);
        Assert.Equal((new Vector2(2), Vector2.Zero),
            (button.Node.Scale, button.Content!.Position - button.Node.Copy<Button>()!.Content!.Position));
        Assert.Equal("UI/button_main", button.Get<Image>()!.Picture!.Path);
    }

    [Fact]
    public void A_drag_over_a_button_scrolls_and_does_not_click()
    {
        int clicks = 0;
        ScrollView view = MakeView(400, 1000);
        Node button = Area("button", 500, 500, view.Content);
        button.Add<Button>().Clicked += () => clicks++;
        Press(500, 500);
        // The first 60 are spent on recognising the drag; the offset starts from this place, and
        // the next move gives 600 - 560 = 40.
        _input.Move(new(500, 560));
        _input.Move(new(500, 600));
        Assert.Equal(40, view.Offset.Y, 0.01f); // it counts from where the drag was recognised
        _input.Release();
        Assert.Equal(0, clicks);
    }

    ScrollView MakeView(float height, float content)
    {
        var node = new Node("view") { SizeDelta = new(300, height) };
        node.WorldPosition = new(500, 500);
        // Makes the ground between the rows touchable too, so a drag can begin there.
        node.Add<TouchArea>();
        node.Add<Clip>();
        var inner = new Node("content", node) { SizeDelta = new(300, content) };
        // The offset can run from 0 to content less height, 600 for 1000 in 400.
        return node.Add(new ScrollView { Content = inner });
    }

    [Fact]
    public void A_swing_runs_on_and_ends_at_the_edge()
    {
        ScrollView view = MakeView(400, 1000);
        Press(500, 400);
        // The frames between the moves give the pointer a speed. The drag is recognised at 420, so
        // the offset ends at 520 - 420 = 100.
        for (int y = 420; y <= 520; y += 20)
        {
            _input.Move(new(500, y));
            _world.Step(1 / 60.0);
        }
        _input.Release();
        Assert.Equal(100, view.Offset.Y, 0.01f);
        _world.Step(0.1);
        Assert.True(view.Offset.Y > 110);

        // Pressing again catches the list while it still runs.
        _input.Press();
        _input.Move(new(500, 540));
        _input.Move(new(500, 5000));
        // Without resistance the offset would follow the pointer for more than 4000. It must pass
        // the end at 600, though by less than that.
        Assert.InRange(view.Offset.Y, 610, 1000); // pulled beyond its end
        _input.Release();
        // Once let go, it springs back to the end of the content exactly.
        Assert.True(_world.StepUntil(() => !view.IsMoving && view.Offset.Y == 600, 3));
        Assert.Equal(0, view.NormalizedPosition.Y);
    }

    [Fact]
    public void Quick_notches_of_the_wheel_add_up()
    {
        ScrollView view = MakeView(400, 3000);
        _input.Move(new(500, 500));
        for (int i = 0; i < 4; i++)
        {
            _input.Scroll(-1);
            _world.Step(0.03); // the list still glides from the last one
        }
        _world.StepUntil(() => !view.IsMoving);
        // Each notch adds to where the list is heading and not to where it is, or the sum would
        // fall short. With 3000 in 400 there is plenty of room before the end.
        Assert.Equal(4 * view.WheelStep, view.Offset.Y, 0.01f);
    }

    [Fact]
    public void The_mouse_is_shown_what_can_be_pressed()
    {
        Button button = Area("button", 200, 540).Add<Button>(), dead = Area("dead", 400, 540).Add<Button>();
        // Somebody has to listen, even if nothing is done: the other button, without a listener,
        // gets the plain arrow.
        button.Clicked += () => { };
        Image face = new Node("face", button.Node).Add<Image>();
        MakeInput();
        var look = new PointerLook(_world);
        (PointerShape, bool) At(float x, bool isInside = true)
        {
            _input.Move(new(x, 540));
            look.Update(isInside);
            return (look.Shape, face.Light > 0);
        }

        Assert.Equal((PointerShape.Hand, true), At(200));
        Assert.Equal((PointerShape.Arrow, false), At(dead.Node.WorldPosition.X));
        Assert.Equal((PointerShape.Text, false), At(960));
        Assert.Equal((PointerShape.Hand, true), At(210));
        // The pointer's last place is still over the button, but outside the window neither hand
        // nor light may stay.
        Assert.Equal((PointerShape.Arrow, false), At(210, isInside: false));
    }

    /// <summary>
    /// The world is 1080 high, so the first content fits and the second needs the bar, which pushes
    /// the middle 17 to the left.
    /// </summary>
    [Theory] // the content's height, and how far from the middle it stands
    [InlineData(400, 0)]
    [InlineData(2000, -17)] // beside the scroll bar
    public void A_list_stands_in_the_middle_unless_it_has_a_bar(float height, float aside)
    {
        Node view = Templates.Make("Kit/Scroll").Stretch(), content = view.Find("content")!;
        new Node("row", content) { SizeDelta = new(100, height) };
        _world.Step(0.01);
        _world.Step(0.01);
        Assert.Equal(aside, content.WorldRect.Center.X - view.WorldRect.Center.X, 0.1f);
    }

    [Fact]
    public void A_list_makes_only_the_rows_that_are_seen()
    {
        Node node = Templates.Make("Kit/Scroll");
        node.Stretch();
        Node content = node.Find("content")!;
        Node template = Templates.Make("Kit/Plus", content);
        template.Size = new(100, 100);
        // The list places its rows itself, so the column must not arrange them too. Its
        // destruction takes effect in the step that follows.
        content.Get<Column>()!.Destroy();
        _world.Step(0.01);

        var list = node.Add(new RecyclingList { Gap = 20 });
        list.Init(1000, (row, index) => row.Name = $"row {index}");
        // A row takes 100 + 20 = 120, so about nine fill the height of 1080; of the 1000 rows just
        // ten are made.
        Assert.Equal(10, list.Rows.Count());
        Assert.Equal("row 3", list.RowAt(3)!.Name);

        list.ScrollTo(500);
        Assert.Equal(540, list.RowAt(500)!.WorldRect.Center.Y, 0.1f);
        Assert.Null(list.RowAt(3));
        // After the jump the nodes are used again for other rows, so their number stays near that
        // of the visible ones.
        Assert.True(content.Children.Count <= 12, $"{content.Children.Count} rows for {list.Rows.Count()} that are seen");

        int snapped = -1;
        list.Snapped += index => snapped = index;
        list.SnapTo(503);
        Assert.True(_world.StepUntil(() => snapped == 503, 1));
        Assert.Equal(503, list.Middle);
        // A smaller count drops the rows beyond it, though the list stood at 503.
        list.Refresh(2);
        Assert.Equal([0, 1], list.Rows.Select(r => r.Key));
    }

    [Fact]
    public void Of_a_group_of_toggles_one_is_on()
    {
        var row = new Node("row") { SizeDelta = new(600, 76) };
        Node[] tabs = [.. Enumerable.Range(0, 3).Select(i => Templates.Make("Kit/Tab", row))];
        for (int i = 0; i < 3; i++) tabs[i].WorldPosition = new(300 + 300 * i, 500);
        List<string> heard = [];
        for (int i = 0; i < 3; i++)
        {
            // A copy for each round: the handlers would otherwise share i and report 3, its last
            // value.
            int number = i;
            tabs[i].Get<Toggle>()!.Changed += isOn => heard.Add($"{number} {isOn}");
        }
        Click(300, 500);
        Click(600, 500);
        Click(600, 500);
        // The old tab goes off before the new one comes on, and a click on the tab that is on
        // changes nothing.
        Assert.Equal(["0 True", "0 False", "1 True"], heard);
        _world.Step(0.5);
        _world.Step(0.5);
        Assert.Equal([false, true, false], tabs.Select(t => t.Find("open")!.IsActive));
        Assert.Equal([true, false, true], tabs.Select(t => t.Find("closed")!.IsActive));
    }

    [Theory] // the slider lies from 745 to 975
    [InlineData(860, 0, 0.5f)]
    [InlineData(100, 0, 0)]
    [InlineData(5000, 0, 1)]
    [InlineData(900, 0.25f, 0.75f)]
    public void A_slider_follows_the_pointer(float x, float step, float value)
    {
        var slider = Templates.Make<Slider>("Kit/Slider")!;
        slider.Node.WorldPosition = new(860, 500);
        slider.Step = step;
        // Lies outside the range from 0 to 1, so a slider that never reports fails the test.
        float heard = -1;
        slider.Changed += v => heard = v;
        Press(800, 500);
        _input.Move(new(820, 500));
        _input.Move(new(x, 500));
        _input.Release();
        // The place along the 230 units gives the value, held between 0 and 1. 900 gives 155 / 230
        // = 0.67, and the step of 0.25 rounds it to 0.75.
        Assert.Equal(value, slider.Value, 0.01f);
        Assert.Equal(slider.Value, heard);
    }

    TextInput MakeInput()
    {
        Node field = Area("field", 960, 540);
        TextInput input = field.Add<TextInput>();
        input.Label = new Node("text", field).Add<Label>();
        return input;
    }

    [Theory]
    [InlineData("🦊")]
    [InlineData("e\u0301")] // with an accent of its own
    public void Typing_keeps_to_the_limit_and_whole_letters(string letter)
    {
        TextInput input = MakeInput();
        input.Limit = 5;
        string ended = "";
        input.Ended += text => ended = text;
        Click(960, 540);
        Assert.True(input.HasFocus);
        // Either letter takes two chars and counts as one. The line break is dropped, and with A,
        // b, the letter, c and d the limit of 5 is reached, so e is lost.
        _input.Type($"Ab\n{letter}cde");
        Assert.Equal($"Ab{letter}cd", input.Text);
        _input.KeyDown(Key.Left);
        _input.KeyDown(Key.Left);
        // The cursor stands before c, so this must remove the whole letter and not half of it.
        _input.KeyDown(Key.Back);
        Assert.Equal("Abcd", input.Text);
        _input.KeyDown(Key.LeftControl);
        _input.KeyDown(Key.A);
        _input.KeyDown(Key.X);
        _input.KeyDown(Key.V);
        // The second paste would give AbcdAbcd and is cut at five letters.
        _input.KeyDown(Key.V);
        Assert.Equal("AbcdA", input.Text);
        _input.KeyUp(Key.LeftControl);
        _input.KeyDown(Key.Back);
        _input.KeyDown(Key.LeftShift);
        _input.KeyDown(Key.Insert); // as some learned it before Control and V
        _input.KeyUp(Key.LeftShift);
        Assert.Equal("AbcdA", input.Text);
        // A click beside the field takes the focus away, which is when Ended reports the text.
        Click(10, 10);
        Assert.Equal("AbcdA", ended);
        Assert.False(input.HasFocus);
    }

    [Fact]
    public void A_press_elsewhere_keeps_what_the_input_method_composes()
    {
        TextInput input = MakeInput();
        bool types = false;
        // A place is told while a field wants text and null once it doesn't, so types follows the
        // focus.
        _input.TypesAt = place => types = place is not null;
        Click(960, 540);
        _input.Type("小");
        _input.Compose("明");
        _input.KeyDown(Key.Back); // is the input method's
        Assert.True(types);
        // 明 is still being composed here; losing the focus must put it into the text and not
        // discard it.
        Click(10, 10);
        Assert.Equal("小明", input.Text);
        Assert.False(types);
    }

    [Fact]
    public void Escape_goes_back_unless_somebody_types()
    {
        int back = 0;
        _world.Get<Focus>().Back += () => back++;
        _input.KeyDown(Key.Escape);
        MakeInput();
        Click(960, 540);
        // This one just leaves the field and so is not counted; the next one goes back again.
        _input.KeyDown(Key.Escape);
        Assert.Equal(1, back);
        _input.KeyDown(Key.Escape);
        Assert.Equal(2, back);
    }
}

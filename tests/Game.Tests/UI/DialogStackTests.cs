namespace FernWick.Game.Tests;

/// <summary>Writes down what the stack tells it.</summary>
public sealed class StackDialog : QGameDialogBase
{
    public static readonly AsyncLocal<List<string>> Calls = new();

    void Note(string what) => Calls.Value!.Add($"{dialogName}.{what}");

    public override void OnLoseTop() => Note("lose");
    public override void OnBecomeTop() => Note("top");
    public override void OnBackKey() => Note("back");
    public override void OnAppearFinished() => Note("appeared");
    public override void OnDisappearFinished() => Note("left");
}

/// <summary>The order in which dialogs and listeners hear of openings and closings, and what lies over what.</summary>
public sealed class DialogStackTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("dialogs").FullName;
    readonly World _world = GameContent.CreateBareWorld();
    readonly List<string> _calls = StackDialog.Calls.Value = [];

    static QUIManager Stack => QUIManager.Instance;

    public DialogStackTests()
    {
        string real = ContentFiles.FindRoot();
        foreach (string part in (string[])["Built", "Theme"])
            Directory.CreateSymbolicLink(Path.Combine(_folder, part), Path.Combine(real, part));
        Directory.CreateDirectory(Path.Combine(_folder, "Dialogs"));
        Directory.CreateDirectory(Path.Combine(_folder, "Clips"));
        _world.Provide(new ContentFiles(_folder));
        File.WriteAllText(Path.Combine(_folder, "Clips/open.xml"), "<Clip><Alpha keys=\"0: 0 | 0.4: 1\" /></Clip>");
        File.WriteAllText(Path.Combine(_folder, "Clips/close.xml"), "<Clip><Alpha keys=\"0: 1 | 0.2: 0\" /></Clip>");
        foreach (string id in (string[])["A", "B", "C"]) Write(id, "");
        Write("Slow", "openAnim=\"open\" closeAnim=\"close\"");
        Write("Ghost", "isIgnoreMask=\"true\"");
        Write("Map", "fillsScreen=\"true\"");

        QGameEventComponent ear = QGameEventComponent.Create(new Node("ear", _world.Kept));
        ear.Listen<QUIEvents.DialogPush>(e => _calls.Add($"push {e.dialogName}"));
        ear.Listen<QUIEvents.DialogPushFinish>(e => _calls.Add($"pushed {e.dialogName}"));
        ear.Listen<QUIEvents.DialogPop>(e => _calls.Add($"pop {e.dialogName}"));
        ear.Listen<QUIEvents.DialogPopFinish>(e => _calls.Add($"popped {e.dialogName}"));
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    void Write(string id, string settings, string content = "") => File.WriteAllText(Path.Combine(_folder, $"Dialogs/{id}.xml"),
        $"<StackDialog stretch=\"0\" openSound=\"None\" closeSound=\"None\" {settings}>"
        + $"<with.Animator clips=\"open close\" />{content}</StackDialog>");

    string Heard()
    {
        string heard = string.Join(", ", _calls);
        _calls.Clear();
        return heard;
    }

    /// <summary>What is drawn, from back to front.</summary>
    string Order() => string.Join(" ", Stack.Node.Find("Content")!.Children.Where(c => c.IsActive && c.IsAlive).Select(c => c.Name));

    [Fact]
    public void Opens_and_closes_at_once_without_clips()
    {
        Stack.PushDialog("A", () => _calls.Add("callback"));
        Assert.Equal("A.top, push A, pushed A, callback, A.appeared", Heard());

        Stack.PushDialog("B");
        Assert.Equal("A.lose, B.top, push B, pushed B, B.appeared", Heard());

        Assert.True(Stack.PopDialog("B", () => _calls.Add("callback")));
        Assert.Equal("B.lose, pop B, A.top, callback, popped B", Heard());
        Assert.False(Stack.PopDialog("B", () => _calls.Add("callback")));
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_dialog_that_closes_is_refused_a_second_time()
    {
        Stack.PushDialog("A");
        QGameDialogBase slow = Stack.PushDialog("Slow")!;
        _world.StepUntil(() => _calls.Contains("pushed Slow"));
        _calls.Clear();

        slow.ClosedEvent += () => _calls.Add("closed");
        Assert.True(Stack.PopDialog(slow));
        Assert.True(slow.isClosing);
        Assert.False(Stack.PopDialog(slow, () => _calls.Add("refused")));
        Assert.Equal("Slow.lose, pop Slow, refused", Heard());

        _world.StepUntil(() => !slow.IsAlive);
        Assert.Equal("Slow.left, A.top, popped Slow, closed", Heard());
    }

    [Theory] // what is opened from bottom to top, and the order in which it is drawn; the mask dims what lies before it
    [InlineData("A", "A")]
    [InlineData("A B", "A Mask B")]
    [InlineData("A B C", "A B Mask C")]
    [InlineData("A Ghost", "A Ghost")]
    [InlineData("A B Ghost", "A Mask B Ghost")]
    public void Dims_all_below_the_topmost_dialog_that_wants_it(string opened, string drawn)
    {
        foreach (string id in opened.Split(' ')) Stack.PushDialog(id)!.Node.Name = id;
        Assert.Equal(drawn, Order());
    }

    [Fact]
    public void What_stays_dimmed_does_not_light_up_meanwhile()
    {
        foreach (string id in (string[])["A", "B", "Slow"]) Stack.PushDialog(id)!.Node.Name = id;
        _world.StepUntil(() => _calls.Contains("pushed Slow"));
        Stack.PopDialog("Slow");
        _world.Step(0.1);
        Assert.Equal("A Mask B Slow Blocker", Order());
        Assert.InRange(Stack.contentTrans.Find("Mask")!.Get<Image>()!.Color.Alpha, 0.39f, 0.4f);

        _world.StepUntil(() => _calls.Contains("popped Slow"));
        Stack.PopDialog("B");
        Assert.False(Stack.contentTrans.Find("Mask")!.Touchable); // the home can be clicked while the dark fades away
        for (int frame = 0; frame < 5; frame++) _world.Step(0.05);
        Assert.Equal("A", Order());
    }

    [Theory] // how many frames after the first panel began to close the next one opens; null is in its callback, as in a chain of pop-ups
    [InlineData("Slow", 0)]
    [InlineData("Slow", 5)]
    [InlineData("Slow", null)]
    [InlineData("Slow", 25)]
    [InlineData("Ghost Slow", 5)]
    [InlineData("clear Slow", 5)]
    public void The_home_neither_flashes_up_nor_snaps_dark_between_two_panels(string steps, int? frames)
    {
        Stack.PushDialog("A");
        QGameDialogBase first = Stack.PushDialog("Slow")!;
        _world.StepUntil(() => _calls.Contains("pushed Slow"));
        float alpha = MaskAlpha();
        Assert.InRange(alpha, 0.39f, 0.4f);

        Stack.PopDialog(first, frames is null ? Open : null);
        for (int frame = 0; frame < 60; frame++)
        {
            if (frame == frames) Open();
            _world.Step(0.02);
            Assert.InRange(MaskAlpha() - alpha, -0.045f, 0.045f); // closing takes ten frames
            if (frames is null) Assert.InRange(MaskAlpha(), 0.28f, 0.4f);
            alpha = MaskAlpha();
        }
        Assert.InRange(alpha, 0.39f, 0.4f);

        void Open()
        {
            foreach (string step in steps.Split(' '))
                if (step == "clear") Stack.ClearDialogsTillLevel(1);
                else Stack.PushDialog(step);
        }

        float MaskAlpha() => Stack.contentTrans.Find("Mask") is { IsActive: true } mask ? mask.Get<Image>()!.Color.Alpha : 0;
    }

    [Fact]
    public void A_change_of_screens_leaves_no_dark_behind()
    {
        foreach (string id in (string[])["A", "B"]) Stack.PushDialog(id);
        _world.Step(0.5);
        Stack.ClearDialogs();
        Stack.PushDialog("C")!.Node.Name = "C";
        for (int frame = 0; frame < 10; frame++) _world.Step(0.05);
        Assert.Equal("C", Order());
    }

    [Fact]
    public void A_whole_screen_over_the_home_is_dimmed_as_gently_as_the_home()
    {
        foreach (string id in (string[])["A", "Map"]) Stack.PushDialog(id)!.Node.Name = id;
        Image mask = Stack.contentTrans.Find("Mask")!.Get<Image>()!;
        Assert.Equal(("A Mask Map", 0), (Order(), mask.Color.Alpha)); // it still blocks the pointer
        _world.Step(0.1);

        Stack.PushDialog("Slow")!.Node.Name = "Slow";
        _world.Step(0.1);
        Assert.InRange(mask.Color.Alpha, 0.05f, 0.15f);

        _world.StepUntil(() => _calls.Contains("pushed Slow"));
        Stack.PopDialog("Slow");
        _world.Step(0.1);
        Assert.Equal("A Map Mask Slow Blocker", Order());
        Assert.InRange(mask.Color.Alpha, 0.3f, 0.38f);

        for (float before = mask.Color.Alpha; mask.Node.ActiveSelf; before = mask.Color.Alpha)
        {
            _world.Step(0.02);
            Assert.InRange(mask.Color.Alpha, before - 0.06f, before); // nor does it snap bright when the panel has gone
        }
    }

    [Fact]
    public void Nothing_is_dimmed_for_a_panel_whose_screen_is_still_to_come()
    {
        var pictures = new PendingPictures(_world);
        Write("Painted", "fillsScreen=\"true\"", "<Image picture=\"Cast/cat_smile\" size=\"200\" />");
        Stack.PushDialog("A");
        _world.Step(0.1);
        foreach (string id in (string[])["Painted", "Slow"]) Stack.PushDialog(id);
        _world.Step(0.1);
        _world.Step(0.3);
        Image mask = Stack.contentTrans.Find("Mask")!.Get<Image>()!;
        Assert.Equal((0, true), (mask.Color.Alpha, Stack.GetTop()!.Node.Suspended));
        Assert.Equal(1, QMainWaitingDialog.waitingDepth); // the wait has a sign of its own

        pictures.Finish();
        for (int frame = 0; frame < 5; frame++) _world.Step(0.1);
        Assert.InRange(mask.Color.Alpha, 0.39f, 0.4f);
        Assert.Equal(0, QMainWaitingDialog.waitingDepth);
    }

    [Fact]
    public void A_panel_stays_over_the_dark_until_the_next_one_can_be_seen()
    {
        const string panel = "<Image picture=\"{0}\" size=\"200\"><with.Arrival /></Image>";
        Write("Plain", "", panel.Replace("{0}", ""));
        Write("Painted", "", panel.Replace("{0}", "Cast/cat_smile"));
        Stack.PushDialog("A");
        QGameDialogBase plain = Stack.PushDialog("Plain")!;
        _world.Step(0.1);
        _world.Step(0.5);
        var pictures = new PendingPictures(_world);
        Stack.PushDialog("Painted");
        _world.Step(0.1);
        Assert.Equal((1, 1, "Mask"), Seen()); // but it takes no clicks any more

        pictures.Finish();
        for (int frame = 0; frame < 5; frame++) _world.Step(0.1);
        Assert.Equal((0, 1, "Image"), Seen());

        Stack.PopDialog("Painted");
        for (int frame = 0; frame < 5; frame++) _world.Step(0.1);
        Assert.Equal((1, 0, "Image"), Seen());

        (float Alpha, int? Order, string? Touched) Seen() =>
            (plain.Node.Alpha, plain.Node.SortingOrder, _world.Get<DrawOrder>().TopmostAt(_world.Root.Size / 2)?.Node.Name);
    }

    [Fact]
    public void A_dialog_is_not_seen_before_its_pictures()
    {
        var pictures = new PendingPictures(_world);
        Write("Painted", "isIgnoreMask=\"true\" openAnim=\"open\"", "<Image picture=\"Cast/cat_smile\" size=\"200\" />");
        Stack.PushDialog("A");
        QGameDialogBase painted = Stack.PushDialog("Painted")!;
        Heard();

        _world.StepUntil(() => _calls.Count > 0, seconds: 1);
        Assert.Equal("", Heard());
        Assert.Equal((0, null), Seen());

        pictures.Finish();
        _world.Step(0.1);
        _world.Step(0.1);
        Assert.InRange(painted.Node.Alpha, 0.1f, 0.3f); // the opening clip has just begun
        Assert.Equal((1, "Image"), Seen());
        _world.StepUntil(() => _calls.Count > 0, seconds: 0.35);
        Assert.Equal("pushed Painted, Painted.appeared", Heard());

        Stack.PushDialog("Painted");
        _world.Step(0.1);
        _world.Step(0.1);
        Assert.Equal((1, "Image"), Seen()); // what is ready doesn't wait

        (int DrawCalls, string? Touched) Seen() =>
            (new FrameDrawer(_world).Draw(), _world.Get<DrawOrder>().TopmostAt(_world.Root.Size / 2)?.Node.Name);
    }

    [Fact]
    public void A_picture_that_never_comes_holds_no_dialog_for_ever()
    {
        _ = new PendingPictures(_world);
        Write("Painted", "closeAnim=\"close\"", "<Image picture=\"Cast/cat_smile\" size=\"200\" />");
        Stack.PushDialog("A");
        _world.Step(0.1);
        Node late = Stack.PushDialog("Painted")!.Node;
        _world.Step(0.1);
        Assert.True(late.Suspended);
        Assert.True(_world.StepUntil(() => !late.Suspended, seconds: 2));

        QGameDialogBase closed = Stack.PushDialog("Painted")!;
        _world.Step(0.1);
        Assert.True(Stack.PopDialog(closed));
        Assert.True(_world.StepUntil(() => !closed.IsAlive, seconds: 0.3));
    }

    [Fact]
    public void Inserts_below_and_keeps_the_top()
    {
        QGameDialogBase top = Stack.PushDialog("A")!;
        Heard();
        Stack.InsertDialogBelow(top, "B");
        Assert.Equal("A\nB\n", Stack.DumpUIStack());
        Assert.Equal(top, Stack.GetTop());
    }

    [Fact]
    public void Clears_down_to_a_level()
    {
        foreach (string id in (string[])["A", "B", "C"]) Stack.PushDialog(id);
        Heard();
        Stack.ClearDialogsTillLevel(1);
        Assert.Equal("A.top", Heard());
        Assert.Equal(1, Stack.GetDialogDepth());
    }

    [Fact]
    public void The_back_key_passes_through_dialogs_that_ignore_the_mask()
    {
        foreach (string id in (string[])["A", "B", "Ghost"]) Stack.PushDialog(id);
        Heard();
        Stack.OnBackKey();
        Assert.Equal("Ghost.back, B.back", Heard());
    }

    [Fact]
    public void A_missing_template_leaves_the_stack_as_it_is()
    {
        Stack.PushDialog("A");
        Heard();
        Assert.Null(Stack.PushDialog("Nowhere"));
        Assert.Equal("", Heard());
        Assert.Equal(1, Stack.GetDialogDepth());
    }
}

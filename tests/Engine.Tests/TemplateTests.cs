/*
 * Checks how XML templates become nodes and components, how their faults are reported and how open
 * dialogs follow changes. The constructor sets up a temporary content folder with links to the
 * real pictures and theme, gives it to the world and writes the template Kit/Tag, which others use
 * as kit.Tag. A test writes its own template with Write, then calls Templates.Check for the list
 * of faults or Templates.Make for the nodes. SampleDialog is the component being filled: its
 * fields get their values from nodes and settings, and its methods are called by buttons.
 */
namespace FernWick.Engine.Tests;

/// <summary>A dialog as the game writes it: its fields come from the template.</summary>
public sealed class SampleDialog : Component
{
    /// <summary>
    /// Made once for each child of the node goals: root is that child itself, and num is the Label
    /// named num below it.
    /// </summary>
    public sealed class Goal
    {
        public Node root = null!;
        public Label num = null!;
    }

    /// <summary>
    /// Made from one set.steps element, whose attributes fill the fields by name. at takes a node
    /// written as #name and stays null if it is left out.
    /// </summary>
    public sealed class Step
    {
        public string id = "";
        public float seconds;
        public Node? at;
    }

    public Label title = null!;
    /// <summary>
    /// Nullable, so a template without this node has no fault; title and goals are not and have to
    /// be there.
    /// </summary>
    public Button? buy;
    public Goal[] goals = null!;
    public List<Step> steps = [];
    public Vector2 shift;
    public List<string> Calls = [];

    public void OnButton(int number) => Calls.Add($"button {number}");
    /// <summary>
    /// Found by its name in clicked although it is private.
    /// </summary>
    void OnClose() => Calls.Add("close");
}

/// <summary>Templates in a content folder of their own, with the theme and the pictures of the game.</summary>
public sealed class TemplateTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("templates").FullName;
    readonly World _world = new(new SetClock());

    public TemplateTests()
    {
        string real = ContentFiles.FindRoot();
        // Links instead of copies: pictures and theme are the real ones, while the templates come
        // only from this folder.
        Directory.CreateSymbolicLink(Path.Combine(_folder, "Built"), Path.Combine(real, "Built"));
        Directory.CreateSymbolicLink(Path.Combine(_folder, "Theme"), Path.Combine(real, "Theme"));
        _world.Provide(new ContentFiles(_folder));
        // The attributes of Template name its parameters and give their defaults. An empty icon
        // leaves out the Image through its if, and Slot takes in the nodes written inside the
        // element that uses the template.
        Write("Kit/Tag", """
            <Template text="none" icon="">
              <Image picture="UI/price_tag">
                <Image name="icon" picture="{icon}" if="{icon}" />
                <Label name="price" text="{text}" style="number" />
                <Slot />
              </Image>
            </Template>
            """);
    }

    /// <summary>
    /// Deleting removes the links themselves and doesn't follow them, so the real content stays.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    void Write(string path, string text)
    {
        string file = Path.Combine(_folder, path + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    [Fact]
    public void A_dialog_gets_its_nodes_settings_and_handlers()
    {
        // On kit.Tag, name goes to the outer node, while price.name reaches the Label price inside
        // it and renames it to title, which is how the field title finds it. repeat counts {n}
        // from 1, so #row2 is the second row, and {0} is no parameter and stays in the text.
        Write("Dialogs/Sample", """
            <SampleDialog stretch="0" shift="3 -4">
              <set.steps id="open" seconds="0.5" at="#row2" />
              <set.steps id="close" />
              <kit.Tag name="price" text="20" price.name="title" pos="5 5">
                <Node name="inside" />
              </kit.Tag>
              <Node name="goals">
                <Node name="row{n}" repeat="3">
                  <Label name="num" text="{n} of {0}" />
                </Node>
              </Node>
              <Image name="buy" picture="UI/button_main" anchor="top right" pos="-10 -20" clicked="OnButton 7">
                <with.Button />
              </Image>
              <Button name="close" clicked="OnClose" />
            </SampleDialog>
            """);
        Assert.Empty(Templates.Check("Dialogs/Sample"));

        var dialog = Templates.Make<SampleDialog>("Dialogs/Sample")!;
        Assert.Equal("20", dialog.title.Text);
        // The node written inside kit.Tag ends up where the Slot stands, directly below the tag's
        // outer node.
        Assert.Equal(dialog.Node.Find("price"), dialog.Node.FindDeep("inside")!.Parent);
        Assert.Null(dialog.Node.FindDeep("icon"));
        Assert.Equal(["1 of {0}", "2 of {0}", "3 of {0}"], dialog.goals.Select(g => g.num.Text));
        Assert.Equal("row2", dialog.goals[1].root.Name);
        Assert.Equal(["open", "close"], dialog.steps.Select(s => s.id));
        Assert.Equal(dialog.goals[1].root, dialog.steps[0].at);
        Assert.Equal(new Vector2(3, -4), dialog.shift);
        // The window's corner is at 1920 1080, and pos moves the button from there by -10 -20.
        Assert.Equal(new Vector2(1910, 1060), dialog.buy!.Node.WorldRect.Max); // in the corner, though it turns round its middle
        dialog.buy.Click();
        // The number in "OnButton 7" arrives as an int argument, while OnClose takes none.
        dialog.Node.Find("close")!.Get<Button>()!.Click();
        Assert.Equal(["button 7", "close"], dialog.Calls);
    }

    [Fact]
    public void A_copy_has_its_own_nodes_and_shares_the_rest()
    {
        Write("Dialogs/Copied", """
            <Node>
              <Node name="row" active="false">
                <Button name="own" content="#inner"><Node name="inner" /></Button>
                <Button name="other" content="#outer" />
              </Node>
              <Node name="outer" />
            </Node>
            """);
        Node made = Templates.Make("Dialogs/Copied"), row = made.Find("row")!;
        Node copy = row.Copy();
        Assert.False(copy.IsActive);
        Assert.Equal(made, copy.Parent);
        // A reference to a node inside the copied part leads to the copy's own node, while one to
        // a node outside it still leads to the same node as before.
        Assert.Equal(copy.Find("own/inner"), copy.Find("own")!.Get<Button>()!.Content);
        Assert.NotEqual(row.Find("own/inner"), copy.Find("own/inner"));
        Assert.Equal(made.Find("outer"), copy.Find("other")!.Get<Button>()!.Content);
    }

    [Theory] // each stands in the second line
    [InlineData("""<Imag picture="UI/close" />""", "no component 'Imag'. Did you mean 'Image'?")]
    [InlineData("""<Image pictur="UI/close" />""", "no setting 'pictur'. Did you mean 'picture'?")]
    [InlineData("""<Image picture="UI/closed" />""", "no picture 'UI/closed'")]
    [InlineData("""<Image fill="much" />""", "fill=\"much\": expected a number")]
    [InlineData("""<Image fillKind="Up" />""", "expected LeftToRight")]
    [InlineData("""<Image color="pinkish" />""", "expected a colour")]
    [InlineData("""<Label style="bodi" />""", "no text style 'bodi'")]
    [InlineData("""<Node size="12 high" />""", "expected two numbers")]
    [InlineData("""<Node anchor="upper" />""", "expected left, right")]
    [InlineData("""<Button content="#nobody" />""", "no node 'nobody'")]
    [InlineData("""<Slider knob="#label" />""", "no node 'label'")]
    [InlineData("""<Button clicked="OnNothing" />""", "has a method 'OnNothing'")]
    [InlineData("""<Button clicked="OnButton one" />""", "wants other arguments")]
    [InlineData("""<kit.Nothing />""", "no template 'Kit/Nothing'")]
    [InlineData("""<kit.Tag txt="5" />""", "no setting 'txt'")]
    [InlineData("""<kit.Tag prise.text="5" />""", "no node 'prise'")]
    [InlineData("""<Label text="{who}" />""", "no parameter 'who'")]
    [InlineData("""<Image><with.Buton /></Image>""", "no component 'Buton'")]
    [InlineData("""<Node></Nod>""", "does not match")]
    public void A_fault_is_told_with_its_place(string line, string text)
    {
        Write("Dialogs/Faulty", $"""
            <SampleDialog><Label name="title" /><Node name="goals" />
              {line}
            </SampleDialog>
            """);
        TemplateFault fault = Assert.Single(Templates.Check("Dialogs/Faulty"));
        Assert.Equal(("Dialogs/Faulty.xml", 2), (fault.File, fault.Line));
        Assert.Contains(text, fault.Text);
    }

    [Fact]
    public void A_field_without_its_node_is_a_fault_unless_it_may_be_missing()
    {
        Write("Dialogs/Empty", "<SampleDialog />");
        // Each text begins with the field, so cutting at the first space leaves its name. Check
        // takes a whole folder here, not a single template.
        Assert.Equal(["SampleDialog.title", "SampleDialog.goals"], Templates.Check("Dialogs").Select(f => f.Text.Split(' ')[0]));
        Write("Dialogs/Empty", """<SampleDialog><Label name="title" /><Node name="goals"><Node /></Node></SampleDialog>""");
        // Each child of goals has to make a complete Goal, so the empty Node lacks its num; goals
        // without children would be no fault.
        Assert.Equal("Goal.num needs a node 'num' with a Label below 'SampleDialog'.", Assert.Single(Templates.Check("Dialogs")).Text);
    }

    [Fact]
    public void A_faulty_template_shows_a_mark_and_the_rest()
    {
        Write("Dialogs/Half", """<Node><Image picture="UI/nothing" name="a" /><Label name="b" text="here" /></Node>""");
        Node made = Templates.Make("Dialogs/Half");
        // The mark is a child named Fault below the node that failed. For a template that doesn't
        // exist, Make still returns a node, with the mark directly below it.
        Assert.NotNull(made.Find("a/Fault"));
        Assert.Equal("here", made.Find("b")!.Get<Label>()!.Text);
        Assert.NotNull(Templates.Make("Dialogs/Missing").Find("Fault"));
    }

    [Fact]
    public void An_open_dialog_follows_its_changed_template()
    {
        // The folder is there first, as in the game: what is written into a new one can escape the watcher.
        Write("Dialogs/Open", """<Node><Label name="a" text="old" pos="1 1" /><Label name="b" text="as written" /></Node>""");
        using var watcher = new ContentWatcher(_world, new ContentFiles(_folder));
        _world.Provide(watcher);
        Node made = Templates.Make("Dialogs/Open");
        made.Find("b")!.Get<Label>()!.Text = "as the game set it";
        Write("Dialogs/Open", """<Node><Label name="a" text="new" pos="2 2" /><Label name="b" text="as written" /></Node>""");

        // The file system tells of the change at some later moment, so the world has to run until
        // the new position shows.
        _world.WaitUntil(() => made.Find("a")!.Position.X == 2);
        Assert.Equal("new", made.Find("a")!.Get<Label>()!.Text);
        // The template's text for b is the same before and after, so the reload must leave alone
        // what the game has set there.
        Assert.Equal("as the game set it", made.Find("b")!.Get<Label>()!.Text);
    }
}

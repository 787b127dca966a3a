namespace FernWick.Tools;

// Groups of controls. A pass takes over the nodes of the pass before, by their template and name.
public sealed partial class ToolGui
{
    /// <summary>Between the controls of a row or a grid, as in their templates.</summary>
    const float Gap = 6;

    /// <summary>Ends the group when it is disposed.</summary>
    public readonly struct Group(ToolGui gui) : IDisposable
    {
        public void Dispose() => gui._closed.Add(gui._open.Pop());
    }

    /// <summary>A node that is being filled, and how many of its children this pass has used.</summary>
    readonly record struct Cursor(Node Node, int Used);

    readonly Stack<Cursor> _open = [];
    readonly List<Cursor> _closed = [];

    /// <summary>The node of the latest control.</summary>
    public Node Last { get; private set; } = null!;

    /// <summary>The room for controls in the open group.</summary>
    public float Width
    {
        get
        {
            Node group = _open.Peek().Node;
            return group.Size.X - (group.Get<Layout>()?.Padding.Horizontal ?? 0);
        }
    }

    /// <summary>The width of each of so many controls that fill a row together.</summary>
    public static float Share(float width, int count) => MathF.Max((width - Gap * (count - 1)) / count, 0);

    /// <summary>Runs one pass and then drops the nodes that it didn't use. A pass that throws leaves the screen as it was.</summary>
    public void Pass(Action draw)
    {
        _closed.Clear();
        draw();
        foreach ((Node group, int used) in _closed)
            while (group.Children.Count > used) group.Children[^1].DestroyNow();
    }

    /// <summary>Fills a node of the screen's own template.</summary>
    public Group Area(Node area)
    {
        _open.Push(new Cursor(area, 0));
        return new Group(this);
    }

    public Group Row(string name = "row") => Open("Row", name);

    /// <summary>A framed column, as wide as its group.</summary>
    public Group Box(string name) => OpenWide("Box", name);

    /// <summary>A column that scrolls, as wide as its group.</summary>
    public Group Scroll(string name, float height)
    {
        Group group = OpenWide("Scroll", name);
        Last.Size = Last.Size with { Y = height };
        return group;
    }

    public Group Grid(string name, int columns)
    {
        Group group = Open("Grid", name);
        Last.Get<Grid>()!.Columns = columns;
        return group;
    }

    /// <summary>A column in the middle of the screen; what lies behind it takes no clicks.</summary>
    public Group Window(string name, float width)
    {
        Group group = Open("Window", name);
        Node panel = _open.Peek().Node;
        panel.Size = panel.Size with { X = width };
        return group;
    }

    /// <summary>A grid that hangs below a control. It belongs into an area that lies over the panels.</summary>
    public Group DropDown(string name, Node anchor, int columns)
    {
        Group group = Open("DropDown", name);
        Last.Get<Grid>()!.Columns = columns;
        Last.WorldPosition = anchor.WorldRect.Min - new Vector2(0, Gap);
        return group;
    }

    Group Open(string template, string name)
    {
        ToolControl control = Take(template, name);
        return Area(control.items ?? control.Node);
    }

    Group OpenWide(string template, string name)
    {
        float width = Width;
        Group group = Open(template, name);
        Last.Size = Last.Size with { X = width };
        return group;
    }

    /// <summary>The next control of the open group: the one of that name from the pass before, or a new one.</summary>
    ToolControl Take(string template, string name)
    {
        (Node group, int used) = _open.Pop();
        _open.Push(new Cursor(group, used + 1));
        for (int i = used; i < group.Children.Count; i++)
            if (group.Children[i].Name == name && group.Children[i].Get<ToolControl>() is { } known && known.Template == template)
                return Place(known, used, i);

        ToolControl made = Templates.Make<ToolControl>(skin + template, group)!;
        (made.Template, made.Node.Name) = (template, name);
        return Place(made, used, group.Children.Count - 1);
    }

    ToolControl Place(ToolControl control, int wanted, int found)
    {
        if (found != wanted) control.Node.SiblingIndex = wanted;
        Last = control.Node;
        return control;
    }
}

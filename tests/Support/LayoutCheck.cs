namespace FernWick.Support;

/// <summary>Looks over what is on the screen: does anything leave the window, is a text cut off, does a button lie over another?</summary>
public sealed class LayoutCheck(Node root)
{
    /// <summary>Rounding, and rims that may touch.</summary>
    const float Tolerance = 3;

    /// <summary>A text that shrinks further reads as an afterthought.</summary>
    public const float LeastScale = 0.7f;

    readonly List<string> _faults = [];

    public static IReadOnlyList<string> FaultsOf(Node root)
    {
        var check = new LayoutCheck(root);
        check.CheckTexts();
        foreach (Label label in check.Texts) check.CheckInside(label.Node);
        check.CheckButtons();
        return check._faults;
    }

    /// <summary>Only texts that are cut off or shrink too far: in a room furniture may lie over furniture.</summary>
    public static IReadOnlyList<string> TextFaultsOf(Node root)
    {
        var check = new LayoutCheck(root);
        check.CheckTexts();
        return check._faults;
    }

    IEnumerable<Label> Texts => Seen<Label>().Where(label => label.Text.Length > 0);

    void CheckTexts()
    {
        foreach (Label label in Texts)
        {
            Vector2 size = label.Node.Size, wanted = label.PreferredSize;
            if (!label.Shrink
                && ((size.X > 0 && wanted.X > size.X + Tolerance) || (label.Wrap && size.Y > 0 && wanted.Y > size.Y + Tolerance)))
                Fault(label.Node, $"the text '{label.Text}' needs {wanted.X:0} x {wanted.Y:0} and has {size.X:0} x {size.Y:0}");
            if (label.Shrink && label.FittingSize < label.FullSize * LeastScale)
                Fault(label.Node, $"the text '{label.Text}' shrinks to {label.FittingSize / label.FullSize:P0} in {size.X:0} x {size.Y:0}");
        }
    }

    void CheckButtons()
    {
        List<Button> buttons = Seen<Button>();
        for (int i = 0; i < buttons.Count; i++)
        {
            CheckInside(buttons[i].Node);
            for (int other = 0; other < i; other++)
            {
                if (IsBelow(buttons[i].Node, buttons[other].Node)) continue;
                Rect shared = SeenPart(buttons[i].Node).Intersect(SeenPart(buttons[other].Node));
                if (shared.Width > Tolerance && shared.Height > Tolerance && !Covers(buttons[other].Node) && !Covers(buttons[i].Node))
                    Fault(buttons[i].Node, $"lies over '{buttons[other].Node.Path}' by {shared.Width:0} x {shared.Height:0}");
            }
        }
    }

    /// <summary>What scrolls is cut off at the edge of its view.</summary>
    static Rect SeenPart(Node node) =>
        node.GetAbove<ScrollView>() is { } view ? node.WorldRect.Intersect(view.Node.WorldRect) : node.WorldRect;

    /// <summary>What scrolls may lie outside: it is cut off there.</summary>
    void CheckInside(Node node)
    {
        if (Covers(node) || node.GetAbove<ScrollView>() is not null) return;
        Rect rect = node.WorldRect;
        Vector2 screen = root.World.Root.Size;
        if (rect.X < -Tolerance || rect.Y < -Tolerance || rect.Max.X > screen.X + Tolerance || rect.Max.Y > screen.Y + Tolerance)
            Fault(node, $"leaves the window: {rect.X:0} {rect.Y:0} to {rect.Max.X:0} {rect.Max.Y:0} of {screen.X:0} x {screen.Y:0}");
    }

    /// <summary>Something behind everything, to be pressed anywhere.</summary>
    bool Covers(Node node) =>
        node.WorldRect.Width >= root.World.Root.Size.X * 0.9f && node.WorldRect.Height >= root.World.Root.Size.Y * 0.8f;

    static bool IsBelow(Node node, Node above)
    {
        for (Node? at = node; at is not null; at = at.Parent)
            if (at == above) return true;
        return false;
    }

    List<T> Seen<T>() where T : Component
    {
        var found = new List<T>();
        root.GetAllBelow(found);
        found.RemoveAll(c => !c.Node.IsActive || AlphaOf(c.Node) < 0.05f);
        return found;
    }

    static float AlphaOf(Node node)
    {
        float alpha = 1;
        for (Node? at = node; at is not null; at = at.Parent) alpha *= at.Alpha;
        return alpha;
    }

    void Fault(Node node, string text) => _faults.Add($"{node.Path[(root.Path.Length - root.Name.Length)..]} {text}");
}

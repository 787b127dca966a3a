namespace FernWick.Engine;

/// <summary>Which sides of a node take their length from its content.</summary>
public enum Fit { None, Width, Height, Both }

/// <summary>
/// Lays out the active children of its node. Texts take the room they need, wrapped ones the height; those that may shrink do so when
/// there is less. Children with <see cref="Loose"/> stay where they are. It looks each frame whether something has
/// changed; <see cref="Arrange"/> does so at once.
/// </summary>
public abstract class Layout : Component
{
    readonly List<Node> _items = [];

    /// <summary>Kept free at the node's edges.</summary>
    public Insets Padding { get; set; }

    /// <summary>Between one child and the next.</summary>
    public float Gap { get; set; }

    /// <summary>Where the children lie when there is more room than they need.</summary>
    public TextAlign Align { get; set; } = TextAlign.Center;
    public TextPlace Place { get; set; } = TextPlace.Middle;

    public Fit Fit { get; set; }

    /// <summary>The least size of a node that fits its content.</summary>
    public Vector2 Smallest { get; set; }

    protected IReadOnlyList<Node> Items => _items;

    /// <summary>Lays out itself and all layouts below, the innermost first. Call it where sizes are needed within the same frame.</summary>
    public void Arrange()
    {
        _items.Clear();
        for (int i = 0; i < Node.Children.Count; i++)
        {
            Node child = Node.Children[i];
            if (!child.ActiveSelf || child.IsEnded) continue;
            ArrangeBelow(child);
            if (child.Get<Loose>() is not null) continue;
            if (child.Get<Label>() is { } label) FitText(child, label);
            _items.Add(child);
        }

        Vector2 content = Measure();
        if (Fit is (Fit.None or Fit.Height) && content.X > Node.Size.X - Padding.Horizontal + 0.01f)
        {
            Squeeze(content.X - Node.Size.X + Padding.Horizontal);
            content = Measure();
        }
        Vector2 wanted = Vector2.Max(content + new Vector2(Padding.Horizontal, Padding.Vertical), Smallest), size = Node.Size;
        if (Fit is Fit.Width or Fit.Both) size.X = wanted.X;
        if (Fit is Fit.Height or Fit.Both) size.Y = wanted.Y;
        if (Vector2.DistanceSquared(size, Node.Size) > 1e-4f) Node.Size = size;

        Vector2 room = size - new Vector2(Padding.Horizontal, Padding.Vertical);
        Vector2 spare = room - content;
        float x = Padding.Left + Align switch { TextAlign.Left => 0, TextAlign.Right => spare.X, _ => spare.X / 2 };
        float y = Padding.Top + Place switch { TextPlace.Top => 0, TextPlace.Bottom => spare.Y, _ => spare.Y / 2 };
        SetOut(new(x, y), content);
    }

    /// <summary>Lays out everything below a node, also where it is inactive.</summary>
    public static void ArrangeBelow(Node node)
    {
        if (node.Get<Layout>() is { Enabled: true } layout) layout.Arrange();
        else for (int i = 0; i < node.Children.Count; i++) ArrangeBelow(node.Children[i]);
    }

    /// <summary>Shrinks the texts that allow it when the children are wider than the room.</summary>
    protected virtual void Squeeze(float excess)
    {
        float room = Node.Size.X - Padding.Horizontal;
        foreach (Node item in _items)
            if (item.Size.X > room && item.Get<Label>() is { Shrink: true }) item.Size = item.Size with { X = room };
    }

    /// <summary>The room that the children take together.</summary>
    protected abstract Vector2 Measure();

    /// <summary>Places the children; <paramref name="start"/> counts from the upper left corner, with Y downward.</summary>
    protected abstract void SetOut(Vector2 start, Vector2 content);

    /// <summary>Puts a child's upper left corner there.</summary>
    protected void Put(Node child, Vector2 corner)
    {
        Rect own = Node.Rect;
        Vector2 size = SizeOf(child),
            place = new(own.X + corner.X + child.Pivot.X * size.X, own.Max.Y - corner.Y - (1 - child.Pivot.Y) * size.Y);
        if (Vector2.DistanceSquared(place, child.LocalPosition) > 1e-4f) child.LocalPosition = place;
    }

    /// <summary>A child's size without its animated scale, so that a press or an opening animation doesn't move its siblings.</summary>
    protected static Vector2 SizeOf(Node child) => child.Size * child.ScaleAtRest;

    protected internal override void OnStarted() => ArrangeFromTop();
    public override void LateUpdate(float dt) => ArrangeFromTop();

    /// <summary>A nested layout is arranged by the outermost one.</summary>
    void ArrangeFromTop()
    {
        if (Node.Parent?.GetAbove<Layout>() is null) Arrange();
    }

    static void FitText(Node node, Label label)
    {
        Vector2 size = label.WidestLine > 0 ? label.SizeFor(label.WidestLine) + Vector2.UnitX : label.PreferredSize;
        if (label.Wrap && label.WidestLine == 0) size.X = node.Size.X;
        if (Vector2.DistanceSquared(size, node.Size) > 1e-4f) node.Size = size;
    }
}

/// <summary>The layout of its parent leaves this node alone.</summary>
public sealed class Loose : Component;

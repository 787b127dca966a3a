namespace FernWick.Engine;

/// <summary>Clips what the nodes below draw to this node's rectangle. Nested clips intersect.</summary>
public sealed class Clip : Component
{
    /// <summary>Room beyond the rectangle that still shows, for shadows.</summary>
    public Insets Overflow { get; set; }

    public Rect WorldRect => Overflow.IsZero ? Node.WorldRect : Overflow.Around(Node.WorldRect);

    protected internal override void OnEnabled() => World.TreeChanged();
    protected internal override void OnDisabled() => World.TreeChanged();
}

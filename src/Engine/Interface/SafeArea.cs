namespace FernWick.Engine;

/// <summary>The edges of the window that something else covers, in units. None on a desktop.</summary>
public sealed class CoveredEdges
{
    public Insets Insets { get; set; }
}

/// <summary>Keeps its node, which fills the screen, off the covered edges.</summary>
public sealed class SafeArea : Component
{
    Insets _insets;

    protected internal override void OnEnabled() => Follow();
    public override void Update(float dt) => Follow();

    void Follow()
    {
        Insets insets = World.Get<CoveredEdges>().Insets;
        if (insets == _insets) return;
        _insets = insets;
        Node.Stretch(insets.Left, insets.Bottom, insets.Right, insets.Top);
    }
}

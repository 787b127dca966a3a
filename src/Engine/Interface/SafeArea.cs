namespace FernWick.Engine;

/// <summary>The edges of the window that something else covers, in units. None on a desktop.</summary>
public sealed class CoveredEdges
{
    public Rims Rims { get; set; }
}

/// <summary>Keeps its node, which fills the screen, off the covered edges.</summary>
public sealed class SafeArea : Component
{
    Rims _rims;

    protected internal override void OnEnabled() => Follow();
    public override void Update(float dt) => Follow();

    void Follow()
    {
        Rims rims = World.Get<CoveredEdges>().Rims;
        if (rims == _rims) return;
        _rims = rims;
        Node.Stretch(rims.Left, rims.Bottom, rims.Right, rims.Top);
    }
}

namespace FernWick.Engine;

/// <summary>Scales its node down when the parent has too little room for it: a wide dialog in a narrow window.</summary>
public sealed class FitInside : Component
{
    Vector2 _room;

    /// <summary>Kept free on each side.</summary>
    public float Margin { get; set; } = 32;

    protected internal override void OnEnabled() => Fit();
    public override void Update(float dt) => Fit();

    void Fit()
    {
        if (Node.Parent is not { } parent || parent.Size == _room) return;
        _room = parent.Size;
        Node.Get<Arrival>()?.Finish(); // the opening animation would return to the scale that it began with
        Vector2 scale = (_room - new Vector2(2 * Margin)) / Vector2.Max(Node.Size, Vector2.One);
        Node.Scale = Node.ScaleAtRest * Math.Clamp(MathF.Min(scale.X, scale.Y), 0.1f, 1);
    }
}

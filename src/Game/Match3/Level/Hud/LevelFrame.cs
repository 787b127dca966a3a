namespace QMatch3;

/// <summary>Keeps the HUD close to the board, however wide the window is.</summary>
public sealed class LevelFrame : Component
{
    /// <summary>The frame's greatest width.</summary>
    public float Widest { get; set; } = 1728;

    float _width;

    protected override void OnEnabled() => Fit();
    public override void Update(float dt) => Fit();

    void Fit()
    {
        float width = Node.Parent?.Size.X ?? 0;
        if (width == _width) return;
        _width = width;
        float rim = MathF.Max(0, (width - Widest) / 2);
        Node.Stretch(rim, 0, rim, 0);
    }
}

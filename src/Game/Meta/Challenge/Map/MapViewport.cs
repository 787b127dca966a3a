namespace FernWick.Game;

/// <summary>Scales the map so that it covers a window of any shape: the wider the window, the more of the walk it shows.</summary>
public sealed class MapViewport : Component
{
    /// <summary>The most that the layers are painted for. A window that is wider still loses some sky and lawn.</summary>
    public Vector2 Widest { get; set; } = new(2560, 1080);

    public event Action? Resized;

    Vector2 _window;

    public override void Update(float dt) => Fit();

    public void Fit()
    {
        if (Node.Parent is not { Size: { X: > 0, Y: > 0 } window } || window == _window) return;
        _window = window;
        float scale = MathF.Max(window.X / Widest.X, window.Y / Widest.Y);
        Node.Scale = new(scale);
        Node.Size = new(window.X / scale, Widest.Y);
        Resized?.Invoke();
    }
}

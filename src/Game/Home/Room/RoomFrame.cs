namespace FernWick.Game;

/// <summary>Lets a room fill the window, whatever its shape, and drift a little after the pointer.</summary>
public sealed class RoomFrame : Component
{
    const float Drift = 26;
    const float Follow = 2.5f;

    /// <summary>The part of the room to show at rest.</summary>
    public Vector2 View { get; set; }

    Vector2 _place;

    protected override void OnCreated() => Fit();

    public override void Update(float dt)
    {
        Fit();
        Vector2 screen = World.Root.Size;
        Vector2 pointer = World.Get<Pointer>().Position / screen - new Vector2(0.5f);
        Vector2 free = Vector2.Max((Node.SizeDelta * Node.Scale - screen) / 2, Vector2.Zero);
        Vector2 aim = -Vector2.Clamp(pointer * 2, -Vector2.One, Vector2.One) * Vector2.Min(free, new(Drift));
        _place += (aim - _place) * (1 - MathF.Exp(-dt * Follow));
        if (Vector2.DistanceSquared(_place, Node.Position) > 0.0004f) Node.Position = _place;
    }

    /// <summary>The view fills the window; where that would show the room's end, the room grows.</summary>
    void Fit()
    {
        Vector2 screen = World.Root.Size;
        Vector2 view = screen / View, all = (screen + new Vector2(16)) / Node.SizeDelta;
        Node.Scale = new(MathF.Max(MathF.Min(view.X, view.Y), MathF.Max(all.X, all.Y)));
    }
}

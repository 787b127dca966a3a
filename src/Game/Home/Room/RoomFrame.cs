namespace FernWick.Game;

/// <summary>The camera on a room: fills the window whatever its shape, drifts a little after the pointer, and can look aside.</summary>
public sealed class RoomFrame : Component
{
    const float Drift = 26;
    const float FollowPerSecond = 3.5f;
    const float ThudDepth = 7, ThudSeconds = 0.3f, ThudSwings = 2.5f;

    Vector2 _place;
    float _thudLeft;

    /// <summary>The part of the room to show at rest.</summary>
    public Vector2 View { get; set; }

    /// <summary>Moves the room sideways as far as its margin allows, to make way for a panel.</summary>
    public float Shift { get; set; }

    /// <summary>The room shakes under something heavy.</summary>
    public void Thud() => _thudLeft = ThudSeconds;

    protected override void OnCreated() => Fit();

    public override void Update(float dt)
    {
        Fit();
        Vector2 screen = World.Root.Size;
        Vector2 pointer = Vector2.Clamp(World.Get<Pointer>().Position / screen * 2 - Vector2.One, -Vector2.One, Vector2.One);
        Vector2 margin = Vector2.Max((Node.SizeDelta * Node.Scale - screen) / 2, Vector2.Zero);
        Vector2 aim = new Vector2(Shift, 0) - pointer * Vector2.Min(margin, new(Drift));
        _place += (Vector2.Clamp(aim, -margin, margin) - _place) * (1 - MathF.Exp(-dt * FollowPerSecond));

        _thudLeft = MathF.Max(_thudLeft - dt, 0);
        float left = _thudLeft / ThudSeconds;
        Vector2 shown = _place - new Vector2(0, ThudDepth * left * MathF.Sin(left * ThudSwings * MathF.Tau));
        shown = Vector2.Clamp(shown, -margin, margin);
        if (Vector2.DistanceSquared(shown, Node.Position) > 0.0004f) Node.Position = shown;
    }

    /// <summary>Scales the view to fill the window, and further where the room's edge would show.</summary>
    void Fit()
    {
        Vector2 screen = World.Root.Size;
        Vector2 view = screen / View, all = (screen + new Vector2(16)) / Node.SizeDelta;
        Node.Scale = new(MathF.Max(MathF.Min(view.X, view.Y), MathF.Max(all.X, all.Y)));
    }
}

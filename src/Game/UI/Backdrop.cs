namespace FernWick.Game;

/// <summary>Lets a picture that is larger than the screen fill it, whatever the window's shape, and drift a little.</summary>
public sealed class Backdrop : Component
{
    /// <summary>How far it moves to each side.</summary>
    public Vector2 Drift { get; set; } = new(50, 24);

    /// <summary>The length of one cycle of the drift.</summary>
    public float Seconds { get; set; } = 40;

    /// <summary>Late, so that the picture also has its place in the first frame after a dialog's <see cref="PictureWait"/>.</summary>
    public override void LateUpdate(float dt)
    {
        Vector2 room = (World.Root.Size + 2 * Drift) / Node.Size;
        Node.Scale = new(MathF.Max(1, MathF.Max(room.X, room.Y)));
        (float sin, float cos) = MathF.SinCos((float)(World.Time.Total / Seconds % 1) * MathF.Tau);
        Node.Position = Drift * new Vector2(sin, cos);
    }
}

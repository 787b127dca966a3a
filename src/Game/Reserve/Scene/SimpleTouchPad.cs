namespace FernWick.Game;

/// <summary>An area that tells in which direction the finger lies from where it went down.</summary>
public sealed class SimpleTouchPad : Component, IPressTarget, IDragTarget
{
    const float Tiny = 1e-5f;

    Vector2 origin, direction, smoothDirection;
    bool touched;

    /// <summary>How far the answer follows the finger at each call.</summary>
    public float smoothing;

    protected override void OnCreated() => World.Get<Pointer>();

    public Vector2 GetDirection()
    {
        Vector2 way = direction - smoothDirection;
        smoothDirection = way.Length() <= smoothing ? direction : smoothDirection + Vector2.Normalize(way) * smoothing;
        return smoothDirection;
    }

    public void OnPressed(Pointer pointer)
    {
        if (!touched) (touched, origin) = (true, pointer.Position);
    }

    public void OnReleased(Pointer pointer) => (touched, direction) = (false, Vector2.Zero);

    public void OnDragged(Pointer pointer)
    {
        Vector2 way = pointer.Position - origin;
        direction = way.Length() > Tiny ? Vector2.Normalize(way) : Vector2.Zero;
        Log.Info($"{direction}");
    }

    void IDragTarget.OnDragBegan(Pointer pointer) { }
    void IDragTarget.OnDragEnded(Pointer pointer) { }
}

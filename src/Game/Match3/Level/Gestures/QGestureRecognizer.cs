namespace FernWick.Game;

/// <summary>Recognises pinch and rotate gestures. The mouse wheel stands in for the pinch, and with Shift held for the rotation.</summary>
public class QGestureRecognizer : QComponentBase, IWheelTarget
{
    const float ScalePerNotch = 1.1f, DegreesPerNotch = 5;

    /// <param name="multiplier">How much larger than before.</param>
    public delegate void ToScaleGesture(float multiplier, float focusX, float focusY);

    /// <param name="degrees">Counter-clockwise, since the last report.</param>
    public delegate void ToRotateGesture(float degrees, Vector2 touch);

    public event ToScaleGesture? OnScaleGesture;
    public event ToRotateGesture? OnRotateGesture;

    protected override void OnCreated() => World.Get<Pointer>();

    public virtual void OnWheel(float notches)
    {
        Vector2 focus = World.Get<Pointer>().Position;
        if (World.Get<InputState>().Shift) RotateGestureCallback(notches, focus);
        else ScaleGestureCallback(notches, focus);
    }

    void ScaleGestureCallback(float notches, Vector2 focus) => OnScaleGesture?.Invoke(MathF.Pow(ScalePerNotch, notches), focus.X, focus.Y);
    void RotateGestureCallback(float notches, Vector2 focus) => OnRotateGesture?.Invoke(DegreesPerNotch * notches, focus);
}

namespace FernWick.Game;

/// <summary>
/// Tells when the player wants something larger or smaller. There is one finger, the mouse: its wheel stands for the pinch.
/// </summary>
public class QGestureRecognizer : QComponentBase, IWheelTarget
{
    const float ScalePerNotch = 1.1f;

    /// <param name="multiplier">How much larger than before.</param>
    public delegate void ToScaleGesture(float multiplier, float focusX, float focusY);

    public event ToScaleGesture? OnScaleGesture;

    public virtual void OnWheel(float notches)
    {
        Vector2 focus = World.Get<Pointer>().Position;
        OnScaleGesture?.Invoke(MathF.Pow(ScalePerNotch, notches), focus.X, focus.Y);
    }
}

namespace FernWick.Game;

/// <summary>A button that also tells when it is pressed down, before it is known whether that becomes a click.</summary>
public sealed class QNonDrawingPressedButton : Button
{
    public Action? pressedCallback;

    public override void OnPressed(Pointer pointer)
    {
        base.OnPressed(pointer);
        pressedCallback?.Invoke();
    }
}

namespace FernWick.Game;

/// <summary>
/// Recognises one kind of gesture in the movements of a single touch. Each gesture is reported with up to two positions, in pixels of the
/// screen.
/// </summary>
public abstract class QGestureRecognizer2d
{
    public enum GestureType { TAP, DOUBLE_TAP, DRAG, SLIDE }

    /// <summary>For a drag the places are where it began and where it was recognised; the others tell only the first.</summary>
    public delegate void GestureRecognized(GestureType type, Vector2 param1, Vector2 param2);

    /// <summary>Pixels: a tap may move so far, a drag must.</summary>
    public const int MoveThreshold = 30;

    /// <summary>Seconds between the two taps of a double tap.</summary>
    public const float DoubleTapThreshold = 0.5f;

    GestureType _type;
    GestureRecognized? _onRecognized;

    public static QGestureRecognizer2d? CreateGesture(GestureType type, GestureRecognized? onRecognized)
    {
        QGestureRecognizer2d? gesture = type switch
        {
            GestureType.TAP => new QGestureTap(),
            GestureType.DOUBLE_TAP => new QGestureDoubleTap(),
            GestureType.DRAG => new QGestureDrag(),
            GestureType.SLIDE => new QGestureSlide(),
            _ => null,
        };
        if (gesture is not null) (gesture._type, gesture._onRecognized) = (type, onRecognized);
        return gesture;
    }

    public virtual void OnTouchBegin(Vector2 position) { }
    public virtual void OnTouchMoved(Vector2 position) { }
    public virtual void OnTouchEnd(Vector2 position) { }

    public void DoRecognized(Vector2 param1, Vector2 param2) => _onRecognized?.Invoke(_type, param1, param2);
}

namespace FernWick.Game;

/// <summary>Every movement of a touch.</summary>
public sealed class QGestureSlide : QGestureRecognizer2d
{
    public override void OnTouchMoved(Vector2 position) => DoRecognized(position, Vector2.Zero);
}

namespace FernWick.Game;

/// <summary>A touch that moves away. It is reported once, as soon as it has gone far enough.</summary>
public sealed class QGestureDrag : QGestureRecognizer2d
{
    Vector2 _tapBegin;
    bool _recognizing;

    public override void OnTouchBegin(Vector2 position) => (_recognizing, _tapBegin) = (true, position);

    public override void OnTouchMoved(Vector2 position)
    {
        if (_recognizing && EndDrag(position)) _recognizing = false;
    }

    public override void OnTouchEnd(Vector2 position)
    {
        if (_recognizing) EndDrag(position);
        _recognizing = false;
    }

    bool EndDrag(Vector2 position)
    {
        if (Vector2.Distance(position, _tapBegin) < MoveThreshold) return false;
        DoRecognized(_tapBegin, position);
        return true;
    }
}

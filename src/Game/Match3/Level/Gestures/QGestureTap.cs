namespace FernWick.Game;

/// <summary>A touch that stays where it began.</summary>
public sealed class QGestureTap : QGestureRecognizer2d
{
    bool _recognizing;
    Vector2 _tapBegin;

    public override void OnTouchBegin(Vector2 position) => (_recognizing, _tapBegin) = (true, position);
    public override void OnTouchMoved(Vector2 position) => _recognizing &= Vector2.Distance(position, _tapBegin) <= MoveThreshold;

    public override void OnTouchEnd(Vector2 position)
    {
        OnTouchMoved(position);
        if (_recognizing) DoRecognized(_tapBegin, Vector2.Zero);
        _recognizing = false;
    }
}

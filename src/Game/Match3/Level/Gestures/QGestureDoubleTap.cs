namespace FernWick.Game;

/// <summary>Two taps at the same place, one soon after the other.</summary>
public sealed class QGestureDoubleTap : QGestureRecognizer2d
{
    bool _recognizing;
    Vector2 _tapBegin, _lastTap;
    double _lastTapTime;            // game time; 0: no tap waits for a second one

    public override void OnTouchBegin(Vector2 position) => (_recognizing, _tapBegin) = (true, position);
    public override void OnTouchMoved(Vector2 position) => _recognizing &= Vector2.Distance(position, _tapBegin) <= MoveThreshold;

    public override void OnTouchEnd(Vector2 position)
    {
        OnTouchMoved(position);
        if (_recognizing) OnTap(World.Current.Time.Total);
        _recognizing = false;
    }

    void OnTap(double now)
    {
        if (_lastTapTime > 0 && now - _lastTapTime < DoubleTapThreshold)
        {
            // A second tap elsewhere also discards the first.
            _lastTapTime = 0;
            if (Vector2.Distance(_lastTap, _tapBegin) <= MoveThreshold) DoRecognized(_tapBegin, Vector2.Zero);
        }
        else (_lastTap, _lastTapTime) = (_tapBegin, now);
    }
}

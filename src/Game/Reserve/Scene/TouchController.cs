namespace FernWick.Game;

/// <summary>Turns touches into events for a scene that lies behind the interface. The left mouse button is the one finger.</summary>
public sealed class TouchController : QGestureRecognizer
{
    /// <summary>In the common mode, a touch that begins on the interface raises no "began".</summary>
    public enum MODE { COMMON_MODE, UI_MODE }

    public enum Phase { Began, Moved, Stationary, Ended }

    public readonly record struct Touch(Phase Phase, Vector2 Position, Vector2 Delta = default);

    MODE m_mode;
    bool m_bTouching, _wasPressed;
    Vector2 _lastPosition;

    public event Action<Vector2>? OnSingleTouchBegan, OnSingleTouchEnd;

    /// <summary>The position, and how far it has moved in x and in y since the last frame.</summary>
    public event Action<Vector2, float, float>? OnSingleTouchMoved;

    public event Action<Vector2, Vector2>? OnMultiTouchBegan, OnMultiTouchMoved, OnMultiTouchEnd;

    bool IsOnInterface => m_mode == MODE.COMMON_MODE && GameUtils.IsPointerOverUIObject();

    public void SetMode(MODE mode) => m_mode = mode;

    public override void Update(float dt) => DeviceTouchCheck();

    public void DeviceTouchCheck()
    {
        if (ReadMouse() is { } touch) Report([touch]);
    }

    /// <summary>Instead of <see cref="DeviceTouchCheck"/>: a press that begins on the interface is ignored to its end.</summary>
    public void EditorTouchCheck()
    {
        if (ReadMouse() is not { } touch) return;
        if (touch.Phase == Phase.Began) m_bTouching = !IsOnInterface;
        if (m_bTouching) Report([touch.Phase == Phase.Stationary ? touch with { Phase = Phase.Moved } : touch]);
        if (touch.Phase == Phase.Ended) m_bTouching = false;
    }

    /// <summary>Raises the events for the touches of one frame. Of several, the first two count.</summary>
    public void Report(ReadOnlySpan<Touch> touches)
    {
        if (touches is [var first, var second, ..]) ReportTwo(first, second);
        else if (touches is [var only]) ReportOne(only);
    }

    void ReportOne(Touch touch)
    {
        if (touch.Phase == Phase.Began && !IsOnInterface) OnSingleTouchBegan?.Invoke(touch.Position);
        else if (touch.Phase == Phase.Moved) OnSingleTouchMoved?.Invoke(touch.Position, touch.Delta.X, touch.Delta.Y);
        else if (touch.Phase == Phase.Ended) OnSingleTouchEnd?.Invoke(touch.Position);
    }

    void ReportTwo(Touch first, Touch second)
    {
        bool Either(Phase phase) => first.Phase == phase || second.Phase == phase;
        var listeners = Either(Phase.Began) ? OnMultiTouchBegan
            : Either(Phase.Moved) ? OnMultiTouchMoved
            : Either(Phase.Ended) ? OnMultiTouchEnd : null;
        listeners?.Invoke(first.Position, second.Position);
    }

    Touch? ReadMouse()
    {
        var pointer = World.Get<Pointer>();
        Vector2 delta = pointer.Position - _lastPosition;
        Phase? phase = (_wasPressed, pointer.IsPressed) switch
        {
            (false, true) => Phase.Began,
            (true, true) => delta == Vector2.Zero ? Phase.Stationary : Phase.Moved,
            (true, false) => Phase.Ended,
            _ => null,
        };
        (_wasPressed, _lastPosition) = (pointer.IsPressed, pointer.Position);
        return phase is null ? null : new Touch(phase.Value, pointer.Position, delta);
    }
}

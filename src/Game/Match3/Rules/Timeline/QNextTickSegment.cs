namespace QMatch3;

/// <summary>Calls something in the next tick, after everything else of that tick.</summary>
public sealed class QNextTickSegment() : QTimelineSegmentBase(ETimelineSegmentType.NextTick)
{
    QEraseFlow _eraseFlow = null!;
    Action? _callback;

    public void Init(QEraseFlow flow, Action? callback)
    {
        _eraseFlow = flow;
        _callback = callback;
    }

    public override void OnSegmentTriggered() => _callback?.Invoke();
}

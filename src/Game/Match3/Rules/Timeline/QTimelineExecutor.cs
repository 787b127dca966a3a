namespace QMatch3;

/// <summary>
/// The timeline of one board. One call of <see cref="Tick"/> is one fixed step of the game; nothing here knows a clock, so a board runs the
/// same on the screen and headless.
/// </summary>
public sealed class QTimelineExecutor
{
    /// <summary>Gets a line for each segment that starts or ends: tick, what happened, cells. Two runs can be compared by it.</summary>
    public TextWriter? Trace { get; set; }

    uint _currentTick;
    QMinHeap<QTimelineSegmentBase> _segments = new();
    QMinHeap<QTimelineSegmentBase> _currentRunningSegments = new();
    bool _started;

    readonly List<QTimelineSegmentBase> _due = [];
    int _dueNotTriggered;
    uint _serial;

    /// <summary>A counter of everything on the timeline that may change the board, other than drop steps.</summary>
    internal uint Changes { get; private set; }

    internal void NoteChange() => Changes++;

    public uint CurrentTick() => _currentTick;

    /// <summary>Segments that wait, are due in this tick, or run.</summary>
    public int AllSegmentCount() => _segments.Count() + _dueNotTriggered + _currentRunningSegments.Count();

    public void StartTimeline()
    {
        _segments = new QMinHeap<QTimelineSegmentBase>();
        _currentRunningSegments = new QMinHeap<QTimelineSegmentBase>();
        _due.Clear();
        _dueNotTriggered = 0;
        _started = true;
        _currentTick = 0;
    }

    public void StopTimeline()
    {
        _started = false;
        _currentTick = 0;
    }

    public void Tick()
    {
        if (!_started) return;
        _currentTick++;

        // All ends of a tick come before all its triggers.
        foreach (var segment in _currentRunningSegments.AsSpan()) DecreaseSegFinishCountdown(segment);
        while (_currentRunningSegments.GetMin() is { SegFinishCountDown: 0 }) _due.Add(_currentRunningSegments.Pop()!);
        SortDue();
        for (int i = 0; i < _due.Count; i++)        // a listener may restart the timeline, which empties the list
        {
            var segment = _due[i];
            if (Trace != null) WriteTrace(segment, "ends");
            if (segment.SegType != ETimelineSegmentType.Drop) NoteChange();
            segment.OnSegmentEnd();
            QErasePool.Instance.Put(segment);
        }
        _due.Clear();

        foreach (var segment in _segments.AsSpan()) DecreaseSegCountdown(segment);
        while (_segments.GetMin() is { SegCountDown: 0 }) _due.Add(_segments.Pop()!);
        SortDue();
        _dueNotTriggered = _due.Count;
        for (int i = 0; i < _due.Count; i++)
        {
            var segment = _due[i];
            _dueNotTriggered--;
            segment.IsRunning = true;
            segment.SegFinishCountDown = segment.SegCount;
            _currentRunningSegments.Push(segment);
            if (Trace != null) WriteTrace(segment, "starts");
            if (segment.SegType != ETimelineSegmentType.Drop) NoteChange();
            segment.OnSegmentTriggered();
        }
        _due.Clear();
    }

    public void InsertTimelineSeg(QTimelineSegmentBase seg, uint countdown)
    {
        seg.SegCountDown = countdown;
        seg.Serial = _serial++;
        if (seg.SegType != ETimelineSegmentType.Drop) NoteChange();
        _segments.Push(seg);
    }

    public static void DecreaseSegCountdown(QTimelineSegmentBase seg)
    {
        if (seg.SegCountDown > 0) seg.SegCountDown--;
    }

    public static void DecreaseSegFinishCountdown(QTimelineSegmentBase seg)
    {
        if (seg.SegFinishCountDown > 0) seg.SegFinishCountDown--;
    }

    public void InsertSwapSegment(QEraseFlow flow, QCoordinate cf, QCoordinate ct)
    {
        var segment = New<QSwapSegment>();
        segment.Init(flow, cf, ct);
        InsertTimelineSeg(segment, 0);
    }

    public void InsertDoubleTapSegment(QEraseFlow flow, QEraseElement tapElement)
    {
        var segment = New<QDoubleTapSegment>();
        segment.Init(flow, tapElement);
        InsertTimelineSeg(segment, 0);
    }

    public void InsertDropSegment(QEraseFlow flow)
    {
        var segment = New<QDropSegment>();
        segment.Init(flow);
        InsertTimelineSeg(segment, 0);
    }

    public void InsertMatchSegment(QEraseFlow flow, QEraseMsg msg)
    {
        var segment = New<QMatchSegment>();
        segment.Init(flow, msg);
        InsertTimelineSeg(segment, msg.segDelay);
    }

    public void InsertAnimSegment(QEraseFlow flow, IReadOnlyList<IEraseAnim> anims)
    {
        var segment = New<QAnimSegment>();
        segment.Init(flow, anims);
        InsertTimelineSeg(segment, 0);
    }

    public void InsertBlockOperationSegment(QEraseFlow flow, uint segCount)
    {
        var segment = New<QBlockOperationSegment>();
        segment.Init(flow, segCount);
        InsertTimelineSeg(segment, 0);
    }

    public void InsertCellBlockSegmeng(QEraseFlow flow, QCoordinate co, uint segCount, uint countdown)
    {
        var segment = New<QCellBlockSegment>();
        segment.Init(flow, co, segCount);
        InsertTimelineSeg(segment, countdown);
    }

    public void InsertMagicExploreSegment(QEraseFlow flow)
    {
        var segment = New<QMagicExploreSegment>();
        segment.Init(flow);
        InsertTimelineSeg(segment, 0);
    }

    public void InsertMagicTurnSegment(QEraseFlow flow, QCoordinate co, uint delay)
    {
        var segment = New<QMagicTurnSegment>();
        segment.Init(flow, co);
        InsertTimelineSeg(segment, delay);
    }

    public void InsertNextTickSegment(QEraseFlow flow, Action? callback)
    {
        var segment = New<QNextTickSegment>();
        segment.Init(flow, callback);
        InsertTimelineSeg(segment, 0);
    }

    static T New<T>() where T : QTimelineSegmentBase, new() => QErasePool.Instance.Get<T>();

    // By kind, then in the order of insertion. The list is short and nearly always in order.
    void SortDue()
    {
        for (int i = 1; i < _due.Count; i++)
        {
            var segment = _due[i];
            int at = i;
            for (; at > 0 && IsBefore(segment, _due[at - 1]); at--) _due[at] = _due[at - 1];
            _due[at] = segment;
        }
    }

    static bool IsBefore(QTimelineSegmentBase a, QTimelineSegmentBase b) =>
        a.SegType != b.SegType ? a.SegType < b.SegType : a.Serial < b.Serial;

    /// <summary>Adds the pieces that a drop step has moved to the trace.</summary>
    internal void TraceFalls(List<QEraseElement> moved)
    {
        if (Trace == null) return;
        Trace.Write($"{_currentTick} {ETimelineSegmentType.Drop} moves");
        foreach (var e in moved) Trace.Write($" {e}");
        Trace.Write('\n');
    }

    void WriteTrace(QTimelineSegmentBase segment, string what)
    {
        if (segment.SegType == ETimelineSegmentType.Drop) return;   // comes every other tick; only what it moves matters
        Trace!.Write($"{_currentTick} {segment.SegType} {what}");
        segment.Describe(Trace);
        Trace.Write('\n');
    }
}

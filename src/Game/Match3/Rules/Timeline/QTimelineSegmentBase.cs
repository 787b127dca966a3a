namespace QMatch3;

/// <summary>What all segments share: their countdowns, their place in the heap, their reuse.</summary>
public abstract class QTimelineSegmentBase(ETimelineSegmentType segType) : ITimelineSegment, IMinHeapElement, IEraseReusableItem
{
    protected uint _segCount = 1;
    readonly ETimelineSegmentType _segType = segType;

    public bool IsRunning { get; set; }
    public uint SegCountDown { get; set; }
    public uint SegFinishCountDown { get; set; }

    public uint SegCount => _segCount;
    public ETimelineSegmentType SegType => _segType;

    /// <summary>The insertion number, which breaks ties: the first one in comes first.</summary>
    internal uint Serial;

    public virtual bool BlockAction => false;
    public virtual void OnSegmentTriggered() { }
    public virtual void OnSegmentEnd() { }

    public virtual void Reuse()
    {
        SegCountDown = 0;
        SegFinishCountDown = 0;
        IsRunning = false;
        _segCount = 1;
    }

    public int Compare(IMinHeapElement other)
    {
        var segment = (QTimelineSegmentBase)other;
        return (int)(Key - segment.Key);
    }

    uint Key => IsRunning ? SegFinishCountDown : SegCountDown;

    /// <summary>Adds to a trace what tells this segment from others of its kind.</summary>
    internal virtual void Describe(TextWriter trace) { }
}

namespace QMatch3;

/// <summary>A piece of work on the timeline: it waits, is triggered, runs and ends.</summary>
public interface ITimelineSegment
{
    bool IsRunning { get; set; }

    /// <summary>Ticks from the trigger to the end.</summary>
    uint SegCount { get; }

    /// <summary>Ticks left before the trigger.</summary>
    uint SegCountDown { get; set; }

    /// <summary>Ticks left before the end.</summary>
    uint SegFinishCountDown { get; set; }

    ETimelineSegmentType SegType { get; }
    bool BlockAction { get; }

    void OnSegmentTriggered();
    void OnSegmentEnd();
}

using QMatch3;

namespace FernWick.Game.Tests;

public class TimelineTests
{
    readonly QTimelineExecutor _timeline = new();
    readonly List<string> _log = [];

    [Theory] // ticks after its insertion in which a segment starts and ends
    [InlineData(0, 0, 1, 2)]
    [InlineData(1, 1, 1, 2)]
    [InlineData(3, 5, 3, 8)]
    public void A_segment_waits_and_runs(uint countdown, uint length, int start, int end)
    {
        _timeline.StartTimeline();
        Insert("a", ETimelineSegmentType.Match, countdown, length);
        Tick(10);
        Assert.Equal([$"{start} a starts", $"{end} a ends"], _log);
    }

    [Fact]
    public void All_ends_of_a_tick_come_first_and_each_kind_has_its_turn()
    {
        _timeline.StartTimeline();
        Insert("drop", ETimelineSegmentType.Drop, 1, 2);
        Insert("match", ETimelineSegmentType.Match, 1, 2);
        Insert("next", ETimelineSegmentType.NextTick, 3, 9);
        Insert("second swap", ETimelineSegmentType.Swap, 3, 9);
        Insert("third swap", ETimelineSegmentType.Swap, 3, 9);
        Tick(3);
        Assert.Equal(
        [
            "1 match starts", "1 drop starts",
            "3 match ends", "3 drop ends", "3 second swap starts", "3 third swap starts", "3 next starts",
        ], _log);
    }

    [Fact]
    public void What_an_end_inserts_starts_in_the_same_tick()
    {
        _timeline.StartTimeline();
        Insert("swap", ETimelineSegmentType.Swap, 0, 10, atEnd: () => Insert("match", ETimelineSegmentType.Match, 0, 1));
        Tick(11);
        Assert.Equal(["1 swap starts", "11 swap ends", "11 match starts"], _log);
    }

    [Fact]
    public void A_stopped_timeline_stands_still_and_starts_anew_without_its_segments()
    {
        _timeline.StartTimeline();
        Insert("old", ETimelineSegmentType.Match, 2, 1);
        Tick(1);
        _timeline.StopTimeline();
        Tick(5);
        Assert.Equal((0u, 1), (_timeline.CurrentTick(), _timeline.AllSegmentCount()));
        _timeline.StartTimeline();
        Tick(5);
        Assert.Empty(_log);
    }

    void Tick(int count)
    {
        for (int i = 0; i < count; i++) _timeline.Tick();
    }

    void Insert(string name, ETimelineSegmentType type, uint countdown, uint length, Action? atEnd = null) =>
        _timeline.InsertTimelineSeg(new Probe(type, length, what =>
        {
            _log.Add($"{_timeline.CurrentTick()} {name} {what}");
            if (what == "ends") atEnd?.Invoke();
        }), countdown);

    sealed class Probe : QTimelineSegmentBase
    {
        readonly Action<string> _tell;

        public Probe(ETimelineSegmentType type, uint length, Action<string> tell) : base(type)
        {
            _segCount = length;
            _tell = tell;
        }

        public override void OnSegmentTriggered() => _tell("starts");
        public override void OnSegmentEnd() => _tell("ends");
    }
}

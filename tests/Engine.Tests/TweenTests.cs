/*
 * Checks easing curves, tweens on a node and the sequences built from them against figures that
 * can be worked out by hand. A test of motion makes a node, starts something on it, steps the
 * world through simulated time and then reads the node's values. Callbacks write words into one
 * shared list, and Pass empties that list before it steps, so its result covers just its own
 * stretch of time. Since time passes by stepping, the results don't hang on how fast the machine
 * is.
 */
using FernWick.Support;

namespace FernWick.Engine.Tests;

public sealed class TweenTests
{
    /// <summary>
    /// Nodes and tweens are made without being handed this world, yet they move when it is stepped.
    /// </summary>
    readonly World _world = Worlds.WithContent();
    readonly List<string> _calls = [];

    /// <summary>Lets the time pass in steps of 0.1 s, and tells what was called.</summary>
    string Pass(double seconds)
    {
        _calls.Clear();
        // Rounding keeps a product that lands a hair above a whole number from costing one step
        // too many.
        for (int i = 0; i < Math.Round(seconds * 10); i++) _world.Step(0.1);
        return string.Join(", ", _calls);
    }

    /// <summary>
    /// InOutQuad gives 2 * 0.25² = 0.125, and OutQuad mirrors InQuad: 1 - 0.75² = 0.4375. A number
    /// after a Back ease sets its overshoot: "InBack 3" gives 0.25² * (4 * 0.25 - 3) = -0.125.
    /// </summary>
    [Theory] // the mirror images: at a quarter of the time
    [InlineData("Linear", 0.25f)]
    [InlineData("InQuad", 0.0625f)]
    [InlineData("OutQuad", 0.4375f)]
    [InlineData("InOutQuad", 0.125f)]
    [InlineData("InSine", 0.07612f)]
    [InlineData("OutCubic", 0.578125f)]
    [InlineData("InBack", -0.06414f)]
    [InlineData("InBack 3", -0.125f)]
    [InlineData("OutBack 0", 0.578125f)]       // without overshoot it is a cubic
    [InlineData("OutBounce", 0.47266f)]
    [InlineData("OutElastic", 0.91161f)]       // is swinging back already
    public void Eases_follow_their_curves(string name, float expected)
    {
        Assert.True(Ease.TryParse(name, out Ease ease));
        Assert.Equal(expected, ease.At(0.25f), 4);
        // Compared without tolerance: whatever a curve does in between, it must start at 0 and end
        // at 1 exactly.
        Assert.Equal((0, 1), (ease.At(0), ease.At(1)));
    }

    /// <summary>
    /// A curve needs its direction, Linear takes none, and what follows the name must be a number.
    /// Refusal is a plain false, for the empty name too.
    /// </summary>
    [Theory]
    [InlineData("Quad")]
    [InlineData("OutLinear")]
    [InlineData("OutBack x")]
    [InlineData("")]
    public void Unknown_eases_are_refused(string name) => Assert.False(Ease.TryParse(name, out _));

    [Theory] // x goes from 0 to 10 in one second, linearly; after so many seconds it is…
    [InlineData(0.5, 5, "")]
    [InlineData(2.0, 10, "")]
    [InlineData(0.5, 0, "delay")]
    [InlineData(1.0, 5, "delay")]
    [InlineData(1.5, 5, "loop")]
    [InlineData(1.8, 2, "yoyo")]
    [InlineData(3.0, 0, "yoyo")]               // two turns end where they began
    [InlineData(0.5, 2.5, "slow")]
    [InlineData(0.5, 5, "slow real")]
    public void Moves_with_its_settings(double seconds, float x, string settings)
    {
        var node = new Node("a");
        Tween tween = node.MoveTo(new(10, 0), 1, Ease.Linear);
        if (settings == "delay") tween.After(0.5f);
        if (settings == "loop") tween.Loop();
        // Out and back count as two turns: after 1.8 s x is on its way back at 2, and after 3 s it
        // rests at 0, where a third turn would have brought it to 10 again.
        if (settings == "yoyo") tween.Loop(2, yoyo: true);
        // "slow real" matches this line and the next. At half speed 0.5 s count as 0.25 s, hence
        // 2.5; in real time the scale is ignored and x reaches 5.
        if (settings.StartsWith("slow", StringComparison.Ordinal)) _world.Time.Scale = 0.5f;
        if (settings.EndsWith("real", StringComparison.Ordinal)) tween.InRealTime();
        Pass(seconds);
        Assert.Equal(x, node.Position.X, 3);
    }

    [Fact]
    public void Calls_at_begin_step_and_end_and_survives_exceptions_in_them()
    {
        // The second OnBegin adds to the first instead of replacing it, and its exception stops
        // neither the steps nor the end.
        new Node("a").FadeTo(0, 0.2f).After(0.1f)
            .OnBegin(() => _calls.Add("begin")).OnBegin(() => throw new InvalidOperationException("on purpose"))
            .OnStep(() => _calls.Add("step")).Then(() => _calls.Add("end"));
        Assert.Equal("begin, step, step, step, end", Pass(1));
    }

    /// <summary>
    /// After half a second alpha is 0.5, and a tween stopped there leaves it so. Completing jumps
    /// to 0 and calls the end; killing another id changes nothing, so the tween gets to 0 and calls
    /// by itself.
    /// </summary>
    [Theory]
    [InlineData("destroy", "", 0.5f)]
    [InlineData("kill", "", 0.5f)]
    [InlineData("complete", "end", 0)]
    [InlineData("kill by id", "", 0.5f)]
    [InlineData("kill by other id", "end", 0)]
    [InlineData("pause", "", 0.5f)]
    public void Ends_early(string deed, string calls, float alpha)
    {
        var node = new Node("a");
        Tween tween = node.FadeTo(0, 1, Ease.Linear).As("fading").Then(() => _calls.Add("end"));
        Pass(0.5);
        _calls.Clear();
        switch (deed)
        {
            case "destroy": node.Destroy(); break;
            case "kill": tween.Kill(); break;
            case "complete": tween.Kill(complete: true); break;
            case "kill by id": Tween.Kill("fading"); break;
            case "kill by other id": Tween.Kill("moving"); break;
            case "pause": tween.Pause(); break;
        }
        // The calls of the deed itself must be read first, because Pass clears the list. Joined
        // without a separator, an end called both at once and later would show as "endend".
        string atOnce = string.Join(", ", _calls), later = Pass(1);
        Assert.Equal(calls, atOnce + later);
        Assert.Equal(alpha, node.Alpha, 3);
    }

    [Fact]
    public void One_made_within_a_frame_begins_with_the_next()
    {
        var node = new Node("a");
        // The post runs inside the first step, so the new tween misses that step and moves by 0.1
        // s, that is 1, in the second.
        _world.Post(() => node.MoveTo(new(10, 0), 1, Ease.Linear));
        _world.Step(0.1);
        Assert.Equal(0, node.Position.X);
        _world.Step(0.1);
        Assert.Equal(1, node.Position.X, 3);
    }

    /// <summary>
    /// The timeline: the first move takes 0 to 1 s, the joined turn starts with it and is over at
    /// 0.5 s, the interval lasts until 1.5 s, and the second move until 2.5 s. CallAt counts from
    /// the start, while Call takes its place at the end of what has been added so far. Nothing runs
    /// before Play.
    /// </summary>
    Sequence Build(Node node) => new Sequence(paused: true)
        .Call(() => _calls.Add("begin"))
        .Append(node.MoveTo(new(10, 0), 1, Ease.Linear))
        .Join(node.RotateTo(90, 0.5f, Ease.Linear).Then(() => _calls.Add("turned")))
        .Interval(0.5f)
        .Append(node.MoveTo(new(10, 10), 1, Ease.Linear))
        .CallAt(0.2f, () => _calls.Add("early"))
        .Call(() => _calls.Add("end"));

    [Fact]
    public void A_sequence_runs_its_parts_in_their_time()
    {
        var node = new Node("a");
        Sequence sequence = Build(node);
        Assert.Equal(2.5f, sequence.Length);
        Assert.Equal("", Pass(1));

        sequence.Play();
        Assert.Equal("begin, early", Pass(0.4));
        // 0.4 s of a turn that takes 0.5 s: 90 * 0.8 = 72.
        Assert.Equal(72, node.Rotation, 3);
        Assert.Equal("turned", Pass(1));
        Assert.Equal(new(10, 0), node.Position);
        Assert.Equal("", Pass(0.6));
        // 2 s have been played, so the second move, begun at 1.5 s, is halfway.
        Assert.Equal(5, node.Position.Y, 3);
        Assert.Equal("end", Pass(2));
        Assert.True(sequence.IsOver);
    }

    /// <summary>
    /// With yoyo, 3.0 s is 0.5 s into the way back, which is the state at 2.0 s: (10, 5). At 5.5 s
    /// the third turn goes forwards again, and so it calls again.
    /// </summary>
    [Theory] // one turn takes 2.5 s
    [InlineData(false, 3.0, 5, 0, "begin, early, turned, end, begin, early, turned")]
    [InlineData(true, 3.0, 10, 5, "begin, early, turned, end")]                          // on the way back nothing calls
    [InlineData(true, 4.5, 5, 0, "begin, early, turned, end")]
    [InlineData(true, 5.5, 5, 0, "begin, early, turned, end, begin, early, turned")]
    public void A_sequence_loops(bool yoyo, double seconds, float x, float y, string calls)
    {
        var node = new Node("a");
        Sequence sequence = Build(node);
        sequence.Loop(3, yoyo);
        sequence.Play();
        Assert.Equal(calls, Pass(seconds));
        Assert.True(Vector2.Distance(new(x, y), node.Position) < 0.01f, node.Position.ToString());
    }

    [Fact]
    public void A_sequence_goes_on_without_a_part_that_is_gone()
    {
        var node = new Node("a");
        Build(node).Play();
        node.Destroy();
        // The turn went with its node and so did its "turned", but the sequence's own calls still
        // come.
        Assert.Equal("begin, early, end", Pass(3));
    }

    /// <summary>
    /// The path is 40 long, so 0.3 s covers 12 of the first side, and 0.9 s covers 36: all 30 of it
    /// and 6 of the second.
    /// </summary>
    [Theory] // over a corner, from (0, 0) through (30, 0) to (30, 10): the first side takes three quarters of the time
    [InlineData(false, 0.3, 12, 0)]
    [InlineData(false, 0.9, 30, 6)]
    [InlineData(true, 1.0, 30, 10)]
    public void A_path_is_walked_at_an_even_pace(bool smooth, double seconds, float x, float y)
    {
        var node = new Node("a");
        node.MoveAlong([new(30, 0), new(30, 10)], 1, Ease.Linear, smooth);
        Pass(seconds);
        Assert.True(Vector2.Distance(new(x, y), node.Position) < 0.01f, node.Position.ToString());
    }

    [Fact]
    public void A_smooth_path_passes_its_corners_in_a_bow()
    {
        var node = new Node("a");
        float highest = 0, nearest = 100;
        // Paths are smooth unless told otherwise. No given point has y above 0, so a positive y
        // can come only from the curve swinging out before the corner.
        node.MoveAlong([new(50, 0), new(100, -50)], 1, Ease.Linear).OnStep(() =>
        {
            highest = MathF.Max(highest, node.Position.Y);
            nearest = MathF.Min(nearest, Vector2.Distance(node.Position, new(50, 0)));
        });
        // Steps of 0.1 s would be some 12 units apart and could jump past the corner; these are
        // fine enough to catch the path within 0.5 of it.
        for (int i = 0; i < 200; i++) _world.Step(0.005);
        Assert.InRange(highest, 1, 10);
        Assert.InRange(nearest, 0, 0.5f);
    }

    [Fact]
    public void Running_allocates_nothing()
    {
        var node = new Node("a");
        // The long durations keep these tweens running throughout, while the sequence of 2 s turns
        // round several times.
        node.MoveTo(new(10, 0), 1000);
        node.MoveAlong([new(30, 0), new(30, 10)], 1000);
        new Sequence().Append(node.FadeTo(0, 1)).Append(node.ScaleTo(2, 1)).Loop(yoyo: true);
        Tween.Value(0, 1, 1000, _ => { });
        // A warm-up, so that what is allocated once at the start isn't counted.
        for (int i = 0; i < 100; i++) _world.Step(0.05);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 100; i++) _world.Step(0.05);
        }));
    }
}

/*
 * Records the hooks of components as text and compares it with the expected order. Recorder adds a
 * line for each hook to a shared list, which Calls joins and empties, so an assertion sees what
 * has happened since the one before. Time moves when a test calls Step, and its length decides
 * whether a fixed update falls into the frame. Delays and routines write into the same list.
 */
namespace FernWick.Engine.Tests;

/// <summary>In which order and when a component's hooks run, and what ends with its object.</summary>
public sealed class LifeTests
{
    readonly World _world = new(new SetClock());
    readonly List<string> _calls = [];

    sealed class Recorder(List<string> calls, string name) : Component
    {
        /// <summary>
        /// Runs inside OnDestroyed, after the line is written, so a test can act in the middle of a
        /// destruction.
        /// </summary>
        public Action? WhenDestroyed { get; init; }

        protected internal override void OnCreated() => calls.Add($"{name} created");
        protected internal override void OnEnabled() => calls.Add($"{name} enabled");
        protected internal override void OnStarted() => calls.Add($"{name} started");
        protected internal override void OnDisabled() => calls.Add($"{name} disabled");
        protected internal override void OnDestroyed() { calls.Add($"{name} destroyed"); WhenDestroyed?.Invoke(); }
        public override void FixedUpdate() => calls.Add($"{name} fixed");
        public override void Update(float dt) => calls.Add($"{name} update");
        public override void LateUpdate(float dt) => calls.Add($"{name} late");
    }

    string Calls()
    {
        string text = string.Join(", ", _calls);
        _calls.Clear();
        return text;
    }

    [Fact]
    public void Starts_in_the_next_frame_and_never_inside_the_call_that_makes_it()
    {
        var node = new Node("a");
        node.Add(new Recorder(_calls, "a"));
        Assert.Equal("a created, a enabled", Calls());

        _world.Step(0.02);
        // The fixed step is 0.02 long, so this frame holds one and the next, of 0.01, none.
        Assert.Equal("a started, a fixed, a update, a late", Calls());

        _world.Step(0.01);
        Assert.Equal("a update, a late", Calls());
    }

    [Fact]
    public void Is_created_by_its_first_activation_parents_first()
    {
        var parent = new Node("p", active: false);
        var child = new Node("c", parent);
        // The child's component is added first, yet the parent's is created first below: the tree
        // decides, not the order of adding.
        child.Add(new Recorder(_calls, "c"));
        parent.Add(new Recorder(_calls, "p"));
        _world.Step(0.02);
        Assert.Equal("", Calls());

        parent.SetActive(true);
        Assert.Equal("p created, p enabled, c created, c enabled", Calls());

        parent.SetActive(false);
        parent.SetActive(true);
        // Creation happens once; a second activation brings just the enabling.
        Assert.Equal("p disabled, c disabled, p enabled, c enabled", Calls());
    }

    [Fact]
    public void Destruction_counts_at_once_and_happens_at_the_end_of_the_frame()
    {
        var parent = new Node("p");
        var saved = new Node("saved", parent);
        var lost = new Node("lost", parent);
        Node home = _world.ActiveScene;
        // Moves saved out of the tree while its parent is being destroyed, which has to rescue it.
        parent.Add(new Recorder(_calls, "p") { WhenDestroyed = () => saved.SetParent(home) });
        saved.Add(new Recorder(_calls, "saved"));
        // Asking for the destruction again from within must not run the hooks twice.
        lost.Add(new Recorder(_calls, "lost") { WhenDestroyed = lost.DestroyNow });
        // Gets the start over, so that the list holds nothing but the destruction afterwards.
        _world.Step(0.001);
        _calls.Clear();

        parent.Destroy();
        Assert.False(lost.IsAlive);
        Assert.Null(home.Find("p"));
        Assert.Equal("", Calls());

        _world.Step(0.001);
        // saved is missing here: it was neither disabled nor updated in this frame. It goes on
        // with the next one, without a new start.
        Assert.Equal("p disabled, p destroyed, lost disabled, lost destroyed", Calls());
        Assert.True(saved.IsAlive);

        _world.Step(0.001);
        Assert.Equal("saved update, saved late", Calls());
    }

    [Theory] // what happens after 0.5 of the 1 second that a delay and a routine wait
    [InlineData("nothing", "delay, routine")]
    [InlineData("disable", "delay, routine")]          // the component alone is switched off
    [InlineData("deactivate", "")]
    [InlineData("deactivate and activate", "")]        // they don't come back
    [InlineData("deactivate parent", "")]
    [InlineData("destroy", "")]
    [InlineData("destroy component", "")]
    public void Delays_and_routines_end_with_their_object(string deed, string expected)
    {
        var parent = new Node("p");
        var node = new Node("a", parent);
        // The recorder gets a list of its own, so its hooks don't mix with what the delay and the
        // routine write.
        var component = node.Add(new Recorder([], "a"));
        component.Delay(1, () => _calls.Add("delay"));
        component.StartRoutine(Steps());
        // One frame lets both waits begin before the deed; the twelve after it add 1.2 seconds and
        // carry them past their end.
        _world.Step(0.1);

        if (deed == "disable") component.Enabled = false;
        if (deed.StartsWith("deactivate", StringComparison.Ordinal))
            (deed.EndsWith("parent", StringComparison.Ordinal) ? parent : node).SetActive(false);
        if (deed.EndsWith("and activate", StringComparison.Ordinal)) node.SetActive(true);
        if (deed == "destroy") node.Destroy();
        if (deed == "destroy component") component.Destroy();

        for (int i = 0; i < 12; i++) _world.Step(0.1);
        Assert.Equal(expected, Calls());

        System.Collections.IEnumerator Steps()
        {
            yield return Wait.Seconds(1);
            _calls.Add("routine");
        }
    }

    [Fact] // as when a slow machine loads behind a cover: one frame lasts longer than the world counts
    public void A_suspended_routine_waits_on_where_it_was()
    {
        var node = new Node("a");
        node.Add(new Recorder([], "a")).StartRoutine(Steps());
        _world.Step(0.1);
        node.Suspended = true;
        _world.Step(0.5);
        // These two frames last 3.5 seconds, more than the whole wait. Had they counted, the
        // routine would go on in the next step.
        _world.Step(3);
        node.Suspended = false;
        _world.Step(0.1);
        Assert.Equal("", Calls());
        // 0.1 before the pause and 0.1 after it are behind the routine; these 0.9 complete the
        // second.
        for (int i = 0; i < 9; i++) _world.Step(0.1);
        Assert.Equal("went on", Calls());

        System.Collections.IEnumerator Steps()
        {
            yield return Wait.RealSeconds(1);
            _calls.Add("went on");
        }
    }

    [Fact]
    public void A_delay_of_nothing_comes_in_the_next_frame_and_equal_ones_in_the_order_of_asking()
    {
        var component = new Node("a").Add(new Recorder([], "a"));
        component.Delay(0, () =>
        {
            _calls.Add("1");
            // Asked for while the delays are being run, it waits for the next frame. Otherwise a
            // delay that renews itself would never let the frame end.
            component.Delay(0, () => _calls.Add("3"));
        });
        component.Delay(0, () => _calls.Add("2"));
        Assert.Equal("", Calls());
        _world.Step(0.02);
        Assert.Equal("1, 2", Calls());
        _world.Step(0.02);
        Assert.Equal("3", Calls());
    }

    [Fact]
    public void An_exception_ends_only_its_own_call()
    {
        var component = new Node("a").Add(new Recorder(_calls, "a"));
        component.Delay(0, () => throw new InvalidOperationException("on purpose"));
        component.Delay(0, () => _calls.Add("next"));
        _world.Step(0.001);
        // Contains, since the recorder's own hooks stand in the same text.
        Assert.Contains("next", Calls());
    }

    [Fact]
    public void A_long_frame_is_capped_for_frame_and_fixed_time_alike()
    {
        new Node("a").Add(new Recorder(_calls, "a"));
        _world.Step(3);
        // 3 seconds count as 0.1, which holds five fixed steps of 0.02.
        Assert.Equal(5, _calls.Count(c => c == "a fixed"));
        Assert.Equal(0.1, _world.Time.Total, 5);
    }
}

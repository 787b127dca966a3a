using CGU;
using KeshSDK;

namespace FernWick.Game.Tests;

public sealed class TimerTests
{
    readonly World _world = new(new SetClock());
    readonly Node _node = new("owner");
    readonly List<double> _calls = [];

    const double Frame = 1 / 16.0; // adds up without rounding

    void Run(double seconds)
    {
        for (double time = 0; time < seconds; time += Frame) _world.Step(Frame);
    }

    bool Note()
    {
        _calls.Add(_world.Time.RealTotal);
        return false;
    }

    [Fact]
    public void A_repeat_timer_runs_in_real_time_and_a_delay_in_game_time()
    {
        _world.Time.Scale = 0.5f;
        double delayed = 0;
        QTimerManager.ScheduleTimedCallback(_node, 1, Note);
        ComponentExt.Delay(QTimerManager.Instance, 1, () => delayed = _world.Time.RealTotal);
        Run(2.5);
        Assert.Equal([1 + Frame, 2 + Frame], _calls); // it begins with its first frame
        Assert.Equal(2, delayed);
    }

    [Fact]
    public void It_ends_when_its_function_says_so_and_survives_one_that_throws()
    {
        int calls = 0;
        LoopedCallback timer = QTimerManager.ScheduleTimedCallback(_node, 1, () => ++calls switch
        {
            1 => throw new InvalidOperationException("once"),
            3 => true,
            _ => false,
        });
        Run(5);
        Assert.Equal(3, calls);
        Assert.False(timer.IsAlive);
    }

    [Fact]
    public void It_is_silent_after_a_stop_and_after_its_object_was_switched_off()
    {
        LoopedCallback stopped = QTimerManager.ScheduleTimedCallback(_node, 1, Note);
        var other = new Node("other");
        QTimerManager.ScheduleTimedCallback(other, 1, Note);
        Run(0.5);
        stopped.Stop();
        other.SetActive(false);
        other.SetActive(true);
        Run(3);
        Assert.Empty(_calls);
        Assert.False(stopped.IsAlive);
    }

    [Fact]
    public void A_pause_does_not_count_for_named_waits()
    {
        var timer = new UpdateTimer();
        timer.SetStartTime(WaitType.HeartBeat, 2);
        Run(1);
        timer.TimePause(true);
        Run(4);
        timer.TimePause(false);
        timer.TimePause(false);
        Run(1);
        Assert.False(timer.OnUpdateTime(WaitType.HeartBeat));
        Run(Frame);
        Assert.True(timer.OnUpdateTime(WaitType.HeartBeat));
        Assert.False(timer.OnUpdateTime(WaitType.Delay));
    }

    [Fact]
    public void Work_from_other_threads_runs_in_the_next_frame_in_its_order()
    {
        QMainThreadRunner runner = QMainThreadRunner.Instance;
        var ran = new List<int>();
        runner.CallInMainThread(() => ran.Add(0)); // nobody is the main thread yet
        Assert.Empty(ran);
        runner.Init();

        var other = new Thread(() =>
        {
            runner.CallInMainThread(() => { ran.Add(1); runner.CallInMainThread(() => ran.Add(2)); });
            runner.CallInMainThread(() => throw new InvalidOperationException("between"));
            runner.CallInMainThread(() => ran.Add(3));
        });
        other.Start();
        other.Join();
        Assert.Empty(ran);
        _world.Step(0.1);
        Assert.Equal([0, 1, 2, 3], ran);

        runner.CallInMainThread(() => ran.Add(4));
        Assert.Equal(5, ran.Count);
    }

    [Fact]
    public void A_thread_without_a_world_finds_the_game_that_started_it()
    {
        GoogleTaskUtils.DoInit(null);
        var ran = new List<string>();
        var worker = new Thread(() => GoogleTaskUtils.SafeInvoke(() =>
        {
            ran.Add($"worker {GoogleTaskUtils.IsInMainThread()}");
            QMainThreadRunner.Instance.CallInMainThread(() => ran.Add($"called {GoogleTaskUtils.IsInMainThread()}"));
            GoogleTaskUtils.ExecuteInMainThread(() => ran.Add("executed"));
        }));
        worker.Start();
        worker.Join();
        Assert.Single(ran);
        _world.Step(0.1);
        Assert.Equal(["worker False", "called True", "executed"], ran);
    }

    [Fact]
    public void A_routine_can_be_stopped_by_its_steps()
    {
        var steps = GoogleTaskUtils.WaitForSecondsEnumerator(1, () => Note(), iterations: 0);
        GoogleTaskUtils.TaskStartCoroutine(steps);
        Run(1.5);
        GoogleTaskUtils.TaskStopCoroutine(steps);
        Run(3);
        Assert.Single(_calls);
    }

    [Fact]
    public void Frames_and_shared_waits_are_counted_for_each_caller()
    {
        var order = new List<string>();
        GoogleTaskUtils.WaitForFrames(0, () => order.Add("at once"));
        Assert.Single(order);
        GoogleTaskUtils.WaitForFrames(2, () => order.Add("two frames"));
        _world.Step(0.1);
        Assert.Single(order);
        _world.Step(0.1);
        Assert.Equal(2, order.Count);

        Assert.Same(GoogleTaskUtils.GetWaitForSeconds(1), GoogleTaskUtils.GetWaitForSeconds(1));
        double start = _world.Time.RealTotal;
        GoogleTaskUtils.WaitForSeconds(1, () => Note(), 2);
        Run(0.5);
        GoogleTaskUtils.WaitForSeconds(1, () => Note()); // waits on the same object, half a second later
        Run(3);
        Assert.Equal([1, 1.5, 2], _calls.Select(t => t - start));
    }
}

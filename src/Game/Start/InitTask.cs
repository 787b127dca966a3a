using System.Collections;

namespace FernWick.Game;

/// <summary>One step of the game's start. The steps run one after the other; the weight is a step's share of the loading bar.</summary>
public sealed class InitTask
{
    public enum State { Start, Doing, Done }

    /// <summary>The steps that wait, and how far the start has come.</summary>
    sealed class Steps
    {
        public readonly Queue<InitTask> Tasks = new();
        public int TotalCount, DoneCount;
        public Action<float>? Progress;
        public Action? Finished;
    }

    readonly Action<InitTask> _initFunc;
    readonly int _weight;
    readonly Steps _queue;

    InitTask(Action<InitTask> initFunc, int weight, Steps queue) => (_initFunc, _weight, _queue) = (initFunc, weight, queue);

    public State state { get; private set; }

    static Steps Own => World.Current.Get<Steps>();

    /// <summary>Is told how much of the start is done, from 0 to 1.</summary>
    public static event Action<float> onProgresEvent
    {
        add => Own.Progress += value;
        remove => Own.Progress -= value;
    }

    public static event Action onFinishEvent
    {
        add => Own.Finished += value;
        remove => Own.Finished -= value;
    }

    /// <summary>Adds a step. Its function must call <see cref="Done"/>, now or later: nothing else ends it.</summary>
    public static void AddTask(Action<InitTask> function, int weight)
    {
        Steps queue = Own;
        queue.Tasks.Enqueue(new InitTask(function, weight, queue));
        queue.TotalCount += weight;
    }

    public void Done() => state = State.Done;
    public void Doing() => state = State.Doing;

    /// <summary>Tells how much of this step is done.</summary>
    public void SetProgress(float fraction) => _queue.Progress?.Invoke(Share(_queue, _weight * fraction));

    public static float GetProgress(float fraction, int weight) => Share(Own, weight * fraction);

    static float Share(Steps queue, float more) => MathF.Min(1, (queue.DoneCount + more) / queue.TotalCount);

    /// <summary>
    /// Each frame either starts the first step or removes it when it is done. Completion is reported one frame after the last step.
    /// </summary>
    public static IEnumerator Execute()
    {
        Steps queue = Own;
        queue.Progress?.Invoke(Share(queue, 0));
        queue.DoneCount = 0;
        while (queue.Tasks.TryPeek(out InitTask? task))
        {
            if (task.state == State.Done)
            {
                queue.Tasks.Dequeue();
                task.SetProgress(1);
                queue.DoneCount += task._weight;
            }
            else if (task.state == State.Start) task.Begin();
            yield return null;
        }
        queue.Finished?.Invoke();
    }

    /// <summary>A step that fails is logged and skipped, so that the game starts without it.</summary>
    void Begin()
    {
        Doing();
        try { _initFunc(this); }
        catch (Exception e)
        {
            Log.Exception(e);
            Done();
        }
    }

    /// <summary>Starts all steps at once, without waiting for any.</summary>
    public static void ExecuteImmediately()
    {
        Steps queue = Own;
        while (queue.Tasks.TryDequeue(out InitTask? task)) task.Begin();
        queue.Finished?.Invoke();
    }
}

namespace FernWick.Game;

public enum QTaskStatus { Todo = -1, Start, Doing, Done, Error }

/// <summary>A job for a <see cref="QTaskPool{T}"/>.</summary>
public interface ITask
{
    int SerialId { get; }

    /// <summary>The larger starts first.</summary>
    int Priority { get; }

    /// <summary>Set by the agent when the task has ended, with success or failure.</summary>
    bool Done { get; }
}

/// <summary>Works on one task at a time.</summary>
public interface ITaskAgent<T> where T : class, ITask
{
    T? Task { get; }

    void Initialize();
    void Update(float elapseSeconds, float realElapseSeconds);
    void Shutdown();
    void Start(T task);

    /// <summary>Drops the task without telling anybody.</summary>
    void Reset();
}

/// <summary>Numbers the tasks of one class from 0.</summary>
static class Serial<TTask>
{
    static int _last = -1;

    public static int Next() => Interlocked.Increment(ref _last);
}

/// <summary>Hands tasks to a fixed number of agents: by priority, and equal ones in the order in which they came.</summary>
public sealed class QTaskPool<T> where T : class, ITask
{
    public delegate bool TaskDataCompareCallback(T task);

    readonly Stack<ITaskAgent<T>> _free = [];
    readonly List<ITaskAgent<T>> _working = [];
    readonly List<T> _waiting = [];

    public int TotalAgentCount => FreeAgentCount + WorkingAgentCount;
    public int FreeAgentCount => _free.Count;
    public int WorkingAgentCount => _working.Count;
    public int WaitingTaskCount => _waiting.Count;

    public void AddAgent(ITaskAgent<T> agent)
    {
        (agent ?? throw new ArgumentException("Task agent is invalid.")).Initialize();
        _free.Push(agent);
    }

    public void AddTask(T task) => _waiting.Insert(_waiting.FindLastIndex(other => other.Priority >= task.Priority) + 1, task);

    /// <summary>Frees the agents whose tasks have ended, then starts waiting tasks. A task's callbacks may add and remove tasks.</summary>
    public void Update(float elapseSeconds, float realElapseSeconds)
    {
        for (int i = 0; i < _working.Count;)
        {
            ITaskAgent<T> agent = _working[i];
            if (agent.Task!.Done) Free(agent);
            else agent.Update(elapseSeconds, realElapseSeconds);
            if (i < _working.Count && _working[i] == agent) i++;
        }
        while (_waiting is [var task, ..] && _free.TryPop(out ITaskAgent<T>? agent))
        {
            _waiting.RemoveAt(0);
            _working.Add(agent);
            agent.Start(task);
            if (task.Done) Free(agent);
        }
    }

    /// <summary>Gives the task, or null when there is none of that id. None of its callbacks is called.</summary>
    public T? RemoveTask(int serialId)
    {
        T? task = GetTaskForSerialId(serialId);
        if (task is not null && !_waiting.Remove(task)) Free(_working.Find(agent => agent.Task == task)!);
        return task;
    }

    public void RemoveAllTasks()
    {
        _waiting.Clear();
        while (_working is [var agent, ..]) Free(agent);
    }

    public void Shutdown()
    {
        while (_free.TryPop(out ITaskAgent<T>? agent)) agent.Shutdown();
        foreach (ITaskAgent<T> agent in _working) agent.Shutdown();
        _working.Clear();
        _waiting.Clear();
    }

    void Free(ITaskAgent<T> agent)
    {
        if (!_working.Remove(agent)) return;
        agent.Reset();
        _free.Push(agent);
    }

    // ---- Finding tasks

    public List<T> GetWorkIngTaskList() => _working.ConvertAll(agent => agent.Task!);
    public IReadOnlyList<T> GetWaitTaskList() => _waiting;

    public T? GetWorkTaskForSerialId(int serialId) => GetWorkIngTaskList().Find(task => task.SerialId == serialId);
    public T? GetWaitTaskForSerialId(int serialId) => _waiting.Find(task => task.SerialId == serialId);
    public T? GetTaskForSerialId(int serialId) => GetWorkTaskForSerialId(serialId) ?? GetWaitTaskForSerialId(serialId);

    /// <summary>A running task comes before a waiting one.</summary>
    public T? GetWaitOrWorkingTask(TaskDataCompareCallback? fits) =>
        fits is null ? null : GetWorkIngTaskList().Find(fits.Invoke) ?? _waiting.Find(fits.Invoke);
}

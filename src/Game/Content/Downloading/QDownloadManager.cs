/*
 * Queues downloads in a task pool, whose agents carry them out, and passes on what the agents
 * report as events. AddDownload makes a task, Update lets the pool work, and each agent callback
 * ends in Tell, which counts the bytes for the speed and raises the matching event. An agent
 * helper must be added before the first download, and nothing moves on without regular calls of
 * Update.
 */
namespace FernWick.Game;

/// <inheritdoc cref="IDownloadManager"/>
public sealed class QDownloadManager : SingletonNew<QDownloadManager>, IDownloadManager
{
    readonly QTaskPool<QDownloadTask> _tasks = new();
    readonly QDownloadCounter _counter = new(updateInterval: 1, recordInterval: 30);
    readonly Reachability _network = new();

    public event EventHandler<QDownloadEventArgs>? DownloadStart, DownloadUpdate, DownloadSuccess, DownloadFailure;

    public int TotalAgentCount => _tasks.TotalAgentCount;
    public int FreeAgentCount => _tasks.FreeAgentCount;
    public int WorkingAgentCount => _tasks.WorkingAgentCount;
    public int WaitingTaskCount => _tasks.WaitingTaskCount;
    /// <summary>
    /// 1 &lt;&lt; 20 bytes are 1 MiB. A task copies this value and Timeout when it is added, so a
    /// later change leaves queued and running downloads alone.
    /// </summary>
    public int FlushSize { get; set; } = 1 << 20;
    public float Timeout { get; set; } = 30;
    public float CurrentSpeed => _counter.CurrentSpeed;

    /// <summary>Without a network no download starts, and none runs out of time.</summary>
    public bool InternetReachability { get => _network.IsReachable; set => _network.IsReachable = value; }

    /// <summary>
    /// The lambdas read the event fields at each report, not now, so listeners who subscribe after
    /// the agent was added are heard too.
    /// </summary>
    public void AddDownloadAgentHelper(IDownloadAgentHelper helper) => _tasks.AddAgent(new QDownloadAgent(helper)
    {
        DownloadAgentStart = agent => Tell(DownloadStart, agent),
        DownloadAgentUpdate = (agent, bytes) => Tell(DownloadUpdate, agent, bytes),
        DownloadAgentSuccess = (agent, bytes) => Tell(DownloadSuccess, agent, bytes),
        DownloadAgentFailure = (agent, message) => Tell(DownloadFailure, agent, error: message),
    });

    void Tell(EventHandler<QDownloadEventArgs>? listeners, QDownloadAgent agent, long bytes = 0, string? error = null)
    {
        // Counted even when nobody listens. Start and failure pass 0, which the counter ignores.
        _counter.RecordDownloadedLength(bytes);
        // Not null here: the agent sets its Task before it begins, and a task that has ended
        // counts as done only after this callback.
        QDownloadTask task = agent.Task!;
        listeners?.Invoke(agent,
            new(task.SerialId, task.DownloadPath, task.DownloadUri, agent.CurrentLength, task.Progress, task.UserData, error));
    }

    public int AddDownload(string downloadPath, string downloadUri, int priority = 0, object? userData = null)
    {
        if (string.IsNullOrEmpty(downloadPath)) throw new ArgumentException("Download path is invalid.");
        if (string.IsNullOrEmpty(downloadUri)) throw new ArgumentException("Download uri is invalid.");
        if (TotalAgentCount == 0) throw new InvalidOperationException("You must add download agent first.");
        var task = new QDownloadTask(downloadPath, downloadUri, priority, FlushSize, Timeout, userData);
        _tasks.AddTask(task);
        return task.SerialId;
    }

    public bool RemoveDownload(int serialId) => _tasks.RemoveTask(serialId) is not null;
    public void RemoveAllDownload() => _tasks.RemoveAllTasks();

    public QDownloadTask? GetWorkTaskForSerialId(int serialId) => _tasks.GetWorkTaskForSerialId(serialId);
    public QDownloadTask? GetWaitTaskForSerialId(int serialId) => _tasks.GetWaitTaskForSerialId(serialId);
    public QDownloadTask? GetTaskForSerialId(int serialId) => _tasks.GetTaskForSerialId(serialId);

    public void Update(float elapseSeconds, float realElapseSeconds)
    {
        // Skipping the pool also stops the agents' WaitTime, so an outage doesn't use up the
        // timeout. Reachability is asked only when there is work, as its first read queries the
        // platform; that answer then holds until the property is set.
        if (WorkingAgentCount + WaitingTaskCount > 0 && !InternetReachability) return;
        _tasks.Update(elapseSeconds, realElapseSeconds);
        _counter.Update(realElapseSeconds);
    }

    public void Shutdown()
    {
        _tasks.Shutdown();
        _counter.Clear();
    }
}

/*
 * Connects the download manager to the component life cycle and serves as a front for it. On
 * creation it subscribes the log handlers and adds the agent helpers, each on a node of its own;
 * from then on Update drives the manager, and destruction shuts it down. Queueing, events and
 * speed all live in the manager.
 */
namespace FernWick.Game;

/// <summary>Gives the <see cref="QDownloadManager"/> its agents, updates it in each frame, and logs what it does.</summary>
public sealed class QDownloadComponent : Component
{
    public const int DefaultPriority = 0;
    const int DownloadAgentHelperCount = 3;

    readonly QDownloadManager _manager = QDownloadManager.Instance;

    // Forwarded to the manager.
    public int TotalAgentCount => _manager.TotalAgentCount;
    public int FreeAgentCount => _manager.FreeAgentCount;
    public int WorkingAgentCount => _manager.WorkingAgentCount;
    public int WaitingTaskCount => _manager.WaitingTaskCount;
    public float CurrentSpeed => _manager.CurrentSpeed;
    /// <summary>
    /// A new value reaches only downloads added afterwards, because each task takes its timeout
    /// when it is created. The same goes for FlushSize.
    /// </summary>
    public float Timeout { get => _manager.Timeout; set => _manager.Timeout = value; }
    public int FlushSize { get => _manager.FlushSize; set => _manager.FlushSize = value; }

    protected override void OnCreated()
    {
        _manager.DownloadStart += (_, e) => LogProgress("Start", e);
        _manager.DownloadUpdate += (_, e) => LogProgress("update", e);
        _manager.DownloadSuccess += (_, e) => LogProgress("sucess", e);
        _manager.DownloadFailure += (_, e) => Log.Warning($"Download failure, {Describe(e)}, error message '{e.ErrorMessage}'.");
        // Each agent handles one file at a time, so this count limits how many download at once.
        // The manager's AddDownload throws while there is no agent.
        for (int i = 0; i < DownloadAgentHelperCount; i++)
            _manager.AddDownloadAgentHelper(new Node($"Download Agent Helper - {i}", Node).Add<QDownloadWebRequestAgentHelper>());
    }

    /// <summary>
    /// The stall timeout and the speed are worked out from the second value, the real time.
    /// </summary>
    public override void Update(float dt) => _manager.Update(dt, World.Time.RealDelta);

    protected override void OnDestroyed() => _manager.Shutdown();

    /// <inheritdoc cref="IDownloadManager.AddDownload"/>
    public int AddDownload(string downloadPath, string downloadUri, int priority = DefaultPriority, object? userData = null) =>
        _manager.AddDownload(downloadPath, downloadUri, priority, userData);

    /// <summary>
    /// Drops the manager's answer, which is false when no task was removed.
    /// </summary>
    public void RemoveDownload(int serialId) => _manager.RemoveDownload(serialId);
    public void RemoveAllDownload() => _manager.RemoveAllDownload();

    static void LogProgress(string step, QDownloadEventArgs e) =>
        Log.Info($"Download {step}, {Describe(e)},currentLength '{e.CurrentLength}' progress '{e.DownloadProgress}'.");

    static string Describe(QDownloadEventArgs e) =>
        $"download serial id '{e.SerialId}', download path '{e.DownloadPath}', download uri '{e.DownloadUri}'";
}

namespace FernWick.Game;

/// <param name="flushSize">So many bytes are collected before they are written.</param>
/// <param name="timeout">Seconds without a new byte after which it fails.</param>
public sealed class QDownloadTask(string downloadPath, string downloadUri, int priority, int flushSize, float timeout, object? userData)
    : DownloadTask(Serial<QDownloadTask>.Next(), downloadUri, priority, userData)
{
    public string DownloadPath => downloadPath;
    public int FlushSize => flushSize;
    public float Timeout => timeout;
}

/// <summary>Downloads one file at a time, and gives up when the server stalls.</summary>
public sealed class QDownloadAgent(IDownloadAgentHelper helper) : DownloadAgent<QDownloadTask>(helper)
{
    public Action<QDownloadAgent>? DownloadAgentStart { get; init; }

    /// <summary>With the number of bytes that have come since the last call.</summary>
    public Action<QDownloadAgent, long>? DownloadAgentUpdate { get; init; }
    public Action<QDownloadAgent, long>? DownloadAgentSuccess { get; init; }
    public Action<QDownloadAgent, string>? DownloadAgentFailure { get; init; }

    /// <summary>Seconds since the last byte.</summary>
    public float WaitTime { get; private set; }

    /// <summary>What an earlier download had left of the file.</summary>
    public long StartLength { get; private set; }
    public long DownloadedLength { get; private set; }
    public long CurrentLength => StartLength + DownloadedLength;

    /// <summary>The request writes each piece to the unfinished file as it arrives.</summary>
    public long SavedLength => CurrentLength;

    public override void Update(float elapseSeconds, float realElapseSeconds)
    {
        if (Task is { Status: QTaskStatus.Doing } && (WaitTime += realElapseSeconds) >= Task.Timeout) Fail("Timeout");
    }

    public override void Reset()
    {
        base.Reset();
        WaitTime = StartLength = DownloadedLength = 0;
    }

    protected override void Begin(QDownloadTask task)
    {
        task.Status = QTaskStatus.Doing;
        DownloadAgentStart?.Invoke(this);
        Helper.Download(task);
    }

    protected override void OnChanged(QDownloadTask task, QDownloadAgentHelperEventArgs report)
    {
        if (report.ErrorMessage is { } message)
        {
            DownloadAgentFailure?.Invoke(this, message);
            return;
        }
        long bytes = report.Length - DownloadedLength;
        WaitTime = 0;
        StartLength = report.StartLength;
        DownloadedLength = report.Length;
        (task.Status == QTaskStatus.Done ? DownloadAgentSuccess : DownloadAgentUpdate)?.Invoke(this, bytes);
    }
}

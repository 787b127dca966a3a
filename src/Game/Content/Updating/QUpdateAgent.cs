namespace FernWick.Game;

/// <summary>Downloads one bundle at a time.</summary>
public sealed class QUpdateAgent(IDownloadAgentHelper helper) : DownloadAgent<QUpdateTask>(helper)
{
    /// <summary>The task's status or progress has changed; with the reason of a failure.</summary>
    public event Action<QUpdateAgent, string?>? DownloadAgentChange;

    protected override void Begin(QUpdateTask task)
    {
        task.Status = QTaskStatus.Start;
        DownloadAgentChange?.Invoke(this, null);
        Helper.Download(task.DownloadUri, task.Info);
    }

    protected override void OnChanged(QUpdateTask task, QDownloadAgentHelperEventArgs report) =>
        DownloadAgentChange?.Invoke(this, report.ErrorMessage);
}

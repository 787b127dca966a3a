namespace FernWick.Game;

/// <summary>A download of a file or of a bundle.</summary>
public abstract class DownloadTask(int serialId, string downloadUri, int priority, object? userData)
    : PooledTask(serialId, priority, userData)
{
    public string DownloadUri => downloadUri;
    public QTaskStatus Status { get; set; } = QTaskStatus.Todo;
    public float Progress { get; set; }
}

/// <summary>Turns what a helper reports into the status of a task.</summary>
public abstract class DownloadAgent<TTask>(IDownloadAgentHelper helper) : ITaskAgent<TTask> where TTask : DownloadTask
{
    public TTask? Task { get; private set; }

    protected IDownloadAgentHelper Helper { get; } = helper ?? throw new ArgumentException("Download agent helper is invalid.");

    public void Initialize()
    {
        Helper.DownloadAgentHelperUpdate += OnUpdate;
        Helper.DownloadAgentHelperComplete += OnComplete;
        Helper.DownloadAgentHelperError += OnError;
    }

    public void Shutdown()
    {
        Reset();
        Helper.DownloadAgentHelperUpdate -= OnUpdate;
        Helper.DownloadAgentHelperComplete -= OnComplete;
        Helper.DownloadAgentHelperError -= OnError;
    }

    /// <summary>A download that can't even begin fails like any other.</summary>
    public void Start(TTask task)
    {
        Task = task ?? throw new ArgumentException("Task is invalid.");
        try { Begin(task); }
        catch (Exception e) { Fail(e.Message); }
    }

    public virtual void Update(float elapseSeconds, float realElapseSeconds) { }

    public virtual void Reset()
    {
        Helper.Reset();
        Task = null;
    }

    protected abstract void Begin(TTask task);

    /// <summary>Called when the task has its new status. A task that has ended counts as done only after this call.</summary>
    protected abstract void OnChanged(TTask task, QDownloadAgentHelperEventArgs report);

    protected void Fail(string message) => Change(QTaskStatus.Error, new(ErrorMessage: message));

    void OnUpdate(object? sender, QDownloadAgentHelperEventArgs report) => Change(QTaskStatus.Doing, report);
    void OnComplete(object? sender, QDownloadAgentHelperEventArgs report) => Change(QTaskStatus.Done, report);
    void OnError(object? sender, QDownloadAgentHelperEventArgs report) => Change(QTaskStatus.Error, report);

    void Change(QTaskStatus status, QDownloadAgentHelperEventArgs report)
    {
        if (Task is not { } task) return;
        bool ends = status != QTaskStatus.Doing;
        if (ends) Helper.Reset();
        task.Status = status;
        if (status != QTaskStatus.Error) task.Progress = report.DownloadProgress;
        try { OnChanged(task, report); }
        finally { task.Done = ends; }
    }
}

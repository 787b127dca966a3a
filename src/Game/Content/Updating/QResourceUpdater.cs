using System.Globalization;

namespace FernWick.Game;

/// <summary>
/// The queue of bundles to download. Nothing starts before a check against the server is complete; then single bundles that are asked
/// for, and after <see cref="UpdateResources"/> all, by priority. One that fails is tried again after a wait, without limit.
/// </summary>
public sealed class QResourceUpdater(QResourceManagerEx manager)
{
    const string TimeFormat = "yyyy-MM-dd HH:mm:ss:ff";

    readonly IClock _clock = World.Current.Clock;
    readonly float _retrySeconds = manager.RetryTime;
    readonly QTaskPool<QUpdateTask> _tasks = new();
    readonly List<QUpdateInfo> _waiting = [], _askedFor = [];
    bool _isCheckComplete, _isAllAllowed, _isComplete;
    int _updatingCount, _lowestPriority = 9999999;

    /// <summary>A download has begun, come further, ended or failed; with the reason of a failure.</summary>
    public event Action<QUpdateTask, string?>? ResourceUpdateChange;
    public event Action? ResourceUpdateAllComplete;

    public IReadOnlyList<QUpdateInfo> UpdateWaitingInfo => _waiting;

    List<QUpdateInfo> Served => _isAllAllowed ? _waiting : _askedFor;

    public void AddUpdaterAgentHelper(IDownloadAgentHelper helper)
    {
        var agent = new QUpdateAgent(helper);
        agent.DownloadAgentChange += OnDownloadChange;
        _tasks.AddAgent(agent);
    }

    public void Shutdown()
    {
        _waiting.Clear();
        _tasks.Shutdown();
    }

    // ---- What waits

    public void AddResourceUpdate(QAssetBundleName name, long length, ContentHash hash, int retryCount) =>
        _waiting.Add(new QUpdateInfo(name, length, hash, retryCount) { Priority = _lowestPriority });

    /// <param name="isReset">Instead, a new check begins: what waits is forgotten.</param>
    public void CheckResourceComplete(bool isReset)
    {
        _isCheckComplete = !isReset;
        if (isReset)
        {
            _waiting.Clear();
            _askedFor.Clear();
        }
        UpdateInfoUri();
    }

    public void UpdateInfoUri()
    {
        foreach (QUpdateInfo info in _waiting.Concat(_askedFor))
            info.DownloadUri = QPath.Below(manager.UpdatePrefixUri, info.AssetBundleName.FullName);
    }

    public void SetUpdateInfoPriority(QAssetBundleName name, int priority)
    {
        _lowestPriority = Math.Max(_lowestPriority, priority);
        Find(_waiting, name)?.Priority = priority;
    }

    public void UpdateInfoSort()
    {
        QUpdateInfo[] sorted = [.. _waiting.Order()]; // equal ones keep their order
        _waiting.Clear();
        _waiting.AddRange(sorted);
    }

    /// <summary>Gives the bundle's task, if it has one.</summary>
    public QUpdateTask? CheckUpdateInfoStatus(QAssetBundleName name, out QResourceStatus status)
    {
        QUpdateTask? task = _tasks.GetWaitOrWorkingTask(other => other.Info.AssetBundleName == name);
        bool waits = (Find(_waiting, name) ?? Find(_askedFor, name)) is not null;
        status = waits ? QResourceStatus.DownloadWait : task?.Status switch
        {
            QTaskStatus.Todo => QResourceStatus.DownloadWait,
            QTaskStatus.Start or QTaskStatus.Doing => QResourceStatus.Downloading,
            QTaskStatus.Done => QResourceStatus.BundleUnuse,
            _ => QResourceStatus.None,
        };
        return task;
    }

    static QUpdateInfo? Find(List<QUpdateInfo> list, QAssetBundleName name) => list.Find(info => info.AssetBundleName == name);

    // ---- Downloading

    /// <summary>Lets one bundle start ahead of the rest: 1 when it does, 0 when no agent is free, -1 when it isn't queued.</summary>
    public int StartUpdateAssetBundle(QAssetBundleName name)
    {
        if (Find(_waiting, name) is not { } info) return -1;
        if (_tasks.FreeAgentCount == 0) return 0;
        _waiting.Remove(info);
        Served.Insert(_isAllAllowed ? 0 : _askedFor.Count, info);
        return 1;
    }

    /// <summary>Starts all downloads; bundles that were asked for come first.</summary>
    public void UpdateResources()
    {
        if (!_isCheckComplete) throw new InvalidOperationException("You must check resources complete first.");
        _isAllAllowed = true;
        _waiting.InsertRange(0, _askedFor);
        _askedFor.Clear();
    }

    public void Update(float elapseSeconds, float realElapseSeconds)
    {
        if (!_isCheckComplete || _isComplete || !manager.InternetReachability) return;
        _tasks.Update(elapseSeconds, realElapseSeconds);
        if (_tasks.FreeAgentCount > 0) CheckCanUpdateInfo(Served);
        if (_updatingCount > 0 || _waiting.Count + _askedFor.Count > 0) return;
        _isComplete = true;
        ResourceUpdateAllComplete?.Invoke();
    }

    /// <summary>Queues the download of the first bundle that isn't waiting for a retry.</summary>
    void CheckCanUpdateInfo(List<QUpdateInfo> list)
    {
        foreach (QUpdateInfo info in list)
        {
            if (info.RetryTime is { } failed)
            {
                float waited = (float)(_clock.UpTime - failed);
                if (waited < _retrySeconds) continue;
                Log.Info($"QResourceManager Updater error retry url:{info.DownloadUri} Wait EndTime:{Now} delta:{waited}");
                info.RetryTime = null;
            }
            list.Remove(info);
            _tasks.AddTask(new QUpdateTask(info));
            _updatingCount++;
            return;
        }
    }

    void OnDownloadChange(QUpdateAgent agent, string? error)
    {
        if (agent.Task is not { Info: var info } task) return;
        if (task.Status == QTaskStatus.Done)
            manager.ProcessABInfo(info.AssetBundleName, info.Length, $"{info.ResourceHash128}", QLoadType.LoadFormCache);
        try { ResourceUpdateChange?.Invoke(task, error); }
        catch (Exception e) { Log.Exception(e); } // the queue must still learn how the download has ended

        if (task.Status is QTaskStatus.Done or QTaskStatus.Error) _updatingCount--;
        if (task.Status == QTaskStatus.Error)
        {
            info.RetryCount++;
            info.RetryTime = _clock.UpTime;
            Log.Info($"QResourceManager Updater error url:{task.DownloadUri} retry Wait StartTime:{Now}");
            Served.Add(info);
        }
        Log.Info($"QResourceManager Updater OnDownloadChange url:{task.DownloadUri} id:{task.SerialId} progress:{task.Progress} "
            + $"state:{task.Status} msg:{error}");
    }

    string Now => TimeZoneInfo.ConvertTimeFromUtc(_clock.UtcNow, _clock.Zone).ToString(TimeFormat, CultureInfo.InvariantCulture);
}

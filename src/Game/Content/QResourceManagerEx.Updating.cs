namespace FernWick.Game;

// Checking and downloading. Each happens once in a run; the checker and the queue are dropped when they have done their work.
public sealed partial class QResourceManagerEx
{
    /// <summary>With the numbers of bundles that are left over and that have to be downloaded, and the present size of those.</summary>
    public delegate void CheckSucceeded(bool hasUpdate, int removedCount, int updateCount, long updateTotalLength);

    readonly Reachability _network = new();
    QResourceChecker? _checker;
    CheckSucceeded? _onCheckSucceeded;
    Action<string>? _onCheckFailed;
    Action? _onAllDownloaded;

    /// <inheritdoc cref="QResourceUpdater.ResourceUpdateChange"/>
    public event Action<QUpdateTask, string?>? ResourceUpdateChange;

    /// <inheritdoc cref="QResourceChecker.DownloadRemoteListCallBack"/>
    public event Action<QDownloadTask, int, string?>? DownloadRemoteListCallBack;

    /// <summary>Seconds between a failed download and the next attempt.</summary>
    public float RetryTime => 30;

    /// <summary>Null once all is downloaded.</summary>
    public QResourceUpdater? ResourceUpdater { get; private set; }

    /// <summary>Without a network the queue stands still.</summary>
    public bool InternetReachability { get => _network.IsReachable; set => _network.IsReachable = value; }

    /// <summary>The address below which the list and the bundles lie.</summary>
    public string UpdatePrefixUri
    {
        get;
        set
        {
            field = value;
            ResourceUpdater?.UpdateInfoUri();
        }
    } = "";

    void MakeCheckerAndUpdater()
    {
        ResourceUpdater = new QResourceUpdater(this);
        ResourceUpdater.ResourceUpdateChange += (task, error) => ResourceUpdateChange?.Invoke(task, error);
        ResourceUpdater.ResourceUpdateAllComplete += OnAllDownloaded;

        _checker = new QResourceChecker(this);
        _checker.ABNeedUpdateCallback += (name, length, hash) => ResourceUpdater?.AddResourceUpdate(name, length, hash, retryCount: 0);
        _checker.ABCheckCompleteSuccessCallback += OnCheckSucceeded;
        _checker.ABCheckCompleteFailCallBack += error => _onCheckFailed?.Invoke(error);
        _checker.DownloadRemoteListCallBack += (task, retryCount, error) => DownloadRemoteListCallBack?.Invoke(task, retryCount, error);
    }

    public void SetDownloadManager(IDownloadManager downloads) => _checker?.SetDownloadManager(downloads);
    public void AddUpdaterAgentHelper(IDownloadAgentHelper helper) => ResourceUpdater?.AddUpdaterAgentHelper(helper);

    // ---- Checking

    /// <inheritdoc cref="QResourceChecker.InitCheckResources"/>
    public void InitCheckResources(Action callback) =>
        (_checker ?? throw new InvalidOperationException("Resource Checker is null.")).InitCheckResources(callback);

    /// <summary>Fetches the server's list if that version is newer than the installed one, and queues what differs.</summary>
    public void CheckResource(uint remoteVersion, CheckSucceeded success, Action<string> fail)
    {
        if (success is null) throw new ArgumentException("Check resources complete success callBack is invalid.");
        if (fail is null) throw new ArgumentException("Check resources complete fail callback is invalid.");
        if (_checker is null) Log.Warning("You can not use CheckResources at this time.");
        else if (_onCheckSucceeded is not null) Log.Warning("CheckResource processed");
        else
        {
            (_onCheckSucceeded, _onCheckFailed) = (success, fail);
            _checker.CheckResources(remoteVersion);
        }
    }

    void OnCheckSucceeded(int removedCount, int updateCount, long updateTotalLength)
    {
        DropChecker();
        ResourceUpdater?.CheckResourceComplete(isReset: false);
        if (updateCount < 1) ResourceUpdater?.ResourceUpdateAllComplete -= OnAllDownloaded;
        _onCheckSucceeded?.Invoke(updateCount > 0, removedCount, updateCount, updateTotalLength);
    }

    void DropChecker()
    {
        _checker?.Shutdown();
        _checker = null;
    }

    // ---- Downloading

    /// <inheritdoc cref="QResourceUpdater.StartUpdateAssetBundle"/>
    public int StartUpdateAssetBundle(QAssetBundleName name) => ResourceUpdater?.StartUpdateAssetBundle(name) ?? -1;

    /// <summary>Downloads all that is queued, and calls back then.</summary>
    public void UpdateResources(Action callback)
    {
        if (callback is null) throw new ArgumentException("Update resources complete callback is invalid.");
        if (ResourceUpdater is null) Log.Warning("You can not use UpdateResources at this time.");
        else if (_onAllDownloaded is not null) Log.Warning("UpdateResources processed");
        else
        {
            ResourceUpdater.UpdateResources();
            _onAllDownloaded = callback;
        }
    }

    /// <param name="priority">The lower comes first, once the queue is sorted.</param>
    public void SetUpdateInfoPriority(QAssetBundleName name, int priority) => ResourceUpdater?.SetUpdateInfoPriority(name, priority);

    public void SetUpdateInfoPriority(string assetName, int priority)
    {
        if (GetResourceInfoForAssetName(assetName) is { } bundle) SetUpdateInfoPriority(bundle.AssetBundleName, priority);
    }

    public void UpdateInfoSort() => ResourceUpdater?.UpdateInfoSort();

    void OnAllDownloaded()
    {
        DropUpdater();
        if (_onAllDownloaded is not null) _onAllDownloaded();
        else Log.Warning("QResourceManager OnUpdaterResourceUpdateAllComplete m_UpdateResourcesCompleteCallback is null");
    }

    void DropUpdater()
    {
        ResourceUpdater?.Shutdown();
        ResourceUpdater = null;
    }
}

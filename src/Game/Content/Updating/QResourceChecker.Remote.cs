namespace FernWick.Game;

// The check against the server: fetches a newer list, and compares with that.
public sealed partial class QResourceChecker
{
    const float NotWaiting = -1;

    readonly float _retrySeconds = manager.RetryTime;
    IDownloadManager? _downloads;
    float _retryListDelta = NotWaiting;
    int _retryListCount;

    /// <summary>With the numbers of bundles that are left over and that have to be downloaded, and the present size of those.</summary>
    public event Action<int, int, long>? ABCheckCompleteSuccessCallback;
    public event Action<string>? ABCheckCompleteFailCallBack;

    /// <summary>
    /// Raised when an attempt to fetch the list has ended, with the number of earlier failures and this attempt's error, if any.
    /// </summary>
    public event Action<QDownloadTask, int, string?>? DownloadRemoteListCallBack;

    public void SetDownloadManager(IDownloadManager downloads)
    {
        _downloads = downloads ?? throw new ArgumentException("Download manager is invalid.");
        downloads.DownloadSuccess += OnDownloadSuccess;
        downloads.DownloadFailure += OnDownloadFailure;
    }

    public void Shutdown()
    {
        _checkInfos.Clear();
        _updateTotalLength = _updateCount = _removedCount = 0;
        _retryListDelta = NotWaiting;
        _downloads?.DownloadSuccess -= OnDownloadSuccess;
        _downloads?.DownloadFailure -= OnDownloadFailure;
    }

    public void CheckResources(uint remoteVersion)
    {
        Log.Info($"QResourceManager ResourceRecord Version:{Installed.Version} remoteVersion:{remoteVersion}");
        if (Installed.Version >= remoteVersion) Succeed();
        else if (_downloads is null) Log.Error("You must set download manager first.");
        else AddDowanLoadRemoteList();
    }

    /// <summary>Counts down the wait after a failure.</summary>
    public void Update(float elapseSeconds)
    {
        if (_retryListDelta <= NotWaiting || (_retryListDelta -= elapseSeconds) > NotWaiting) return;
        Log.Info("QResourceManager Checker DownloadFailure retry wait end");
        AddDowanLoadRemoteList();
    }

    void AddDowanLoadRemoteList() =>
        _downloads!.AddDownload(OwnFile(List + Backup), QPath.Below(manager.UpdatePrefixUri, List), userData: this);

    void OnDownloadFailure(object? sender, QDownloadEventArgs e)
    {
        if (e.UserData != this) return;
        TryWithFiles(new UnfinishedFile(e.DownloadPath, e.DownloadUri).Drop);
        Log.Info("QResourceManager Checker Download List Failure retry wait start");
        _retryListDelta = _retrySeconds;
        if (sender is QDownloadAgent { Task: { } task }) DownloadRemoteListCallBack?.Invoke(task, _retryListCount, e.ErrorMessage);
        _retryListCount++;
    }

    /// <summary>The stored list is replaced only by a valid one.</summary>
    void OnDownloadSuccess(object? sender, QDownloadEventArgs e)
    {
        if (e.UserData != this) return;
        Log.Info("QResourceManager Checker Download list Success");
        if (sender is QDownloadAgent { Task: { } task }) DownloadRemoteListCallBack?.Invoke(task, _retryListCount, e.ErrorMessage);

        if (QResourceRecord.Parse(QResourceRecord.ReadFile(e.DownloadPath)) is not { IsEmpty: false } target)
        {
            TryWithFiles(() => File.Delete(e.DownloadPath));
            ABCheckCompleteFailCallBack?.Invoke("ParseRemoteList error The server has sent no list of bundles.");
        }
        else if (!TryRecoverReadWriteList()) ABCheckCompleteFailCallBack?.Invoke("TryRecoverReadWriteList error");
        else ParseRemoteList(target);
    }

    bool TryRecoverReadWriteList() => TryWithFiles(() => File.Move(OwnFile(List + Backup), OwnFile(List), overwrite: true));

    static bool TryWithFiles(Action action)
    {
        try { action(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return false; }
        return true;
    }

    void ParseRemoteList(QResourceRecord target)
    {
        Log.Info("QResourceManager Checker ParseRemoteList list");
        try
        {
            ClearDiffInfos();
            if (DiffRecord(target, isPackaged: false, manager.ReadPackagedList()))
            {
                UpdateResourceRecord(target);
                DealDownloadStatForResourceRecord(target);
            }
        }
        catch (Exception e)
        {
            ABCheckCompleteFailCallBack?.Invoke($"ParseRemoteList error {e.Message}");
            return;
        }
        Succeed();
    }

    void Succeed() => ABCheckCompleteSuccessCallback?.Invoke(_removedCount, _updateCount, _updateTotalLength);
}

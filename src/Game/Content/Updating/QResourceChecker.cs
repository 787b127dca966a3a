namespace FernWick.Game;

/// <summary>
/// Decides for each bundle which build is in force and which has to be downloaded. It compares the packaged "list" with three files of
/// the data folder: "resource", what is installed; "list", the last one from the server; and "list_last", the target of the last check.
/// </summary>
public sealed partial class QResourceChecker(QResourceManagerEx manager)
{
    const string List = QGameConfig.RESOURCE_LIST_FILE, Backup = QGameConfig.BACKUP_FILE_SUFFIX_NAME;

    readonly OrderedDictionary<QAssetBundleName, QCheckInfo> _checkInfos = [];
    int _removedCount, _updateCount;
    long _updateTotalLength;
    bool _ignoresDownloads;

    /// <summary>A build has to be downloaded.</summary>
    public event Action<QAssetBundleName, long, ContentHash>? ABNeedUpdateCallback;

    QResourceRecord Installed => manager.ResourceRecord;

    /// <summary>Whether a list of the server's lies in the data folder, and counts.</summary>
    public bool HasDownloadedList => ReadOwn(List) is not null;

    /// <summary>Removes the server's list, and checks again as at the very first start.</summary>
    public void ForgetDownloads()
    {
        _ignoresDownloads = true;
        TryWithFiles(() => File.Delete(OwnFile(List)));
        TryWithFiles(() => File.Delete(OwnFile(List + Backup)));
        ClearDiffInfos();
        InitCheckResources(() => { });
    }

    /// <summary>The check at the start, of what is on the device. It calls back whatever it finds.</summary>
    public void InitCheckResources(Action callback)
    {
        Log.Info($"OTA Procedure >> InitCheckResources {OwnFile(QGameConfig.RESOURCE_FILE)}, {OwnFile(List)}, {PackagedFile(List)}");
        try { CheckDevice(); }
        catch (Exception e) { Log.Exception(e); }
        callback();
    }

    void CheckDevice()
    {
        string? packagedText = QResourceRecord.ReadFile(PackagedFile(List));
        QResourceRecord? packaged = QResourceRecord.Parse(packagedText);
        // A game that runs from its source has no bundles, and must not take those that a published one has left in the data folder.
        if (packaged is { IsEmpty: true }) return;

        QResourceRecord? downloaded = ReadOwn(List);
        if (downloaded is null && packaged is not null && TakeUnchanged(packaged, packagedText!)) return;
        if (packaged is null && downloaded is null) Log.Error($"load {List} file error");
        _checkInfos.Clear();
        if ((ReadOwn(QGameConfig.RESOURCE_FILE) ?? manager.ReadPackagedList()) is not { } installed) return;
        Installed.CopyFrom(installed);
        TakeFinishedDownloads(packaged);

        bool isPackaged = downloaded is null || downloaded.Version < packaged?.Version;
        if ((isPackaged ? packaged : downloaded) is not { } target || !DiffRecord(target, isPackaged, packaged)) return;
        UpdateResourceRecord(target);
        DealDownloadStatForResourceRecord(target);
    }

    /// <summary>Nearly every start: the last check has installed just what is packaged, so nothing has to be compared.</summary>
    bool TakeUnchanged(QResourceRecord packaged, string text)
    {
        if (QResourceRecord.ReadFile(OwnFile(QGameConfig.RESOURCE_FILE)) != text
            || QResourceRecord.ReadFile(OwnFile(QGameConfig.RESOURCE_LIST_LAST_FILE)) != text
            || !packaged.AssetBundleInfos.Keys.All(HasPackagedFile)) return false;
        UpdateResourceRecord(packaged);
        Installed.CopyFrom(QResourceRecord.Parse(text)!); // entries of its own, as downloads change them
        Installed.Version = packaged.Version;
        foreach (QAssetBundleInfo bundle in Installed.AssetBundleInfos.Values) bundle.SetLoadType(QLoadType.LoadFromFile);
        return true;
    }

    /// <summary>
    /// Installs what the last run has downloaded but not yet written to "resource". Those builds stay in use even when a newer list has
    /// come.
    /// </summary>
    void TakeFinishedDownloads(QResourceRecord? packaged)
    {
        if (ReadOwn(QGameConfig.RESOURCE_LIST_LAST_FILE) is not { } last) return;
        if (DiffRecord(last, isPackaged: false, packaged))
        {
            UpdateResourceRecord(last);
            RefreshCheckInfoStatus();
        }
        ClearDiffInfos();
    }

    /// <summary>Falls back on a complete ".bak", for a crash that came before the new file was moved into place.</summary>
    QResourceRecord? ReadOwn(string name) => _ignoresDownloads ? null
        : QResourceRecord.Parse(QResourceRecord.ReadFile(OwnFile(name)) ?? QResourceRecord.ReadFile(OwnFile(name + Backup)));

    string OwnFile(string name) => QPath.Below(manager.ReadWritePath, name);
    string PackagedFile(string name) => QPath.Below(manager.ReadOnlyPath, name);

    // ---- Comparing

    /// <summary>Notes for each bundle which builds there are. False when there is nothing to compare.</summary>
    bool DiffRecord(QResourceRecord target, bool isPackaged, QResourceRecord? packaged)
    {
        if (target.IsEmpty || Installed.IsEmpty) return false;
        foreach ((QAssetBundleName name, QAssetBundleInfo wanted) in target.AssetBundleInfos)
        {
            SetCheckInfo(name, wanted);
            if (isPackaged && HasPackagedFile(name)) SetReadOnlyInfo(name, wanted);
        }
        foreach ((QAssetBundleName name, QAssetBundleInfo local) in Installed.AssetBundleInfos)
        {
            QCheckInfo check = GetOrAddCheckInfo(name);
            if (World.Current.Get<BundleCache>().Has(name.FullName, local.ResourceHash128)) SetReadWriteInfo(name, local);
            else if (!check.HasCopy && packaged?.GetABInfo(name) is { } build && HasPackagedFile(name))
            {
                ProcessABLoadType(name, QLoadType.LoadFromFile, storageInReadOnly: true);
                SetReadOnlyInfo(name, build);
            }
        }
        return true;
    }

    void SetCheckInfo(QAssetBundleName name, QAssetBundleInfo wanted) =>
        GetOrAddCheckInfo(name).SetVersionInfo(wanted.Length, wanted.ResourceHash128);

    void SetReadOnlyInfo(QAssetBundleName name, QAssetBundleInfo packaged) =>
        GetOrAddCheckInfo(name).SetReadOnlyInfo(packaged.Length, packaged.ResourceHash128);

    void SetReadWriteInfo(QAssetBundleName name, QAssetBundleInfo downloaded) =>
        GetOrAddCheckInfo(name).SetReadWriteInfo(downloaded.Length, downloaded.ResourceHash128);

    bool HasPackagedFile(QAssetBundleName name) => GameUtils.IsFileExistInStreamingAssetsPath(PackagedFile(name.FullName));

    QCheckInfo GetOrAddCheckInfo(QAssetBundleName name) =>
        _checkInfos.TryGetValue(name, out QCheckInfo? known) ? known : _checkInfos[name] = new QCheckInfo(name);

    void ProcessABLoadType(QAssetBundleName name, QLoadType loadType, bool storageInReadOnly)
    {
        if (Installed.GetABInfo(name) is not { } bundle) return;
        bundle.SetLoadType(loadType);
        bundle.SetStorageInReadOnly(storageInReadOnly);
    }

    void ClearDiffInfos()
    {
        _checkInfos.Clear();
        manager.ResourceUpdater?.CheckResourceComplete(isReset: true);
    }

    // ---- Acting on it

    void UpdateResourceRecord(QResourceRecord target)
    {
        manager.UpdateResourceRecord.Version = target.Version;
        manager.UpdateResourceRecord.CopyFrom(target);
    }

    void DealDownloadStatForResourceRecord(QResourceRecord target)
    {
        RefreshCheckInfoStatus();
        Log.Info($"QResourceManager ResourceRecord Version:{Installed.Version} UpdateResourceRecord Version:{target.Version}");
        Installed.Version = target.Version;
        Installed.Save(QGameConfig.RESOURCE_FILE);
        target.SetReadWritePath(Installed.ReadWritePath);
        target.Save(QGameConfig.RESOURCE_LIST_LAST_FILE);
    }

    void RefreshCheckInfoStatus()
    {
        _updateTotalLength = _updateCount = _removedCount = 0;
        foreach (QCheckInfo check in _checkInfos.Values)
        {
            check.RefreshStatus();
            Install(check);
            if (check.NeedRemove) _removedCount++;
            if (check.Status is QCheckStatus.StorageInReadOnly or QCheckStatus.StorageInReadWrite or QCheckStatus.Disuse) continue;
            _updateCount++;
            _updateTotalLength += check.Length;
            ABNeedUpdateCallback?.Invoke(check.AssetBundleName, check.RemoteLength, check.RemoteHash);
        }
    }

    /// <summary>Lets the installed manifest name the best build that is there.</summary>
    void Install(QCheckInfo check)
    {
        QAssetBundleName name = check.AssetBundleName;
        switch (check.Status)
        {
            case QCheckStatus.StorageInReadOnly:
                manager.ProcessABInfo(name, check.Length, check.Hash.ToString(), QLoadType.LoadFromFile);
                break;
            case QCheckStatus.StorageInReadWrite:
                manager.ProcessABInfo(name, check.Length, check.Hash.ToString(), QLoadType.LoadFormCache);
                break;
            case QCheckStatus.NeedUpdatReadWriteChange:
                ProcessABLoadType(name, QLoadType.LoadFormCache, storageInReadOnly: false);
                break;
            case QCheckStatus.NeedUpdateAdd:
            case QCheckStatus.Disuse when !check.HasCopy: // its entry would hide the same assets among the game's own files
                manager.ProcessABRemoveInfo(name);
                break;
        }
    }
}

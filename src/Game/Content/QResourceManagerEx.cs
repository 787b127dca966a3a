using System.Collections;

namespace FernWick.Game;

/// <summary>
/// The bundle manager. It owns the two manifests, the check that fills them, the download queue and the loader. This file holds the
/// manifests and what they tell.
/// </summary>
public sealed partial class QResourceManagerEx : SingletonNew<QResourceManagerEx>
{
    const int BundlesPerFrame = 10;

    IResourceHelper? _resourceHelper;

    public QResourceManagerEx()
    {
        ResourceLoader = new QResourceLoader(this);
        MakeCheckerAndUpdater();
    }

    /// <summary>The installed manifest: what this device has.</summary>
    public QResourceRecord ResourceRecord { get; } = new();

    /// <summary>The target manifest: what this device should have.</summary>
    public QResourceRecord UpdateResourceRecord { get; } = new();

    /// <summary>The folder of the packaged bundles, and the data folder.</summary>
    public string ReadOnlyPath { get; private set; } = "";
    public string ReadWritePath { get; private set; } = "";

    public void SetReadOnlyPath(string? path) => ReadOnlyPath = Given(path, "Readonly path is invalid.");
    public void SetReadWritePath(string? path) =>
        ResourceRecord.SetReadWritePath(ReadWritePath = Given(path, "Read-write path is invalid."));

    static string Given(string? text, string fault) => string.IsNullOrEmpty(text) ? throw new ArgumentException(fault) : text;

    public void SetResourceHelper(IResourceHelper helper)
    {
        if (helper is null) throw new ArgumentException("Resource helper is invalid.");
        if (ResourceLoader.TotalAgentCount > 0)
            throw new InvalidOperationException("You must set resource helper before add load resource agent helper.");
        _resourceHelper = helper;
    }

    public void Update(float elapseSeconds, float realElapseSeconds)
    {
        _checker?.Update(elapseSeconds);
        ResourceUpdater?.Update(elapseSeconds, realElapseSeconds);
        ResourceLoader.Update(elapseSeconds, realElapseSeconds);
    }

    public void Shutdown()
    {
        DropChecker();
        DropUpdater();
        ResourceLoader.Shutdown();
        ResourceRecord.Clear();
        UpdateResourceRecord.Clear();
    }

    // ---- Asking

    /// <summary>The state of the asset's bundle.</summary>
    public QResourceStatus CheckAssetState(string? assetName) => CheckAssetState(assetName, out _);
    public QResourceStatus CheckAssetState(QAssetBundleName name) => CheckAssetState(name, out _);

    /// <param name="task">The download, while there is one.</param>
    public QResourceStatus CheckAssetState(string? assetName, out QUpdateTask? task) => StateOf(
        QResourceLoader.GetAssetInfo(assetName, ResourceRecord)?.AssetBundleName,
        QResourceLoader.GetAssetInfo(assetName, UpdateResourceRecord)?.AssetBundleName, out task);

    public QResourceStatus CheckAssetState(QAssetBundleName name, out QUpdateTask? task) =>
        StateOf(ResourceRecord.GetABInfo(name)?.AssetBundleName, UpdateResourceRecord.GetABInfo(name)?.AssetBundleName, out task);

    QResourceStatus StateOf(QAssetBundleName? installed, QAssetBundleName? wanted, out QUpdateTask? task)
    {
        task = null;
        QResourceStatus status = QResourceStatus.None;
        if (installed is { } name)
            status = ResourceLoader.GetResourceObject(name) is null ? QResourceStatus.BundleUnuse : QResourceStatus.BundleReady;
        else if (wanted is not null) task = ResourceUpdater?.CheckUpdateInfoStatus(wanted, out status);
        return status;
    }

    /// <summary>The bundle that holds the asset, or will hold it.</summary>
    public QAssetBundleInfo? GetResourceInfoForAssetName(string? assetName) =>
        BundleOf(assetName, ResourceRecord) ?? BundleOf(assetName, UpdateResourceRecord);

    static QAssetBundleInfo? BundleOf(string? assetName, QResourceRecord manifest) =>
        QResourceLoader.GetABInfo(QResourceLoader.GetAssetInfo(assetName, manifest)?.AssetBundleName, manifest);

    public QAssetBundleInfo? GetABInfoForBundleName(QAssetBundleName name) =>
        ResourceRecord.GetABInfo(name) ?? UpdateResourceRecord.GetABInfo(name);

    /// <summary>The installed bundles that hold these assets, or are called so.</summary>
    public List<QAssetBundleName> GetAssetBundleNames(IEnumerable<string> assetNames)
    {
        List<QAssetBundleName> bundles = [];
        foreach (string name in assetNames)
            if ((BundleOf(name, ResourceRecord) ?? ResourceRecord.GetABInfo(new(name))) is { } bundle) bundles.Add(bundle.AssetBundleName);
        return bundles;
    }

    // ---- Keeping the installed manifest

    /// <summary>The list that comes with the game; null when it is missing or damaged.</summary>
    public QResourceRecord? ReadPackagedList() =>
        QResourceRecord.Parse(GameUtils.ReadFileFromStreamingAssetsPath(QPath.Below(ReadOnlyPath, QGameConfig.RESOURCE_LIST_FILE)));

    public void ProcessABRemoveInfo(QAssetBundleName name)
    {
        ResourceRecord.AssetBundleInfos.Remove(name);
        ResourceRecord.RemoveAssetForResourceName(name);
    }

    /// <summary>Installs a build of a bundle, with the assets that the target manifest lists for it.</summary>
    public void ProcessABInfo(QAssetBundleName name, long length, string hash, QLoadType loadType) =>
        Install(new QAssetBundleInfo(name, loadType, length, hash, storageInReadOnly: true), UpdateResourceRecord);

    void Install(QAssetBundleInfo bundle, QResourceRecord source)
    {
        QAssetBundleName name = bundle.AssetBundleName;
        ProcessABRemoveInfo(name);
        ResourceRecord.AssetBundleInfos[name] = bundle;
        foreach (string asset in source.AssetsOf(name))
        {
            ProcessAssetInfo(asset, name);
            if (source.AssetDependencyInfos.TryGetValue(asset, out QAssetDependencyInfo? needed))
                ProcesAssetDependencyInfo(asset, needed.GetDependencyAssetNames());
        }
    }

    public void ProcessAssetInfo(string assetName, QAssetBundleName bundle) =>
        ResourceRecord.AssetInfos[assetName] = new(assetName, bundle);

    public void ProcesAssetDependencyInfo(string assetName, string[] dependencies) =>
        ResourceRecord.AssetDependencyInfos[assetName] = new(assetName, dependencies);

    /// <summary>
    /// A downloaded build has turned out to be of no use: it leaves the cache, and the packaged one is opened in its place. False when
    /// the bundle isn't a downloaded one, or the game comes without it. The next start queues it again.
    /// </summary>
    public bool GiveUpDownloaded(QAssetBundleName name)
    {
        if (ResourceRecord.GetABInfo(name) is not { LoadType: QLoadType.LoadFormCache } downloaded) return false;
        Log.Warning($"The downloaded bundle '{name}' is damaged, and is removed.");
        ResourceLoader.UnloadAsset(name, unloadAllLoadedObjects: false);
        World.Current.Get<BundleCache>().Remove(name.FullName, downloaded.ResourceHash128);
        ProcessABRemoveInfo(name);
        if (ReadPackagedList() is not { } packaged || packaged.GetABInfo(name) is not { } build) return false;
        try { ResourceLoader.Keep(name, new(name.Name, Bundle.OfFile(QPath.Below(ReadOnlyPath, name.FullName)), _resourceHelper!)); }
        catch (Exception e) when (AssetUtility.IsReadFault(e)) { return false; }
        build.SetLoadType(QLoadType.LoadFromFile);
        Install(build, packaged);
        return true;
    }

    /// <summary>
    /// The server's list has left content out of reach: it goes with all that came by it, and the packaged list is in force again. The
    /// bundles have to be opened anew. False when there is no such list.
    /// </summary>
    public bool GiveUpDownloadedList()
    {
        if (_checker?.HasDownloadedList != true) return false;
        Log.Warning("The downloaded list of bundles leaves content out of reach, and is removed.");
        foreach (QAssetBundleName name in ResourceLoader.GetLoadAssetBundleObjects().Keys.ToList())
            ResourceLoader.UnloadAsset(name, unloadAllLoadedObjects: false);
        foreach (QAssetBundleInfo bundle in ResourceRecord.AssetBundleInfos.Values)
            if (bundle.LoadType == QLoadType.LoadFormCache)
                World.Current.Get<BundleCache>().Remove(bundle.AssetBundleName.FullName, bundle.ResourceHash128);
        _checker.ForgetDownloads();
        return true;
    }

    /// <summary>A routine that removes from the cache the earlier builds of the bundles in use.</summary>
    public IEnumerator ClearOtherCachedVersionsBundle(Action? end, Action<float>? progress)
    {
        QAssetBundleInfo[] bundles = [.. ResourceRecord.AssetBundleInfos.Values];
        for (int count = 1; count <= bundles.Length; count++)
        {
            if (bundles[count - 1] is { LoadType: QLoadType.LoadFormCache, AssetBundleName: var name, ResourceHash128: var hash })
            {
                bool isCleared = World.Current.Get<BundleCache>().RemoveOthers(name.FullName, hash);
                Log.Info($"QResourceManager ClearBundle name:{name} isSuccess:{isCleared} hash128:{hash}");
                if (count % BundlesPerFrame == 0) yield return null;
            }
            progress?.Invoke(count / (float)bundles.Length);
        }
        end?.Invoke();
    }
}

namespace FernWick.Game;

/// <summary>
/// Loads assets and bundles, and keeps the open bundles. An asset of the installed manifest comes from its bundle, one of no manifest
/// from the game's own files; one that only the target manifest lists isn't there yet.
/// </summary>
public sealed class QResourceLoader(QResourceManagerEx manager)
{
    readonly QTaskPool<QLoadResourceTaskBase> _assetTasks = new();
    readonly QTaskPool<QLoadBundleTask> _bundleTasks = new();
    readonly Dictionary<QAssetBundleName, QAssetBundleObject> _openBundles = [];

    public int TotalAgentCount => _assetTasks.TotalAgentCount;
    public ILoadResourceAgentHelper? LoadSyncResourceHelper { get; private set; }

    /// <summary>Called when a load is queued and there are no agents yet.</summary>
    public Action? MakeAgents { get; set; }

    /// <summary>Assets that the agents hand out without loading them, by their paths.</summary>
    public Dictionary<string, QAssetObject> AssetPool { get; } = [];

    public void AddLoadSyncResourceHelper(ILoadResourceAgentHelper helper) => LoadSyncResourceHelper = helper;

    public void AddLoadResourceAgentHelper(ILoadResourceAgentHelper helper, IResourceHelper resourceHelper, BundleRoots roots)
    {
        Log.Info("AddLoadResourceAgentHelper :");
        _assetTasks.AddAgent(new QLoadResourceAgent(helper, resourceHelper, this, roots));
    }

    public void AddLoadBundleAgentHelper(ILoadResourceAgentHelper helper, IResourceHelper resourceHelper, BundleRoots roots) =>
        _bundleTasks.AddAgent(new QLoadBundleAgent(helper, resourceHelper, this, roots));

    public void Update(float elapseSeconds, float realElapseSeconds)
    {
        _assetTasks.Update(elapseSeconds, realElapseSeconds);
        _bundleTasks.Update(elapseSeconds, realElapseSeconds);
    }

    public void Shutdown()
    {
        MakeAgents = null;
        _assetTasks.Shutdown();
        _bundleTasks.Shutdown();
    }

    // ---- Loading. What can't be loaded fails inside the call.

    public void LoadAsset(string assetName, Type? assetType, int priority, QLoadAssetCallbacks callbacks, object? userData)
    {
        Log.Info($"LoadAsset :{assetName}");
        if (!CheckAsset(assetName, out QAssetBundleInfo? bundle, out string? childName, out QLoadResourceStatus status))
        {
            callbacks.LoadAssetFailureCallback?.Invoke(assetName, status, $"Can not load asset '{assetName}'.", userData);
            return;
        }
        bundle ??= new QAssetBundleInfo(new(assetName), QLoadType.LoadResource, 0, null, storageInReadOnly: true);
        Queue(_assetTasks, new QLoadAssetTask(assetName, assetType, priority, bundle, childName, callbacks, userData));
    }

    public void LoadBundle(QAssetBundleName name, int priority, QLoadAssetCallbacks callbacks, object? userData)
    {
        if (CheckResource(name, out QAssetBundleInfo? bundle)) Queue(_bundleTasks, new(bundle!, priority, callbacks, userData));
        else callbacks.LoadAssetFailureCallback?.Invoke(
            name.Name, QLoadResourceStatus.NotReady, $"Can not load bundle '{name.Name}'.", userData);
    }

    void Queue<T>(QTaskPool<T> pool, T task) where T : LoadTask
    {
        if (pool.TotalAgentCount == 0) MakeAgents?.Invoke();
        pool.AddTask(task);
    }

    /// <summary>Never opens a bundle: an asset of one that isn't open gives null.</summary>
    public T? LoadAssetSync<T>(string assetName, bool needInstantiate) where T : class
    {
        if (!CheckAsset(assetName, out QAssetBundleInfo? bundle, out string? childName, out _))
        {
            Log.Warning($"Can not load asset '{assetName}'.");
            return null;
        }
        try
        {
            object? asset = bundle is null ? LoadSyncResourceHelper!.LoadAssetResource<T>(assetName)
                : GetResourceObject(bundle.AssetBundleName) is { } open ? LoadSyncResourceHelper!.LoadAsset<T>(open.Target, childName!)
                : null;
            return needInstantiate ? InstantiateAsset<T>(asset) : asset as T;
        }
        catch (Exception e) when (AssetUtility.IsReadFault(e))
        {
            Log.Warning($"Can not load asset '{assetName}'. {e.Message}");
            return bundle is not null && manager.GiveUpDownloaded(bundle.AssetBundleName)
                ? LoadAssetSync<T>(assetName, needInstantiate)
                : null;
        }
    }

    public T? InstantiateAsset<T>(object? asset) where T : class => LoadSyncResourceHelper!.InstantiateResource<T>(asset);

    // ---- The open bundles

    public IReadOnlyDictionary<QAssetBundleName, QAssetBundleObject> GetLoadAssetBundleObjects() => _openBundles;
    public QAssetBundleObject? GetResourceObject(QAssetBundleName name) => _openBundles.GetValueOrDefault(name);
    public QAssetBundleObject? GetResourceObject(string name) => GetResourceObject(new QAssetBundleName(name));

    /// <summary>Registers an opened bundle and returns it, or the one of that name that was opened meanwhile.</summary>
    public QAssetBundleObject Keep(QAssetBundleName name, QAssetBundleObject bundle) =>
        _openBundles.TryAdd(name, bundle) ? bundle : _openBundles[name];

    public void UnloadAsset(QAssetBundleName name, bool unloadAllLoadedObjects)
    {
        if (!_openBundles.Remove(name, out QAssetBundleObject? bundle)) return;
        Log.Info($"QResourceManager UnloadAsset bundleName:{name}");
        bundle.Release(unloadAllLoadedObjects);
    }

    // ---- Looking things up

    public static QAssetInfo? GetAssetInfo(string? assetName, QResourceRecord? manifest) =>
        string.IsNullOrEmpty(assetName) || manifest is null or { IsEmpty: true }
            ? null : manifest.GetAssetInfo(QAssetInfo.NameOf(assetName));

    public static QAssetBundleInfo? GetABInfo(QAssetBundleName? name, QResourceRecord manifest) =>
        name is { } known ? manifest.GetABInfo(known) : null;

    /// <summary>Whether the asset can be loaded. Without a bundle it is one of the game's own files.</summary>
    /// <param name="childName">Its whole path, as the names of files repeat in a bundle.</param>
    public bool CheckAsset(string? assetName, out QAssetBundleInfo? bundle, out string? childName, out QLoadResourceStatus status)
    {
        QAssetInfo? installed = GetAssetInfo(assetName, manager.ResourceRecord);
        bundle = GetABInfo(installed?.AssetBundleName, manager.ResourceRecord);
        childName = bundle is null ? null : assetName;
        bool isBuiltIn = !string.IsNullOrEmpty(assetName) && installed is null
            && GetAssetInfo(assetName, manager.UpdateResourceRecord) is null;
        status = isBuiltIn ? QLoadResourceStatus.InResource : QLoadResourceStatus.NotReady;
        return isBuiltIn || bundle is not null;
    }

    /// <summary>Whether the bundle is installed.</summary>
    public bool CheckResource(QAssetBundleName? name, out QAssetBundleInfo? bundle) =>
        (bundle = GetABInfo(name, manager.ResourceRecord)) is not null;
}

/*
 * Turns reads into events for a load agent. Begin hands a delegate to BackgroundWork, and the
 * result comes back as one object: null or an exception raises the error event, anything else the
 * completion event that belongs to the read. The marker _running stands for the read whose answer
 * is still wanted, and Reset drops it. Assets of the game's own files and the synchronous calls
 * are read on the caller's thread instead, without that marker.
 */
using Completed = System.EventHandler<FernWick.Game.QLoadResourceAgentHelperCompleteEventArgs>;

namespace FernWick.Game;

/// <summary>Reads on a background thread, and reports to its agent on the main thread.</summary>
public abstract class QLoadResourceAgentHelperBase : Component
{
    public event EventHandler<QLoadResourceAgentHelperUpdateEventArgs>? LoadResourceAgentHelperUpdate;
    public event EventHandler<QLoadResourceAgentHelperErrorEventArgs>? LoadResourceAgentHelperError;

    /// <summary>The progress report of the running read. Its identity also tells that read from a cancelled one.</summary>
    QLoadResourceAgentHelperUpdateEventArgs? _running;

    /// <summary>
    /// The background work itself isn't stopped; its result is ignored when it arrives, because the
    /// marker no longer matches.
    /// </summary>
    public void Reset() => _running = null;

    public override void Update(float dt)
    {
        // Sent in each update while a read runs, with a progress that stays 0, as Begin creates
        // the report with 0 and it can't change.
        if (_running is not null) LoadResourceAgentHelperUpdate?.Invoke(this, _running);
    }

    protected override void OnDestroyed() => Reset();

    /// <summary>
    /// A read needs handlers for its completion, for updates and for errors. If one is missing,
    /// this is logged, the read doesn't start and no event follows.
    /// </summary>
    protected bool IsHeard(Completed? completed)
    {
        if (completed is not null && LoadResourceAgentHelperUpdate is not null && LoadResourceAgentHelperError is not null) return true;
        Log.Error("Load resource agent helper handler is invalid.");
        return false;
    }

    /// <param name="read">Runs on another thread. Null or any exception is a failure.</param>
    /// <param name="fault">Words the failure, given the exception's message.</param>
    protected void Begin(QLoadResourceProgress kind, Func<object?> read, Completed? completed, Func<string, string> fault,
        QLoadType loadType = QLoadType.LoadResource)
    {
        if (!IsHeard(completed)) return;
        var running = _running = new(kind, 0);
        World.Get<BackgroundWork>().Run(() => Try(read), result =>
        {
            // Records compare by value, so two reads of the same kind would be equal with ==. Only
            // the reference tells a new read from a cancelled one.
            if (!ReferenceEquals(_running, running)) return;
            // Cleared before the events, since a handler may start the next read at once: the
            // agent answers ReadBytes with ParseBytes, and clearing afterwards would cancel that.
            _running = null;
            // Only taking an asset out of a bundle gives ChildAssetError; a file that can't be
            // read or opened gives NotExist, even if it is there but damaged.
            var status = kind == QLoadResourceProgress.LoadAsset ? QLoadResourceStatus.ChildAssetError : QLoadResourceStatus.NotExist;
            if (result is null or Exception) Fail(status, fault((result as Exception)?.Message ?? ""));
            else completed!(this, new(result, loadType));
        });
    }

    /// <summary>Returns the result or the exception, because the agent must get an answer in any case.</summary>
    protected static object? Try(Func<object?> read)
    {
        try { return read(); }
        catch (Exception e) { return e; }
    }

    protected void Report(QLoadResourceProgress kind, float progress) => LoadResourceAgentHelperUpdate?.Invoke(this, new(kind, progress));
    protected void Fail(QLoadResourceStatus status, string message) => LoadResourceAgentHelperError?.Invoke(this, new(status, message));
}

/// <summary>Opens bundles from a file, from the cache or from memory, and takes assets out of them.</summary>
public sealed class QLoadResourceAgentHelper : QLoadResourceAgentHelperBase, ILoadResourceAgentHelper
{
    const string NoBundle = "Can not load asset bundle from loaded resource which is not an asset bundle.";

    public event Completed? LoadResourceAgentHelperReadFileComplete, LoadResourceAgentHelperReadFileCacheComplete,
        LoadResourceAgentHelperReadBytesComplete, LoadResourceAgentHelperParseBytesComplete,
        LoadResourceAgentHelperLoadComplete, LoadResourceAgentHelperLoadResourceComplete;

    public void ReadFile(string fullPath) => Begin(QLoadResourceProgress.LoadResource, () => Bundle.OfFile(fullPath),
        LoadResourceAgentHelperReadFileComplete, _ => NotValid(fullPath));

    public void ReadFileCache(string url, QAssetBundleName name, ContentHash hash)
    {
        var cache = World.Get<BundleCache>();
        // A build that isn't in the cache fails inside this call, without a background read, so
        // the caller must be ready for the error event before it returns.
        if (cache.Has(name.FullName, hash))
        {
            Begin(QLoadResourceProgress.LoadResource, () => cache.Open(name.FullName, hash),
                LoadResourceAgentHelperReadFileCacheComplete, _ => NotValid(url));
            return;
        }
        string message = $"Load resource {url} not download";
        Log.Warning(message);
        Fail(QLoadResourceStatus.NotExist, message);
    }

    static string NotValid(string file) => $"Can not load asset bundle from file '{file}' which is not a valid asset bundle.";

    public void ReadBytes(string fullPath, QLoadType loadType) => Begin(QLoadResourceProgress.ReadResource,
        () => File.ReadAllBytes(fullPath), LoadResourceAgentHelperReadBytesComplete,
        error => $"Can not load asset bundle '{fullPath}' with error message '{error}'.", loadType);

    public void ParseBytes(byte[] bytes) => Begin(QLoadResourceProgress.LoadResource, () => Bundle.OfBytes(bytes),
        LoadResourceAgentHelperParseBytesComplete, _ => "Can not load asset bundle from memory which is not a valid asset bundle.");

    public void LoadAssetResource(string resourceName, Type? assetType)
    {
        Log.Info($"LoadAssetResource :{resourceName}");
        if (!IsHeard(LoadResourceAgentHelperLoadResourceComplete)) return;
        // The pattern holds for null or an exception; otherwise the result is bound to asset,
        // which can be used after the block.
        if (Try(() => AssetUtility.ReadBuiltIn(resourceName, assetType)) is not (not (null or Exception) and var asset))
        {
            Fail(QLoadResourceStatus.NotExist, $"Can not load asset '{resourceName}' from Resource which is not exist.");
            return;
        }
        LoadResourceAgentHelperLoadResourceComplete!(this, new(asset));
        Report(QLoadResourceProgress.LoadAsset, 1);
    }

    public void LoadAsset(object? resource, string? childName, Type? assetType, bool isScene)
    {
        Log.Info("helper Load Asset :");
        // These three refusals come inside the call, and only a valid request goes to the
        // background. A released bundle object has a null Target and so ends here as a TypeError.
        if (resource is not Bundle bundle) Fail(QLoadResourceStatus.TypeError, NoBundle);
        else if (string.IsNullOrEmpty(childName))
            Fail(QLoadResourceStatus.ChildAssetError, "Can not load asset from asset bundle which child name is invalid.");
        else if (isScene) Fail(QLoadResourceStatus.SceneAssetError, $"Can not load scene asset '{childName}' from asset bundle.");
        else Begin(QLoadResourceProgress.LoadAsset, () => AssetUtility.Read(bundle, childName, assetType),
            LoadResourceAgentHelperLoadComplete, _ => $"Can not load asset '{childName}' from asset bundle which is not exist.");
    }

    public object? LoadAsset<T>(object? resource, string childName)
    {
        // There is no Try here, so a damaged bundle throws to the caller; the loader's
        // LoadAssetSync catches the read faults.
        if (resource is Bundle bundle) return AssetUtility.Read(bundle, childName, typeof(T));
        Log.Warning($"{NoBundle} resourceChildName:{childName}");
        return null;
    }

    public object? LoadAssetResource<T>(string resourceName) => AssetUtility.ReadBuiltIn(resourceName, typeof(T));
    public T? InstantiateResource<T>(object? asset) where T : class => AssetUtility.As<T>(asset, instantiate: true);
}

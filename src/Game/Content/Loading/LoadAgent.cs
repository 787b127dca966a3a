/*
 * Takes one task at a time from Start to a single End. A subclass says in Begin what to fetch and
 * calls OpenBundle when it needs the bundle, which is then taken from the loader, awaited in
 * Update, or read through the helper. The helper's events lead on to OnBundleOpen, and Complete or
 * Fail ends the task. Agents of one kind coordinate through Names: whoever adds a name owns that
 * work and removes it again.
 */
namespace FernWick.Game;

public enum QLoadWaitingType { None, WaitForAsset, WaitForDependencyAsset, WaitForResource }

/// <summary>Where a load agent finds bundles: among the game's files, in the data folder, or in the cache of an address.</summary>
public sealed record BundleRoots(string ReadOnlyPath, string ReadWritePath, string DownloadUri);

/// <summary>
/// What both kinds of load agent do: get the task's bundle open, or wait for the agent that is opening it, and end the task with one
/// callback.
/// </summary>
public abstract class LoadAgent<TTask>(ILoadResourceAgentHelper helper, IResourceHelper resourceHelper, QResourceLoader loader,
    BundleRoots roots) : ITaskAgent<TTask> where TTask : LoadTask
{
    /// <summary>What the agents of this kind are loading, in one game.</summary>
    protected sealed class Loading
    {
        public readonly HashSet<string> Assets = [], Bundles = [];
    }

    readonly IResourceHelper _resourceHelper = resourceHelper ?? throw new ArgumentException("Resource helper is invalid.");
    /// <summary>
    /// True only while this agent's own entry is in Names.Bundles, so an agent that merely waits
    /// doesn't remove the entry of another.
    /// </summary>
    bool _isOpeningBundle;

    public TTask? Task { get; private set; }

    protected ILoadResourceAgentHelper Helper { get; } = helper ?? throw new ArgumentException("Load resource agent helper is invalid.");
    protected QResourceLoader Loader { get; } = loader ?? throw new ArgumentException("Resource loader is invalid.");
    protected QLoadWaitingType WaitingType { get; set; }
    /// <summary>
    /// Loading is nested in a generic class, so asset agents and bundle agents have separate sets
    /// and don't wait for each other.
    /// </summary>
    protected static Loading Names => World.Current.Get<Loading>();

    QAssetBundleName BundleName => Task!.AssetBundleInfo.AssetBundleName;

    public static bool IsResourceLoading(string bundleName) => Names.Bundles.Contains(bundleName);

    public virtual void Initialize()
    {
        Helper.LoadResourceAgentHelperUpdate += OnProgress;
        Helper.LoadResourceAgentHelperReadFileComplete += OnBundleRead;
        Helper.LoadResourceAgentHelperReadFileCacheComplete += OnBundleRead;
        Helper.LoadResourceAgentHelperReadBytesComplete += OnBytesRead;
        Helper.LoadResourceAgentHelperParseBytesComplete += OnBundleRead;
        Helper.LoadResourceAgentHelperError += OnError;
    }

    public virtual void Shutdown()
    {
        Reset();
        Helper.LoadResourceAgentHelperUpdate -= OnProgress;
        Helper.LoadResourceAgentHelperReadFileComplete -= OnBundleRead;
        Helper.LoadResourceAgentHelperReadFileCacheComplete -= OnBundleRead;
        Helper.LoadResourceAgentHelperReadBytesComplete -= OnBytesRead;
        Helper.LoadResourceAgentHelperParseBytesComplete -= OnBundleRead;
        Helper.LoadResourceAgentHelperError -= OnError;
    }

    public void Start(TTask task)
    {
        Task = task ?? throw new ArgumentException("Task is invalid.");
        // The clock starts first because Begin can end the task inside the call, as when a bundle
        // task finds its bundle open.
        task.StartTiming();
        Begin();
    }

    public virtual void Update(float elapseSeconds, float realElapseSeconds)
    {
        // The name leaves the set when its owner is done opening. If the loader has no such bundle
        // by then, the opening failed or the bundle was unloaded since, and this task fails
        // without a read of its own.
        if (WaitingType != QLoadWaitingType.WaitForResource || IsResourceLoading(BundleName.FullName)) return;
        WaitingType = QLoadWaitingType.None;
        if (Loader.GetResourceObject(BundleName) is { } open) OnBundleOpen(open);
        else Fail(QLoadResourceStatus.DependencyError, $"Can not find resource object named '{BundleName.Name}'.");
    }

    public void Reset()
    {
        LetGo();
        Task = null;
    }

    protected abstract void Begin();
    protected abstract void OnBundleOpen(QAssetBundleObject bundle);

    protected void OpenBundle()
    {
        if (IsResourceLoading(BundleName.FullName)) WaitingType = QLoadWaitingType.WaitForResource;
        else if (Loader.GetResourceObject(BundleName) is { } open) OnBundleOpen(open);
        else Read(Task!.AssetBundleInfo, BundleName.FullName);
    }

    void Read(QAssetBundleInfo bundle, string name)
    {
        // Registered before the helper is called, because ReadFileCache can fail inside the call.
        // End must then find the flag set, or the name would stay and later tasks would wait for
        // it forever.
        _isOpeningBundle = Names.Bundles.Add(name);
        string file = QPath.Below(bundle.StorageInReadOnly ? roots.ReadOnlyPath : roots.ReadWritePath, name);
        if (bundle.LoadType == QLoadType.LoadFromFile) Helper.ReadFile(file);
        else if (bundle.LoadType == QLoadType.LoadFormCache)
            Helper.ReadFileCache(QPath.Below(roots.DownloadUri, name), bundle.AssetBundleName, bundle.ResourceHash128);
        else Helper.ReadBytes(file, bundle.LoadType);
    }

    void OnProgress(object? sender, QLoadResourceAgentHelperUpdateEventArgs e) => Task?.OnLoadAssetUpdate(e.Type, e.Progress);
    void OnBytesRead(object? sender, QLoadResourceAgentHelperCompleteEventArgs e) => Helper.ParseBytes(e.GetBytes());
    void OnError(object? sender, QLoadResourceAgentHelperErrorEventArgs e) => Fail(e.Status, e.ErrorMessage);

    void OnBundleRead(object? sender, QLoadResourceAgentHelperCompleteEventArgs e)
    {
        EndOpening();
        // An agent of the other kind may have opened the same bundle meanwhile; Keep then returns
        // that one, and this one is dropped.
        OnBundleOpen(Loader.Keep(BundleName, new QAssetBundleObject(BundleName.Name, e.Resource, _resourceHelper)));
    }

    protected void Complete(object asset) => End(task => task.OnLoadAssetSuccess(asset, task.ElapseSeconds));

    void Fail(QLoadResourceStatus status, string message) => End(task => task.OnLoadAssetFailure(status, message));

    /// <summary>A callback that throws must not block the agent, nor the other tasks of this frame.</summary>
    void End(Action<TTask> tell)
    {
        // The local keeps the task even if the callback leads to Reset. LetGo runs before the
        // callback, so the names and the helper are already free when the caller reacts.
        TTask task = Task!;
        LetGo();
        try { tell(task); }
        catch (Exception e) { Log.Exception(e); }
        task.Done = true;
    }

    /// <summary>Unregisters the load, so that no other agent waits for it any more.</summary>
    protected virtual void LetGo()
    {
        Helper.Reset();
        WaitingType = QLoadWaitingType.None;
        EndOpening();
    }

    void EndOpening()
    {
        // BundleName reads Task, which is null in an idle agent. The flag is false then, so Reset
        // works without a task, but Reset may clear Task only after this.
        if (_isOpeningBundle) Names.Bundles.Remove(BundleName.FullName);
        _isOpeningBundle = false;
    }
}

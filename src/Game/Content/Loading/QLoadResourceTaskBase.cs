/*
 * Holds what a load is about and passes its outcome on to the caller's callbacks, with the name
 * and the user data given at the start. An agent calls the OnLoadAsset methods as the helper
 * reports, and for an asset it calls LoadMain once the bundle is open. The derived tasks choose
 * which phase of the work counts as progress.
 */
namespace FernWick.Game;

/// <summary>A load of something from a bundle, or of the bundle itself.</summary>
public abstract class LoadTask(int serialId, string name, QAssetBundleInfo bundle, int priority, QLoadAssetCallbacks callbacks,
    object? userData) : PooledTask(serialId, priority, userData)
{
    public QAssetBundleInfo AssetBundleInfo => bundle;

    /// <summary>The one kind of progress that is reported to the caller.</summary>
    protected abstract QLoadResourceProgress ReportedProgress { get; }

    public void OnLoadAssetSuccess(object asset, float duration) => callbacks.LoadAssetSuccessCallback(name, asset, duration, UserData);

    /// <summary>
    /// Without a failure callback the caller isn't told of the failure, though the agent still ends
    /// the task.
    /// </summary>
    public void OnLoadAssetFailure(QLoadResourceStatus status, string message) =>
        callbacks.LoadAssetFailureCallback?.Invoke(name, status, message, UserData);

    public void OnLoadAssetUpdate(QLoadResourceProgress type, float progress)
    {
        // One load can pass through several phases. An asset whose bundle is first read as bytes
        // goes through ReadResource, LoadResource and LoadAsset, and its caller hears only of the
        // last.
        if (type == ReportedProgress) callbacks.LoadAssetUpdateCallback?.Invoke(name, progress, UserData);
    }
}

public sealed class QLoadBundleTask(QAssetBundleInfo bundle, int priority, QLoadAssetCallbacks callbacks, object? userData)
    : LoadTask(Serial<QLoadBundleTask>.Next(), bundle.AssetBundleName.Name, bundle, priority, callbacks, userData)
{
    protected override QLoadResourceProgress ReportedProgress => QLoadResourceProgress.LoadResource;
}

/// <summary>A load of one asset.</summary>
public abstract class QLoadResourceTaskBase : LoadTask
{
    /// <summary>
    /// In the order in which they were handed over, which need not be that of DependencyAssetNames.
    /// </summary>
    readonly List<object> _dependencyAssets = [];
    readonly LoadAssetDependencyAssetCallback? _dependencyLoaded;

    protected QLoadResourceTaskBase(string assetName, Type? assetType, int priority, QAssetBundleInfo bundle, string? childName,
        QLoadAssetCallbacks callbacks, object? userData)
        : base(Serial<QLoadResourceTaskBase>.Next(), assetName, bundle, priority, callbacks, userData)
    {
        AssetName = assetName;
        AssetType = assetType;
        ResourceChildName = childName;
        _dependencyLoaded = callbacks.LoadAssetDependencyAssetCallback;
    }

    public string AssetName { get; }
    public Type? AssetType { get; }

    /// <summary>The asset's path in its bundle.</summary>
    public string? ResourceChildName { get; }

    /// <summary>The bundle that the asset is taken from, once that is open.</summary>
    public object? Resource { get; private set; }

    public abstract bool IsScene { get; }

    /// <summary>The assets that this one needs. Whoever names any loads them, and hands each to the task.</summary>
    public IReadOnlyList<string> DependencyAssetNames { private get; init; } = [];
    public int TotalDependencyAssetCount => DependencyAssetNames.Count;
    public int LoadedDependencyAssetCount => _dependencyAssets.Count;

    /// <summary>
    /// Both getters build arrays of their own, so a caller who changes one doesn't change the task.
    /// </summary>
    public string[] GetDependencyAssetNames() => [.. DependencyAssetNames];
    public object[] GetDependencyAssets() => [.. _dependencyAssets];

    public void OnLoadDependencyAsset(string dependencyName, object dependencyAsset)
    {
        // Added before the callback, so that the count includes this asset: the first of three is
        // reported as 1 of 3.
        _dependencyAssets.Add(dependencyAsset);
        _dependencyLoaded?.Invoke(AssetName, dependencyName, LoadedDependencyAssetCount, TotalDependencyAssetCount, UserData);
    }

    public void LoadMain(ILoadResourceAgentHelper helper, object? resource)
    {
        // Set before the helper is called, as that call can already end the task with an error.
        Resource = resource;
        helper.LoadAsset(resource, ResourceChildName, AssetType, IsScene);
    }
}

public sealed class QLoadAssetTask(string assetName, Type? assetType, int priority, QAssetBundleInfo bundle, string? childName,
    QLoadAssetCallbacks callbacks, object? userData)
    : QLoadResourceTaskBase(assetName, assetType, priority, bundle, childName, callbacks, userData)
{
    /// <summary>
    /// The helper refuses scenes, so false is what lets this task get as far as reading from the
    /// bundle.
    /// </summary>
    public override bool IsScene => false;

    protected override QLoadResourceProgress ReportedProgress => QLoadResourceProgress.LoadAsset;
}

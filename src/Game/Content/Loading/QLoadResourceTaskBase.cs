namespace FernWick.Game;

/// <summary>A load of something from a bundle, or of the bundle itself.</summary>
public abstract class LoadTask(int serialId, string name, QAssetBundleInfo bundle, int priority, QLoadAssetCallbacks callbacks,
    object? userData) : PooledTask(serialId, priority, userData)
{
    public QAssetBundleInfo AssetBundleInfo => bundle;

    /// <summary>The one kind of progress that its caller hears of.</summary>
    protected abstract QLoadResourceProgress ReportedProgress { get; }

    public void OnLoadAssetSuccess(object asset, float duration) => callbacks.LoadAssetSuccessCallback(name, asset, duration, UserData);

    public void OnLoadAssetFailure(QLoadResourceStatus status, string message) =>
        callbacks.LoadAssetFailureCallback?.Invoke(name, status, message, UserData);

    public void OnLoadAssetUpdate(QLoadResourceProgress type, float progress)
    {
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
    protected QLoadResourceTaskBase(string assetName, Type? assetType, int priority, QAssetBundleInfo bundle, string? childName,
        QLoadAssetCallbacks callbacks, object? userData)
        : base(Serial<QLoadResourceTaskBase>.Next(), assetName, bundle, priority, callbacks, userData)
    {
        AssetName = assetName;
        AssetType = assetType;
        ResourceChildName = childName;
    }

    public string AssetName { get; }
    public Type? AssetType { get; }

    /// <summary>The asset's path in its bundle.</summary>
    public string? ResourceChildName { get; }

    /// <summary>The bundle that the asset is taken from, once that is open.</summary>
    public object? Resource { get; private set; }

    public void LoadMain(ILoadResourceAgentHelper helper, object? resource)
    {
        Resource = resource;
        helper.LoadAsset(resource, ResourceChildName, AssetType);
    }
}

public sealed class QLoadAssetTask(string assetName, Type? assetType, int priority, QAssetBundleInfo bundle, string? childName,
    QLoadAssetCallbacks callbacks, object? userData)
    : QLoadResourceTaskBase(assetName, assetType, priority, bundle, childName, callbacks, userData)
{
    protected override QLoadResourceProgress ReportedProgress => QLoadResourceProgress.LoadAsset;
}

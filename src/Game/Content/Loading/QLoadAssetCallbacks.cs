namespace FernWick.Game;

/// <summary>Why a load failed. <see cref="InResource"/> is no failure: the asset is in no bundle, and comes with the game.</summary>
public enum QLoadResourceStatus { Ok, NotReady, NotExist, DependencyError, TypeError, ChildAssetError, SceneAssetError, InResource }

public delegate void LoadAssetSuccessCallback(string assetName, object asset, float duration, object? userData);
public delegate void LoadAssetFailureCallback(string assetName, QLoadResourceStatus status, string errorMessage, object? userData);
public delegate void LoadAssetUpdateCallback(string assetName, float progress, object? userData);
public delegate void LoadAssetDependencyAssetCallback(string assetName, string dependencyAssetName, int loadedCount, int totalCount,
    object? userData);

/// <summary>The callbacks of a load, which ends with exactly one call of either success or failure.</summary>
public sealed class QLoadAssetCallbacks(LoadAssetSuccessCallback success, LoadAssetFailureCallback? failure = null,
    LoadAssetUpdateCallback? update = null, LoadAssetDependencyAssetCallback? dependency = null)
{
    public LoadAssetSuccessCallback LoadAssetSuccessCallback { get; } =
        success ?? throw new ArgumentException("Load asset success callback is invalid.");

    public LoadAssetFailureCallback? LoadAssetFailureCallback => failure;
    public LoadAssetUpdateCallback? LoadAssetUpdateCallback => update;

    /// <summary>Only for tasks with dependencies. The <see cref="QResourceLoader"/> gives its tasks none.</summary>
    public LoadAssetDependencyAssetCallback? LoadAssetDependencyAssetCallback => dependency;
}

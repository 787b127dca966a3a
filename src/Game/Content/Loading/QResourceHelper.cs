namespace FernWick.Game;

/// <summary>Releases the memory of assets.</summary>
public interface IResourceHelper
{
    void Release(object? objectToRelease, bool unloadAllLoadedObjects);
    void UnloadUnusedAssets(bool isGc);
}

public abstract class QResourceHelperBase : Component, IResourceHelper
{
    public abstract void Release(object? objectToRelease, bool unloadAllLoadedObjects);
    public abstract void UnloadUnusedAssets(bool isGc);
}

public sealed class QResourceHelper : QResourceHelperBase
{
    bool _isUnloading, _performGCCollect;

    /// <summary>A bundle holds nothing open; only its pictures have to be let go.</summary>
    public override void Release(object? objectToRelease, bool unloadAllLoadedObjects)
    {
        if (unloadAllLoadedObjects && objectToRelease is Bundle bundle) bundle.ReleasePictures();
    }

    /// <summary>Runs in the next frame, once for all calls until then. The last call decides whether garbage is collected.</summary>
    public override void UnloadUnusedAssets(bool isGc)
    {
        _performGCCollect = isGc;
        if (!_isUnloading) Delay(0, Unload);
        _isUnloading = true;
    }

    void Unload()
    {
        _isUnloading = false;
        foreach (QAssetBundleObject open in QResourceManagerEx.Instance.ResourceLoader.GetLoadAssetBundleObjects().Values)
            (open.Target as Bundle)?.ReleasePictures();
        if (!_performGCCollect) return;
        Log.Info("GC.Collect...");
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false); // beside the frames: a room may be fading in
    }
}

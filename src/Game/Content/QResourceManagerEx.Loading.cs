namespace FernWick.Game;

// Loading and unloading.
public sealed partial class QResourceManagerEx
{
    /// <summary>The name of pictures that were decoded for a single image, and aren't shared.</summary>
    const string RawImageName = "__kesh_dyn";

    static readonly QLoadAssetCallbacks OnlyLogged = new(
        (name, _, duration, _) => Log.Info($"LoadBundle success assetName:{name} duration:{duration}"),
        (name, status, message, _) => Log.Info($"LoadBundle fail {Describe(name, status, message)}"),
        (name, progress, _) => Log.Info($"LoadBundle progress assetName:{name} progress:{progress}"));

    public QResourceLoader ResourceLoader { get; }

    BundleRoots Roots => new(ReadOnlyPath, ReadWritePath, UpdatePrefixUri);

    public void AddLoadResourceAgentHelper(ILoadResourceAgentHelper helper) =>
        ResourceLoader.AddLoadResourceAgentHelper(helper, _resourceHelper!, Roots);

    public void AddLoadBundleAgentHelper(ILoadResourceAgentHelper helper) =>
        ResourceLoader.AddLoadBundleAgentHelper(helper, _resourceHelper!, Roots);

    public void AddLoadSyncResourceHelper(ILoadResourceAgentHelper helper) => ResourceLoader.AddLoadSyncResourceHelper(helper);

    // ---- Assets

    public T? LoadAssetSync<T>(string path, bool needInstantiate) where T : class => ResourceLoader.LoadAssetSync<T>(path, needInstantiate);

    /// <param name="priority">The larger starts first.</param>
    public void LoadAsset(string assetName, Type? assetType, QLoadAssetCallbacks callbacks, int priority = 0, object? userData = null) =>
        ResourceLoader.LoadAsset(Given(assetName, "Asset name is invalid."), assetType, priority,
            callbacks ?? throw new ArgumentException("Load asset callbacks is invalid."), userData);

    /// <summary>The callback gets null after a failure.</summary>
    public void LoadAsset<T>(string path, bool needInstantiate, Action<T?>? callback) where T : class => LoadAsset(path, typeof(T), new(
        (_, asset, _, _) => callback?.Invoke(needInstantiate ? ResourceLoader.InstantiateAsset<T>(asset) : asset as T),
        (name, status, message, _) =>
        {
            callback?.Invoke(null);
            Log.Error(Describe(name, status, message));
        }));

    /// <summary>Loads a picture, or decodes one from a ".bytes" file anew at each call; null when the file is no picture.</summary>
    public static Picture? LoadImageOrRaw(string path) => QResourceManager.Instance.CreateSync<Picture>(path)
        ?? (QResourceManager.Instance.CreateSync<byte[]>(path) is { } file ? Pictures.Read(RawImageName, file) : null);

    /// <summary>Replaces the image's picture. A missing picture shows as the garish placeholder.</summary>
    public static void ShowImageOrRaw(Image image, string path)
    {
        DestroyRawImageTexture(image);
        image.Picture = LoadImageOrRaw(path) ?? World.Current.Get<Pictures>().Get(path);
    }

    /// <summary>Takes the picture away, and lets its texture go if it was decoded for this image.</summary>
    public static void DestroyRawImageTexture(Image image)
    {
        if (image.Picture?.Path == RawImageName) Pictures.Release(image.Picture);
        image.Picture = null;
    }

    static string Describe(string name, QLoadResourceStatus status, string message) =>
        $"assetName:{name} status:{status} errorMessage:{message}";

    // ---- Bundles

    /// <summary>It stays open until it is unloaded.</summary>
    public void LoadBundle(QAssetBundleName name, QLoadAssetCallbacks? callbacks = null) =>
        ResourceLoader.LoadBundle(name, 0, callbacks ?? OnlyLogged, name);

    /// <summary>Opens a build that has just come, in place of the earlier one.</summary>
    public void ReloadBundle(QAssetBundleName name, QLoadAssetCallbacks? callbacks = null)
    {
        UnloadAsset(name, unloadAllLoadedObjects: true);
        LoadBundle(name, callbacks);
    }

    /// <summary>Opens the bundles, and calls back once when each is open or has failed.</summary>
    public void PreloadResources(IEnumerable<QAssetBundleName>? names, Action? callback, Action<float>? progress = null)
    {
        HashSet<QAssetBundleName> bundles = [.. names ?? []];
        if (bundles.Count == 0) callback?.Invoke();

        int done = 0;
        var callbacks = new QLoadAssetCallbacks(
            (name, _, duration, _) => OnEnded($"preload success assetName:{name} duration:{duration}"),
            (name, status, message, bundle) =>
            {
                GiveUpDownloaded((QAssetBundleName)bundle!);
                OnEnded($"preload fail {Describe(name, status, message)}");
            });
        foreach (QAssetBundleName name in bundles) LoadBundle(name, callbacks);

        void OnEnded(string how)
        {
            Log.Info(how);
            done++;
            progress?.Invoke(done / (float)bundles.Count);
            if (done < bundles.Count) return;
            callback?.Invoke();
            Log.Info("preload resource done");
        }
    }

    /// <summary>Preloads bundles by their names alone, each in its first variant; those that aren't installed are left out.</summary>
    public void PreloadResources(IEnumerable<string> names, Action? callback, Action<float>? progress = null)
    {
        List<QAssetBundleName> bundles = [];
        foreach (string name in names)
            if (ResourceRecord.AssetBundleInfos.Values.FirstOrDefault(bundle => bundle.AssetBundleName.Name == name) is { } first)
                bundles.Add(first.AssetBundleName);
        PreloadResources(bundles, callback, progress);
    }

    public void PreloadResourcesForAssetNames(IEnumerable<string> assetNames, Action? callback, Action<float>? progress = null) =>
        PreloadResources(GetAssetBundleNames(assetNames), callback, progress);

    /// <summary>Closes the bundle that holds the asset.</summary>
    public void UnloadAsset(string assetName, bool unloadAllLoadedObjects)
    {
        if (GetResourceInfoForAssetName(assetName) is not { } bundle) return;
        Log.Info($"QResourceManager UnloadAsset assetName:{assetName}");
        UnloadAsset(bundle.AssetBundleName, unloadAllLoadedObjects);
    }

    public void UnloadAsset(QAssetBundleName name, bool unloadAllLoadedObjects) => ResourceLoader.UnloadAsset(name, unloadAllLoadedObjects);

    public void UnloadUnusedAssets(bool isGc) => _resourceHelper?.UnloadUnusedAssets(isGc);
}

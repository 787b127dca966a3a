/*
 * Adds the asset's side to the agent: a task must first claim its asset's name in Names.Assets,
 * and Update repeats the attempt while another agent holds it. The holder takes the asset from the
 * pool, from the game's own files, or out of its bundle. A waiting agent is handed no result by
 * the one before it; once the name is free, it goes the same way itself.
 */
namespace FernWick.Game;

/// <summary>Loads an asset, from its bundle or from the game's own files. Of two that want the same one, the second waits.</summary>
public sealed class QLoadResourceAgent(ILoadResourceAgentHelper helper, IResourceHelper resourceHelper, QResourceLoader loader,
    BundleRoots roots) : LoadAgent<QLoadResourceTaskBase>(helper, resourceHelper, loader, roots)
{
    /// <summary>
    /// True only while this agent holds the name, so resetting a waiting agent leaves the other's
    /// claim alone.
    /// </summary>
    bool _isLoadingAsset;

    public static bool IsAssetLoading(string assetName) => Names.Assets.Contains(assetName);

    public override void Initialize()
    {
        base.Initialize();
        Helper.LoadResourceAgentHelperLoadComplete += OnAssetRead;
        Helper.LoadResourceAgentHelperLoadResourceComplete += OnAssetRead;
    }

    public override void Shutdown()
    {
        base.Shutdown();
        Helper.LoadResourceAgentHelperLoadComplete -= OnAssetRead;
        Helper.LoadResourceAgentHelperLoadResourceComplete -= OnAssetRead;
    }

    public override void Update(float elapseSeconds, float realElapseSeconds)
    {
        if (WaitingType == QLoadWaitingType.WaitForAsset) TryLoadAsset(Task!);
        else base.Update(elapseSeconds, realElapseSeconds);
    }

    protected override void Begin()
    {
        Log.Info($"ResourceAgent Start :{Task!.AssetName}");
        TryLoadAsset(Task);
    }

    void TryLoadAsset(QLoadResourceTaskBase task)
    {
        _isLoadingAsset = Names.Assets.Add(task.AssetName);
        WaitingType = _isLoadingAsset ? QLoadWaitingType.None : QLoadWaitingType.WaitForAsset;
        if (!_isLoadingAsset) return;

        Log.Info($"TryLoadAsset :{task.AssetName}");
        // The first two ways end the task inside this call, so LetGo has already freed the name
        // when they return.
        if (Loader.AssetPool.TryGetValue(task.AssetName, out QAssetObject? kept)) Complete(kept.Target);
        else if (task.AssetBundleInfo.LoadType == QLoadType.LoadResource) Helper.LoadAssetResource(task.AssetName, task.AssetType);
        else OpenBundle();
    }

    protected override void OnBundleOpen(QAssetBundleObject bundle) => Task!.LoadMain(Helper, bundle.Target);

    void OnAssetRead(object? sender, QLoadResourceAgentHelperCompleteEventArgs e) => Complete(e.Resource);

    protected override void LetGo()
    {
        base.LetGo();
        if (_isLoadingAsset) Names.Assets.Remove(Task!.AssetName);
        _isLoadingAsset = false;
    }
}

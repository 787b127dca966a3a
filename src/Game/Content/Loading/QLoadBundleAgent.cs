namespace FernWick.Game;

/// <summary>Opens a bundle, which stays open until it is unloaded.</summary>
public sealed class QLoadBundleAgent(ILoadResourceAgentHelper helper, IResourceHelper resourceHelper, QResourceLoader loader,
    BundleRoots roots) : LoadAgent<QLoadBundleTask>(helper, resourceHelper, loader, roots)
{
    protected override void Begin() => OpenBundle();
    protected override void OnBundleOpen(QAssetBundleObject bundle) => Complete(bundle);
}

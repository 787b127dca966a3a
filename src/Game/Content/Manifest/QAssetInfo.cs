namespace FernWick.Game;

/// <summary>Which bundle holds an asset.</summary>
public sealed class QAssetInfo(string assetName, QAssetBundleName bundle)
{
    public string AssetName => assetName;
    public QAssetBundleName AssetBundleName { get; private set; } = bundle;

    /// <summary>What manifests call the asset that the game asks for by this path.</summary>
    public static string NameOf(string path) => $"Assets/Resources/{path}".ToLowerInvariant();

    public void SetResourceName(QAssetBundleName name) => AssetBundleName = name;
}

/// <summary>The assets that an asset needs. Manifests carry them along, but each asset is loaded by itself.</summary>
public sealed class QAssetDependencyInfo(string assetName, string[] dependencies)
{
    public string AssetName => assetName;

    public string[] GetDependencyAssetNames() => dependencies;
    public void SetDependencyAssetNames(string[] names) => dependencies = names;
}

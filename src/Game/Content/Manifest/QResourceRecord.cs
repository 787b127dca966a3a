/*
 * Holds a manifest in memory as three dictionaries: assets and their dependencies by asset name,
 * bundles by bundle name. Init fills them from text, the getters answer null for a name that isn't
 * listed, and Save writes them below ReadWritePath. An asset points to its bundle only by name, so
 * removing an entry from one dictionary leaves the others as they are.
 */
namespace FernWick.Game;

/// <summary>A manifest: which bundles there are, in which build, and which assets each holds.</summary>
public sealed partial class QResourceRecord
{
    /// <summary>The larger is the newer.</summary>
    public uint Version { get; set; }

    public Dictionary<string, QAssetInfo> AssetInfos { get; private set; } = [];
    public Dictionary<string, QAssetDependencyInfo> AssetDependencyInfos { get; private set; } = [];
    public Dictionary<QAssetBundleName, QAssetBundleInfo> AssetBundleInfos { get; private set; } = [];

    /// <summary>The folder that <see cref="Save"/> writes into.</summary>
    public string ReadWritePath { get; private set; } = "";

    /// <summary>
    /// Version doesn't count: with nothing but a version, Save writes no file and still returns
    /// true.
    /// </summary>
    public bool IsEmpty => AssetInfos.Count == 0 && AssetDependencyInfos.Count == 0 && AssetBundleInfos.Count == 0;

    public void SetReadWritePath(string path) => ReadWritePath = path;

    /// <summary>From now on both share their entries; version and folder stay.</summary>
    public void CopyFrom(QResourceRecord other)
    {
        AssetInfos = other.AssetInfos;
        AssetDependencyInfos = other.AssetDependencyInfos;
        AssetBundleInfos = other.AssetBundleInfos;
    }

    public QAssetInfo? GetAssetInfo(string assetName) => AssetInfos.GetValueOrDefault(Valid(assetName));
    public QAssetDependencyInfo? GetAssetDependencyInfo(string assetName) => AssetDependencyInfos.GetValueOrDefault(Valid(assetName));
    public QAssetBundleInfo? GetABInfo(QAssetBundleName name) => AssetBundleInfos.GetValueOrDefault(name);

    static string Valid(string assetName) =>
        string.IsNullOrEmpty(assetName) ? throw new ArgumentException("Asset name is invalid.") : assetName;

    /// <summary>
    /// Goes through all assets at each call; a bundle without assets gives an empty list.
    /// </summary>
    public List<string> AssetsOf(QAssetBundleName name)
    {
        List<string> assets = [];
        foreach (QAssetInfo asset in AssetInfos.Values)
            if (asset.AssetBundleName == name) assets.Add(asset.AssetName);
        return assets;
    }

    /// <summary>The bundle's own entry stays.</summary>
    public void RemoveAssetForResourceName(QAssetBundleName name)
    {
        // AssetsOf returns a list of its own, so the loop doesn't walk the dictionary that it
        // shrinks.
        foreach (string asset in AssetsOf(name))
        {
            AssetInfos.Remove(asset);
            AssetDependencyInfos.Remove(asset);
        }
    }

    /// <summary>
    /// Empties the dictionaries in place, so a record that shares them through CopyFrom is emptied
    /// too.
    /// </summary>
    public void Clear()
    {
        AssetInfos.Clear();
        AssetDependencyInfos.Clear();
        AssetBundleInfos.Clear();
    }
}

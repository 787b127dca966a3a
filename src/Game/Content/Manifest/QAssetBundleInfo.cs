namespace FernWick.Game;

/// <summary>How a bundle is opened. <see cref="LoadResource"/> stands for what is in no bundle. No bundle is encrypted.</summary>
public enum QLoadType { LoadResource, LoadFormCache, LoadFromFile, LoadFromMemory, LoadFromMemoryAndQuickDecrypt, LoadFromMemoryAndDecrypt }

/// <summary>A bundle as a manifest knows it.</summary>
public sealed class QAssetBundleInfo
{
    public QAssetBundleInfo(QAssetBundleName name, QLoadType loadType, long length, string? hash, bool storageInReadOnly)
    {
        AssetBundleName = name;
        LoadType = loadType;
        Length = length;
        ResourceHash128 = ContentHash.Parse(hash);
        StorageInReadOnly = storageInReadOnly;
        if (loadType != QLoadType.LoadResource && !ResourceHash128.IsValid) Log.Error($"The bundle '{name}' has no valid hash.");
    }

    public QAssetBundleName AssetBundleName { get; }
    public long Length { get; }
    public ContentHash ResourceHash128 { get; }
    public QLoadType LoadType { get; private set; }

    /// <summary>Its file lies among the game's own, and not in the data folder.</summary>
    public bool StorageInReadOnly { get; private set; }

    public void SetLoadType(QLoadType loadType) => LoadType = loadType;
    public void SetStorageInReadOnly(bool storageInReadOnly) => StorageInReadOnly = storageInReadOnly;
}

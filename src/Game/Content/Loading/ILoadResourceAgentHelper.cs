namespace FernWick.Game;

/// <summary>What a load is busy with: reading a bundle's bytes, opening a bundle, or taking an asset out.</summary>
public enum QLoadResourceProgress { ReadResource, LoadResource, LoadAsset, LoadScene }

public sealed record QLoadResourceAgentHelperUpdateEventArgs(QLoadResourceProgress Type, float Progress);
public sealed record QLoadResourceAgentHelperErrorEventArgs(QLoadResourceStatus Status, string ErrorMessage);

/// <param name="Resource">A bundle, an asset, or the bytes of a bundle's file.</param>
public sealed record QLoadResourceAgentHelperCompleteEventArgs(object Resource, QLoadType LoadType = QLoadType.LoadResource)
{
    public byte[] GetBytes() => (byte[])Resource;
}

/// <summary>Does the reading for one load agent, one thing at a time. Each read ends with its own event or with an error.</summary>
public interface ILoadResourceAgentHelper
{
    event EventHandler<QLoadResourceAgentHelperUpdateEventArgs> LoadResourceAgentHelperUpdate;
    event EventHandler<QLoadResourceAgentHelperErrorEventArgs> LoadResourceAgentHelperError;

    event EventHandler<QLoadResourceAgentHelperCompleteEventArgs>
        LoadResourceAgentHelperReadFileComplete, LoadResourceAgentHelperReadFileCacheComplete,
        LoadResourceAgentHelperReadBytesComplete, LoadResourceAgentHelperParseBytesComplete,
        LoadResourceAgentHelperLoadComplete, LoadResourceAgentHelperLoadResourceComplete;

    void ReadFile(string fullPath);

    /// <summary>Opens a build that was downloaded from that address. Nothing is fetched here.</summary>
    void ReadFileCache(string url, QAssetBundleName name, ContentHash hash);

    void ReadBytes(string fullPath, QLoadType loadType);
    void ParseBytes(byte[] bytes);

    /// <summary>An asset of the game's own files; it ends inside the call.</summary>
    void LoadAssetResource(string resourceName, Type? assetType);

    /// <param name="isScene">A scene is refused: its template would name the program's classes, so no bundle may bring one.</param>
    void LoadAsset(object? resource, string? childName, Type? assetType, bool isScene);

    /// <summary>Forgets the read that is under way.</summary>
    void Reset();

    // Synchronous, and without events. A template comes as a TemplateAsset.

    /// <exception cref="InvalidDataException">The bundle is damaged.</exception>
    object? LoadAsset<T>(object? resource, string childName);
    object? LoadAssetResource<T>(string resourceName);
    T? InstantiateResource<T>(object? asset) where T : class;
}

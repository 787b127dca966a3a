namespace FernWick.Game;

/// <summary>A folder of assets that makes one bundle. Remote ones aren't needed at the start.</summary>
public sealed record QAssetBundleDesc(string path, string bundle, bool isRemote)
{
    public const string Tables = "table", Sounds = "sound", Music = "music";

    public static IReadOnlyList<QAssetBundleDesc> descs { get; } =
    [
        new(QGameConfig.MUSIC_ROOT_PATH, Music, true),
        new("Share/bg", "share_bg", false),
        new(QGameConfig.SOUND_ROOT_PATH, Sounds, false),
        new("Rooms/Common", "rooms_common", false),
        new(QGameConfig.TABLE_ROOT_PATH, Tables, false),
    ];

    /// <summary>Where its files lie below the content folder.</summary>
    public string Folder => bundle is Sounds or Music ? $"Audio/{path}" : path;

    /// <summary>
    /// The files that come with the game. A published game has some of them only in its bundles; this makes those readable for the splash
    /// and the tools, which run without the bundle manager.
    /// </summary>
    public static ContentFiles OpenContent(string root)
    {
        var files = new ContentFiles(root);
        foreach (QAssetBundleDesc desc in descs) files.AddBundle(desc.Folder, $"{QGameConfig.OtaName}/{desc.bundle}");
        return files;
    }
}

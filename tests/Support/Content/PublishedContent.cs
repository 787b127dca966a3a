namespace FernWick.Support;

/// <summary>The content as a published game has it: tables, sounds and music lie in bundles alone. Packed once for all tests.</summary>
public static class PublishedContent
{
    static readonly string[] Packed = ["Tables", "Audio", QGameConfig.OtaName];

    /// <summary>It doesn't look into the bundles itself, so whatever a game loads of them has come through its bundle manager.</summary>
    public static ContentFiles Files { get; } = Publish();

    public static string BundleFolder => Path.Combine(Files.Root, QGameConfig.OtaName);

    /// <summary>The same with bundles of its own, which a test may damage.</summary>
    public static ContentFiles Copy()
    {
        ContentFiles copy = LinkPlainFiles();
        QPath.CopyFolder(BundleFolder, Path.Combine(copy.Root, QGameConfig.OtaName));
        return copy;
    }

    static ContentFiles Publish()
    {
        ContentFiles files = LinkPlainFiles();
        ContentPacker.Pack(GameContent.Files, Path.Combine(files.Root, QGameConfig.OtaName), QOTAConfig.OTAVersion, QAssetBundleDesc.descs);
        return files;
    }

    static ContentFiles LinkPlainFiles()
    {
        string root = new DataFolder().Root;
        foreach (string entry in Directory.GetFileSystemEntries(GameContent.Files.Root))
            if (!Packed.Contains(Path.GetFileName(entry))) Directory.CreateSymbolicLink(Path.Combine(root, Path.GetFileName(entry)), entry);
        return new ContentFiles(root);
    }
}

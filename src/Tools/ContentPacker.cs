/*
 * Builds a bundle file for each bundle description whose folder exists, and a resource list that
 * records the bundles' sizes and hashes and which bundle holds which asset. Run finds the content,
 * hands the work to Pack and turns the outcome into an exit code, 1 for an empty list. Pack saves
 * the list last, once the bundles that it describes are on disk.
 */
namespace FernWick.Tools;

/// <summary>Packs folders of the content into bundles, with their list: for a published game, or for a content server.</summary>
public static class ContentPacker
{
    public static int Run(string target, int version)
    {
        QResourceRecord list = Pack(new ContentFiles(ContentFiles.FindRoot()), target, version, QAssetBundleDesc.descs);
        Console.WriteLine($"Version {version}: {list.AssetInfos.Count} files in {list.AssetBundleInfos.Count} bundles.");
        return list.IsEmpty ? 1 : 0;
    }

    /// <summary>A folder that the content doesn't have makes no bundle.</summary>
    public static QResourceRecord Pack(ContentFiles content, string target, int version, IEnumerable<QAssetBundleDesc> bundles)
    {
        var list = new QResourceRecord { Version = (uint)version };
        list.SetReadWritePath(Directory.CreateDirectory(target).FullName);
        foreach (QAssetBundleDesc desc in bundles)
        {
            string folder = Path.Combine(content.Root, desc.Folder), file = Path.Combine(target, desc.bundle);
            if (!Directory.Exists(folder)) continue;
            string[] inside = [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
                .Where(found => Path.GetExtension(found) != ".md")
                .Select(found => QPath.GetRegularPath(Path.GetRelativePath(folder, found))!)];
            Bundle.Write(file, content, inside.Select(path => $"{desc.Folder}/{path}"));

            var name = new QAssetBundleName(desc.bundle);
            // Length and hash are read back from the file, so this must come after Bundle.Write.
            list.AssetBundleInfos[name] =
                new(name, QLoadType.LoadFromFile, new FileInfo(file).Length, $"{ContentHash.OfFile(file)}", storageInReadOnly: true);
            // The list names an asset without its extension: a/b.png under desc.path P is looked
            // up as P/a/b, while the bundle keeps the full path.
            foreach (string asset in inside.Select(path => QAssetInfo.NameOf($"{desc.path}/{Path.ChangeExtension(path, null)}")))
                list.AssetInfos[asset] = new(asset, name);
        }
        return list.Save(QGameConfig.RESOURCE_LIST_FILE) ? list : throw new IOException($"The list can't be written to '{target}'.");
    }
}

namespace FernWick.Engine;

/// <summary>The files that come with the game, by their path below the content folder, with "/" and their extension.</summary>
public sealed class ContentFiles(string root)
{
    readonly List<(string Folder, Lazy<Bundle?> Bundle)> _packed = [];

    /// <summary>
    /// The folder on disk, for tools that list it. A published game has part of the content in bundles, so the game asks by path.
    /// </summary>
    public string Root { get; } = Path.GetFullPath(root);

    /// <summary>The folder "content" beside the program, or above it when it runs from its source.</summary>
    public static string FindRoot()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            string content = Path.Combine(folder.FullName, "content");
            if (File.Exists(Path.Combine(content, Theme.File))) return content;
        }
        Log.Error($"There is no folder 'content' with a {Theme.File} beside or above {AppContext.BaseDirectory}");
        throw new DirectoryNotFoundException(StartTexts.Incomplete);
    }

    /// <summary>The file on disk, or null when there is none or the path leaves the content folder.</summary>
    public string? Find(string path)
    {
        string full = Path.GetFullPath(Path.Combine(Root, path));
        return full.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(full) ? full : null;
    }

    /// <summary>Files of the folder that don't lie on disk are looked for in this bundle of the content, if there is one.</summary>
    public void AddBundle(string folder, string bundlePath)
    {
        if (Find(bundlePath) is { } file) _packed.Add((folder + "/", new(() => OpenBundle(file))));
    }

    /// <summary>Null for a damaged one: then its files are missing.</summary>
    static Bundle? OpenBundle(string file)
    {
        try { return Bundle.OfFile(file); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"'{file}' can't be read: {e.Message}");
            return null;
        }
    }

    public bool Exists(string path) => Find(path) is not null || BundleOf(path)?.Exists(path) == true;
    public string? ReadText(string path) => Find(path) is { } file ? File.ReadAllText(file) : BundleOf(path)?.ReadText(path);

    public Stream? Open(string path) => Find(path) is { } file ? File.OpenRead(file)
        : BundleOf(path)?.ReadBytes(path) is { } bytes ? new MemoryStream(bytes) : null;

    Bundle? BundleOf(string path)
    {
        foreach ((string folder, Lazy<Bundle?> bundle) in _packed)
            if (path.StartsWith(folder, StringComparison.Ordinal)) return bundle.Value;
        return null;
    }
}

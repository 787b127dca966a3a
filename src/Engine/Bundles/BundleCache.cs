namespace FernWick.Engine;

/// <summary>
/// Downloaded bundles in the data folder, each build as cache/NAME/HASH. A file enters only when it is whole, and is sealed then with a
/// fixed date. Any later write changes that date, so only such a file has to be hashed again.
/// </summary>
public sealed class BundleCache
{
    const string Folder = "cache";
    static readonly DateTime Seal = new(2001, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    readonly DataFolder _data = World.Current.Get<DataFolder>();

    /// <summary>The temporary path of a build's download, before <see cref="Admit"/> takes it into the cache.</summary>
    public string ArrivalOf(string name, ContentHash hash) => PathOf(name, hash) + ".arriving";

    /// <summary>Whether that build is there. One that has been damaged is removed.</summary>
    public bool Has(string name, ContentHash hash)
    {
        var file = new FileInfo(PathOf(name, hash));
        if (!file.Exists) return false;
        if (file.LastWriteTimeUtc == Seal) return true;
        if (Try(() => Check(file.FullName, hash, file.Length))) return true;
        Log.Warning($"The cached '{name}' is damaged, and is removed.");
        Remove(name, hash);
        return false;
    }

    /// <inheritdoc cref="Bundle.OfDownload"/>
    public Bundle Open(string name, ContentHash hash) => Bundle.OfDownload(PathOf(name, hash));

    /// <summary>Takes a downloaded build in, or deletes it. That reads the whole file; any thread may call it.</summary>
    /// <exception cref="InvalidDataException">It isn't the build that was asked for, or no archive that may be used.</exception>
    public void Admit(string name, ContentHash hash, long length)
    {
        string arrived = ArrivalOf(name, hash);
        try
        {
            Check(arrived, hash, length);
            File.Move(arrived, PathOf(name, hash), overwrite: true);
        }
        finally
        {
            File.Delete(arrived);
        }
        RemoveWhere(name, Path.HasExtension); // what is left of earlier downloads
    }

    public bool Remove(string name, ContentHash hash) => RemoveWhere(name, file => file == $"{hash}");

    /// <summary>Removes all builds but this one; unfinished downloads stay. False when one can't be removed.</summary>
    public bool RemoveOthers(string name, ContentHash kept) => RemoveWhere(name, file => file != $"{kept}" && !Path.HasExtension(file));

    bool RemoveWhere(string name, Func<string, bool> test) => Try(() =>
    {
        var folder = new DirectoryInfo(FolderOf(name));
        foreach (FileInfo file in folder.Exists ? folder.GetFiles() : [])
            if (test(file.Name)) file.Delete();
    });

    static void Check(string file, ContentHash hash, long length)
    {
        long found = new FileInfo(file).Length;
        if (found != length) throw new InvalidDataException($"The file has {found} bytes instead of {length}.");
        if (ContentHash.OfFile(file) != hash) throw new InvalidDataException($"The file doesn't have the hash {hash}.");
        Bundle.OfFile(file).Verify();
        File.SetLastWriteTimeUtc(file, Seal);
    }

    static bool Try(Action action)
    {
        try { action(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException) { return false; }
        return true;
    }

    string PathOf(string name, ContentHash hash) => Path.Combine(FolderOf(name), hash.ToString());

    string FolderOf(string name) => Bundle.IsInnerPath(name)
        ? _data.PathOf($"{Folder}/{name}")
        : throw new ArgumentException($"'{name}' lies outside the cache.", nameof(name));
}

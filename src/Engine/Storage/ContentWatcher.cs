namespace FernWick.Engine;

/// <summary>
/// Reports changed content files, for hot reload. It must be provided before anything is loaded, so that every cache can listen to it.
/// </summary>
public sealed class ContentWatcher : IDisposable
{
    const double QuietSeconds = 0.15;

    readonly World _world;
    readonly string _root;
    readonly FileSystemWatcher _watcher;
    readonly Dictionary<string, double> _changed = [];

    public ContentWatcher(World world, ContentFiles files)
    {
        _world = world;
        _root = files.Root;
        _watcher = new FileSystemWatcher(files.Root)
        {
            IncludeSubdirectories = true,
            NotifyFilter = NotifyFilters.LastWrite | NotifyFilters.FileName
        };
        _watcher.Changed += OnFile;
        _watcher.Created += OnFile;
        _watcher.Renamed += OnFile;
        _watcher.EnableRaisingEvents = true;
        world.Stepped += _ => TellQuietOnes();
    }

    /// <summary>Provides a watcher to the world when the game runs from its source; an installed game doesn't change.</summary>
    public static void Begin(World world, ContentFiles files)
    {
        if (!Directory.Exists(Path.Combine(files.Root, "..", "src"))) return;
        try { world.Provide(new ContentWatcher(world, files)); }
        catch (IOException e) { Log.Warning($"Changed content shows only after a new start: {e.Message}"); }
    }

    /// <summary>The path below the content folder, with "/" and its extension.</summary>
    public event Action<string>? Changed;

    void OnFile(object sender, FileSystemEventArgs file)
    {
        string path = Path.GetRelativePath(_root, file.FullPath).Replace('\\', '/');
        _world.Post(() => _changed[path] = _world.Time.RealTotal);
    }

    /// <summary>
    /// Debounces: an editor writes a file in several steps, so a change is reported only once the file has been quiet for a moment.
    /// </summary>
    void TellQuietOnes()
    {
        if (_changed.Count == 0) return;
        foreach ((string path, double time) in _changed.ToArray())
        {
            if (_world.Time.RealTotal - time < QuietSeconds) continue;
            _changed.Remove(path);
            Log.Info($"{path} has changed.");
            Changed?.Invoke(path);
        }
    }

    public void Dispose() => _watcher.Dispose();
}

namespace FernWick.Engine;

/// <summary>All clips of the game, by name. While the game runs from its source, a changed file is read anew.</summary>
public sealed class AnimationClips
{
    const string Folder = "Clips/", Ending = ".xml";

    readonly World _world = World.Current;
    readonly ContentFiles _files = World.Current.Get<ContentFiles>();
    readonly Dictionary<string, AnimationClip?> _known = [];

    public AnimationClips()
    {
        if (_world.Find<ContentWatcher>() is { } watcher)
            watcher.Changed += path =>
            {
                if (path.StartsWith(Folder, StringComparison.Ordinal) && path.EndsWith(Ending, StringComparison.Ordinal))
                    _known.Remove(path[Folder.Length..^Ending.Length]);
            };
    }

    /// <summary>The clip, or null when there is none of that name. A faulty one is logged and counts as none.</summary>
    public AnimationClip? Find(string name)
    {
        if (_known.TryGetValue(name, out AnimationClip? known)) return known;
        try { known = Read(name); }
        catch (FormatException e) { Log.Error(e.Message); }
        return _known[name] = known;
    }

    /// <summary>What is wrong in the clips, a line for each faulty one.</summary>
    public IReadOnlyList<string> Check()
    {
        var faults = new List<string>();
        foreach (string file in Directory.GetFiles(Path.Combine(_files.Root, Folder), "*" + Ending))
        {
            try { Read(Path.GetFileNameWithoutExtension(file)); }
            catch (FormatException e) { faults.Add(e.Message); }
        }
        return faults;
    }

    AnimationClip? Read(string name)
    {
        string path = Folder + name + Ending;
        return _files.ReadText(path) is { } text ? new ClipReader(_world, path).Read(name, text) : null;
    }
}

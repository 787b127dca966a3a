namespace FernWick.Engine;

/// <summary>All clips of the game, by their path below "Audio" without extension: "Sound/button_en".</summary>
public sealed class SoundClips
{
    const string Ending = ".ogg";

    readonly ContentFiles _files = World.Current.Get<ContentFiles>();
    readonly Dictionary<string, SoundClip> _known = [];

    /// <summary>The clip, or null when there is none of that path. One that was missing is looked for again.</summary>
    public SoundClip? Find(string path)
    {
        if (_known.TryGetValue(path, out SoundClip? known)) return known;
        string file = FileOf(path);
        if (!_files.Exists(file)) return null;
        return _known[path] = new SoundClip(path, () => _files.Open(file) ?? throw new FileNotFoundException($"'{file}' has gone."));
    }

    internal static string FileOf(string path) => $"Audio/{path}{Ending}";
    internal static bool IsFile(string file) => file.EndsWith(Ending, StringComparison.OrdinalIgnoreCase);
}

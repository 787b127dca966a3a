namespace FernWick.Engine;

/// <summary>Where the game keeps what it writes for this user.</summary>
public sealed class DataFolder
{
    /// <summary>An empty folder of its own, which goes with the program: for worlds to which nobody gives a lasting one.</summary>
    public DataFolder() : this(Directory.CreateTempSubdirectory("FernWick-").FullName) =>
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try { Directory.Delete(Root, recursive: true); }
            catch (IOException) { /* The system empties its temporary folder itself. */ }
        };

    public DataFolder(string root)
    {
        Root = Path.GetFullPath(root);
        Directory.CreateDirectory(Root);
    }

    public string Root { get; }

    /// <summary>Where the system wants such data: ~/.local/share, AppData\Local or Library/Application Support.</summary>
    public static DataFolder OfUser(string game) => new(Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), game));

    /// <summary>The full path of a file in it; a name that leads out of the folder is refused.</summary>
    public string PathOf(string name)
    {
        string path = Path.GetFullPath(Path.Combine(Root, name));
        return path.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"'{name}' lies outside the data folder.", nameof(name));
    }
}

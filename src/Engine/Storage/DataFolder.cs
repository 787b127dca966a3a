namespace FernWick.Engine;

/// <summary>Where the game keeps what it writes for this user.</summary>
public sealed class DataFolder
{
    const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <summary>The error codes of Linux, macOS and Windows for a file that another program has locked.</summary>
    static readonly int[] SharingFaults = [11, 35, unchecked((int)0x80070020)];

    /// <summary>A temporary folder that is deleted when the program ends, for worlds that are given no lasting one.</summary>
    public DataFolder() : this(Directory.CreateTempSubdirectory("game-data-").FullName) =>
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try { Directory.Delete(Root, recursive: true); }
            catch (IOException) { /* The system empties its temporary folder itself. */ }
        };

    /// <exception cref="DataFolderException">There is no such folder, and none can be made.</exception>
    public DataFolder(string root)
    {
        Root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));
        try { CreatePrivate(Root); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { throw CantUse(Root, e); }
    }

    public string Root { get; }

    /// <summary>Other users must not look in: the names of the files tell the id that the player logs in with.</summary>
    static void CreatePrivate(string folder)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, OwnerOnly);
    }

    /// <summary>Where the system wants such data: ~/.local/share, AppData\Local or Library/Application Support.</summary>
    /// <exception cref="DataFolderException">The user has no home folder, or none can be made in it.</exception>
    public static DataFolder OfUser(string game)
    {
        string home = Environment.GetFolderPath(
            Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        if (home.Length == 0) throw new DataFolderException(StartTexts.NoHome);
        var folder = new DataFolder(Path.Combine(home, game));
        try
        {
            // Earlier versions made it readable for all.
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(folder.Root, OwnerOnly);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { /* Some file systems have no such rights. */ }
        return folder;
    }

    /// <summary>
    /// Locks the folder for this program alone until the result is disposed of, or the program ends in whatever way: two running games
    /// would write over each other's records.
    /// </summary>
    /// <exception cref="DataFolderException">Another one has it, or nothing can be written there.</exception>
    public IDisposable Claim()
    {
        try
        {
            MakeWritable();
            return File.Open(PathOf("lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when (SharingFaults.Contains(e.HResult)) { throw new DataFolderException(StartTexts.Running, e); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { throw CantUse(Root, e); }
    }

    /// <summary>Backups can restore all files as read-only, and Windows replaces no such file.</summary>
    void MakeWritable()
    {
        foreach (FileInfo file in new DirectoryInfo(Root).EnumerateFiles())
        {
            try { if (file.IsReadOnly) file.IsReadOnly = false; }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { /* Another user's file: writing it will tell. */ }
        }
    }

    static DataFolderException CantUse(string root, Exception e) => new(StartTexts.NoFolder(root), e);

    /// <summary>The path of a file that the game can't do without. A folder of that name is moved out of the way.</summary>
    public string ClearPathOf(string name)
    {
        string path = PathOf(name);
        if (!Directory.Exists(path)) return path;
        try { Directory.Move(path, $"{path}.{Guid.NewGuid():N}.bad"); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A folder stands in the place of a file and can't be moved: {e.GetType().Name}.");
        }
        return path;
    }

    /// <summary>The full path of a file in it; a name that leads out of the folder is refused.</summary>
    public string PathOf(string name)
    {
        string path = Path.GetFullPath(Path.Combine(Root, name));
        return path.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"'{name}' lies outside the data folder.", nameof(name));
    }
}

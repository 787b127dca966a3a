namespace FernWick.Engine;

/// <summary>The files that come with the game, by their path below the content folder, with "/" and their ending.</summary>
public sealed class ContentFiles(string root)
{
    public string Root { get; } = Path.GetFullPath(root);

    /// <summary>The folder "content" beside the program, or above it when it runs from its source.</summary>
    public static string FindRoot()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            string content = Path.Combine(folder.FullName, "content");
            if (File.Exists(Path.Combine(content, Theme.File))) return content;
        }
        throw new DirectoryNotFoundException(
            $"The game is not complete: there is no folder 'content' beside or above {AppContext.BaseDirectory}.");
    }

    /// <summary>The file on disk, or null when there is none or the path leaves the content folder.</summary>
    public string? Find(string path)
    {
        string full = Path.GetFullPath(Path.Combine(Root, path));
        return full.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(full) ? full : null;
    }

    public bool Exists(string path) => Find(path) is not null;
    public string? ReadText(string path) => Find(path) is { } file ? File.ReadAllText(file) : null;
    public Stream? Open(string path) => Find(path) is { } file ? File.OpenRead(file) : null;
}

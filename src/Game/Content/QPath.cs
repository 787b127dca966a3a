namespace FernWick.Game;

/// <summary>Paths and addresses of content, always with "/".</summary>
public static class QPath
{
    public static string? GetRegularPath(string? path) => path?.Replace('\\', '/');

    /// <summary>A part that begins with "/" replaces all before it. Null for no parts.</summary>
    public static string? GetCombinePath(params string[]? parts) =>
        parts is null or [] ? null : GetRegularPath(Path.Combine(parts));

    /// <summary>The same as an address: a local path gets "file:///".</summary>
    public static string? GetRemotePath(params string[]? parts) => GetCombinePath(parts) switch
    {
        null => null,
        var path when path.Contains("://", StringComparison.Ordinal) => path,
        var path => $"file:///{path}".Replace("file:////", "file:///", StringComparison.Ordinal),
    };

    /// <summary>A file or an address below a root.</summary>
    /// <exception cref="ArgumentException">The name leads out of the root.</exception>
    public static string Below(string root, string name) => Bundle.IsInnerPath(name)
        ? GetCombinePath(root, name)!
        : throw new ArgumentException($"'{name}' leaves its folder.", nameof(name));

    /// <summary>Removes all empty folders in it, and tells whether the folder itself has gone.</summary>
    public static bool RemoveEmptyDirectory(string directoryName)
    {
        if (string.IsNullOrEmpty(directoryName)) throw new ArgumentException("Directory name is invalid.");
        try
        {
            foreach (string inner in Directory.GetDirectories(directoryName)) RemoveEmptyDirectory(inner);
            if (Directory.EnumerateFileSystemEntries(directoryName).Any()) return false;
            Directory.Delete(directoryName);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return false; }
    }

    /// <summary>Copies all that is in the folder; either is made when it is missing.</summary>
    public static void CopyFolder(string srcPath, string tarPath)
    {
        Directory.CreateDirectory(srcPath);
        Directory.CreateDirectory(tarPath);
        CopyFile(srcPath, tarPath);
        foreach (string inner in Directory.GetDirectories(srcPath)) CopyFolder(inner, Path.Combine(tarPath, Path.GetFileName(inner)));
    }

    /// <summary>Copies a file, or the files that lie directly in a folder, over what is there.</summary>
    public static void CopyFile(string srcPath, string tarPath)
    {
        if (File.Exists(srcPath)) File.Copy(srcPath, tarPath, overwrite: true);
        if (!Directory.Exists(srcPath)) return;
        foreach (string file in Directory.GetFiles(srcPath)) CopyFile(file, Path.Combine(tarPath, Path.GetFileName(file)));
    }
}

using System.Text;

namespace FernWick.Engine;

/// <summary>
/// Files that are read and written as a whole, text in UTF-8. Writes are atomic: one that fails or is cut short leaves the old file as it
/// was.
/// </summary>
public static class WholeFile
{
    static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>The text of the file, or null when there is none.</summary>
    public static string? ReadText(string path) => File.Exists(path) ? File.ReadAllText(path) : null;
    public static byte[]? ReadBytes(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    /// <summary>Writes the file and the folders above it; false, with a line in the log, when that fails.</summary>
    public static bool WriteText(string path, string text) => WriteBytes(path, Utf8.GetBytes(text));

    public static bool WriteBytes(string path, ReadOnlySpan<byte> bytes)
    {
        string unfinished = path + ".new";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            using (var file = new FileStream(unfinished, FileMode.Create, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            File.Move(unfinished, path, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{Path.GetFileName(path)}' could not be written: {e.GetType().Name}.");
            return false;
        }
    }
}

using System.Security.Cryptography;
using System.Text;

namespace FernWick.Game;

/// <summary>
/// The file that holds the player's record. Writes are atomic, so there is a complete file whenever the program or the computer stops: the
/// new text is written beside it and renamed, and the previous file is kept as ".bak". An unreadable file is set aside as ".bad".
/// </summary>
public sealed class RecordFile(string path, Action<string> logError)
{
    static readonly UTF8Encoding Utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    const string PreviousEnding = ".bak", UnfinishedEnding = ".new", DamagedEnding = ".bad";
    const int HashLength = 2 * SHA256.HashSizeInBytes;

    public string FilePath => path;

    /// <summary>Something that could not be read was set aside.</summary>
    public bool IsDamaged { get; private set; }

    string Previous => path + PreviousEnding;
    string Damaged => path + DamagedEnding;
    string Unfinished => path + UnfinishedEnding;

    /// <summary>A file name for this device. An id that could mean something to a file system goes in as its hash.</summary>
    public static string NameFor(string prefix, string deviceId)
    {
        bool isPlain = deviceId.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_');
        return prefix + (isPlain ? deviceId : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(deviceId))));
    }

    /// <summary>The names of the temporary and backup files that a write of that file needs.</summary>
    public static string[] CompanionsOf(string name) => [name + PreviousEnding, name + UnfinishedEnding];

    /// <summary>The device whose record or backup in the folder is the newest; null when there is none, or only names in hashes.</summary>
    public static string? FindDevice(string prefix, string folder) => new DirectoryInfo(folder).EnumerateFiles(prefix + "*")
        .Where(file => file.Extension is "" or PreviousEnding)
        .OrderByDescending(file => file.LastWriteTimeUtc)
        .Select(file => Path.GetFileNameWithoutExtension(file.Name)[prefix.Length..])
        .FirstOrDefault(device => device.Length is > 0 and < HashLength);

    /// <summary>Replaces the text of the file. False, and the old text stays, when that fails.</summary>
    public bool Write(string text)
    {
        try
        {
            using (var file = new FileStream(Unfinished, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
            {
                file.Write([.. Utf8WithMark.Preamble, .. Utf8WithMark.GetBytes(text)]);
                file.Flush(flushToDisk: true);
            }
            if (File.Exists(path)) File.Replace(Unfinished, path, Previous, ignoreMetadataErrors: true);
            else File.Move(Unfinished, path);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            logError($"The player's record could not be written: {e.GetType().Name}.");
            return false;
        }
    }

    /// <summary>
    /// Passes the newest text to <paramref name="take"/>, and older ones if that throws. False when none is accepted. Without
    /// <paramref name="orPrevious"/> the backup isn't tried.
    /// </summary>
    public bool Read(Action<string> take, bool orPrevious = true)
    {
        if (TryRead(path, take)) return true;
        if (!orPrevious || !TryRead(Previous, take)) return false;
        // The backup is the only good copy, so it is restored before the next write replaces it.
        if (!File.Exists(path)) TryToCopy(() => File.Copy(Previous, path));
        return true;
    }

    bool TryRead(string file, Action<string> take)
    {
        if (!File.Exists(file)) return false;
        try
        {
            take(File.ReadAllText(file, Utf8WithMark));
            return true;
        }
        catch (Exception e)
        {
            // The message of an I/O exception would name the file, and with it the device id.
            logError($"Load local userdata error: {(e is FormatException ? e.Message : e.GetType().Name)}");
            SetAside(file);
            IsDamaged = true;
            return false;
        }
    }

    /// <summary>
    /// Moves an unreadable file away. One that can't be moved either may hold the best record, and playing on would overwrite it.
    /// </summary>
    static void SetAside(string file)
    {
        try
        {
            File.Move(file, file + DamagedEnding, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The saved game in '{Path.GetDirectoryName(file)}' can be neither read nor set aside.");
        }
    }

    /// <summary>Keeps a copy of the file as it is, because reading it has left something out.</summary>
    public void KeepCopy() => TryToCopy(() => File.Copy(path, Damaged, overwrite: true));

    void TryToCopy(Action copy)
    {
        try
        {
            copy();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            logError($"The player's record could not be copied: {e.GetType().Name}.");
        }
    }
}

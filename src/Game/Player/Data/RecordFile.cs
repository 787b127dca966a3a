using System.Security.Cryptography;
using System.Text;

namespace FernWick.Game;

/// <summary>
/// The file that holds the player's record. Whenever the program or the computer stops, there is a complete one: a new
/// text is written beside it and takes its place in one step, and the one before is kept with the ending ".bak".
/// What can't be read is set aside with the ending ".bad".
/// </summary>
public sealed class RecordFile(string path, Action<string> logError)
{
    static readonly UTF8Encoding Utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    const string PreviousEnding = ".bak", UnfinishedEnding = ".new";
    const int HashLength = 2 * SHA256.HashSizeInBytes;

    public string FilePath => path;
    string Previous => path + PreviousEnding;
    string Damaged => path + ".bad";
    string Unfinished => path + UnfinishedEnding;

    /// <summary>A file name for this device. An id that could mean something to a file system goes in as its hash.</summary>
    public static string NameFor(string prefix, string deviceId)
    {
        bool isPlain = deviceId.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_');
        return prefix + (isPlain ? deviceId : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(deviceId))));
    }

    /// <summary>The files beside one of that name that every write needs.</summary>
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
    /// Hands the newest text to <paramref name="take"/> that it accepts; it throws for a text that it can't use.
    /// False when there is none. Without <paramref name="orPrevious"/> the one before doesn't count.
    /// </summary>
    public bool Read(Action<string> take, bool orPrevious = true)
    {
        if (TryRead(path, take)) return true;
        if (!orPrevious || !TryRead(Previous, take)) return false;
        // It is the best there is: the next write must not push it out.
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
            // The message of a fault in reading would name the file, and with it the device.
            logError($"Load local userdata error: {(e is FormatException ? e.Message : e.GetType().Name)}");
            SetAside(file);
            return false;
        }
    }

    /// <summary>A file that can be neither read nor moved may hold the best record there is: playing on would write over it.</summary>
    static void SetAside(string file)
    {
        try
        {
            File.Move(file, file + ".bad", overwrite: true);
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

using System.ComponentModel;
using System.Diagnostics;
using System.Text;

namespace QMatch3Editor;

/// <summary>The file of the editor's exceptions. Any thread may write to it, and writing never throws.</summary>
sealed class ErrorLog(string path)
{
    public const string FileName = "error.log";
    public const int MostBytes = 256 * 1024;

    readonly Lock _lock = new();
    string _lastEntry = "";

    /// <summary>Whether this run of the editor has written anything.</summary>
    public bool HasEntries => _lastEntry.Length > 0;

    /// <summary>An exception that comes in every frame is written once. A full file is set aside, in place of the one before it.</summary>
    public void Append(string message, string stackTrace)
    {
        string entry = $"{message}\n{stackTrace}\n\n";
        lock (_lock)
        {
            if (entry == _lastEntry) return;
            _lastEntry = entry;
            try
            {
                if (new FileInfo(path) is { Exists: true, Length: > MostBytes }) File.Move(path, path + ".old", overwrite: true);
                File.AppendAllText(path, entry, Encoding.UTF8);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{path} can't be written: {e.Message}");
            }
        }
    }

    /// <summary>Shows the file in the program that the desktop has for it.</summary>
    public void Open()
    {
        try { Process.Start(new ProcessStartInfo(path) { UseShellExecute = true })?.Dispose(); }
        catch (Win32Exception e) { throw new IOException($"No program opens {path}.", e); }
    }
}

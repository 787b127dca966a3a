using System.Globalization;
using FernWick.Engine;

namespace FernWick.Desktop;

/// <summary>
/// Writes the whole log, with stacks, into log.txt of the data folder, and errors to the console too. The log of the run before
/// stays as log.1.txt: after a crash the player starts the game again before anybody looks.
/// </summary>
sealed class LogOutput : IDisposable
{
    readonly StreamWriter? _file;
    readonly bool _isVerbose;
    readonly Lock _lock = new();

    /// <param name="isVerbose">The console gets information and warnings as well.</param>
    public LogOutput(DataFolder folder, bool isVerbose)
    {
        _isVerbose = isVerbose;
        FilePath = folder.PathOf("log.txt");
        try
        {
            if (File.Exists(FilePath)) File.Move(FilePath, folder.PathOf("log.1.txt"), overwrite: true);
            _file = new StreamWriter(FilePath) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"There will be no log file. {e.Message}");
        }
        Log.Written += Write;
    }

    public string FilePath { get; }

    /// <summary>How many errors and exceptions were logged.</summary>
    public int Errors { get; private set; }

    void Write(string text, string stack, LogKind kind)
    {
        bool isError = kind is LogKind.Error or LogKind.Exception;
        string line = kind switch
        {
            LogKind.Info => text,
            LogKind.Exception => $"{kind}: {stack}",
            _ => $"{kind}: {text}",
        };
        lock (_lock)
        {
            if (isError) Errors++;
            WriteToFile(kind == LogKind.Error ? line + Environment.NewLine + stack : line);
            if (isError || _isVerbose) (kind == LogKind.Info ? Console.Out : Console.Error).WriteLine(line);
        }
    }

    void WriteToFile(string entry)
    {
        try { _file?.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff} {entry}")); }
        catch (Exception e) when (e is IOException or ObjectDisposedException) { /* The disk is full, or the run is over. */ }
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (_lock)
        {
            try { _file?.Dispose(); }
            catch (IOException) { /* The disk is full. */ }
        }
    }
}

using System.Globalization;
using FernWick.Engine;

namespace FernWick.Desktop;

/// <summary>Writes the log to the console and into the file log.txt of the data folder, which each start begins anew.</summary>
sealed class LogOutput : IDisposable
{
    readonly StreamWriter? _file;
    readonly Lock _lock = new();

    public LogOutput(DataFolder folder)
    {
        try { _file = new StreamWriter(folder.PathOf("log.txt")) { AutoFlush = true }; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Console.Error.WriteLine(
            $"There will be no log file. {e.Message}"); }
        Log.Written += Write;
    }

    /// <summary>How many errors and exceptions were logged.</summary>
    public int Errors { get; private set; }

    void Write(string text, string stack, LogKind kind)
    {
        string line = kind switch
        {
            LogKind.Info => text,
            LogKind.Exception => $"{kind}: {stack}",
            _ => $"{kind}: {text}",
        };
        lock (_lock)
        {
            if (kind is LogKind.Error or LogKind.Exception) Errors++;
            try { _file?.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff} {line}")); }
            catch (IOException) { /* The disk is full; the console still tells. */ }
            (kind == LogKind.Info ? Console.Out : Console.Error).WriteLine(line);
        }
    }

    public void Dispose()
    {
        Log.Written -= Write;
        try { _file?.Dispose(); }
        catch (IOException) { /* As above. */ }
    }
}

using System.Buffers;
using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;

namespace FernWick.Game;

/// <summary>
/// The analytics service of a game that has no other: one line of JSON for each event, in a file that stays on this computer. A full
/// file replaces the one before it, so the two together never exceed twice <see cref="LargestBytes"/>.
/// </summary>
public sealed class AnalyticsFile : IAnalyticsService, IDisposable
{
    public const string Name = "analytics.jsonl", OlderName = "analytics.old.jsonl";

    /// <summary>Events beyond this many are dropped while the disk doesn't keep up.</summary>
    const int LongestQueue = 4096;
    static readonly TimeSpan LongestClose = TimeSpan.FromSeconds(5);

    sealed record Entry(DateTime Time, string Name, (string Name, object Value)[] Parameters);

    readonly string _file, _olderFile;
    readonly IClock _clock;
    readonly BlockingCollection<Entry> _queue = new(LongestQueue);
    readonly Thread _writer;
    bool _isFailing;

    public AnalyticsFile(DataFolder folder, IClock clock)
    {
        _file = folder.PathOf(Name);
        _olderFile = folder.PathOf(OlderName);
        _clock = clock;
        _writer = new Thread(WriteUntilClosed) { Name = "Analytics", IsBackground = true };
        _writer.Start();
    }

    public int LargestBytes { get; init; } = 1 << 20;

    public void LogEvent(string name, params ReadOnlySpan<(string Name, object Value)> parameters)
    {
        if (!_queue.IsAddingCompleted) _queue.TryAdd(new Entry(_clock.UtcNow, name, parameters.ToArray()));
    }

    public void ReportCrashesAsFatal() => AppDomain.CurrentDomain.UnhandledException += OnCrash;

    /// <summary>Flushes the queue.</summary>
    public void Dispose()
    {
        AppDomain.CurrentDomain.UnhandledException -= OnCrash;
        _queue.CompleteAdding();
        _writer.Join(LongestClose);
    }

    /// <summary>Records only the exception's type: a message or a stack may hold a path with the user's name.</summary>
    void OnCrash(object sender, UnhandledExceptionEventArgs crash)
    {
        LogEvent("fatal", ("exception", crash.ExceptionObject.GetType().Name));
        Dispose();
    }

    void WriteUntilClosed()
    {
        var line = new ArrayBufferWriter<byte>();
        foreach (Entry entry in _queue.GetConsumingEnumerable())
        {
            line.ResetWrittenCount();
            Format(entry, line);
            TryAppend(line.WrittenSpan);
        }
    }

    static void Format(Entry entry, ArrayBufferWriter<byte> line)
    {
        using (var json = new Utf8JsonWriter(line))
        {
            json.WriteStartObject();
            json.WriteString("time", entry.Time);
            json.WriteString("event", entry.Name);
            json.WriteStartObject("parameters");
            foreach ((string name, object value) in entry.Parameters)
            {
                if (value is int or long) json.WriteNumber(name, Convert.ToInt64(value, CultureInfo.InvariantCulture));
                else json.WriteString(name, Convert.ToString(value, CultureInfo.InvariantCulture));
            }
            json.WriteEndObject();
            json.WriteEndObject();
        }
        line.Write("\n"u8);
    }

    /// <summary>A line that can't be written is lost. The log hears of a failing disk once, not for every event.</summary>
    void TryAppend(ReadOnlySpan<byte> line)
    {
        try
        {
            Append(line);
            _isFailing = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!_isFailing) Log.Warning($"Analytics are dropped while '{Name}' can't be written: {e.Message}");
            _isFailing = true;
        }
    }

    void Append(ReadOnlySpan<byte> line)
    {
        if (new FileInfo(_file) is { Exists: true } now && now.Length + line.Length > LargestBytes)
            File.Move(_file, _olderFile, overwrite: true);

        using var file = new FileStream(_file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read, bufferSize: 0);
        if (EndsWithinLine(file)) file.Write("\n"u8);
        file.Write(line);
    }

    /// <summary>A full disk or a power cut can leave half a line, which must not spoil the next. Leaves the position at the end.</summary>
    static bool EndsWithinLine(FileStream file)
    {
        if (file.Length == 0) return false;
        file.Seek(-1, SeekOrigin.End);
        return file.ReadByte() != '\n';
    }
}

/*
 * Keeps a queue of byte counts with their arrival times and, once per update interval, divides
 * their sum by the time covered. QDownloadManager records the bytes of each report and calls
 * Update as frames pass. The clock stands still while the queue is empty.
 */
namespace FernWick.Game;

/// <summary>Measures the speed of downloads over the last seconds.</summary>
public sealed class QDownloadCounter
{
    readonly record struct QDownloadCounterNode(long DownloadedLength, double Time);

    readonly Queue<QDownloadCounterNode> _nodes = [];
    double _now, _accumulator, _timeLeft;

    public QDownloadCounter(float updateInterval, float recordInterval) =>
        (UpdateInterval, RecordInterval) = (updateInterval, recordInterval);

    /// <summary>Seconds after which the speed is worked out anew.</summary>
    public float UpdateInterval { get; set => field = Restart(value, "Update interval is invalid."); }

    /// <summary>Seconds that it looks back.</summary>
    public float RecordInterval { get; set => field = Restart(value, "Record interval is invalid."); }

    /// <summary>Bytes per second.</summary>
    public float CurrentSpeed { get; private set; }

    /// <summary>
    /// Both setters come through here, so changing an interval also discards what has been
    /// measured.
    /// </summary>
    float Restart(float interval, string fault)
    {
        if (interval <= 0) throw new ArgumentException(fault);
        Clear();
        return interval;
    }

    public void RecordDownloadedLength(long bytes)
    {
        if (bytes > 0) _nodes.Enqueue(new(bytes, _now));
    }

    public void Update(float realElapseSeconds)
    {
        if (_nodes.Count == 0) return;
        _now += realElapseSeconds;
        // Capped at the window but shorter after a start: 600 bytes over the first 2 seconds give
        // 300 per second, where dividing by a full 30 would give 20.
        _accumulator = Math.Min(_accumulator + realElapseSeconds, RecordInterval);
        _timeLeft -= realElapseSeconds;
        while (_nodes.TryPeek(out QDownloadCounterNode oldest) && _now - oldest.Time >= RecordInterval) _nodes.Dequeue();

        // Nothing has arrived within the window, so the speed drops to 0 and the next bytes begin
        // a new average.
        if (_nodes.Count == 0) Clear();
        else if (_timeLeft <= 0)
        {
            long bytes = 0;
            foreach (QDownloadCounterNode node in _nodes) bytes += node.DownloadedLength;
            CurrentSpeed = _accumulator > 0 ? (float)(bytes / _accumulator) : 0;
            // Adding keeps the overshoot: with an interval of 1 and -0.2 left, the next
            // calculation is due in 0.8 seconds.
            _timeLeft += UpdateInterval;
        }
    }

    public void Clear()
    {
        _nodes.Clear();
        _accumulator = _timeLeft = CurrentSpeed = 0;
    }
}

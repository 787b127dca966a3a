namespace FernWick.Engine;

/// <summary>
/// Notices when the machine's memory runs low. Desktop systems send no such notice, but the garbage collector reads the load whenever it
/// runs.
/// </summary>
/// <param name="isLow">The reading of the last collection.</param>
sealed class MemoryWatch(Func<bool> isLow)
{
    int _collections;
    bool _wasLow;

    public MemoryWatch() : this(static () => GC.GetGCMemoryInfo() is var gc && gc.MemoryLoadBytes > gc.HighMemoryLoadThresholdBytes) { }

    /// <summary>True once for each shortage: the collection that answers it must not set off the next.</summary>
    public bool HasRunLow()
    {
        if (GC.CollectionCount(0) == _collections) return false;
        _collections = GC.CollectionCount(0);
        bool before = _wasLow;
        _wasLow = isLow();
        return _wasLow && !before;
    }
}

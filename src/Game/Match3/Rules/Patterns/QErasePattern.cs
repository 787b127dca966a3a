namespace QMatch3;

/// <summary>A match that was found.</summary>
public sealed class QErasePattern
{
    public PatternName name;
    public QCoordinate[] elements = [];

    /// <summary>Where the match leaves a special piece behind.</summary>
    public QCoordinate center;
}

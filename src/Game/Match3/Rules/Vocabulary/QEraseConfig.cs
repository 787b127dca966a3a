namespace QMatch3;

/// <summary>Where the rules and the views find the timing of the board.</summary>
public static class QEraseConfig
{
    public static QSegmentConfig segConfig { get; } = new();
}

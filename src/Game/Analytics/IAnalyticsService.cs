namespace FernWick.Game;

/// <summary>A service that counts what happens in the game. Without one nothing is counted.</summary>
public interface IAnalyticsService
{
    /// <summary>Values are texts or whole numbers.</summary>
    void LogEvent(string name, params ReadOnlySpan<(string Name, object Value)> parameters);
}

/// <summary>What reports know this run of the game by: made anew at each start and never stored, so that it leads to nobody.</summary>
public sealed class ReportedRun
{
    public string Id { get; } = QPlatformUtils.GenUUID(16);
}

namespace FernWick.Game;

/// <summary>The outside service that counts what happens in the game. No call waits, and none tells whether it arrived.</summary>
public interface IAnalyticsService
{
    /// <summary>Values are texts or whole numbers.</summary>
    void LogEvent(string name, params ReadOnlySpan<(string Name, object Value)> parameters);

    /// <summary>Answers once, on any thread: null when the service can be used, otherwise what it lacks.</summary>
    void CheckDependencies(Action<string?> done) => done(null);

    /// <summary>From now on an exception that nobody catches is reported as a crash.</summary>
    void ReportCrashesAsFatal() { }
}

namespace KeshSDK;

/// <summary>Sends records to the analytics service, with a prefix before their names and every value as a text.</summary>
public sealed class QTrackingProviderFirebase : QTrackingProvider
{
    const string Prefix = "q_";

    bool m_initialized;
    IReadOnlyList<string> m_uselessParams = [];

    public override string Name => "Firebase";

    /// <summary>Doesn't wait for the service's dependency check: the funnel's first steps come before its answer, and only once.</summary>
    public override void Init() => m_initialized = World.Current.Find<IAnalyticsService>() is not null;

    /// <summary>The parameters that are left out of every record.</summary>
    public void SetUselessParams(IReadOnlyList<string> keys) => m_uselessParams = keys;

    public override void LogEvent(string name, float valueToSum, ReportParameters? parameters)
    {
        if (!m_initialized) return;
        var sent = new List<(string, object)>();
        foreach ((string key, object? value) in parameters ?? [])
            if (!m_uselessParams.Contains(key)) sent.Add((key, ReportParameters.TextOf(value)));
        DirectReport.Send(Prefix + name, [.. sent]);
    }
}

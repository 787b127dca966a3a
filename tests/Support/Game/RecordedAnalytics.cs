namespace FernWick.Support;

/// <summary>An analytics service that keeps what it is told, across restarts too.</summary>
public sealed class RecordedAnalytics : IAnalyticsService
{
    public sealed record Report(string Name, (string Name, object Value)[] Parameters)
    {
        /// <summary>The value as a text; null when the report has no such parameter.</summary>
        public string? this[string name] => Array.Find(Parameters, parameter => parameter.Name == name).Value?.ToString();

        public IEnumerable<string> Keys => Parameters.Select(parameter => parameter.Name);
    }

    public List<Report> Reports { get; } = [];
    public IEnumerable<string> Names => Reports.Select(report => report.Name);

    public List<Report> Named(string name) => Reports.FindAll(report => report.Name == name);

    /// <summary>For <see cref="TestOptions.Services"/>. The service that it replaces is closed, which the world would not do.</summary>
    public void Provide(World world)
    {
        (world.Find<IAnalyticsService>() as IDisposable)?.Dispose();
        world.Provide<IAnalyticsService>(this);
    }

    public void LogEvent(string name, params ReadOnlySpan<(string Name, object Value)> parameters) =>
        Reports.Add(new Report(name, parameters.ToArray()));
}

using System.Globalization;

namespace FernWick.Game;

/// <summary>Events that go to the analytics service under their own names, past the tracking providers.</summary>
public static class DirectReport
{
    /// <summary>The session id in reports: made anew at each start and never stored, so that it identifies nobody.</summary>
    sealed class Run
    {
        public string Id { get; } = QPlatformUtils.GenUUID(16);
    }

    public static (string, object) GameVersion => ("version", World.Current.Get<Platform>().Version);
    public static (string, object) NetworkState => ("network_state", World.Current.Get<Platform>().IsOnline ? 1L : 0L);
    public static (string, object) Uuid => ("uuid", World.Current.Get<Run>().Id);
    public static (string, object) Region => ("region", QLocalizationManager.Instance.OriginRegion);
    public static (string, object) LocalTime => ("local_time", QTimeUtils.GetDeviceDateTime().ToString("T", CultureInfo.InvariantCulture));

    /// <summary>The five parameters that most direct reports carry.</summary>
    public static (string, object)[] Standard => [GameVersion, NetworkState, Uuid, Region, LocalTime];

    public static void Send(string name, params ReadOnlySpan<(string, object)> parameters) =>
        World.Current.Find<IAnalyticsService>()?.LogEvent(name, parameters);

    public static void SendStandard(string name) => Send(name, Standard);
}

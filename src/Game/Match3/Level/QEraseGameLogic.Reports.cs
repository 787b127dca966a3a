namespace QMatch3;

/// <summary>What the analytics service is told of levels.</summary>
public sealed partial class QEraseGameLogic
{
    (string, object)[] Common =>
    [
        ("version", World.Get<Platform>().Version),
        ("network_state", World.Get<Platform>().IsOnline ? 1 : 0),
        ("uuid", World.Get<ReportedRun>().Id),
        Region,
    ];

    static (string, object) Region => ("region", QLocalizationManager.Instance.OriginRegion);
    static (string, object) LocalTime => ("local_time", QTimeUtils.GetLocalStableDateTime().ToLongTimeString());

    void Report(string name, params ReadOnlySpan<(string, object)> parameters) =>
        World.Find<IAnalyticsService>()?.LogEvent(name, parameters);

    void ReportStart(int levelId)
    {
        Log.Info($"FIREBASE ->ErasePlayLevel :{levelId}");
        Report("level_start", [("level_name", levelId), .. Common, LocalTime]);
    }

    void ReportChallengeStart(int stageId) => Report("challenge_start", [("level_name", stageId), .. Common, LocalTime]);
    void ReportLevelUp(int levelId) => Report("level_up", [.. Common, ("level", levelId)]);
    void ReportChallengeUp(int stageId) => Report("challenge_up", [.. Common, ("level", stageId)]);
    void ReportEnd(int levelId, bool success) => ReportEnd("level_end", levelId, success);
    void ReportChallengeEnd(int stageId, bool success) => ReportEnd("challenge_end", stageId, success);
    void ReportVideoOffer() => Report("watch_ads_continue", ("version", World.Get<Platform>().Version), Region, LocalTime);

    void ReportEnd(string name, int id, bool success) =>
        Report(name, [("level_name", id), ("success", success ? 1 : 0), .. Common, LocalTime]);
}

using static FernWick.Game.DirectReport;

namespace QMatch3;

/// <summary>What the analytics service is told of levels.</summary>
public sealed partial class QEraseGameLogic
{
    static void ReportStart(int levelId)
    {
        Log.Info($"FIREBASE ->ErasePlayLevel :{levelId}");
        DirectReport.Send("level_start", [("level_name", levelId), .. Standard]);
    }

    static void ReportChallengeStart(int stageId) => DirectReport.Send("challenge_start", [("level_name", stageId), .. Standard]);
    static void ReportLevelUp(int levelId) => ReportUp("level_up", levelId);
    static void ReportChallengeUp(int stageId) => ReportUp("challenge_up", stageId);
    static void ReportEnd(int levelId, bool success) => ReportEnd("level_end", levelId, success);
    static void ReportChallengeEnd(int stageId, bool success) => ReportEnd("challenge_end", stageId, success);
    static void ReportVideoOffer() => DirectReport.Send("watch_ads_continue", GameVersion, Region, LocalTime);

    static void ReportUp(string name, int id) => DirectReport.Send(name, GameVersion, NetworkState, Uuid, Region, ("level", id));

    static void ReportEnd(string name, int id, bool success) =>
        DirectReport.Send(name, [("level_name", id), ("success", success ? 1 : 0), .. Standard]);
}

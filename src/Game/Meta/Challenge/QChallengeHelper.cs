using static FernWick.Game.QChallengeNode;

namespace FernWick.Game;

/// <summary>When the weekly challenge is open, and what lies on its map. Every date is one of the game day's clock.</summary>
public static class QChallengeHelper
{
    public const string BUNDLE_NAME = "challengemap", BUNDLE_PATH = "Prefabs/challenge/challengemap";
    public const int EVENT_ROOM_ID = 101, LV_COUNT_PER_BOX = 5;
    public const int MINUTE_SECONDS = 60, HOUR_SECONDS = 3600, DAY_SECONDS = 86400;

    const int OpenDays = 3;

    /// <summary>What follows the last node.</summary>
    public static readonly QChallengeNode end = new() { type = NodeType.END };

    /// <summary>From each day of the week, beginning with Sunday, to the Friday of its challenge.</summary>
    static readonly int[] DaysToFriday = [-2, 4, 3, 2, 1, 0, -1];

    sealed class Route
    {
        public readonly List<QChallengeNode> _nodeList = BuildNodeList();
    }

    // ---- The weekend

    /// <summary>0 or less while the challenge is open.</summary>
    public static int GetDayToOpen(int dayOfWeek) => dayOfWeek is >= 0 and <= 6 ? DaysToFriday[dayOfWeek] : 0;
    public static int GetDayToOpen() => GetDayToOpen((int)QTimeUtils.GetNormalRefreshTime().DayOfWeek);

    /// <summary>The Friday of the running or the coming challenge, as yyyymmdd.</summary>
    public static int GetChallengeId()
    {
        DateTime now = QTimeUtils.GetNormalRefreshTime();
        return QTimeUtils.TimeToDateInt(now.AddDays(GetDayToOpen((int)now.DayOfWeek)));
    }

    /// <summary>Negative while it is open.</summary>
    public static int GetOpenRemainTime()
    {
        DateTime now = QTimeUtils.GetNormalRefreshTime();
        return GetDayToOpen((int)now.DayOfWeek) * DAY_SECONDS - (int)now.TimeOfDay.TotalSeconds;
    }

    public static int GetCloseRemainTime() => GetOpenRemainTime() + OpenDays * DAY_SECONDS;

    // ---- The map

    public static IReadOnlyList<QChallengeNode> GetNodeList() => World.Current.Get<Route>()._nodeList;

    public static QChallengeNode GetCurrentNode()
    {
        int position = QGameRuntime.Instance.userData.challengeData.position;
        IReadOnlyList<QChallengeNode> nodes = GetNodeList();
        return position >= 0 && position < nodes.Count ? nodes[position] : end;
    }

    /// <summary>Every node is passed.</summary>
    public static bool StagetClear() => GetCurrentNode().type == NodeType.END;

    public static bool IsEventRoomUnlocked =>
        QTableManager.Instance.GetRoomByID(EVENT_ROOM_ID) is { } room && QGameRuntime.Instance.userData.ownedHouses.isRoomUnlocked(room);

    /// <summary>False while the map's bundle is still to be downloaded.</summary>
    public static bool IsResourceReady() => !QResourceManagerEx.Instance.CheckAssetState(BUNDLE_PATH).IsAwaited();

    static List<QChallengeNode> BuildNodeList()
    {
        List<QChallengeNode> nodes = [];
        int stages = 0;
        foreach (QTableM3StageWeekly.Entry stage in QTableManager.Instance.GetM3StageWeekly().entries)
        {
            Add(NodeType.LEVEL, stage.Id);
            if (++stages % LV_COUNT_PER_BOX == 0) Add(NodeType.GIFT_BOX, stages / LV_COUNT_PER_BOX);
        }
        return nodes;

        void Add(NodeType type, int id) => nodes.Add(new() { position = nodes.Count, type = type, id = id });
    }
}

using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>
/// Counts what the player does for the daily quests, pays quests and their chests, and begins each new day. It runs at every level;
/// only the home's button waits for the feature to be unlocked.
/// </summary>
public sealed class QDailyTaskLogic : QLogicBase
{
    const string Source = "daily_quest";

    /// <summary>Granted since the quests' dialog was opened, by item id; they fly when it closes.</summary>
    readonly Dictionary<int, int> claimRewards = [];
    KeshSDK.LoopedCallback? _updatePerSecHdl;
    bool isClaimDialogOpen;

    static QDailyTaskData Quests => Player.dailyTaskData;

    protected override void registerEvents()
    {
        Listen<DailyTaskProgressUpdated>(e => SetTaskProgress(e.taskId, e.taskProgress));
        Listen<DailyTaskProgressAdded>(e => AddTaskProgress(e.taskId, e.deltaProgress));
        Listen<ClaimDailyTaskActivity>(e => ClaimDailyTask(e.taskId));
        Listen<ClaimDailyTaskChest>(e =>
        {
            isClaimDialogOpen = false;
            ClaimChest(e.chestId);
        });
        Listen<PurchaseDelivered>(_ => Count(QDailyTaskType.Purchase));
        Listen<ShareCompleted>(_ => Count(QDailyTaskType.ShareNTimes));
        Listen<ObtainFurnitureGroup>(_ =>
        {
            if (!Player.IsInLoading()) Count(QDailyTaskType.UnlockNFurnitures);
        });
        Listen<ObtainFurniture>(e =>
        {
            // A second style is a piece, too: by and by nothing else is left to buy.
            if (!e.isSpecial) Count(QDailyTaskType.UnlockNFurnitures);
        });
        Listen<DailyTaskGo>(e => GoTo(e.cfg));
        Listen<DailyQuestDialogClose>(_ => OnDialogClosed());
        Listen<NewFeatureShown>(e =>
        {
            if (e.entry.Id == QNewFeatureUtils.Feature_Daily_Quest) QMainDailyQuestDialog.Open();
        });
        Listen<LoginFinished>(_ => WatchTheDay());
        Listen<DailyChestSetOpen>(_ => isClaimDialogOpen = true);
        Listen<DailyChestIsOpen>(e => e.callBack?.Invoke(isClaimDialogOpen));
    }

    // ---- Days

    /// <summary>Only after a login: until then the server's clock isn't known.</summary>
    void WatchTheDay()
    {
        _updatePerSecHdl?.Stop();
        _updatePerSecHdl = GameUtils.ScheduleTimedCallback(Node, 1, () =>
        {
            UpdateCheckTaskRefresh();
            return false;
        });
    }

    /// <summary>The daily reset waits while a chest is open, because it would take away what the player is looking at.</summary>
    public void UpdateCheckTaskRefresh()
    {
        if (!isClaimDialogOpen && Quests.CheckTaskRefresh()) AnnounceAll();
    }

    static void AnnounceAll()
    {
        Send(DailyTaskListRefreshAll.Create());
        Send(DailyTaskActivityRefreshed.Create());
    }

    // ---- Progress

    static void Count(QDailyTaskType type)
    {
        if (QGameTableTools.GetDailyTaskCfg((int)type) is { } quest) Send(DailyTaskProgressAdded.Create(quest.Id, 1));
    }

    public void AddTaskProgress(int taskId, int delta) => AnnounceProgress(taskId, Quests.AddProgress(taskId, delta));
    public void SetTaskProgress(int taskId, int progress) => AnnounceProgress(taskId, Quests.SetProgress(taskId, progress));

    static void AnnounceProgress(int taskId, bool isAccomplished)
    {
        if (isAccomplished) Send(DailyTaskProgressAccomplished.Create(taskId));
        Send(DailyTaskListRefresh.Create(taskId));
    }

    static void GoTo(QTableDailyQuest.Entry quest)
    {
        // The list of friends can't be opened by its name alone.
        if (GameUtils.IsConfigStringNull(quest.RelevantDialog) || quest.RelevantDialog == nameof(Dialogs.Main_Friend_Dialog)) return;
        QUIManager.Instance.PushDialog(quest.RelevantDialog)?.InitForDailyTask(quest.Id);
    }

    // ---- Claims

    public void ClaimDailyTask(int taskId)
    {
        using var together = Player.ChangeTogether();
        if (!Quests.ClaimDailyActivity(taskId)) return;
        Send(DailyTaskListRefresh.Create(taskId));
        AnnounceAll();

        QTableDailyQuest.Entry quest = QTableManager.Instance.GetDailyQuestByID(taskId)!;
        ItemType? granted = Grant(quest.RewardItem1, quest.RewardItemNum1, Source);
        if (granted is not null) Send(PlaySound.Create("ui_questreward", 1, null, false));
        int points = Quests.DailyActivity(), gems = granted == ItemType.GEM ? quest.RewardItemNum1 : 0;
        Send(QGB_SendDailyQuestBi.Create(taskId, quest.Type, points - quest.RewardActivity, points, gems, points, Quests.WeeklyActivity()));
    }

    public void ClaimChest(int chestId)
    {
        using var together = Player.ChangeTogether();
        if (QTableManager.Instance.GetQuestActivityRewardByID(chestId) is not { } chest) return;
        bool isClaimed = chest.Type switch
        {
            "daily" => Quests.ClaimDailyChest(chestId),
            "weekly" => Quests.ClaimWeeklyChest(chestId),
            _ => false,
        };
        if (!isClaimed) return;

        string source = $"{chest.Type}_activity";
        Dictionary<int, int> rewards = [];
        foreach ((int itemId, int count) in chest._RewardItem.Zip(chest._RewardItemNum))
        {
            rewards.AddCount(itemId, count);
            if (count > 0) Grant(itemId, count, source);
        }
        Send(DailyTaskActivityRefreshed.Create());
        Send(QGB_SendChestOpenBi.Create(source, chestId, null, 0, Player.GetGems(), rewards));
    }

    /// <summary>
    /// Grants an item and returns its kind; null for an item that doesn't exist. Its counter is frozen until the item has flown there.
    /// </summary>
    ItemType? Grant(int itemId, int count, string source)
    {
        if (QTableManager.Instance.GetItemByID(itemId) is not { } item) return null;
        ItemType kind = QUserDataUtils.GetSubType(item);
        Send(UserResSyncPause.Create(kind));
        Send(UserAddItem.Create(itemId, count, source));
        AddRecordReward(itemId, count);
        return kind;
    }

    public void AddRecordReward(int itemId, int count) => claimRewards.AddCount(itemId, count);

    void OnDialogClosed()
    {
        isClaimDialogOpen = false; // a chest may have been about to open
        foreach ((int index, int itemId) in claimRewards.Keys.Index()) FlyReward(itemId, index * RewardFlight.SecondsApart, index);
        claimRewards.Clear();
    }

    public void FlyReward(int itemId, float delay, int index) => RewardFlight.Start(itemId, delay, index, Source);
}

namespace GameEvents;

// What the analytics report. Times are seconds, maps go from item id to count.

[Event]
public partial class QGB_DownloadAssets(bool isSuccess, float elapsedSeconds, string? errorMessage,
    string assetsName, uint assetsVersion, int retryTimes);
[Event] public partial class QGB_SendLoginNetwork(string url, bool res, double elapsedSecs, int retryCount);

[Event] public partial class QGB_SendClaimCoinBi(long coinAfter, int coinAward);
[Event] public partial class QGB_SendClaimGemBi(long gemBefore, int gemAward, string gainType);
[Event] public partial class QGB_SendClaimTicketBi(long ticketBefore, int ticketAward, string gainType);
[Event] public partial class QGB_SendConsumeCoinBi(long coinAfter, int cost, string costType);
[Event] public partial class QGB_SendConsumeGemBi(long gemBefore, int cost, string costType);
[Event] public partial class QGB_SendConsumeTicketBi(long ticketBefore, int cost, string costType);

[Event] public partial class QGB_SendBoosterUseBi(string levelType, int levelId, string flag, string itemType, int beforeNum, int afterNum);
[Event] public partial class QGB_SendM3DifficultyBi(int difficulty, int challengeTimes, float changeAbility, float afterAbility);
[Event]
public partial class QGB_SendSettleLevelBi(
    bool success, int playTime, int coinAward, int moveLeft, int moveLeftAward, long energyAfter, long coinAfter, int levelStartTime,
    string flag, bool easyMode);
[Event]
public partial class QGB_SendWeeklyChallenge(
    string levelResult, int playTime, int levelStartTime, string flag, int level, int useSteps, int afterSteps, int buyTimes,
    int ticketAward, int ticketAfter);

[Event] public partial class QGB_SendBeginnerBi;
[Event]
public partial class QGB_SendChestOpenBi(string chestType, int chestId, string? openType, int gemCost,
    long gemAfter, Dictionary<int, int> rewards);
[Event]
public partial class QGB_SendLevelChestOpenBi(
    string chestType, int chestId, bool pickedFree, bool usedGem, bool watchedRV, int gemCost, long gemAfter,
    Dictionary<int, int> freeRewards, Dictionary<int, int> totalRewards);
[Event]
public partial class QGB_SendDailyQuestBi(
    int questId, int questType, int beforeActivity, int afterActivity, int rewardGem, int dailyActivity, int weeklyActivity);
[Event] public partial class QGB_SendMonthlyBi(DateTime date, string itemAndCount, int monthSignInCount);
[Event] public partial class QGB_SendMonthlyRewardBi(string itemAndCount);
[Event] public partial class QGB_SendStoryBi(string storyId, int beauty, Dictionary<int, int> items);
[Event] public partial class QGB_SendShareSendBi(string shareEntryId);
[Event] public partial class QGB_SendSystemTapBi(string systemType);
[Event] public partial class QGB_SendNotificationVisitBi(string pushId);

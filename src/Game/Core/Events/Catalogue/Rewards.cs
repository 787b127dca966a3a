namespace GameEvents;

// ---- Chests

[Event] public partial class ChestRewardPicked(int rewardIdx, int cardIndex);
[Event] public partial class ClaimChest(QChestType chestType, int chestId, Dictionary<int, int> pickedRewards);     // item id, count
[Event] public partial class PickAllChestByGem(QChestType chestType, int chestId, Vector2 fromPos);
[Event] public partial class DoPickAll(string type);                            // "gem" or "video"
[Event] public partial class ChestVideoRunning(bool isRunning);                 // one that is watched to its end sends DoPickAll before
[Event] public partial class ChestDialogClosed(QChestType chestType, int chestId);
[Event] public partial class ChestStatusUpdated;
[Event] public partial class LevelChestAnimationFinished;

// ---- Daily quests

[Event] public partial class DailyTaskProgressAdded(int taskId, int deltaProgress);
[Event] public partial class DailyTaskProgressUpdated(int taskId, int taskProgress);
[Event] public partial class DailyTaskProgressAccomplished(int taskId);
[Event] public partial class DailyTaskListRefresh(int taskId);
[Event] public partial class DailyTaskListRefreshAll;
[Event] public partial class DailyTaskActivityRefreshed;
[Event] public partial class ClaimDailyTaskActivity(int taskId);
[Event] public partial class ClaimDailyTaskChest(int chestId);
[Event] public partial class DailyChestIsOpen(Action<bool> callBack);
[Event] public partial class DailyChestSetOpen;
[Event] public partial class DailyTaskFilter(QTableDailyQuest.Entry cfg);
[Event] public partial class DailyTaskGo(QTableDailyQuest.Entry cfg);           // to where the quest can be done
[Event] public partial class DailyQuestDialogClose;

// ---- Monthly sign-in and seven days

[Event] public partial class MonthlySignIn;
[Event] public partial class MonthlySignInDataClaimed(int claimedDay, int itemId);
[Event] public partial class ClaimMonthlySignInBonus;
[Event] public partial class MonthlySignInBonusClaimed(int itemId);
[Event] public partial class SevenShowDialog;
[Event] public partial class SevenRewardReceive(Func<int, Node?> getTransCallback); // where the reward of a day flies from
[Event] public partial class SevenRewardHasNew(bool has);                       // a property

// ---- Shop

[Event] public partial class PurchaseDelivered(QTableIapStore.Entry product);
[Event] public partial class BeginnerPackShowDialog;
[Event] public partial class BeginnerPackDialogClosed;
[Event] public partial class BeginnerPackClearPref;
[Event] public partial class ShopBuyDone(int id, int index, bool success);
[Event] public partial class ShopBuyGold(int id, int price, Node transform);
[Event] public partial class ShopRefresh;

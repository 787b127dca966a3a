using System.Text.Json.Nodes;
using static FernWick.Game.QUserData;

namespace GameEvents;

// ---- Items granted and spent. The slot names the source for the reports.

[Event]
public partial class UserAddItem(int itemId, ItemType itemType, int count, string slot, bool delayed)
{
    public static UserAddItem Create(int itemId, int count, string slot, bool delayed = false) =>
        Create(itemId, ItemType.INVALID, count, slot, delayed);

    public static UserAddItem Create(ItemType itemType, int count, string slot, bool delayed = false) =>
        Create(0, itemType, count, slot, delayed);
}

/// <summary>
/// Grants an item and flies its icon from <paramref name="startPos"/> to its label. Count 0: it was granted before, only the flight plays.
/// </summary>
[Event]
public partial class UserAddItemWithAnim(int itemId, ItemType itemType, int count, string slot, Vector2 startPos, int offsetIndex)
{
    public static UserAddItemWithAnim Create(int itemId, int count, string slot, Vector2 startPos) =>
        Create(itemId, ItemType.INVALID, count, slot, startPos, 0);

    public static UserAddItemWithAnim Create(ItemType itemType, int count, string slot, Vector2 startPos) =>
        Create(0, itemType, count, slot, startPos, 0);
}

/// <summary>Takes the price and answers true, or opens the shop and answers false.</summary>
[Event]
public partial class UserCheckAndCostItem(ItemType itemType, string? subType, int count, Action<bool> callback, string slot)
{
    public static UserCheckAndCostItem Create(int itemId, int count, Action<bool> callback, string slot)
    {
        QTableItem.Entry? item = QTableManager.Instance.GetItemByID(itemId);
        return Create(Enum.TryParse(item?.Type, true, out ItemType type) ? type : ItemType.INVALID, item?.TypeParam, count, callback, slot);
    }

    public static UserCheckAndCostItem Create(ItemType itemType, int count, Action<bool> callback, string slot) =>
        Create(itemType, null, count, callback, slot);
}

/// <summary>Delivers a product that has been paid for. The answer is false when there is no such product.</summary>
[Event] public partial class UserAcceptIAP(int id, string tranId, Action<bool>? callback);

[Event] public partial class ChangeUserLevel(int delta, string slot);
[Event] public partial class Gem2Coin(long CurrentCoin, long CurrentGem);

// ---- The labels that show balances

[Event] public partial class UserResSyncPause(ItemType type);                   // the label is frozen until its next animation

[Event]
public partial class UserResSyncAnim(ItemType type, ILabelUpdateAnim animInfo, bool notify)
{
    public static UserResSyncAnim Create<T>(ItemType type, bool notify) where T : ILabelUpdateAnim, new() => Create(type, new T(), notify);
}

[Event] public partial class UserResNotify(ItemType type);

/// <summary>Flies an item's icon to its label, or away from it.</summary>
[Event]
public partial class FlyUserResourceAnim(int itemId, Vector2 fromPos, int count, FlyCurveType curveType, Action? onFinish, bool isReverse)
{
    public static FlyUserResourceAnim Create(int itemId, Vector2 fromPos, long count, Action? onFinish, bool isReverse = false) =>
        Create(itemId, fromPos, (int)count, FlyCurveType.Bezier, onFinish, isReverse);
}

// ---- The record's life

[Event] public partial class LoadLocalUserData;
[Event] public partial class SaveLocalUserData;
[Event] public partial class RecordClosing;                                     // the game ends: who still has a change makes it now
[Event] public partial class ServerUserDataGot(bool isSuccess, JsonObject? jsonFile);
[Event] public partial class UserProfilesMergeConflict(QUserData localData, QUserData serverData);
[Event] public partial class UserLoadRemote(QUserVersionMap.RecordMergeResult userChoice, bool isConflict);
[Event] public partial class UserProfileChosen;
[Event] public partial class UserDataStableFromServer(bool success);
[Event] public partial class UserDataLoaded;                                    // the record in memory is another one now
[Event] public partial class UserProfileExceptionGot(bool isLocal, string profileSnap);
[Event] public partial class UserPauseNewRoomNotify(bool isPause);
[Event] public partial class UserHasLoginPermission(string permission, Action<bool>? callback);
[Event] public partial class UserSyncCurAvatar(int id);

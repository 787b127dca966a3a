using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>One owned room with its furniture groups. A room that has no record is locked.</summary>
public sealed class QRoomData : IJsonUserData
{
    public const int INVALID_ROOM_ID = -1;

    readonly List<QFurnitureGroupData> m_furnitureGroups = [];
    readonly QHouseData m_houseData;
    QFurnitureGroupData? m_operatedFurnitureGroupData;
    int m_roomId;
    bool m_decorated;

    /// <summary>A room that has just been unlocked.</summary>
    public QRoomData(QHouseData houseData, int roomId)
    {
        m_houseData = houseData;
        m_roomId = roomId;
        initialize();
    }

    /// <summary>An empty room, to be read.</summary>
    public QRoomData(QHouseData houseData) : this(houseData, INVALID_ROOM_ID) { }

    public int id => m_roomId;
    public QHouseData houseData => m_houseData;
    public QTableRoom.Entry? entry => QTableManager.Instance.GetRoomByID(m_roomId);

    /// <summary>Every group has had a chosen piece at least once.</summary>
    public bool decorated => m_decorated;

    public IReadOnlyList<QFurnitureGroupData> furnitureGroups => m_furnitureGroups;

    /// <summary>The group whose piece was chosen last, since the room was entered.</summary>
    public QFurnitureGroupData? operatedFurnitureGroupData => m_operatedFurnitureGroupData;
    public void ClearOperatedFurnitureGroupData() => m_operatedFurnitureGroupData = null;

    public List<QFurnitureGroupData> lockedFurnitureGroups => m_furnitureGroups.FindAll(group => group.locked);
    public List<QFurnitureGroupData> unlockedFurnitureGroups => m_furnitureGroups.FindAll(group => group.unlocked);
    public List<QFurnitureGroupData> decoratedFurnitureGroups => m_furnitureGroups.FindAll(group => group.decorated);
    public List<QFurnitureGroupData> iconShowingFurnitureGroups =>
        m_furnitureGroups.FindAll(group => group.iconShowing && group.entry?.ShowType == 0);

    public void iterateFurnitureGroups(Action<QFurnitureGroupData>? visitor)
    {
        if (visitor != null) m_furnitureGroups.ForEach(visitor);
    }

    public QFurnitureGroupData? getFurnitureGroup(int furnitureGroupId) => m_furnitureGroups.Find(group => group.id == furnitureGroupId);
    public QFurnitureGroupData? GetFurGroupDataById(int furGroupId) => getFurnitureGroup(furGroupId);

    public int beautyValue => m_furnitureGroups.Where(group => group.isFurnished).Sum(group => group.beautyValue);
    public int GetWealthValue() => m_furnitureGroups.Sum(group => group.GetWealthValue());
    public int GetOwnedFurGroupCount() => m_furnitureGroups.Count(group => group.decorated);

    // What the next room waits for

    public bool IsBeautyEnough => entry is { } row && beautyValue >= row.BeautyNextRoom;
    public bool IsBeautyMax => beautyValue == QGameTableTools.GetMaxBeautyValueForRoom(m_roomId);
    public bool IsLevelEnough => entry is { } row && Owner is { } owner && owner.GetLevel() >= row.LevelNextRoom;
    public bool IsPreRoomConditionEnough => m_houseData.ownedHousesData.isPreRoomUnlockState(entry);
    public bool IsBeautyEnoughAndNotLevelEnough => IsBeautyEnough && !IsLevelEnough;

    QUserData? Owner => m_houseData.ownedHousesData.UserData;

    /// <summary>Sets up a new room: as many groups as may be on offer at once are unlocked.</summary>
    public void initialize()
    {
        if (entry is not { } row) return;
        m_furnitureGroups.Clear();
        var unlocked = new HashSet<int> { 0 };
        foreach (var groupRow in GroupRows())
        {
            var group = new QFurnitureGroupData(this, groupRow.Id);
            m_furnitureGroups.Add(group);
            if (unlocked.Count > row.InDesignFurGroup || !unlocked.Contains(groupRow.PreFurGroup)) continue;
            group.unlock(needNotifyDataChange: false);
            unlocked.Add(groupRow.Id);
        }
    }

    IEnumerable<QTableFurnitureGroup.Entry> GroupRows() =>
        QTableManager.Instance.GetFurnitureGroup().entries.Where(group => group.RoomId == m_roomId).OrderBy(group => group.Order);

    /// <summary>Unlocks further groups until as many are on offer as may be.</summary>
    public void tryUnlockFurnitureGroup(bool needNotifyDataChange)
    {
        if (entry is not { } row) return;
        int count = iconShowingFurnitureGroups.Count;
        foreach (var group in m_furnitureGroups)
        {
            if (count >= row.InDesignFurGroup) return;
            if (!canFurnitureGroupBeUnlocked(group)) continue;
            group.unlock(needNotifyDataChange);
            count++;
        }
    }

    public bool canFurnitureGroupBeUnlocked(QFurnitureGroupData furnitureGroup) =>
        furnitureGroup.locked && furnitureGroup.entry is { } row &&
        (row.PreFurGroup == 0 || getFurnitureGroup(row.PreFurGroup) is { isFurnished: true });

    /// <summary>Unlocks the room after this one, which is the current one, and a room that has waited for this one's beauty.</summary>
    public void tryUnlockNextRoom()
    {
        if (!m_houseData.ownedHousesData.isNextRoomUnlocked() && IsBeautyEnough && IsLevelEnough && IsPreRoomConditionEnough)
            m_houseData.tryUnlockRoom();
        tryUnlockDependentSelfRoom();
    }

    public void tryUnlockDependentSelfRoom()
    {
        var home = m_houseData.ownedHousesData;
        if (QGameTableTools.GetUnlockPreRoomEntry(m_roomId) is { } waiting && home.isRoomUnlocked(waiting))
            home.tryUnlockRoom(waiting.NextRoom, true, true);
    }

    public void tryMarkDecorated(bool isNotifyDataChange)
    {
        if (m_decorated || !m_furnitureGroups.TrueForAll(group => group.isFurnished)) return;
        m_decorated = true;
        if (!isNotifyDataChange) return;
        m_houseData.notifyDataChange();
        m_houseData.notifyRoomDecoratedMark(this);
    }

    public void notifyDataChange() => m_houseData.notifyDataChange();
    public void notifyRoomDecoratedMark(QRoomData roomData) => m_houseData.notifyRoomDecoratedMark(roomData);
    public void notifyUnlockAFurnitureGroup(QFurnitureGroupData furnitureGroupData) =>
        m_houseData.notifyUnlockAFurnitureGroup(furnitureGroupData);
    public void notifyObtainFurnitureGroup(int furnitureGroupId, bool isSpecial) =>
        m_houseData.notifyObtainFurnitureGroup(furnitureGroupId, isSpecial);
    public void notifyObtainFurniture(int furnitureId, bool isSpecial) => m_houseData.notifyObtainFurniture(furnitureId, isSpecial);

    public void notifyCurRoomBeautyChanged(QFurnitureGroupData theOperatedFurnitureGroupData)
    {
        m_operatedFurnitureGroupData = theOperatedFurnitureGroupData;
        m_houseData.notifyCurRoomBeautyChanged();
    }

    internal void LosePart(string message) => m_houseData.ownedHousesData.LosePart(message);

    public JsonObject ToJson() => new()
    {
        ["roomId"] = m_roomId,
        ["decorated"] = m_decorated,
        ["furnitureGroups"] = new JsonArray([.. m_furnitureGroups.Select(group => group.ToJson())]),
    };

    public void FromJson(JsonObject? json)
    {
        if (json == null) return;
        if (json.TryGetPropertyValue("roomId", out var roomId)) m_roomId = roomId.AsInt();
        if (json.TryGetPropertyValue("decorated", out var decorated)) m_decorated = decorated.AsBool();
        if (json.TryGetPropertyValue("furnitureGroups", out var saved)) ReadFurnitureGroups(saved as JsonArray);
        addNewConfiguredFurnitureGroups();
        tryMarkDecorated(false);
    }

    void ReadFurnitureGroups(JsonArray? saved)
    {
        if (saved == null || saved.Any(element => element is not JsonObject))
            LosePart($"Furniture of the room {m_roomId} can't be read and is left out.");
        m_furnitureGroups.Clear();
        foreach (var element in saved?.OfType<JsonObject>() ?? [])
        {
            var group = new QFurnitureGroupData(this);
            group.FromJson(element);
            m_furnitureGroups.Add(group);
        }
    }

    /// <summary>Reads a saved room; false, and a line in the log, when the tables know no such room.</summary>
    internal bool TryRead(JsonObject? json)
    {
        FromJson(json);
        if (entry != null) return true;
        LosePart($"A saved room {m_roomId} is unknown and is left out.");
        return false;
    }

    /// <summary>Brings the groups in line with the tables: their order, new ones added, dropped ones gone.</summary>
    public void addNewConfiguredFurnitureGroups()
    {
        // A table that could not be loaded must not cost the player all furniture.
        if (entry == null || QTableManager.Instance.GetFurnitureGroup().Count == 0) return;
        var groups = GroupRows().Select(row => getFurnitureGroup(row.Id) ?? new QFurnitureGroupData(this, row.Id)).ToList();
        m_furnitureGroups.Clear();
        m_furnitureGroups.AddRange(groups);
        tryUnlockFurnitureGroup(false);
    }
}

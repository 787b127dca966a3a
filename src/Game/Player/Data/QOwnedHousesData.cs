using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>
/// The player's home: the houses and rooms that are unlocked, and the furniture that was given outside decoration.
/// Rooms and houses unlock nowhere else. A friend's home has no <paramref name="userData"/>: nothing in it is saved.
/// </summary>
public sealed class QOwnedHousesData(QUserData? userData) : IJsonUserData
{
    public const int INVALID_HOUSE_INDEX = -1;
    const int FirstRoomId = 1;

    readonly List<QHouseData> m_houses = [];
    readonly List<int> m_ownedFurnitureGroupIds = [];
    readonly List<int> m_ownedFurnitureIds = [];
    int m_houseIndex = INVALID_HOUSE_INDEX;

    public QUserData? UserData => userData;

    /// <summary>The owned houses in the order of their unlocking.</summary>
    public IReadOnlyList<QHouseData> houses => m_houses;

    /// <summary>The last read left out houses, rooms or furniture that made no sense.</summary>
    public bool hasLostParts { get; private set; }

    // Houses and rooms of the tables, in the order of the game

    public List<QTableHouse.Entry> sortedEntries => [.. QTableManager.Instance.GetHouse().entries.OrderBy(house => house.Order)];

    public List<QTableRoom.Entry> sortedRoomEntries
    {
        get
        {
            var rooms = new List<QTableRoom.Entry>();
            foreach (var house in sortedEntries)
                rooms.AddRange(house._Room.Select(QTableManager.Instance.GetRoomByID).OfType<QTableRoom.Entry>()
                    .OrderBy(room => room.Order));
            return rooms;
        }
    }

    public QTableHouse.Entry? getHouseContainingRoom(QTableRoom.Entry? roomEntry) =>
        roomEntry == null ? null : sortedEntries.LastOrDefault(house => house._Room.Contains(roomEntry.Id));

    /// <summary>The room's place in the order of all rooms, -1 when it has none.</summary>
    public int getRoomIndex(QTableRoom.Entry? roomEntry) =>
        roomEntry == null ? -1 : sortedRoomEntries.FindIndex(room => room.Id == roomEntry.Id);

    public bool isRoomTheLastOne(QTableRoom.Entry? roomEntry) => roomEntry is { NextRoom: 0 };

    // What is owned

    /// <summary>The house that the player is in. A new player gets the first one by asking for it.</summary>
    public QHouseData? currentHouse
    {
        get
        {
            if (m_houses.Count == 0) addFirstHouse();
            return GetCurHouse();
        }
    }

    public QHouseData? GetCurHouse() => m_houses.ElementAtOrDefault(m_houseIndex);
    public QHouseData? newestHouse => m_houses.LastOrDefault();
    public QRoomData? newestRoom => newestHouse?.newestRoom;
    public int beautyValueOfNewestRoom => newestRoom?.beautyValue ?? -1;

    /// <summary>The beauty of all rooms together.</summary>
    public int beautyValue => m_houses.Sum(house => house.beautyValue);

    public int GetWealthValue() => m_houses.Sum(house => house.GetWealthValue());

    public QHouseData? getUnlockedHouse(QTableHouse.Entry? houseEntry) =>
        houseEntry == null ? null : m_houses.Find(house => house.id == houseEntry.Id);

    public bool isHouseUnlocked(QTableHouse.Entry? houseEntry) => isHouseUnlocked(houseEntry, out _);
    public bool isHouseUnlocked(QTableHouse.Entry? houseEntry, out QHouseData? unlockedHouse) =>
        (unlockedHouse = getUnlockedHouse(houseEntry)) != null;

    public QRoomData? getUnlockedRoom(QTableRoom.Entry? roomEntry)
    {
        foreach (var house in m_houses)
            if (house.isRoomUnlocked(roomEntry, out var room)) return room;
        return null;
    }

    public bool isRoomUnlocked(QTableRoom.Entry? roomEntry) => isRoomUnlocked(roomEntry, out _);
    public bool isRoomUnlocked(QTableRoom.Entry? roomEntry, out QRoomData? unlockedRoom) =>
        (unlockedRoom = getUnlockedRoom(roomEntry)) != null;

    /// <summary>Whether the room that follows the current one is owned.</summary>
    public bool isNextRoomUnlocked() =>
        isRoomUnlocked(QTableManager.Instance.GetRoomByID(currentHouse?.currentRoom?.entry?.NextRoom ?? 0));

    /// <summary>The owned room before this one in the order of all rooms.</summary>
    public QRoomData? getPreviousRoomData(QTableRoom.Entry? roomEntry)
    {
        int index = getRoomIndex(roomEntry);
        return index > 0 ? getUnlockedRoom(sortedRoomEntries[index - 1]) : null;
    }

    public QFurnitureGroupData? GetFurGroupDataById(int groupId) =>
        m_houses.Select(house => house.GetFurGroupDataById(groupId)).FirstOrDefault(group => group != null);

    public bool ownedFurnitureGroup(int furnitureGroupId) => m_ownedFurnitureGroupIds.Contains(furnitureGroupId);
    public bool ownedFurnitureGroup(QTableFurnitureGroup.Entry? furnitureGroupEntry) =>
        furnitureGroupEntry != null && ownedFurnitureGroup(furnitureGroupEntry.Id);

    public bool ownedFurniture(int furnitureId) => m_ownedFurnitureIds.Contains(furnitureId);
    public bool ownedFurniture(QTableFurniture.Entry? furnitureEntry) => furnitureEntry != null && ownedFurniture(furnitureEntry.Id);

    // Unlocking

    public void addFirstHouse()
    {
        if (m_houses.Count > 0 || m_houseIndex != INVALID_HOUSE_INDEX || sortedEntries is not [var first, ..]) return;
        addHouse(first, FirstRoomId, needNotifyDataChange: false, isNotifyNewRoomUnlocked: true);
    }

    /// <summary>Unlocks a room, and the house that it is in when it is the first there.</summary>
    public void addHouse(QTableHouse.Entry houseEntry, int unlockRoomId, bool needNotifyDataChange, bool isNotifyNewRoomUnlocked)
    {
        var house = getUnlockedHouse(houseEntry);
        bool isNew = house == null;
        if (house == null) m_houses.Add(house = new QHouseData(this, houseEntry.Id));
        house.addRoom(needNotifyDataChange, unlockRoomId, isNotifyNewRoomUnlocked);
        if (m_houses.Count == 1) m_houseIndex = 0;
        if (isNew) notifyNewHouseUnlocked();
        notifyDataChange();
    }

    public void tryUnlockHouse(int houseId, int unlockRoomId)
    {
        if (QTableManager.Instance.GetHouseByID(houseId) is { } house) addHouse(house, unlockRoomId, false, true);
    }

    public void tryUnlockRoom(int unlockRoomId, bool needNotifyDataChange, bool isNotifyNewRoomUnlocked)
    {
        if (CheckRoomCanUnlock(unlockRoomId) && QGameTableTools.FindHouseForRoom(unlockRoomId) is { } house)
            addHouse(house, unlockRoomId, needNotifyDataChange, isNotifyNewRoomUnlocked);
    }

    public bool CheckRoomCanUnlock(int roomId) => CheckRoomCanUnlock(QTableManager.Instance.GetRoomByID(roomId));

    /// <summary>
    /// A room unlocks when the room before it is beautiful enough, the player's level is high enough, and a second room,
    /// where one is named, is beautiful enough as well.
    /// </summary>
    public bool CheckRoomCanUnlock(QTableRoom.Entry? entry) =>
        entry != null && !isRoomUnlocked(entry) &&
        QGameTableTools.GetUnlockSelfRoomEntry(entry.Id) is { } before &&
        getUnlockedRoom(before) is { IsBeautyEnough: true, IsLevelEnough: true, IsPreRoomConditionEnough: true };

    /// <summary>Whether the second room that <paramref name="roomEntry"/> names is owned and beautiful enough.</summary>
    public bool isPreRoomUnlockState(QTableRoom.Entry? roomEntry) => roomEntry != null &&
        (roomEntry.NextPreRoomId == 0 ||
            getUnlockedRoom(QTableManager.Instance.GetRoomByID(roomEntry.NextPreRoomId))?.beautyValue >= roomEntry.NextPreRoomMinBeauty);

    /// <summary>Takes the player to an owned room. False when the room isn't owned.</summary>
    public bool setCurrentRoom(QTableRoom.Entry? roomEntry)
    {
        if (roomEntry == null) return false;
        int index = m_houses.FindIndex(house => house.setCurrentRoom(roomEntry));
        if (index < 0) return false;
        if (index != m_houseIndex)
        {
            m_houseIndex = index;
            notifyDataChange();
        }
        return true;
    }

    public void setFirstRoomAsCurrentOne() => setCurrentRoom(sortedRoomEntries.FirstOrDefault());

    // Furniture that is given

    public void obtainFurnitureGroup(QTableFurnitureGroup.Entry furnitureGroupEntry)
    {
        if (ownedFurnitureGroup(furnitureGroupEntry)) return;
        m_ownedFurnitureGroupIds.Add(furnitureGroupEntry.Id);
        notifyObtainFurnitureGroup(furnitureGroupEntry.Id, isSpecial: true);
        notifyDataChange();
    }

    public void obtainFurniture(QTableFurniture.Entry furnitureEntry)
    {
        if (ownedFurniture(furnitureEntry)) return;
        m_ownedFurnitureIds.Add(furnitureEntry.Id);
        notifyObtainFurniture(furnitureEntry.Id, isSpecial: true);
        notifyDataChange();
    }

    // What the parts report, handed on to the player record

    public void notifyDataChange() => userData?.NotifyDataChange();
    public void notifyUnlockAFurnitureGroup(QFurnitureGroupData furnitureGroupData) =>
        userData?.NotifyUnlockAFurnitureGroup(furnitureGroupData);
    public void notifyCurRoomBeautyChanged() => userData?.NotifyCurRoomBeautyChanged();
    public void notifyNewRoomUnlocked(QRoomData roomData) => userData?.NotifyNewRoomUnlocked(roomData, getPreviousRoomData(roomData.entry));
    public void notifyObtainFurnitureGroup(int furnitureGroupId, bool isSpecial) =>
        userData?.NotifyObtainFurnitureGroup(furnitureGroupId, isSpecial);
    public void notifyObtainFurniture(int furnitureId, bool isSpecial) => userData?.NotifyObtainFurniture(furnitureId, isSpecial);
    public void notifyRoomDecoratedMark(QRoomData roomData) => userData?.NotifyRoomDecoratedMark(roomData);

    public void notifyNewHouseUnlocked()
    {
        if (m_houses.Count > 0) userData?.NotifyNewHouseUnlocked(m_houses[^1], m_houses.ElementAtOrDefault(m_houses.Count - 2));
    }

    // JSON

    public JsonObject ToJson() => new()
    {
        ["houses"] = new JsonArray([.. m_houses.Select(house => house.ToJson())]),
        ["houseIndex"] = m_houseIndex,
        ["ownedFurnitureGroupIds"] = new JsonArray([.. m_ownedFurnitureGroupIds.Select(id => JsonValue.Create(id))]),
        ["ownedFurnitureIds"] = new JsonArray([.. m_ownedFurnitureIds.Select(id => JsonValue.Create(id))]),
        // Written only for friends, who ask the server for these; never read back.
        ["newestRoomBeautyValue"] = beautyValueOfNewestRoom,
        ["newestHouseId"] = newestHouse?.id ?? QHouseData.INVALID_HOUSE_ID,
        ["newestRoomId"] = newestRoom?.id ?? QRoomData.INVALID_ROOM_ID,
    };

    /// <summary>
    /// Reads the home and mends it against the tables. A room or house that makes no sense is left out and named in the
    /// log; without any house left the player gets the first one.
    /// </summary>
    public void FromJson(JsonObject? json)
    {
        if (json == null) return;
        hasLostParts = false;
        int index = json.TryGetPropertyValue("houseIndex", out var houseIndex) ? houseIndex.AsInt() : m_houseIndex;
        if (json["houses"] is JsonArray saved) ReadHouses(saved, ref index);
        m_houseIndex = m_houses.Count == 0 ? INVALID_HOUSE_INDEX : index;
        if (currentHouse is { entry: null }) m_houseIndex = 0;
        GetCurHouse()?.enterSomeRoom();
        ReadIds(json, "ownedFurnitureGroupIds", m_ownedFurnitureGroupIds);
        ReadIds(json, "ownedFurnitureIds", m_ownedFurnitureIds);
        correctHouses();
    }

    void ReadHouses(JsonArray saved, ref int index)
    {
        m_houses.Clear();
        QHouseData? current = null;
        for (int i = 0; i < saved.Count; i++)
        {
            var house = new QHouseData(this);
            if (!house.TryRead(saved[i] as JsonObject)) continue;
            m_houses.Add(house);
            if (i == index) current = house;
        }
        // Houses that were dropped before the current one must not shift the player to another house.
        index = current == null ? 0 : m_houses.IndexOf(current);
    }

    void ReadIds(JsonObject json, string key, List<int> ids)
    {
        if (json[key] is not JsonArray saved) return;
        ids.Clear();
        ids.AddRange(saved.AsInts(message => LosePart($"{key}: {message}")));
    }

    internal void LosePart(string message)
    {
        hasLostParts = true;
        userData?.LogError(message);
    }

    /// <summary>Removes duplicate houses, keeping the first of each id; the player stays in the same house.</summary>
    public void correctHouses()
    {
        if (GetCurHouse() is not { } current) return;
        var first = m_houses.DistinctBy(house => house.id).ToList();
        m_houses.Clear();
        m_houses.AddRange(first);
        m_houseIndex = m_houses.FindIndex(house => house.id == current.id);
    }
}

using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>One owned house: its rooms in the order of their unlocking, and the room that the player is in.</summary>
public sealed class QHouseData(QOwnedHousesData ownedHousesData, int houseId = QHouseData.INVALID_HOUSE_ID) : IJsonUserData
{
    public const int INVALID_HOUSE_ID = -1;
    public const int INVALID_ROOM_INDEX = -1;

    readonly List<QRoomData> m_rooms = [];
    int m_houseId = houseId;
    int m_roomIndex = INVALID_ROOM_INDEX;

    public int id => m_houseId;
    public QOwnedHousesData ownedHousesData { get; } = ownedHousesData;
    public QTableHouse.Entry? entry => QTableManager.Instance.GetHouseByID(m_houseId);
    public IReadOnlyList<QRoomData> rooms => m_rooms;
    public QRoomData? currentRoom => m_rooms.ElementAtOrDefault(m_roomIndex);
    public QRoomData? newestRoom => m_rooms.LastOrDefault();
    public int beautyValue => m_rooms.Sum(room => room.beautyValue);
    public int GetWealthValue() => m_rooms.Sum(room => room.GetWealthValue());

    public QFurnitureGroupData? GetFurGroupDataById(int groupId) =>
        m_rooms.Select(room => room.GetFurGroupDataById(groupId)).FirstOrDefault(group => group != null);

    public bool isRoomUnlocked(QTableRoom.Entry? roomEntry, out QRoomData? unlockedRoom)
    {
        unlockedRoom = roomEntry == null ? null : m_rooms.Find(room => room.entry?.Id == roomEntry.Id);
        return unlockedRoom != null;
    }

    /// <summary>
    /// Unlocks a room; -1 stands for the one that follows the current room. A room of another house unlocks there.
    /// False when there is no such room.
    /// </summary>
    public bool addRoom(bool needNotifyDataChange, int unlockRoomId, bool isNotifyNewRoomUnlocked)
    {
        if (unlockRoomId == QRoomData.INVALID_ROOM_ID) unlockRoomId = currentRoom?.entry?.NextRoom ?? 0;
        if (QTableManager.Instance.GetRoomByID(unlockRoomId) is not { } roomEntry) return false;
        if (QGameTableTools.FindHouseForRoom(unlockRoomId) is not { } houseEntry) return false;
        if (houseEntry.Id != m_houseId)
        {
            ownedHousesData.tryUnlockHouse(houseEntry.Id, unlockRoomId);
            return true;
        }
        if (ownedHousesData.isRoomUnlocked(roomEntry)) return true;

        var room = new QRoomData(this, unlockRoomId);
        m_rooms.Add(room);
        if (needNotifyDataChange) notifyDataChange();
        if (isNotifyNewRoomUnlocked) notifyNewRoomUnlocked(room);
        return true;
    }

    public void tryUnlockRoom() => addRoom(true, QRoomData.INVALID_ROOM_ID, true);

    public bool setCurrentRoom(QTableRoom.Entry roomEntry)
    {
        int index = m_rooms.FindIndex(room => room.entry?.Id == roomEntry.Id);
        if (index < 0) return false;
        if (index != m_roomIndex)
        {
            m_roomIndex = index;
            notifyDataChange();
        }
        return true;
    }

    /// <summary>Puts a player who is in no room into the first one.</summary>
    internal void enterSomeRoom()
    {
        if (currentRoom == null) m_roomIndex = 0;
    }

    /// <summary>Starts the current room over.</summary>
    public void resetCurrentRoom()
    {
        if (currentRoom is not { } room) return;
        m_rooms[m_roomIndex] = new QRoomData(this, room.id);
        notifyDataChange();
    }

    public void notifyDataChange() => ownedHousesData.notifyDataChange();
    public void notifyUnlockAFurnitureGroup(QFurnitureGroupData furnitureGroupData) =>
        ownedHousesData.notifyUnlockAFurnitureGroup(furnitureGroupData);
    public void notifyCurRoomBeautyChanged() => ownedHousesData.notifyCurRoomBeautyChanged();
    public void notifyNewRoomUnlocked(QRoomData roomData) => ownedHousesData.notifyNewRoomUnlocked(roomData);
    public void notifyObtainFurnitureGroup(int furnitureGroupId, bool isSpecial) =>
        ownedHousesData.notifyObtainFurnitureGroup(furnitureGroupId, isSpecial);
    public void notifyObtainFurniture(int furnitureId, bool isSpecial) => ownedHousesData.notifyObtainFurniture(furnitureId, isSpecial);
    public void notifyRoomDecoratedMark(QRoomData roomData) => ownedHousesData.notifyRoomDecoratedMark(roomData);

    public JsonObject ToJson() => new()
    {
        ["houseId"] = m_houseId,
        ["rooms"] = new JsonArray([.. m_rooms.Select(room => room.ToJson())]),
        ["roomIndex"] = m_roomIndex,
    };

    public void FromJson(JsonObject? json)
    {
        if (json == null) return;
        if (json.TryGetPropertyValue("houseId", out var houseId)) m_houseId = houseId.AsInt();
        int index = json.TryGetPropertyValue("roomIndex", out var roomIndex) ? roomIndex.AsInt() : m_roomIndex;
        var current = m_rooms.ElementAtOrDefault(index);
        if (json["rooms"] is JsonArray saved)
        {
            m_rooms.Clear();
            current = null;
            for (int i = 0; i < saved.Count; i++)
            {
                var room = new QRoomData(this);
                if (!room.TryRead(saved[i] as JsonObject)) continue;
                m_rooms.Add(room);
                if (i == index) current = room;
            }
        }
        m_roomIndex = current?.entry == null ? 0 : m_rooms.IndexOf(current);
        correctRooms();
    }

    /// <summary>Reads a saved house; false, and a line in the log, when nothing of it can be used.</summary>
    internal bool TryRead(JsonObject? json)
    {
        FromJson(json);
        // The rooms decide which house this is, so that a wrong house id doesn't cost the player the furniture in them.
        if (entry == null && m_rooms.Count > 0) m_houseId = QGameTableTools.FindHouseForRoom(m_rooms[0].id)?.Id ?? m_houseId;
        if (m_rooms.Count > 0) return true;
        ownedHousesData.LosePart($"A saved house {m_houseId} has no room and is left out.");
        return false;
    }

    /// <summary>Removes duplicate rooms, keeping the first of each id; the player stays in the same room.</summary>
    public void correctRooms()
    {
        if (currentRoom is not { } current) return;
        var first = m_rooms.DistinctBy(room => room.id).ToList();
        m_rooms.Clear();
        m_rooms.AddRange(first);
        m_roomIndex = m_rooms.FindIndex(room => room.id == current.id);
    }
}

namespace FernWick.Game;

/// <summary>Questions that several configuration tables answer together; here those about houses, rooms and furniture.</summary>
public static partial class QGameTableTools
{
    static IReadOnlyList<QTableRoom.Entry> Rooms => QTableManager.Instance.GetRoom().entries;
    static IReadOnlyList<QTableFurnitureGroup.Entry> Groups => QTableManager.Instance.GetFurnitureGroup().entries;

    /// <summary>The first group that offers this piece.</summary>
    public static QTableFurnitureGroup.Entry? FindGroupForFurniture(int furnitureId) =>
        Groups.FirstOrDefault(group => group._SelectShow.TakeWhile(show => show > 0).Contains(furnitureId));

    public static QTableRoom.Entry? FindRoomForFurnitureGroup(int groupId) =>
        QTableManager.Instance.GetFurnitureGroupByID(groupId) is { } group ? QTableManager.Instance.GetRoomByID(group.RoomId) : null;

    public static QTableHouse.Entry? FindHouseForRoom(int roomId) =>
        QTableManager.Instance.GetHouse().entries.FirstOrDefault(house => house._Room.TakeWhile(room => room > 0).Contains(roomId));

    /// <summary>The room's place in the house, -1 when it isn't there.</summary>
    public static int GetRoomIndexOfHouse(int houseId, int roomId) =>
        QTableManager.Instance.GetHouseByID(houseId) is { } house ? Array.IndexOf(house._Room, roomId) : -1;

    /// <summary>One of the first four groups of its room that wait for no other group.</summary>
    public static bool IsFurnitureGroupDefault(int groupId) =>
        QTableManager.Instance.GetFurnitureGroupByID(groupId) is { } group &&
        Groups.Where(other => other.RoomId == group.RoomId && other.PreFurGroup == 0).Select(other => other.Id)
            .Order().Take(4).Contains(groupId);

    /// <summary>What a piece costs; where several groups offer it, in the last of them.</summary>
    public static bool GetFurnitureShowPriceInfo(int furnitureId, ref int showPriceType, ref int showPriceNum)
    {
        if (Groups.LastOrDefault(group => group._SelectShow.Contains(furnitureId)) is not { } offer) return false;
        int slot = Array.IndexOf(offer._SelectShow, furnitureId);
        showPriceType = offer._ShowPriceType[slot];
        showPriceNum = offer._ShowPriceNum[slot];
        return true;
    }

    public static bool IsSpecialPriceType(QTableFurnitureGroup.Entry group) => group.PriceType == PriceType.OnlyGiven;

    public static List<QTableFurnitureGroup.Entry> GetFurGroupsByRoomId(int roomId) => [.. Groups.Where(group => group.RoomId == roomId)];
    public static int GetFurGroupCount(int roomId) => Groups.Count(group => group.RoomId == roomId);

    /// <summary>The room that unlocks this one.</summary>
    public static QTableRoom.Entry? GetUnlockSelfRoomEntry(int roomId) => Rooms.FirstOrDefault(room => room.NextRoom == roomId);

    /// <summary>The room that names this one as its second condition, and so waits for this room's beauty.</summary>
    public static QTableRoom.Entry? GetUnlockPreRoomEntry(int roomId)
    {
        var waiting = Rooms.FirstOrDefault(room => room.Id != roomId && room.NextPreRoomId == roomId);
        if (waiting == null || QTableManager.Instance.GetRoomByID(roomId)?.NextPreRoomId != roomId) return waiting;
        QTableManager.Instance.LogError($"findRoom Id:{waiting.Id} RoomId:{roomId} NextPreRoomId circular reference");
        return null;
    }

    /// <summary>The beauty of a room with the best piece in every place.</summary>
    public static int GetMaxBeautyValueForRoom(int roomId) => Groups.Where(group => group.RoomId == roomId).Sum(BestBeauty);

    static int BestBeauty(QTableFurnitureGroup.Entry group) =>
        group._SelectShow.Select(show => QTableManager.Instance.GetFurnitureByID(show)?.Beauty ?? 0).Append(0).Max();
}

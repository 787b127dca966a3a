using GameEvents;

namespace FernWick.Game;

// Which assets a room needs, and opening and closing their bundles.
public sealed partial class QResourceLogic
{
    const int FirstRoom = 1;

    static QTableManager Tables => QTableManager.Instance;

    void RegisterRoomEvents()
    {
        Listen<ResourcePreloadBundle>(e => Bundles.PreloadResourcesForAssetNames(e.assetNames, e.doneCallback, e.callbackProgress));
        Listen<ResourcePreloadRoomBundle>(e =>
            Bundles.PreloadResourcesForAssetNames(GetEnterRoomPreloadAssetNames(e.roomId), e.doneCallback));
        Listen<ResourceCheckRoomBundlePreloadDone>(e => e.CallBack?.Invoke(CheckRoomBundlePreloadDone(e.RoomId)));
        Listen<ResourceUnloadRoomBundles>(e => UnloadRoomBundles(e.roomId));
    }

    public static int GetCurrentRoomId() => Player.ownedHouses.GetCurHouse()?.currentRoom?.entry?.Id ?? FirstRoom;

    /// <summary>Whether all installed bundles that the room needs are open.</summary>
    public static bool CheckRoomBundlePreloadDone(int roomId) => Bundles.GetAssetBundleNames(GetEnterRoomPreloadAssetNames(roomId))
        .TrueForAll(bundle => Bundles.CheckAssetState(bundle) == QResourceStatus.BundleReady);

    public static void UnloadRoomBundles(int roomId)
    {
        foreach (string asset in GetRoomRelatedAssetNames(roomId, sort: false, onlyShow: false))
            Bundles.UnloadAsset(asset, unloadAllLoadedObjects: true);
        Bundles.UnloadUnusedAssets(isGc: true);
    }

    /// <summary>What is seen on entering the room, and the bundles that it shares with others.</summary>
    public static List<string> GetEnterRoomPreloadAssetNames(int roomId)
    {
        List<string> names = GetRoomRelatedAssetNames(roomId, sort: false, onlyShow: true);
        if (HouseBundleOf(roomId) is { } house) names.Add(house);
        names.Add("house_common");
        return names;
    }

    static string? HouseBundleOf(int roomId) => Tables.GetRoomByID(roomId) is { } room ? QResourceManager.GetRoomHouseABName(room) : null;

    /// <summary>The room itself, then its furniture.</summary>
    /// <param name="sort">The groups that the player has unlocked come first.</param>
    /// <param name="onlyShow">Only what stands in the room, instead of every style.</param>
    public static List<string> GetRoomRelatedAssetNames(int roomId, bool sort, bool onlyShow)
    {
        if (Tables.GetRoomByID(roomId) is not { } row) return [];
        QRoomData? room = Player.ownedHouses.getUnlockedRoom(row);
        IEnumerable<QTableFurnitureGroup.Entry> groups = QGameTableTools.GetFurGroupsByRoomId(roomId);
        if (sort) groups = groups.OrderBy(group => room?.getFurnitureGroup(group.Id) is not { locked: false }).ThenBy(group => group.Order);

        List<string> names = [QResourceManager.GetRoomAssetName(row)];
        foreach (QTableFurnitureGroup.Entry group in groups)
        {
            if (!onlyShow)
                foreach (int furniture in group._SelectShow.Prepend(group.DefaultShow)) AddFurnitureBundleAssetName(furniture, names);
            else if (room?.getFurnitureGroup(group.Id) is { } owned)
                AddFurnitureBundleAssetName(owned.decoratedFurnitureEntry?.Id ?? group.DefaultShow, names);
        }
        return names;
    }

    public static void AddFurnitureBundleAssetName(int furId, List<string> names)
    {
        if (furId >= 1 && Tables.GetFurnitureByID(furId) is { ArtRes: [_, ..] art }) names.Add(art);
    }
}

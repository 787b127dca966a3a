using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>Questions about items, and the reloading of all tables.</summary>
public static partial class QGameTableTools
{
    static TableLookups Lookups => QTableManager.Instance.Lookups;

    /// <summary>Loads the tables of another test group and forgets what was found in the old ones.</summary>
    public static void ReloadTables(string tableRootPath, int abTestGroup)
    {
        QTableManager.Instance.ReloadTables(tableRootPath, abTestGroup);
        Reset();
    }

    public static void Reset() => QTableManager.Instance.Lookups = new();

    /// <summary>The item that stands for all of its kind, 0 when there is none.</summary>
    public static int GetItemIdOfType(ItemType type) => type switch
    {
        ItemType.COIN => 1,
        ItemType.GEM => 2,
        ItemType.ENERGY => 3,
        ItemType.BEAUTY => 4,
        ItemType.UNLIMITED_ENERGY => 5,
        ItemType.TICKET => 6,
        ItemType.BOOSTER => 11,
        ItemType.FURNITURE => 101,
        ItemType.FURNITURE_GROUP => 10101,
        _ => 0,
    };

    /// <summary>The first item of this kind and parameter, 0 when there is none.</summary>
    public static int GetItemId(ItemType type, string param) => Lookups.ItemIds.GetOrAdd((type, param), static key =>
    {
        string name = key.Type.ToString().ToLowerInvariant();
        return QTableManager.Instance.GetItem().entries.FirstOrDefault(item => item.TypeParam == key.Param && item.Type == name)?.Id ?? 0;
    });

    public static string? GetItemIcon(int itemId)
    {
        var item = QTableManager.Instance.GetItemByID(itemId);
        if (item is null) QTableManager.Instance.LogError($"Item {itemId} is not existing");
        return item?.Icon;
    }

    /// <summary>Whether the item is furniture, alone or a group, and whether the player has it already, as a present or bought.</summary>
    public static bool IsItemFurnitureOrGroup(int itemId, QUserData user, out bool owned)
    {
        var item = QTableManager.Instance.GetItemByID(itemId);
        bool isFurniture = IsOfKind(item, ItemType.FURNITURE), isGroup = IsOfKind(item, ItemType.FURNITURE_GROUP);
        owned = ParameterOf(item) is { } id && ((isFurniture && HasFurniture(id)) || (isGroup && HasPlace(id)));
        return isFurniture || isGroup;

        bool HasFurniture(int id) => user.ownedHouses.ownedFurniture(id)
            || (FindGroupForFurniture(id) is { } place && user.ownedHouses.GetFurGroupDataById(place.Id)?.HasOwnedFurniture(id) == true);

        bool HasPlace(int id) => user.ownedHouses.ownedFurnitureGroup(id)
            || user.ownedHouses.GetFurGroupDataById(id) is { decorated: true };
    }

    /// <summary>The furniture that the item's parameter names, whatever the item's kind.</summary>
    public static QTableFurniture.Entry? GetFurnitureEntryFromItemId(int itemId) =>
        ParameterOf(QTableManager.Instance.GetItemByID(itemId)) is { } id ? QTableManager.Instance.GetFurnitureByID(id) : null;

    public static QTableFurnitureGroup.Entry? GetFurnitureGroupByItemId(int itemId) =>
        QTableManager.Instance.GetItemByID(itemId) is { Type: "furniture_group" } item && ParameterOf(item) is { } id
            ? QTableManager.Instance.GetFurnitureGroupByID(id)
            : null;

    static bool IsOfKind(QTableItem.Entry? item, ItemType kind) => Enum.TryParse(item?.Type, true, out ItemType type) && type == kind;

    static int? ParameterOf(QTableItem.Entry? item) => int.TryParse(item?.TypeParam, out int id) ? id : null;

    /// <summary>The number of levels.</summary>
    public static int GetMaxLevel() => QTableManager.Instance.GetM3Level().Count;
}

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

    /// <summary>Whether the item is furniture, alone or a group, and whether the player has it already.</summary>
    public static bool IsItemFurnitureOrGroup(int itemId, QUserData user, out bool owned)
    {
        var furniture = GetFurnitureEntryFromItemId(itemId);
        var group = GetFurnitureGroupByItemId(itemId);
        owned = user.ownedHouses.ownedFurniture(furniture) || user.ownedHouses.ownedFurnitureGroup(group);
        return furniture is not null || group is not null;
    }

    public static QTableFurniture.Entry? GetFurnitureEntryFromItemId(int itemId) =>
        ParameterOf(itemId, "furniture") is { } id ? QTableManager.Instance.GetFurnitureByID(id) : null;

    public static QTableFurnitureGroup.Entry? GetFurnitureGroupByItemId(int itemId) =>
        ParameterOf(itemId, "furniture_group") is { } id ? QTableManager.Instance.GetFurnitureGroupByID(id) : null;

    static int? ParameterOf(int itemId, string type) =>
        QTableManager.Instance.GetItemByID(itemId) is { } item && item.Type == type && int.TryParse(item.TypeParam, out int id) ? id : null;

    /// <summary>The number of levels.</summary>
    public static int GetMaxLevel() => QTableManager.Instance.GetM3Level().Count;
}

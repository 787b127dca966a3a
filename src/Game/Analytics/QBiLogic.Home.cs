/*
 * Turns events about furniture, rooms, houses and stories into records. ListenToHome, called from
 * registerEvents, reports simple events directly and hands the others to static handlers, which
 * first look up a price or work out a difference. All of them end in Report, which adds the common
 * parameters, and nothing is remembered between events.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>The analytics records of furnishing the home and of its stories.</summary>
public sealed partial class QBiLogic
{
    /// <summary>By <see cref="PriceType"/>.</summary>
    static readonly string[] CostTypes = ["coin", "gem", "story", "ticket"];

    void ListenToHome()
    {
        Listen<ObtainFurnitureGroup>(e => OnFurnitureGroupObtained(e.furnitureGroupId));
        Listen<ObtainFurniture>(e => OnFurnitureObtained(e.furnitureId));
        Listen<QGH_ChangeFurniture>(OnFurnitureChanged);
        Listen<NewRoomUnlocked>(e => Report("room", ("roomId", e.roomData.id), ("preBeauty", e.previousRoomData?.beautyValue ?? 0)));
        Listen<NewHouseUnlocked>(e => Report("house", ("houseId", e.houseData.id)));
        // ItemsAsJson turns null into {}, so storyReward is sent even when a story gives nothing.
        Listen<QGB_SendStoryBi>(e => Report("story", ("storyId", e.storyId), ("beauty", e.beauty), ("storyReward", ItemsAsJson(e.items))));
    }

    static void OnFurnitureGroupObtained(int id)
    {
        if (QTableManager.Instance.GetFurnitureGroupByID(id) is { } group)
            Report("furniture_group", [.. Cost(group.PriceType, group.PriceNum), ("furnitureGroupId", id)]);
    }

    static void OnFurnitureObtained(int id)
    {
        int priceType = 0, price = 0;
        if (QTableManager.Instance.GetFurnitureByID(id) is not null
            && QGameTableTools.GetFurnitureShowPriceInfo(id, ref priceType, ref price))
            Report("buy_furniture", [.. Cost(priceType, price), ("furnitureId", id)]);
    }

    static void OnFurnitureChanged(QGH_ChangeFurniture change)
    {
        // The event's room beauty is taken to include the new piece already: 25 replacing 10 in a
        // room now at 140 gives a gain of 15, so 125 before. Without a previous piece the whole
        // beauty is gain.
        int gained = change.currentFurnitureEntry.Beauty - (change.previousFurnitureEntry?.Beauty ?? 0);
        Report("change_furniture", ("furnitureId", change.currentFurnitureEntry.Id),
            ("beforeBeauty", change.currentRoomBeauty - gained), ("afterBeauty", change.currentRoomBeauty));
    }

    /// <summary>
    /// A type outside CostTypes, negative ones too, gets the fallback text instead of throwing.
    /// </summary>
    static (string, object?)[] Cost(int priceType, int price) =>
    [
        ("costType", CostTypes.ElementAtOrDefault(priceType) ?? "unkownCostType"),
        ("costNum", priceType == PriceType.OnlyGiven ? 0 : price),
    ];
}

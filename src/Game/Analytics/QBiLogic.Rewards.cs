/*
 * Turns changes of gems, coins and tickets, opened chests, quests, sign-ins and offer packs into
 * records. Two methods called from registerEvents subscribe to the events, and nearly all records
 * are copied from the event's own values by Report. Only the offer pack needs state: a counter
 * that OnMade loads from the preferences before OnOfferPackShown raises it.
 */
using System.Globalization;
using GameEvents;

namespace FernWick.Game;

/// <summary>The analytics records of what the player gains and spends.</summary>
public sealed partial class QBiLogic
{
    const string BeginnerTimesKey = "qgb.ls.beginner.times";

    /// <summary>How often this installation has reported an offer pack.</summary>
    int m_showBeginnerTimes;

    void ListenToBalances()
    {
        // Gem and ticket records carry the balance before the change, coin records the one after
        // it. A reader has to work out the other side: 30 gems before and an award of 5 make 35,
        // while 80 coins after a cost of 20 mean 100 before.
        Listen<QGB_SendClaimGemBi>(e => Report("gem_gain", ("gemBefore", e.gemBefore), ("gemAward", e.gemAward), ("gainType", e.gainType)));
        Listen<QGB_SendConsumeGemBi>(e => Report("gem_cost", ("gemBefore", e.gemBefore), ("cost", e.cost), ("costType", e.costType)));
        Listen<QGB_SendConsumeCoinBi>(e => Report("coin_cost", ("coinAfter", e.coinAfter), ("cost", e.cost), ("costType", e.costType)));
        Listen<QGB_SendClaimTicketBi>(e => Report("ticket_gain",
            ("ticketBefore", e.ticketBefore), ("ticketAward", e.ticketAward), ("gainType", e.gainType)));
        Listen<QGB_SendConsumeTicketBi>(e => Report("ticket_cost",
            ("ticketBefore", e.ticketBefore), ("cost", e.cost), ("costType", e.costType)));
    }

    void ListenToRewards()
    {
        Listen<QGB_SendBeginnerBi>(_ => OnOfferPackShown());
        Listen<QGB_SendLevelChestOpenBi>(e => Report("level_chest",
            ("chestType", e.chestType), ("chestId", e.chestId), ("pickedFree", e.pickedFree), ("usedGem", e.usedGem),
            ("watchedRV", e.watchedRV), ("gemCost", e.gemCost), ("gemAfter", e.gemAfter), ("freeRewards", ItemsAsList(e.freeRewards)),
            ("totalRewards", ItemsAsList(e.totalRewards))));
        // Null or empty rewards are passed as null, so Report leaves the parameter out;
        // ItemsAsJson alone would send {}.
        Listen<QGB_SendChestOpenBi>(e => Report("chest_open",
            ("chestType", e.chestType), ("chestId", e.chestId), ("openType", e.openType), ("gemCost", e.gemCost), ("gemAfter", e.gemAfter),
            ("rewards", e.rewards is { Count: > 0 } ? ItemsAsJson(e.rewards) : null)));
        Listen<QGB_SendDailyQuestBi>(e => Report("daily_quest",
            ("questId", e.questId), ("questType", e.questType), ("beforeActivity", e.beforeActivity), ("afterActivity", e.afterActivity),
            ("rewardGem", e.rewardGem), ("dailyActivity", e.dailyActivity), ("weeklyActivity", e.weeklyActivity)));
        // The invariant culture keeps the Gregorian calendar; under a Thai culture the same format
        // would write a year 543 higher.
        Listen<QGB_SendMonthlyBi>(e => Report("monthly",
            ("date", e.date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)), ("reward", e.itemAndCount),
            ("monthlyActivity", e.monthSignInCount)));
        Listen<QGB_SendMonthlyRewardBi>(e => Report("monthly_reward", ("reward", e.itemAndCount)));
    }

    void OnOfferPackShown()
    {
        // Raised before it is stored and reported, so the record's number includes this showing:
        // after a stored 2 it says 3.
        Stored.Set(BeginnerTimesKey, ++m_showBeginnerTimes);
        Report("beginner", ("times", m_showBeginnerTimes));
    }

    /// <summary>Like 3_1;5_20; and null for no items.</summary>
    static string? ItemsAsList(Dictionary<int, int>? items) =>
        items is { Count: > 0 } ? string.Concat(items.Select(item => $"{item.Key}_{item.Value};")) : null;
}

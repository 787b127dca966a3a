namespace FernWick.Tools;

/// <summary>Presents exist and can be reached: chests, quests, the calendar, the first seven days.</summary>
sealed class RewardRules : ContentRules
{
    public override void Check()
    {
        CheckLevelChests();
        CheckQuests();
        foreach (var row in Tables.GetWeeklyChallengeChest().entries)
            CheckItems(row, "reward_item_id", row._RewardItemId, "reward_num", row._RewardNum);
        foreach (var row in Tables.Get7daysLogin().entries) CheckItems(row, "item_id", [row.ItemId], "item_num", [row.ItemNum]);
        foreach (var row in Tables.GetMonthlySignIn().entries)
        {
            CheckItems(row, "monthly_item_id", [row.MonthlyItemId], "monthly_item_num", [row.MonthlyItemNum]);
            int days = DateTime.DaysInMonth(row.Year, row.Month);
            CheckItems(row, "day_item_id", row._DayItemId[..days], "day_item_num", row._DayItemNum[..days]);
        }
    }

    void CheckItems(TableRow row, string idColumn, int[] ids, string countColumn, int[] counts)
    {
        for (int i = 0; i < ids.Length; i++)
        {
            string slot = ids.Length > 1 ? $"_{i + 1}" : "";
            if (Tables.GetItemByID(ids[i]) is null) Fault(row, idColumn + slot, $"there is no item '{ids[i]}'");
            if (counts[i] < 1) Fault(row, countColumn + slot, "nothing is given");
        }
    }

    void CheckLevelChests()
    {
        int levels = Tables.GetM3Level().Count;
        foreach (var row in Tables.GetLevelChest().entries)
        {
            CheckItems(row, "item_id", row._ItemId, "item_num", row._ItemNum);
            if (row.NeedLevel > levels) Fault(row, "need_level", $"there are only {levels} levels");
            if (Tables.GetLevelChestByID(row.NextChestId) is { } next && next.NeedLevel <= row.NeedLevel)
                Fault(next, "need_level", $"must be above the {row.NeedLevel} of the chest before it");
        }
        if (Tables.GetLevelChest().Count > 0 && Tables.GetLevelChestByID(1) is null)
            Fault("level_chest: the first chest must have the id 1");
    }

    void CheckQuests()
    {
        int pointsADay = Tables.GetDailyQuest().entries.Sum(quest => quest.RewardActivity);
        foreach (var row in Tables.GetQuestActivityReward().entries)
        {
            Refer(row, "reward_item", row._RewardItem, Tables.GetItem());
            int points = row.Type == "weekly" ? 7 * pointsADay : pointsADay;
            if (row.Type is not ("daily" or "weekly")) Fault(row, "type", $"'{row.Type}' is neither daily nor weekly");
            if (row.RequestActivityNum > points) Fault(row, "request_activity_num", $"the quests give only {points}");
        }
        foreach (var row in Tables.GetDailyQuest().entries) Refer(row, "reward_item_1", row.RewardItem1, Tables.GetItem());
        foreach (var type in Enum.GetValues<QDailyTaskType>().Where(type => type != QDailyTaskType.BuyNSpecialFurnitures))
            if (Tables.GetDailyQuest().entries.Count(quest => quest.Type == (int)type) is not 1 and var count)
                Fault($"daily_quest, type: {count} quests of type {(int)type} ({type}); only the first one ever moves, and each needs one");
    }
}

namespace FernWick.Game;

/// <summary>Questions about quests, chests and the calendar.</summary>
public static partial class QGameTableTools
{
    static IReadOnlyList<QTableQuestActivityReward.Entry> ActivityChests => QTableManager.Instance.GetQuestActivityReward().entries;

    /// <summary>The quest of a kind (<see cref="QDailyTaskType"/>). Without one nothing is counted.</summary>
    public static QTableDailyQuest.Entry? GetDailyTaskCfg(int taskType) =>
        QTableManager.Instance.GetDailyQuest().entries.FirstOrDefault(quest => quest.Type == taskType);

    public static List<QTableQuestActivityReward.Entry> GetDailyActivityChestItems() =>
        [.. ActivityChests.Where(chest => chest.Type == "daily")];
    public static List<QTableQuestActivityReward.Entry> GetWeeklyActivityChestItems() =>
        [.. ActivityChests.Where(chest => chest.Type == "weekly")];
    public static QTableQuestActivityReward.Entry? GetChestItem(int id) => ActivityChests.FirstOrDefault(chest => chest.Id == id);

    /// <summary>The chest that asks for the fewest points, weekly ones included.</summary>
    public static QTableQuestActivityReward.Entry? GetSmallestDailyChest() =>
        ActivityChests.Where(chest => chest.RequestActivityNum < 99999).MinBy(chest => chest.RequestActivityNum);

    public static int DailyTaskOpenLevel() => OpenLevel("daily_quest");
    public static int MonthlySignInOpenLevel() => OpenLevel("monthly_sign_in");

    static int OpenLevel(string feature) => QTableManager.Instance.GetNewFeatureByID(feature)?.UnlockLevel ?? 0;

    /// <summary>The presents of a month. A month without a row has those of the first one.</summary>
    public static QTableMonthlySignIn.Entry? GetMonthlySignInCfg(int year, int month) =>
        Lookups.Calendars.GetOrAdd((year, month), static asked => FindMonthlySignIn(asked.Year, asked.Month));

    static QTableMonthlySignIn.Entry? FindMonthlySignIn(int year, int month)
    {
        var months = QTableManager.Instance.GetMonthlySignIn().entries;
        if (months.FirstOrDefault(row => row.Year == year && row.Month == month) is { } found) return found;
        QTableManager.Instance.LogError($"Cannot find any monthly sign in config matches year {year} and month {month}");
        return months.FirstOrDefault();
    }
}

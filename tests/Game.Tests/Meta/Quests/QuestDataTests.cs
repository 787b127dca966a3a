using System.Globalization;
using System.Text.Json.Nodes;

namespace FernWick.Game.Tests;

/// <summary>Quest 2 is to win three levels for 20 points; quest 6 names no number; chest 1 takes 25 points of a day.</summary>
public sealed class QuestDataTests
{
    sealed class Host : BareRecordHost
    {
        public string Time { get; set; } = "2026-06-01 12:00";
        public override int Now => (int)(DateTime.Parse(Time, CultureInfo.InvariantCulture) - DateTime.UnixEpoch).TotalSeconds;
        public override DateTime ToLocalTime(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds).AddHours(-8);
    }

    readonly Host _host = new();
    readonly QUserData _record;

    public QuestDataTests() => _record = new(_host);

    QDailyTaskData Quests => _record.dailyTaskData;

    [Theory] // 1 June 2026 is a Monday
    [InlineData("2026-06-02 04:59", "2026-06-02 05:00", true, false)]
    [InlineData("2026-03-31 10:00", "2026-04-01 03:00", false, false)]   // the day reaches into the next month
    [InlineData("2026-01-15 10:00", "2026-02-15 09:00", true, true)]     // the same day of another month
    [InlineData("2026-06-07 20:00", "2026-06-08 04:59", false, false)]
    [InlineData("2026-06-07 20:00", "2026-06-08 05:00", true, true)]
    [InlineData("2026-06-06 20:00", "2026-06-08 04:00", true, false)]    // Monday before five is still Sunday
    [InlineData("2026-06-03 12:00", "2026-06-18 12:00", true, true)]     // a week was missed
    [InlineData("2028-02-28 12:00", "2028-02-29 12:00", true, false)]
    [InlineData("2026-06-08 12:00", "2026-06-08 06:00", false, false)]   // the clock is set back
    [InlineData("2026-06-08 12:00", "2026-06-05 12:00", true, false)]
    public void Days_and_weeks_begin_at_five(string before, string now, bool isNewDay, bool isNewWeek)
    {
        _host.Time = before;
        Quests.CheckTaskRefresh();
        Quests.AddActivity(150);
        Assert.True(Quests.ClaimDailyChest(1) && Quests.ClaimWeeklyChest(11));

        _host.Time = now;
        Assert.Equal(isNewDay, Quests.CheckTaskRefresh());
        Assert.Equal((isNewDay ? 0 : 150, !isNewDay), (Quests.DailyActivity(), Quests.IsDailyChestOpened(1)));
        Assert.Equal((isNewWeek ? 0 : 150, !isNewWeek), (Quests.WeeklyActivity(), Quests.IsWeeklyChestOpened(11)));
    }

    [Theory] // the device is eight hours behind UTC
    [InlineData("2026-06-01 04:59", "05-31 21:00", "05-31 21:00")]
    [InlineData("2026-06-01 05:00", "06-01 21:00", "06-07 21:00")]
    public void The_next_start_is_told_in_local_time(string now, string day, string week)
    {
        _host.Time = now;
        Assert.Equal((day, week),
            ($"{Quests.NextLocalDailyRefreshDate():MM-dd HH:mm}", $"{Quests.NextLocalWeeklyRefreshDate():MM-dd HH:mm}"));
    }

    [Fact]
    public void A_quest_is_accomplished_once_and_claimed_once()
    {
        Assert.False(Quests.AddProgress(2, 2));
        Assert.False(Quests.ClaimDailyActivity(2));
        Assert.True(Quests.AddProgress(2, int.MaxValue));
        Assert.False(Quests.AddProgress(2, 1));
        Assert.Equal(3, Quests.GetProgress(2));

        Assert.Equal([true, false], [Quests.ClaimDailyActivity(2), Quests.ClaimDailyActivity(2)]);
        Assert.Equal((20, 20), (Quests.DailyActivity(), Quests.WeeklyActivity()));
        Assert.Equal([false, true], [Quests.IsDailyTaskAcommplished(6), Quests.AddProgress(6, 1)]);
        Assert.Equal([false, false, false], [Quests.AddProgress(999, 1), Quests.ClaimDailyActivity(999), Quests.ClaimDailyChest(999)]);
    }

    [Fact]
    public void A_reminder_is_only_for_rewards_that_will_still_be_there()
    {
        const int untilFive = 17 * 3600;
        Assert.False(Quests.HasUnclaimedRewardIncludingChestAndActivityInFuture(60));
        Quests.AddActivity(25);
        Assert.True(Quests.HasUnclaimedRewardIncludingChestAndActivityInFuture(untilFive - 1));
        Assert.True(Quests.IsSmallestDailyChestOpenableInFuture(untilFive - 1));
        Assert.False(Quests.HasUnclaimedRewardIncludingChestAndActivityInFuture(untilFive));
        Assert.False(Quests.IsSmallestDailyChestOpenableInFuture(untilFive));
    }

    [Theory]
    [InlineData("""{ "_dailyActivity": "30", "_progress": { "2": "1" } }""", 30, 1)]
    [InlineData("""{ "_dailyActivity": "30", "_progress": { "999": "7", "2": "-4" }, "_openedDailyChests": ["77"] }""", 30, 0)]
    [InlineData("""{ "_dailyActivity": "-30", "_progress": { "2": "1" }, "_claimedDailyTasks": "none" }""", 0, 1)]
    [InlineData("""{ "_dailyActivity": "30", "_progress": { "2": "1" }, "_claimedDailyTasks": [{}] }""", 0, 0)]
    [InlineData("""{ "_dailyActivity": "99999999999", "_progress": ["1"] }""", 0, 0)]
    [InlineData("7", 0, 0)]
    [InlineData(null, 0, 0)] // a record from before there were quests
    public void Damaged_quests_cost_the_record_nothing_else(string? saved, int points, int progress)
    {
        JsonObject json = _record.ToJson();
        json["_coins"] = "1234";
        json.Remove("_dailyTaskData");
        if (saved is not null) json["_dailyTaskData"] = JsonNode.Parse(saved);

        _record.FromJson(json);
        Assert.Equal((1234, points, progress), (_record.GetCoins(), Quests.DailyActivity(), Quests.GetProgress(2)));
    }
}

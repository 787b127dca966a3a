using System.Text.Json.Nodes;

namespace FernWick.Game.Tests;

public sealed class DailyPresentRecordTests
{
    readonly TestRecordHost _host = new() { Time = (int)new DateTimeOffset(2026, 6, 2, 12, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds() };

    [Theory]
    [InlineData("""{ "_currentMonth": "6", "_claimedFlags": ["True", "True"] }""", 2)]                          // short, and no year
    [InlineData("""{ "_currentMonth": "6", "_claimedFlags": ["True", "True"], "_currentYear": "2025" }""", 0)]  // last year's June
    [InlineData("""{ "_currentMonth": "6", "_claimedFlags": ["True", "perhaps"] }""", 0)]
    [InlineData("""{ "_currentMonth": [], "_claimedFlags": 3 }""", 0)]
    [InlineData("7", 0)]
    public void A_damaged_calendar_costs_nothing_else(string json, int signedDays)
    {
        QUserData record = Read("_monthlySignInData", json);
        Assert.Equal(signedDays, Enumerable.Range(1, 31).Count(record.monthlySignInData.IsDayClaimed));
        Assert.Equal(77, record.GetCoins());
    }

    [Theory]
    [InlineData("""{ "_lastGotDays": "-3", "_lastUnlockDays": "90" }""", 0, 7)]
    [InlineData("""{ "_lastGotDays": "5", "_lastUnlockDays": "2" }""", 5, 5)]     // what is taken isn't offered again
    [InlineData("""{ "_lastGotDays": "5", "_lastUnlockDays": "six" }""", 5, 5)]
    public void Damaged_seven_days_cost_nothing_else(string json, int got, int unlocked)
    {
        QUserData record = Read("_sevenDaysData", json);
        Assert.Equal((got, unlocked, 77), (record.sevenDaysData.lastGotDays, record.sevenDaysData.lastUnlockDays, record.GetCoins()));
    }

    [Theory] // the months that the clock shows after June; in the first two of June's days a present was taken
    [InlineData("2026-07", 0)]
    [InlineData("2026-05", 2)]            // a clock that is wrong for once costs nothing
    [InlineData("2026-05 2026-06", 2)]
    [InlineData("2000-01 2000-01 2026-06", 2)]
    [InlineData("2040-01 2026-06 2026-06 2026-07", 0)] // nor does one that was far ahead close the calendar until then
    public void Only_time_that_goes_on_begins_a_new_month(string months, int signedDays)
    {
        var heard = new List<string>();
        QMonthlySignInData calendar = _host.NewRecord(heard).monthlySignInData;
        calendar.SetClaimedFlag();
        _host.Time += 24 * 3600;
        calendar.SetClaimedFlag();
        heard.Clear();
        foreach (string month in months.Split(' '))
        {
            _host.Time = (int)new DateTimeOffset(DateTime.Parse(month + "-10"), TimeSpan.Zero).AddHours(12).ToUnixTimeSeconds();
            if (month[..4] == "2040") calendar.SetClaimedFlag();
            else calendar.RefreshMonth();
        }
        Assert.Equal(signedDays, calendar.ClaimedCount());
        Assert.DoesNotContain("data", heard.Skip(months.Contains("2040") ? 1 : 0)); // another device's clock tells it the same
    }

    [Fact]
    public void Days_that_were_stamped_while_the_clock_ran_ahead_can_be_stamped_when_they_come()
    {
        QMonthlySignInData calendar = _host.NewRecord().monthlySignInData;
        foreach (string day in (string[])["07-20", "06-12", "06-13", "07-02"]) // the first by mistake
        {
            _host.Time = (int)new DateTimeOffset(DateTime.Parse($"2026-{day}"), TimeSpan.Zero).AddHours(12).ToUnixTimeSeconds();
            calendar.SetClaimedFlag();
        }
        Assert.Equal([2], Enumerable.Range(1, 31).Where(calendar.IsDayClaimed));
    }

    QUserData Read(string part, string json)
    {
        QUserData record = _host.NewRecord();
        record.FromJson(new JsonObject { ["_coins"] = "77", [part] = JsonNode.Parse(json) });
        return record;
    }
}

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

    QUserData Read(string part, string json)
    {
        QUserData record = _host.NewRecord();
        record.FromJson(new JsonObject { ["_coins"] = "77", [part] = JsonNode.Parse(json) });
        return record;
    }
}

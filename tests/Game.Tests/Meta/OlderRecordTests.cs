using System.Text.Json.Nodes;

namespace FernWick.Game.Tests;

public sealed class OlderRecordTests
{
    [Fact]
    public void A_record_from_before_the_daily_presents_gains_them_all()
    {
        using var game = new TestGame(new() { Level = 40, Record = record => record.SetCoins(1234) });
        JsonObject saved = game.Quit().Saved();
        foreach (string part in (string[])["_dailyTaskData", "_monthlySignInData", "_sevenDaysData", "_currentLevelChestId"])
            Assert.True(saved.Remove(part));
        File.WriteAllText(game.RecordPath, saved.ToJsonString());

        game.Start().Wait(2);
        Assert.Equal((40, "1234"), (game.Record.GetLevel(), game.Text("coinAmount")));
        Assert.All(["sevenDays/mark", "calendar/mark", "goLevelChestOpenable"], name => Assert.True(game.Shows(name), name));

        game.Press("calendar").Press("today").Until(() => game.Top is QMainDialog);
        game.Wait(1).Press("quests").Wait(1).Press("claim");
        Assert.Equal(1234 + 40 + 30, game.Saved("_coins"));
    }
}

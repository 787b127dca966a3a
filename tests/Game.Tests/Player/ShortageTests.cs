using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game.Tests;

/// <summary>What follows when the player can't pay.</summary>
public sealed class ShortageTests
{
    sealed class Reports : List<string>, IAnalyticsService
    {
        public void LogEvent(string name, params ReadOnlySpan<(string Name, object Value)> parameters) =>
            Add($"{name}: {string.Join(' ', parameters.ToArray().Select(parameter => parameter.Name))}");
    }

    [Fact]
    public void Missing_gems_are_reported()
    {
        var reports = new Reports();
        using var game = new TestGame(new() { Services = world => world.Provide<IAnalyticsService>(reports) });
        game.Send(UserCheckAndCostItem.Create(ItemType.GEM, 1_000_000, isPaid => Assert.False(isPaid), "test"));
        Assert.Contains("get_gem_show_item: version network_state uuid region local_time", reports);
    }

    [Fact]
    public void The_dialog_for_missing_coins_repeats_its_request_when_they_have_arrived()
    {
        using var game = new TestGame(new() { Record = record => record.SetCoins(100) });
        var answers = new List<bool>();
        var dialog = new Node("noCoins", game.Ui.contentTrans).Add(new QMainNoCoinDialog
        {
            txtCoin = new Node("txtCoin").Add<Label>(),
            txtGem = new Node("txtGem").Add<Label>(),
            dialogManager = game.Ui,
        });
        var request = UserCheckAndCostItem.Create(ItemType.COIN, 150, answers.Add, "test");
        dialog.Init(100, 150, request);
        game.Send(request); // refused, and back in the pool with empty fields

        game.Send(UserAddItem.Create(ItemType.GEM, 5, "test")).Wait(0.1);
        game.Send(UserAddItem.Create(ItemType.COIN, 60, "test")).Wait(0.1);
        Assert.Equal([false, true], answers);
        Assert.Equal(10, game.Record.GetCoins());

        dialog.OnClose();
        game.Send(UserAddItem.Create(ItemType.COIN, 500, "test")).Wait(0.1);
        Assert.Equal(510, game.Record.GetCoins());
    }
}

using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>What all tests of the whole game rely on.</summary>
public sealed class TestGameTests
{
    [Fact]
    public void Two_games_share_neither_tables_nor_records()
    {
        using var rich = new TestGame(new() { Level = 7, Tables = { ["game_config"] = rows => rows[0]!["init_coin"] = 54321 } });
        using var plain = new TestGame();

        Assert.Equal((54321, 7), (rich.Record.GetCoins(), rich.Record.GetLevel()));
        Assert.Equal((QTableManager.Shared.GetGameConfigByID(1)!.InitCoin, 1), (plain.Record.GetCoins(), plain.Record.GetLevel()));
        Assert.Equal(7, rich.Kill().Start().Record.GetLevel());
    }

    [Fact]
    public void A_logged_error_fails_the_game_that_logged_it_unless_it_is_expected()
    {
        using TestGame other = new(), game = new();
        game.ExpectError("foreseen");
        game.World.Post(() => Log.Error("A foreseen mishap"));
        Assert.Single(game.Wait(0.1).Errors);

        game.World.Post(() => RuleLog.Error("A broken rule"));
        Assert.Contains("A broken rule", Assert.Throws<GameFailedException>(game.Step).Message);

        game.World.Get<BackgroundWork>().Run(FailSlowly, static _ => { });
        other.Step();
        Assert.Contains("A slow mishap", Assert.Throws<GameFailedException>(game.Step).Message);
        other.Step();
    }

    static bool FailSlowly()
    {
        Log.Error("A slow mishap");
        return false;
    }

    [Fact]
    public void A_prepared_player_presses_his_way_through_a_level()
    {
        using var game = new TestGame(new() { Record = record => record.SetCoins(5) });
        Assert.Equal("5", game.Text("coinAmount"));
        game.Press("uiMatch3").Until<QM3PregameDialog>();
        game.Press("playButton").Until<QEraseGameDialog>();
        game.Run("play").Until(() => game.Record.GetFinishedLevel() == 1, 60);
    }
}

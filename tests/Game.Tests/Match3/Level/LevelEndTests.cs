using System.Globalization;
using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>The two levels that end unlike the others: that of the coins, and the last.</summary>
public sealed class LevelEndTests
{
    static TestGame Enter(int level, bool popUps)
    {
        var game = new TestGame(new() { Level = level, PopUps = popUps, Settings = new() { PracticeAds = false } });
        for (int announcements = 0; announcements < 5; announcements++) game.Wait(3).CloseDialogs();
        return Play(game);
    }

    static TestGame Play(TestGame game)
    {
        game.Press("uiMatch3").Until<QM3PregameDialog>();
        game.Wait(1).Press("playButton").Until<QEraseGameDialog>();
        return game.Wait(5);
    }

    static TestGame Win(TestGame game)
    {
        QEraseManager.Instance.eraseController!.EraseEnd(EraseEndType.SUCCESS);
        game.Until<QM3GameLevelCompleteDialog>();
        return game.Wait(3).Press("continueButton");
    }

    /// <summary>The goals of the level that is being played. No two boards that follow each other have the same.</summary>
    static string Goals()
    {
        QEraseMapData[] pages = QEraseManager.Instance.eraseController!.eraseRuntime.mapDatas;
        return string.Join(' ', pages.SelectMany(page => page.targets).Select(goal => $"{goal.count} {goal.name}"));
    }

    /// <summary>Plays a coin level until more moves are offered.</summary>
    /// <param name="due">The balance that the player should end with, but for the bonus.</param>
    static TestGame PlayToOffer(out long due)
    {
        TestGame game = Enter(10, popUps: false);
        due = game.Record.GetCoins();
        game.Run("play").Until<QGameGoldLevelAddTimeDialog>();
        int collected = int.Parse(game.Text("coins"), CultureInfo.InvariantCulture);
        Assert.True(collected > 0);
        due += collected;
        return game;
    }

    [Fact]
    public void Whoever_wants_no_more_moves_collects_the_coins_of_a_coin_level()
    {
        using TestGame game = PlayToOffer(out long due);
        game.Wait(1).Press("collect").Until<QM3GameLevelCompleteDialog>();
        Assert.InRange(game.Record.GetCoins(), due, long.MaxValue);
    }

    [Fact]
    public void A_coin_level_that_is_closed_over_its_offer_keeps_its_coins()
    {
        using TestGame game = PlayToOffer(out long due);
        game.Restart();
        Assert.InRange(game.Record.GetCoins(), due, long.MaxValue);
        Assert.Equal(11, game.Record.GetLevel());
    }

    [Fact]
    public void Everybody_comes_when_the_last_level_is_won()
    {
        using TestGame game = Enter(QTableManager.Instance.GetM3Level().entries[^1].Id, popUps: true);

        Win(game).Until<QCommonMessageDialog>();

        Assert.True(game.Wait(1).Shows("neighbours"));
    }

    [Fact]
    public void After_the_last_level_each_win_brings_another_board()
    {
        using TestGame game = Enter(QTableManager.Instance.GetM3Level().entries[^1].Id, popUps: false);
        string last = Goals();
        Win(game).Until<QMainDialog>();
        Play(game.Wait(3));
        string second = Goals();
        Assert.NotEqual(last, second);

        QEraseManager.Instance.eraseController!.EraseEnd(EraseEndType.FAILED);
        game.Until<QM3GameContinueDialog>();
        game.Wait(1).Press("leave").Until<QM3GameRestartDialog>();
        game.Wait(1).Press("playButton").Until<QEraseGameDialog>();
        game.Wait(5);
        Assert.Equal(second, Goals()); // a lost board comes again

        Win(game).Until<QMainDialog>();
        Play(game.Wait(3));
        Assert.NotEqual(second, Goals());
    }
}

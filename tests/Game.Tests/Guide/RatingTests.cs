using GameEvents;

namespace FernWick.Game.Tests;

public sealed class RatingTests
{
    static readonly GameSettings InStore = new() { StorePage = "ftp://no.browser.opens.this" };

    [Theory]
    [InlineData(13, true, "", "coins")]
    [InlineData(14, false, "", "coins")] // nowhere to rate it
    [InlineData(14, true, "no", "enjoy_no coins")]
    [InlineData(14, true, "yes no", "enjoy_yes rate_no coins")]
    [InlineData(14, true, "yes yes", "enjoy_yes rate_no coins")]
    public void After_a_win_every_way_through_the_questions_leads_on_once(int level, bool isInStore, string presses, string expected)
    {
        GameSettings settings = isInStore ? InStore : new();
        using var game = new TestGame(new() { Level = level, Settings = settings with { PracticeAds = false } });
        game.CloseDialogs().StartLevel("1").Run("play").Until<QMatch3.QM3GameLevelCompleteDialog>(60);
        List<string> seen = game.Hear((QGB_SendSystemTapBi tap) => tap.systemType);
        QEventManager.Instance.Listen<UserAddItemWithAnim>(_ => seen.Add("coins"));

        game.Wait(3).Press("continueButton");
        foreach (string button in presses.Split(' ', StringSplitOptions.RemoveEmptyEntries)) game.Wait(1).Press(button).Wait(1);
        Assert.Equal(expected, string.Join(' ', seen));
    }

    [Fact]
    public void After_a_no_it_keeps_quiet_for_two_weeks_or_until_a_new_build()
    {
        using var game = new TestGame(new() { Level = 14, Settings = InStore });
        Assert.True(Asks(game));
        Assert.False(Asks(game.Restart(TimeSpan.FromDays(13))));
        Assert.True(Asks(game.Restart(TimeSpan.FromDays(1))));

        Preferences stored = World.Current.Get<Preferences>();
        stored.Set(QRatingLogic.KEY_OWNED_VERSIONS, "[8]");
        stored.Set(QRatingLogic.KEY_RATING_VERSION, 8);
        Assert.True(Asks(game.Restart()));
        Assert.False(Asks(game));

        World.Current.Get<Preferences>().Set(QRatingLogic.KEY_OWNED_VERSIONS, "{damaged");
        Assert.False(Asks(game.Restart()));
    }

    /// <summary>The player says no by the back key.</summary>
    static bool Asks(TestGame game)
    {
        game.CloseDialogs();
        game.Send(TryRateIt.Create(null, null));
        if (game.Top is not QMainRateADialog) return false;
        game.Wait(1).PressBack().Wait(1);
        return true;
    }
}

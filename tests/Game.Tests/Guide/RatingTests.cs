using GameEvents;

namespace FernWick.Game.Tests;

public sealed class RatingTests
{
    static readonly GameSettings InStore = new() { StorePage = "ftp://no.browser.opens.this" };

    [Theory]
    [InlineData(13, true, "", "refused")]
    [InlineData(14, false, "", "refused")] // nowhere to rate it
    [InlineData(14, true, "no", "enjoy_no done")]
    [InlineData(14, true, "yes no", "enjoy_yes rate_no done")]
    [InlineData(14, true, "yes yes", "enjoy_yes rate_no done")]
    public void Every_way_through_the_questions_answers_once(int level, bool isInStore, string presses, string expected)
    {
        using var game = new TestGame(new() { Level = level, Settings = isInStore ? InStore : new() });
        game.CloseDialogs();
        var seen = game.Hear((QGB_SendSystemTapBi tap) => tap.systemType);

        game.Send(TryRateIt.Create(() => seen.Add("done"), () => seen.Add("refused")));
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

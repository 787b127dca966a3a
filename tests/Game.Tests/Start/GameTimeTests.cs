using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>The game, its server and its scripts all go by one clock.</summary>
public sealed class GameTimeTests
{
    [Fact]
    public void The_game_day_follows_the_clock_while_the_game_runs_and_while_it_is_closed()
    {
        using var game = new TestGame(new() { Date = new DateTime(2031, 3, 1, 12, 0, 0, DateTimeKind.Utc) });
        Assert.Equal(20310301, game.Record.lastRefreshNormalTime);

        List<DateTime> newDays = game.Hear<NormalDayRefresh>();
        game.PassHours(16);
        Assert.Empty(newDays);
        game.PassHours(1);
        Assert.Single(newDays);
        Assert.Equal(20310302, game.Record.lastRefreshNormalTime);

        game.Run("pass 24 hours\nwait 2\nrestart after 30 days\nuntil QMainDialog");
        Assert.Equal(20310402, game.Record.lastRefreshNormalTime);
    }

    [Fact]
    public void A_start_in_a_distant_past_leaves_cooldowns_running()
    {
        using var game = new TestGame();
        DateTime present = game.Clock.UtcNow;
        game.Clock.UtcNow = new DateTime(2010, 1, 1, 0, 0, 0, DateTimeKind.Utc); // a flat clock battery
        game.Restart();
        game.Clock.UtcNow = present.AddDays(1);
        game.Restart();
        Assert.Equal(present.AddDays(1), QTimeUtils.TimeStampToUtcDateTime(QTimeUtils.GetLocalStableTime()), TimeSpan.FromHours(1));
    }
}

namespace FernWick.Game.Tests;

/// <summary>The whole game as a player meets it. "bench journey" goes on from here.</summary>
public sealed class JourneyTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("journey").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_new_player_wins_three_levels_furnishes_and_finds_everything_again()
    {
        using var journey = new Journey(GameContent.Files, _folder, seed: 3);
        JourneyLevel first = journey.PlayLevel(), second = journey.PlayLevel();
        journey.Restart(TimeSpan.FromHours(9));
        JourneyLevel third = journey.PlayLevel();

        Assert.Equal([1, 2, 3], [first.Level, second.Level, third.Level]);
        Assert.InRange(third.Furniture, 2, 5);
        Assert.InRange(third.Beauty, 20, 80);
        Assert.True(journey.Faults.Count == 0, string.Join("\n", journey.Faults));
    }
}

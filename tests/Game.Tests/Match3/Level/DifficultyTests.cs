using static QMatch3.QEraseGameLogic;

namespace FernWick.Game.Tests;

/// <summary>What a win says about the player, and what that changes for the next level.</summary>
public sealed class DifficultyTests
{
    static QTableM3Level.Entry Level(float passRate, int failures)
    {
        var table = new QTableM3Level();
        table.LoadTable(FormattableString.Invariant(
            $$"""[{"id": 30, "standard_pass_rate": {{passRate}}, "constant_fail_times": {{failures}}, "difficulty_move_reduce_1": 1}]"""));
        return table.entries[0];
    }

    [Theory]
    [InlineData(0.25, 8, 1, M3Performence.EXCELLENT, 0.1875)]
    [InlineData(0.25, 8, 2, M3Performence.GOOD, 0.125)]
    [InlineData(0.25, 8, 3, M3Performence.NORMAL, 0)]
    [InlineData(0.25, 8, 5, M3Performence.NORMAL, 0)]
    [InlineData(0.25, 8, 6, M3Performence.SOSO, -0.15)]
    [InlineData(0.25, 8, 8, M3Performence.SOSO, -0.3)]
    [InlineData(0.25, 8, 9, M3Performence.BAD, -0.375)]
    [InlineData(0.25, 8, 11, M3Performence.TERRIBLE, -0.5)]     // never more than half a point
    [InlineData(0.5, 8, 1, M3Performence.NORMAL, 0)]            // an easy level proves nothing
    [InlineData(0.1, 3, 4, M3Performence.BAD, 0.18)]            // many failures, and still better than most
    public void Rates_a_win(float passRate, int failures, int attempts, M3Performence performance, float change)
    {
        QTableM3Level.Entry level = Level(passRate, failures);
        Assert.Equal(performance, GetPerformence(level, attempts));
        Assert.Equal(change, GetAbilityDt(level, attempts), 0.0001f);
    }

    [Theory] // three steps are the most that the table knows
    [InlineData(0.49f, 0)]
    [InlineData(0.5f, 1)]
    [InlineData(1.49f, 1)]
    [InlineData(3f, 3)]
    public void Ability_chooses_the_step(float ability, int step) => Assert.Equal(step, GetDifficulty(Level(0.5f, 3), ability));
}

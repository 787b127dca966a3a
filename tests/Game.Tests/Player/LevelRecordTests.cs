/*
 * Checks the boosters and tries kept in the level part of a player's record. The constructor gives
 * each test a fresh record and notes both its data changes and its booster changes in _heard, so
 * their order can be compared.
 */
namespace FernWick.Game.Tests;

public class LevelRecordTests
{
    readonly List<string> _heard = [];
    readonly QMatch3.QM3UserData _levels;

    public LevelRecordTests()
    {
        _levels = new TestRecordHost().NewRecord(_heard).m3UserData;
        _levels.BoosterChangeEvent += (id, change) => _heard.Add($"{id} {change}");
    }

    [Fact]
    public void Boosters_are_never_overspent()
    {
        Assert.False(_levels.CostBooster("in_bomb_set", 1));
        // A negative price would add boosters if it were let through; it is refused like one that
        // is too high.
        Assert.False(_levels.CostBooster("in_bomb_set", -1));
        Assert.Empty(_heard);
        _levels.AddBoosterCount("in_bomb_set", 2);
        Assert.True(_levels.CostBooster("in_bomb_set", 2));
        Assert.Equal(["data", "in_bomb_set 2", "data", "in_bomb_set -2"], _heard);
    }

    [Fact]
    public void Tries_count_for_one_level_at_a_time()
    {
        for (int i = 0; i < 2; i++)
        {
            _levels.StartLevel(13);
            _levels.IncreaseLevelFail(13);
        }
        _levels.SetIntroFinished(13);
        Assert.Equal((2, 0, true), (_levels.GetPlayCount(13), _levels.GetPlayCount(12), _levels.IsIntroFinished(13)));
        // Starting level 14 drops the two tries of level 13.
        _levels.StartLevel(14);
        Assert.Equal((0, false), (_levels.GetPlayCount(13), _levels.IsIntroFinished(14)));
        _levels.IncreaseLevelFail(14);
        _levels.LevelFinish(14);
        Assert.Equal(0, _levels.GetPlayCount(14));
    }
}

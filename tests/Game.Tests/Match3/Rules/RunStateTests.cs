using QMatch3;

namespace FernWick.Game.Tests;

public class RunStateTests
{
    [Theory] // the difficulty changes only the last page, and never below one move
    [InlineData(20, -3, "NORMAL_A", 20, 17)]
    [InlineData(2, -3, "NORMAL_A", 2, 1)]
    [InlineData(20, -3, "COIN", 20, 20)]
    public void A_run_begins_with_the_moves_of_its_page(int limit, int delta, string goal, int first, int last)
    {
        var page = Page(limit, goal);
        var extra = new QEraseMapExtraData(page);
        extra.AdjustMove(delta);
        var run = new QEraseRuntimeData(1, [page, page], null, extra, QGameMode.NORMAL);
        Assert.Equal(first, run.moveLeft);
        Assert.True(run.NextPage());
        Assert.Equal(last, run.moveLeft);
        Assert.False(run.NextPage());
    }

    [Theory] // three seconds are one step of the bonus; a half goes to the even neighbour
    [InlineData(4.4f, 1)]
    [InlineData(4.5f, 2)]
    [InlineData(7.5f, 2)]
    public void Seconds_left_are_worth_steps(float seconds, int steps)
    {
        var run = TimeRun(10);
        run.DecreaseTime(10 - seconds);
        Assert.Equal(steps, run.GetBonusStep());
    }

    [Fact]
    public void Time_that_is_up_stays_up()
    {
        var run = TimeRun(1);
        run.DoMove();
        Assert.False(run.IsLevelEnded());
        run.DecreaseTime(1);
        Assert.True(run.IsLevelEnded());
        Assert.True(run.timeLeft < 0);
        run.AddTime(15);
        Assert.False(run.IsLevelEnded());
    }

    [Fact]
    public void A_challenge_counts_the_moves_of_all_its_levels()
    {
        var run = new QEraseRuntimeData(1, [Page(20)], null, new QEraseMapExtraData(Page(20)) { moveLeft = 3 }, QGameMode.CHALLENGE);
        for (int i = 0; i < 5; i++) run.DoMove();
        Assert.Equal((0, 3), (run.moveLeft, run.moveUsed));
    }

    [Theory] // one goal of ten for each kind
    [InlineData("NORMAL_A, COIN", QElementName.NORMAL_A, false)]        // coins are never enough
    [InlineData("SAND", QElementName.SAND_L3, true)]                    // any level counts
    [InlineData("BREAD", QElementName.BREAD, true)]
    [InlineData("NORMAL_A", QElementName.ENERGYBOMB_A, false)]
    public void Goals_count_their_pieces(string goals, QElementName erased, bool isFinished)
    {
        var run = new QEraseRuntimeData(1, [Page(20, goals)], null, null, QGameMode.NORMAL);
        for (int i = 0; i < 10; i++) run.goal.CollectElement(erased);
        Assert.Equal(isFinished, run.goal.IsTargetFinished());
    }

    static QEraseRuntimeData TimeRun(int seconds)
    {
        var page = Page(seconds);
        page.mode = QMapMode.TIME;
        return new QEraseRuntimeData(1, [page], null, null, QGameMode.NORMAL);
    }

    static QEraseMapData Page(int limit, string goals = "NORMAL_A") => new()
    {
        limit = limit,
        targets = [.. goals.Split(", ").Select(name => new QEraseMapData.Target { name = name, count = 10 })],
    };
}

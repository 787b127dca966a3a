using QMatch3;
using static QMatch3.QDirection;
using static QMatch3.QElementName;

namespace FernWick.Game.Tests;

/// <summary>The ways in which a level is won, and what keeps it winnable.</summary>
public class GoalTests
{
    public static TheoryData<QLvTarget> Goals => [.. Enum.GetValues<QLvTarget>().Where(goal => goal != QLvTarget.NULL)];

    static readonly Lazy<QEraseMapData[]> Levels = new(() =>
    {
        var files = new LevelFiles(GameContent.Files.ReadText);
        return [.. QTableManager.Instance.GetM3Level().entries.Select(level => level.LevelFile).Distinct().Select(files.Read)];
    });

    [Theory]
    [MemberData(nameof(Goals))]
    public void The_first_level_with_each_kind_of_goal_can_be_won(QLvTarget goal)
    {
        QEraseMapData page = Levels.Value.First(page => page.targets.Exists(target => target.name == $"{goal}"));
        Assert.Contains(Enumerable.Range(1, 40), seed =>
        {
            QEraseRandom.SetSeed(seed);
            var game = new QBotTask(page, null, aiSuccessMode: true) { SecondsPerMove = BotSeries.SecondsPerMove };
            game.Run();
            return game.isSuccess && game.collected > 0;
        });
    }

    [Theory] // the bear falls from 0,2 down to 0,0, and nothing lands after it
    [InlineData(0, 1)]
    [InlineData(2, 0)]          // the exit of another column
    public void A_thing_to_bring_down_leaves_at_its_exit(int x, int reached)
    {
        var board = new TestBoard(".## .## .#-", "COLLECTION 2", drops: true,
            change: page => page.collectionTarget.collectPos = [new(x, 0)]);
        board.Put(0, 2, COLLECTION1).Settle();
        Assert.Equal((reached, 1 - reached), (board.Reached, board.Count(COLLECTION1)));
    }

    [Theory] // one bear lies on the page from the start
    [InlineData(1)]
    [InlineData(2)]
    public void Things_on_the_page_count_against_those_that_may_come(int total)
    {
        var board = new TestBoard(".#.#-", "COLLECTION 2", drops: true, change: page =>
        {
            page.layers[0].elements[0] = nameof(COLLECTION1);
            page.genPositions.Add(new(2, 0, 0));
            page.collectionTarget = new() { isTarget = true, total = total, min = 2, elements = ["COLLECTION1"], genPos = [new(2, 0)] };
        });
        Assert.Equal(total, board.Settle().Count(COLLECTION1));
    }

    [Fact]
    public void A_spoon_stays_while_any_honey_is_left()
    {
        var board = new TestBoard("....- ..a.. aa...", "DIAMOND 1").Put(1, 1, DIAMOND).Put(1, 1, ICE_2).Swap(2, 1, BOTTOM);
        Assert.Equal((1, DIAMOND, 0), (board.Count(ICE_1), board.At(1, 1), board.Reached));
    }

    [Fact]
    public void A_hit_without_a_colour_takes_any_towel()
    {
        var board = new TestBoard("..... ....-", "TOWEL 9").Put(0, 0, RAINBOW_CAKE, "127");
        Assert.Equal(1, board.Tap(4, 0).Reached);
        string picture = QTableManager.Instance.GetM3GoalByID(QLvTarget.TOWEL)!.Resource;
        Assert.DoesNotContain(Enum.GetNames<RainBowColor>(), picture.EndsWith); // nor does the goal show one colour
    }

    [Fact]
    public void A_board_without_a_move_is_shuffled_instead_of_lost()
    {
        var board = new TestBoard("abcabc bcabca cabcab abcabc", "TIRE 1", drops: true);
        Assert.False(board.Map.HasPossibleMove());
        board.Settle();
        Assert.Equal((1, 1, 20), (board.Waits, board.Runtime.autoShuffCount, board.Runtime.moveLeft));
        Assert.True(board.Map.HasPossibleMove());
    }

    [Theory] // the bomb at 2,1 stands on carpet
    [InlineData("bomb", 11)]
    [InlineData("hammer", 2)]
    public void Blasts_and_the_hammer_lay_carpet(string tool, int cells)
    {
        var board = new TestBoard("abcab bcoca cabc-", "JAM 99").Put(2, 1, JAM).Start();
        Assert.True(tool == "bomb" ? board.Flow.Tap(new(2, 1)) : board.Flow.Spade(new(0, 0)));
        Assert.Equal(cells, board.Settle().Count(JAM));
    }

    [Fact]
    public void A_plane_passes_over_a_goal_that_is_reached()
    {
        var board = new TestBoard("+....b.c", "NORMAL_B 1, NORMAL_C 2");
        board.Runtime.goal.IncreaseTarget(QLvTarget.NORMAL_B, 1);
        Assert.Equal(".....b..", board.Tap(0, 0).Rows);
    }

    [Fact]
    public void A_plane_clears_the_way_below_a_thing_to_bring_down() =>
        Assert.Equal("...b.? ...c..", new TestBoard("...b.. +..c.d", "COLLECTION 1").Put(5, 1, COLLECTION1).Tap(0, 0).Rows);

    [Fact]
    public void A_plane_leaves_a_cell_to_the_plane_that_has_chosen_it()
    {
        var board = new TestBoard("b.b", "NORMAL_B 9").Start();
        board.Flow.spadeTarget.Add(new(0, 0));
        var targets = QMapPickeUtil.GetCellsAffectedByItemSpade(board.Runtime, board.Map, 2, board.Flow, null, false);
        Assert.Equal(new QCoordinate(2, 0), Assert.Single(targets).co);
    }
}

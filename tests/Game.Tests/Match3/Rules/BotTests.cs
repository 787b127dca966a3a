using QMatch3;
using static QMatch3.QElementName;

namespace FernWick.Game.Tests;

public class BotTests
{
    [Fact]
    public void Trying_all_moves_leaves_the_board_as_it_was()
    {
        const string Rows = "abc+*ab bcab-ca cabcab| abcoabc";
        var board = new TestBoard(Rows).Start();
        var moves = Bot(board).AllPossibleMoves();
        Assert.Equal(Rows, board.Rows);
        Assert.Empty(board.Flow.spadeTarget);
        Assert.Equal(5, moves.Count(move => move.type == QBotAI.AIMoveType.TAP));
    }

    [Theory] // what the bot picks
    [InlineData("-o.a. abcab bcabc", "COIN 1", 20, 0, 2)]           // two special pieces side by side
    [InlineData("..a.d.. aa.a.dd", "NORMAL_D 3", 20, 2, 1)]         // four in a line before the goal, while there is time
    [InlineData("..a.d.. aa.a.dd", "NORMAL_D 3", 6, 4, 1)]          // the goal, when less than a third of the moves is left
    public void Chooses(string rows, string goals, int movesLeft, int x, int y)
    {
        var board = new TestBoard(rows, goals).Start();
        board.Runtime.AddMove(movesLeft - board.Runtime.moveLeft);
        var move = Bot(board).GetMove()!;
        Assert.Contains(new QCoordinate(x, y), new[] { move.coFrom, move.coTo });
    }

    [Theory] // two matches of three, the upper one beside the given piece
    [InlineData(EMPTY, 0)]      // low on the board, where most will fall
    [InlineData(TIRE, 3)]
    public void Without_a_better_idea_it_hits_obstacles_or_plays_low(QElementName beside, int row)
    {
        var board = new TestBoard("aa.a .... .... bb.b", "BULB 1").Start();
        if (beside != EMPTY) board.Put(0, 2, beside);
        Assert.Equal(row, Bot(board).GetMove()!.coFrom.y);
    }

    [Fact]
    public void A_bot_that_must_win_takes_the_goal_before_four_in_a_line() =>
        Assert.InRange(Bot(new TestBoard("..a.d.. aa.a.dd", "NORMAL_D 3").Start(), successMode: true).GetMove()!.coFrom.x, 4, 6);

    [Theory]
    [InlineData("-o", 2)]       // the cross lies where the drag ends
    [InlineData("oo", 1)]
    public void A_swap_whose_direction_matters_is_tried_both_ways(string pieces, int swaps) =>
        Assert.Equal(swaps, Bot(new TestBoard(pieces).Start()).AllPossibleMoves().Count(move => move.type == QBotAI.AIMoveType.SWAP));

    static QBotAI Bot(TestBoard board, bool successMode = false)
    {
        var bot = new QBotAI(successMode);
        bot.Init(board.Flow);
        return bot;
    }

    [Theory] // two of the bears at 4, 6 and 4, 3 and 5, 7 are wanted
    [InlineData(4, 2, 1f)]
    [InlineData(4, 3, 0.5f)]
    [InlineData(4, 6, 0f)]
    public void Clearing_below_a_bear_helps_it_down(int x, int y, float credit)
    {
        var board = new TestBoard(string.Join(' ', Enumerable.Repeat("......", 8)), "COLLECTION 2")
            .Put(4, 6, COLLECTION1).Put(4, 3, COLLECTION1).Put(5, 7, COLLECTION1).Start();
        List<QEraseElement> bears = [board.Piece(4, 6), board.Piece(4, 3), board.Piece(5, 7)];
        Assert.Equal(credit, QAiTarget.CellTargetScore(board.Flow, bears, QEraseDefine.MSG_LINE_ERASE, new(x, y)));
    }

    [Fact]
    public void The_same_seed_gives_the_same_numbers_on_all_cores()
    {
        QEraseMapData page = Page("27");
        var first = BotSeries.Play(page, runs: 8, seed: 3);
        Assert.Equal(first, BotSeries.Play(page, runs: 8, seed: 3));
        Assert.NotEqual(first, BotSeries.Play(page, runs: 8, seed: 4));
    }

    [Theory] // one swap makes three a
    [InlineData("Move", 2, 1, "success", true)]
    [InlineData("MOVE", 2, 1, "ElementCount", true)]
    [InlineData("tap", 2, 1, "ElementCount", false)]                // nothing there goes off: refused
    public void A_script_checks_a_page(string action, int x, int y, string goal, bool passes)
    {
        var script = new QUnitTestData
        {
            actions = [new() { actionName = action, from = new(x, y), to = new(x, y - 1) }],
            goals = [new() { typeName = goal, elementName = "normal_b", elementCount = 2 }],
        };
        script.Init();
        var page = new QEraseMapData { width = 5, height = 2, limit = 5 };
        page.layers.Add(new()
        {
            layer = "OBJECT",
            elements = [.. "NORMAL_A NORMAL_A NORMAL_B NORMAL_C LINE_H".Split(' '),
            .. "NORMAL_C NORMAL_B NORMAL_A NORMAL_D NORMAL_C".Split(' ')]
        });
        page.targets.Add(new() { name = "NORMAL_A", count = 3 });
        using var errors = passes ? null : new RuleErrors();
        Assert.Equal(passes, new QUnitRunner(page, script).Run());
    }

    [Fact]
    public void The_scripts_that_come_with_the_levels_pass()
    {
        string[] files = Directory.GetFiles(Path.Combine(GameContent.Files.Root, "Levels"), "*.unit");
        Assert.NotEmpty(files);
        foreach (string file in files)
        {
            var script = QUnitTestData.Read(File.ReadAllText(file));
            Assert.True(new QUnitRunner(Page(Path.GetFileNameWithoutExtension(script.levelName!)), script).Run(), script.description);
        }
    }

    static QEraseMapData Page(string name) => LevelPages.Read(GameContent.ReadText($"Levels/{name}")!, name);
}

using GameEvents;
using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>Effects end, and leave behind what the rules hold: <see cref="WatchedGame"/> compares both after the move.</summary>
public class BoardEffectTests
{
    static readonly QElementName[] Specials =
        [QElementName.LINE_H, QElementName.LINE_V, QElementName.BOMB, QElementName.SQUARE_ERASE, QElementName.COLOR_ERASE];

    public static TheoryData<QElementName, QElementName> Pairs()
    {
        var pairs = new TheoryData<QElementName, QElementName>();
        foreach (QElementName a in Specials)
            foreach (QElementName b in Specials.Append(QElementName.NORMAL_A)) pairs.Add(a, b);
        return pairs;
    }

    [Theory, MemberData(nameof(Pairs))]
    public void Special_pieces_go_off_together(QElementName a, QElementName b) =>
        Play("5", a, b, (controller, left, right) => controller.Swap(left, right));

    [Theory]
    [InlineData("hammer")]
    [InlineData("bomb")]
    [InlineData("row")]
    [InlineData("column")]
    [InlineData("shuffle")]
    public void Boosters_leave_the_board_in_order(string booster) =>
        Play("5", QElementName.NORMAL_A, QElementName.NORMAL_B, (controller, cell, _) => booster switch
        {
            "hammer" => controller.eraseFlow.Spade(cell),
            "bomb" => controller.eraseFlow.BoomSet(cell),
            "row" => controller.eraseFlow.LineEraseH(cell),
            "column" => controller.eraseFlow.LineEraseV(cell),
            _ => controller.eraseFlow.Shuffle(),
        });

    [Theory]
    [InlineData("5")]       // pieces fly to their counters
    [InlineData("13")]      // sand is counted where it lies
    [InlineData("24")]      // tyres
    [InlineData("27")]      // carpet grows
    [InlineData("34")]      // gems leave their stone behind
    [InlineData("43")]      // plants are taken from a tray, one by one
    [InlineData("45")]      // bread rises before it flies
    [InlineData("48")]      // towels
    public void Counters_show_what_the_rules_have_counted(string level) =>
        Play(level, QElementName.BOMB, QElementName.BOMB, (controller, left, right) =>
        {
            var shown = new Dictionary<QLvTarget, int>();
            QEventManager.Instance.Listen<EraseIncreaseTargetDisplay>(e => shown[e!.target] = shown.GetValueOrDefault(e.target) + 1);
            if (!controller.Swap(left, right)) return false;
            World world = World.Current;
            world.Step(0.02);
            Assert.Empty(shown);
            Assert.True(world.StepUntil(controller.CanUserBooster, 30));
            world.StepUntil(() => false, 2.5);      // the last ones are still in the air

            QLevelTargetData[] goals = [.. controller.eraseRuntime.goal.targets.Where(goal => !goal.isFinished)];
            Assert.Contains(goals, goal => goal.current > 0);
            Assert.All(goals, goal => Assert.Equal(goal.current, shown.GetValueOrDefault(goal.target)));
            return true;
        });

    [Theory]
    [InlineData(0, 0, 900, 100, 1)]
    [InlineData(900, 500, 100, 100, -1)]
    [InlineData(400, 400, 430, 380, 1)]     // right beside the start: it flies a circle first
    public void Planes_turn_until_they_face_their_target(float x, float y, float toX, float toY, int turn)
    {
        var target = new Vector2(toX, toY);
        ReadOnlySpan<Vector2> path = PlanePath.Find(new(x, y), target, 52, turn);
        Assert.InRange(path.Length, 49, 182);
        Assert.Equal(target, path[^1]);
        Vector2 last = path[^2], heading = Vector2.Normalize(last - path[^3]);
        Assert.True(path.Length == 182 || Vector2.Dot(heading, Vector2.Normalize(target - last)) > 0.93f);
    }

    /// <summary>Puts two pieces side by side on a page, makes a move with them, and waits until the board has settled.</summary>
    static void Play(string level, QElementName a, QElementName b, Func<QEraseMapController, QCoordinate, QCoordinate, bool> move)
    {
        QEraseMapData page = new LevelFiles(GameContent.Files.ReadText).Read(level);
        int left = FindRoom(page);
        List<string> pieces = page.layers.Find(layer => layer.layer == nameof(QElementLayer.OBJECT))!.elements;
        (pieces[left], pieces[left + 1]) = ($"{a}", $"{b}");
        var cell = new QCoordinate(left % page.width, left / page.width);
        using var game = new WatchedGame();
        game.Play(level, [page], 7, controller => move(controller, cell, cell + QDirection.RIGHT));
    }

    /// <summary>The first of two free cells in a row, as near to the middle as can be.</summary>
    static int FindRoom(QEraseMapData page)
    {
        bool IsFree(int cell) => page.layers.TrueForAll(layer =>
            layer.elements[cell] is "RANDOM" or "EMPTY" || layer.layer != nameof(QElementLayer.OBJECT) && layer.elements[cell] == "NULL");
        int middle = page.width * page.height / 2;
        return Enumerable.Range(0, page.width * page.height - 1)
            .Where(cell => cell % page.width < page.width - 1 && IsFree(cell) && IsFree(cell + 1))
            .MinBy(cell => Math.Abs(cell - middle));
    }
}

using QMatch3;

namespace FernWick.Game.Tests;

public class EffectAreaTests
{
    // "x" marks the cells of an effect at 2,2 ("@" in the board); "W" is a wall, "#" a hole, "j" carpet, "s" a stone.
    static readonly Dictionary<string, Func<QEraseMap, QCoordinate, IEnumerable<QCoordinate>>> Effects = new()
    {
        ["bomb"] = (map, co) => QMapPickeUtil.Bomb(map, co, false),
        ["bomb around"] = (map, co) => QMapPickeUtil.Bomb(map, co, true),
        ["two bombs"] = QMapPickeUtil.SuperBomb,
        ["plane"] = (map, co) => QMapPickeUtil.SquareArea(map, co, false),
        ["two planes"] = QMapPickeUtil.SquareSquareArea,
        ["cross"] = (map, co) => QMapPickeUtil.LineCross(map, co, QCoordinate.invalid),
        ["three lines"] = QMapPickeUtil.ThreeLine,
        ["jam row"] = QMapPickeUtil.JamH,
        ["jam column"] = QMapPickeUtil.JamV,
        ["jam three lines"] = QMapPickeUtil.JamThreeLine,
    };

    [Theory]
    [InlineData("bomb", "..... ..... ..@.. ..... .....", "..x.. .xxx. xxxxx .xxx. ..x..")]
    [InlineData("bomb around", "..... ..... ..@.. ..... .....", "..x.. .xxx. xx.xx .xxx. ..x..")]
    [InlineData("bomb", "..... ..... ..@W. ..... .....", "..x.. .xxx. xxxx. .xxx. ..x..")]     // the wall is hit, not what lies behind
    [InlineData("two bombs", "..... ..... ..@.. ..... #....", "xxxxx xxxxx xxxxx xxxxx .xxxx")]
    [InlineData("two bombs", "..... ..W.. ..@.. ..... .....", "x...x xxxxx xxxxx xxxxx xxxxx")]
    [InlineData("plane", "..... ..#.. ..@.. ..... .....", "..... ..... .xxx. ..x.. .....")]
    [InlineData("two planes", "..... ..#.. ..@.. ..... .....", "..... .x.x. .xxx. .xxx. .....")]
    [InlineData("cross", "..W.. ..... #.@#. ..... .....", "..x.. ..x.. .x..x ..x.. ..x..")]
    [InlineData("cross", "..... ..W.. ..@.. ..... .....", "..... ..x.. xx.xx ..x.. ..x..")]
    [InlineData("three lines", "..... ..... ..@.. ..... .....", ".xxx. xxxxx xxxxx xxxxx .xxx.")]
    [InlineData("three lines", "..... ..... .W@.. ..... .....", ".xxx. xxxxx .xxxx xxxxx .xxx.")]
    [InlineData("jam row", "..... ..... ..@j. ..... .....", "..... ..... ....x ..... .....")]
    [InlineData("jam row", "..... ..... js@.. ..... .....", "..... ..... ..... ..... .....")]     // the stone takes none
    [InlineData("jam column", "..... ..j.. ..@.. ..... .....", "..x.. ..... ..... ..... .....")]
    [InlineData("jam three lines", "..... ..j.. ..@.. ..... .....", ".xxx. xx.xx ..... ..... .....")]
    public void Covers(string effect, string board, string expected)
    {
        var test = new TestBoard(new string([.. board.Select(c => c is '#' or ' ' ? c : 'a')]));
        var center = QCoordinate.zero;
        string[] lines = [.. board.Split(' ').Reverse()];
        for (int y = 0; y < lines.Length; y++)
            for (int x = 0; x < lines[y].Length; x++)
            {
                var co = new QCoordinate(x, y);
                if (lines[y][x] is 'W' or 's') test.Map.RemoveElement(co, QElementLayer.OBJECT, QCellShape.CENTER);
                if (lines[y][x] == 'W') test.Put(x, y, QElementName.STATUE_1);
                if (lines[y][x] == 's') test.Put(x, y, QElementName.STONE_L1);
                if (lines[y][x] == 'j') test.Put(x, y, QElementName.JAM);
                if (lines[y][x] == '@') center = co;
            }
        QCoordinate[] cells = [.. Effects[effect](test.Map, center)];
        Assert.Equal(cells.Length, cells.Distinct().Count());
        Assert.Equal(expected, string.Join(' ', Enumerable.Range(0, lines.Length).Reverse().Select(y =>
            string.Concat(Enumerable.Range(0, lines[y].Length).Select(x => cells.Contains(new QCoordinate(x, y)) ? 'x' : '.')))));
    }

    [Theory] // ticks until each of these cells is hit by an effect at 2,2
    [InlineData("rocket", "3,2 4,2 5,2", "14 17 20")]
    [InlineData("rocket over a hole", "3,2 5,2", "14 20")]
    [InlineData("bomb", "2,2 2,3 4,2", "2 7 12")]
    [InlineData("two bombs", "3,2 3,3 4,3", "27 29 33")]
    [InlineData("rocket and bomb", "4,2 2,4", "13 38")]
    public void Spreads_as_a_wave(string effect, string cells, string ticks)
    {
        var map = new TestBoard(effect.Contains("hole")
            ? "aaaaaaa aaaaaaa aaaa#aa aaaaaaa aaaaaaa" : "aaaaaaa aaaaaaa aaaaaaa aaaaaaa aaaaaaa").Map;
        var at = new QCoordinate(2, 2);
        IEnumerable<QEraseMsg> msgs = effect switch
        {
            "bomb" => QPatternHelper.EraseBomb(map, at, false, false)!,
            "two bombs" => QPatternHelper.EraseSuperBomb(map, at, false),
            "rocket and bomb" => QPatternHelper.EraseThreeLine(map, at, out _),
            _ => QPatternHelper.EraseH(map, at, out _, out _, false, false, false),
        };
        Assert.Single(msgs.Select(msg => msg.group_id).Distinct());     // a wide piece is hit once
        Assert.Equal(ticks,
            string.Join(' ', cells.Split(' ').Select(cell => Assert.Single(msgs, msg => $"<{cell}>" == $"{msg.elements[0]}").segDelay)));
    }

    [Theory] // which cells of a row a rocket at 0,0 carries carpet to; it starts on carpet, and a stone at 3,0 takes none
    [InlineData(false, "1 2")]
    [InlineData(true, "1 2 4 5")]
    public void Carpet_rides_along_with_a_rocket(bool isBooster, string columns)
    {
        var board = new TestBoard("aaa.aa").Put(3, 0, QElementName.STONE_L1).Put(0, 0, QElementName.JAM);
        var msgs = QPatternHelper.EraseH(board.Map, QCoordinate.zero, out _, out _, false, false, isBooster);
        Assert.Equal(columns, string.Join(' ', msgs.Where(msg => msg.msg == "create_jam").Select(msg => msg.elements[0].x)));
    }

    [Theory] // two of three goal cells with the weights 30, 20, 10; a special piece on the best one comes last
    [InlineData(false, "1 0")]
    [InlineData(true, "2 1")]
    public void Planes_fly_to_the_weightiest_goals(bool isSpecialFirst, string columns)
    {
        var board = new TestBoard("aaa", goals: "SAND 3", change: page => page.cellWeightConfig = new(20, 30, 10)
        {
            special1Cells = [new(0, 0)],
            special2Cells = [new(2, 0)],
        });
        for (int x = 0; x < 3; x++) board.Put(x, 0, QElementName.SAND_L1);
        if (isSpecialFirst)
        {
            board.Map.RemoveElement(QCoordinate.zero, QElementLayer.OBJECT, QCellShape.CENTER);
            board.Put(0, 0, QElementName.BOMB);
        }
        var cells = QMapPickeUtil.GetCellsAffectedByItemSpade(board.Runtime, board.Map, 2, null, null, false);
        Assert.Equal(columns, string.Join(' ', cells.Select(cell => cell.co.x)));
    }

    [Fact]
    public void A_present_without_a_place_to_throw_to_gives_up()
    {
        var board = new TestBoard("a");
        Assert.Equal(QCoordinate.invalid, QMapPickeUtil.GiftBoxDrop(board.Map, QCoordinate.zero, null));
        // lowest row only
        Assert.Equal(QCoordinate.invalid, QMapPickeUtil.CollectionGen(new TestBoard("aaa").Map, QCoordinate.zero, null));
    }
}

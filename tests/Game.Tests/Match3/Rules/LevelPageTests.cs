using System.Text.Json.Nodes;
using QMatch3;

namespace FernWick.Game.Tests;

public class LevelPageTests
{
    [Fact]
    public void What_a_page_leaves_out_takes_its_default()
    {
        QEraseMapData page =
            LevelPages.Read("""{"width": 1, "height": 1, "layers": [{"layer": "OBJECT", "elements": ["NORMAL_A"]}]}""", "x");
        Assert.Equal((3, QMapMode.MOVE, 25, -1), (page.version, page.mode, page.limit, page.jamBagCountLimit));
        Assert.Equal((0, 10), (page.itemBoosterConfig.normal, page.cellWeightConfig.normal));
        Assert.Equal(QElementName.NULL, page.GetElement(new QCoordinate(1, 0)));
    }

    [Theory] // a jam goal of older pages counts other things than cells without jam
    [InlineData(2, 3)]
    [InlineData(3, 40)]
    public void Only_an_old_page_gets_its_jam_goal_counted_anew(int version, int expected)
    {
        QEraseMapData page = LevelPages.Read($$"""
            {"version": {{version}}, "width": 3, "height": 2, "targets": [{"name": "JAM", "count": 40}], "layers": [
             {"layer": "OBJECT", "elements": ["NORMAL_A", "NORMAL_B", "NULL", "EMPTY", "NORMAL_B", "AIR"]},
             {"layer": "SAND", "elements": ["JAM", "EMPTY", "JAM", "EMPTY", "EMPTY", "EMPTY"]}]}
            """, "x");
        Assert.Equal((3, expected), (page.version, page.targets[0].count));
    }

    [Theory]
    [InlineData("1", 4, 5, QDirection.BOTTOM, null)]
    [InlineData("2", 2, 7, QDirection.RIGHT, QElementName.LINE_V)]
    [InlineData("3", 4, 5, QDirection.BOTTOM, QElementName.BOMB)]
    [InlineData("5", 7, 4, QDirection.LEFT, QElementName.SQUARE_ERASE)]
    [InlineData("7", 4, 7, QDirection.BOTTOM, QElementName.COLOR_ERASE)]
    public void The_first_levels_offer_the_swap_of_their_lesson(string name, int x, int y, QDirection direction, QElementName? made)
    {
        for (int seed = 0; seed < 100; seed++)
        {
            QEraseRandom.SetSeed(seed);
            QEraseMapData page = LevelPages.Read(GameContent.ReadText($"Levels/{name}")!, name);
            var map = new QEraseMap(page, null);
            var runtime = new QEraseRuntimeData(0, [page], null, null, QGameMode.NORMAL);
            var flow = new QEraseFlow(runtime, null, null, null) { isAi = true };
            flow.DisableDrop();
            flow.Start(map, true);
            var co = new QCoordinate(x, y);
            Assert.True(flow.Swap(co, co + direction), $"No swap with seed {seed}");
            for (int i = 0; i < 40; i++) flow.timeline.Tick();
            Assert.Equal(page.limit - 1, runtime.moveLeft);
            if (made is { } piece) Assert.True(map.CountElementOfName(piece, QElementLayer.OBJECT) > 0, $"No {piece} with seed {seed}");
        }
    }

    const string GoodPage = """
        {"width": 3, "height": 2,
         "layers": [{"layer": "OBJECT", "elements": ["RANDOM", "RANDOM", "RANDOM", "RANDOM", "RANDOM", "NULL"]}],
         "creators": [{"elements": [{"k": "NORMAL_A", "v": 1}, {"k": "NORMAL_B", "v": 1}, {"k": "NORMAL_C", "v": 1}], "creatorType": 0},
                      {"elements": [], "creatorType": 1}],
         "magicBoxCreator": {"elements": [], "creatorType": 0},
         "genPositions": [{"x": 0, "y": 1, "creator": 0}, {"x": 1, "y": 1, "creator": 0}]}
        """;

    [Theory] // one thing of the good page is replaced; the message names the field
    [InlineData("$.width", "12", "width: 12")]
    [InlineData("$.mode", "2", "mode: 2")]
    [InlineData("$.limit", "\"many\"", "limit")]
    [InlineData("$.layers", "[]", "OBJECT is missing")]
    [InlineData("$.layers", "null", "layers")]
    [InlineData("$.layers[0].layer", "\"object\"", "there is no layer 'object'")]
    [InlineData("$.layers[0].elements", "[\"RANDOM\"]", "layers[0].elements: 1 entries, the board has 6 cells")]
    [InlineData("$.layers[0].elements[4]", "\"NORMAL_G\"", "layers[0].elements[4]: there is no piece 'NORMAL_G'")]
    [InlineData("$.layers[0].elements[4]", "\"5\"", "there is no piece '5'")]
    [InlineData("$.layers[0].elements[1]", "\"DISH\"", "DISH at 1,0: covers 2 × 2 cells, and there is none at 2,1")]
    [InlineData("$.layers[0].elements[0]", "\"RAINBOW_CAKE\"", "the colours are ''")]
    [InlineData("$.layers[0].elements[0]", "\"GIFT_BOX1\"", "magicBoxCreator: missing")]
    [InlineData("$.layers[0].eleParams", "[\"1\"]", "layers[0].eleParams: 1 entries")]
    [InlineData("$.creators", "[]", "there is no creator 0")]
    [InlineData("$.creators[0].elements", "[]", "creators[0].elements: empty")]
    [InlineData("$.creators[0].elements[0].k", "\"BUBBLE_MACHINE\"", "BUBBLE_MACHINE is wider than a cell")]
    [InlineData("$.creators[0].elements[1].v", "0", "creators: 2 colours fall in")]
    [InlineData("$.creators[1].elements", "[{\"k\": \"NORMAL_X\", \"v\": 1}]", "creators[1].elements[0]: there is no piece")] // unused
    [InlineData("$.creators[1].elements", "[null]", "creators[1].elements[0]: null")]
    [InlineData("$.creators[1]", "null", "creators[1]: null")]
    [InlineData("$.layers[0]", "null", "layers[0]: null")]
    [InlineData("$.targets", "[null]", "targets[0]: null")]
    [InlineData("$.collectionTarget", "{\"elements\": [\"BEAR\"]}", "collectionTarget.elements[0]: there is no piece 'BEAR'")]
    [InlineData("$.genPositions[1].creator", "2", "there is no creator 2")]
    [InlineData("$.genPositions[1].x", "0", "genPositions[1]: 0,1 is there twice")]
    [InlineData("$.targets", "[{\"name\": \"JAM\", \"count\": 3}]", "the goal JAM needs a SAND layer")]
    [InlineData("$.targets", "[{\"name\": \"GOLD\", \"count\": 3}]", "there is no goal 'GOLD'")]
    [InlineData("$.collectionTarget", "{\"isTarget\": true}", "collectionTarget.elements: empty")]
    [InlineData("$.wormHole", "[{\"from\": {\"x\": 0, \"y\": 0}, \"to\": {\"x\": 2, \"y\": 1}}]", "no cell at one end")]
    [InlineData("$.wormHole", "[{\"from\": {\"x\": 0, \"y\": 0}, \"to\": {\"x\": 0, \"y\": 1}}]", "ends at <0,1> feeds itself")]
    [InlineData("$.wormHole",
        "[{\"from\": {\"x\": 0, \"y\": 1}, \"to\": {\"x\": 1, \"y\": 0}}, {\"from\": {\"x\": 0, \"y\": 0}, \"to\": {\"x\": 1, \"y\": 0}}]",
        "<1,0> is the end of two wormholes")]
    public void A_page_that_cannot_be_played_is_refused_by_name(string field, string value, string message)
    {
        Assert.Empty(LevelPageFaults.Of(LevelPages.Read(GoodPage, "good")));

        JsonNode page = JsonNode.Parse(GoodPage)!;
        string[] path = field[2..].Replace("[", ".[").Split('.');
        JsonNode at = page;
        foreach (string step in path[..^1]) at = (step[0] == '[' ? at[int.Parse(step[1..^1])] : at[step])!;
        if (path[^1][0] == '[') at[int.Parse(path[^1][1..^1])] = JsonNode.Parse(value);
        else at[path[^1]] = JsonNode.Parse(value);

        var fault = Assert.Throws<FormatException>(() => LevelPages.Read(page.ToJsonString(), "Levels/7.json"));
        Assert.StartsWith("Levels/7.json: ", fault.Message);
        Assert.Contains(message, fault.Message);
    }
}

using QMatch3;

namespace FernWick.Game.Tests;

public class LevelPageReviewTests
{
    // Rows from the top. "*" a random piece, "#" a hole, "M" a bread machine, "J" carpet under a random piece.
    static QEraseMapData Page(string rows, string goal)
    {
        string[] lines = [.. rows.Split(' ').Reverse()];
        var page = new QEraseMapData { width = lines[0].Length, height = lines.Length };
        string board = string.Concat(lines);
        page.layers.Add(new()
        {
            layer = "OBJECT",
            elements = [.. board.Select(c => c switch
            {
                '#' => "NULL", 'M' => "BREAD_MACHINE", 'S' => "DIAMOND", 'C' => "COLLECTION1", 'a' => "NORMAL_A", 'b' => "NORMAL_B",
                _ => "RANDOM",
            })],
        });
        page.layers.Add(new() { layer = "SAND", elements = [.. board.Select(c => c == 'J' ? "JAM" : "EMPTY")] });
        page.creators.Add(new() { elements = [new("NORMAL_A", 1), new("NORMAL_B", 1), new("NORMAL_C", 1)] });
        for (int x = 0; x < page.width; x++) page.genPositions.Add(new(x, page.height - 1, 0));
        page.targets.Add(new() { name = goal.Split(' ')[0], count = int.Parse(goal.Split(' ')[1]) });
        return page;
    }

    [Theory]
    [InlineData("*** *** ***", "NORMAL_A 9", "")]
    [InlineData("*** *** ***", "NORMAL_F 9", "targets: 9 of NORMAL_F can't be reached")]
    [InlineData("*** *** ***", "TIRE 1", "targets: 1 of TIRE can't be reached")]
    [InlineData("*** *** ***", "NORMAL_A 0", "targets: NORMAL_A is reached before the first move")]
    [InlineData("***** *MMM* *M*M* *****", "NORMAL_A 9", "layers: no piece can ever fall to <2,1>")]
    [InlineData("*** *** #** ***", "NORMAL_A 9", "")]            // the rest slides in from the side
    [InlineData("*** aaa ***", "NORMAL_A 9", "layers: the pieces at <1,1> match before the first move")]
    [InlineData("aba bab aba", "NORMAL_A 9", "")]
    [InlineData("aab bba aab", "NORMAL_A 9", "")]
    [InlineData("*S* *** ***", "DIAMOND 1", "layers: DIAMOND at <1,2> needs CIRRUS, WOOD or ICE over it")]
    [InlineData("*** *J* ***", "JAM 8", "")]
    [InlineData("*** *J* ***", "JAM 9", "targets: JAM is 8 cells")]
    [InlineData("*** *** ***", "JAM 9", "layers: there is no JAM to begin with")]
    [InlineData("***#*** *J*#*** ***#***", "JAM 17", "layers: JAM never gets to <4,0>")]
    [InlineData("*** *** ***", "COLLECTION 1", "targets: 1 of COLLECTION can't be reached")]
    public void Says_what_spoils_a_page(string rows, string goal, string fault)
    {
        var page = Page(rows, goal);
        page.genPositions.RemoveAll(gen => !QEraseDefine.HasCell(page.GetElement(new QCoordinate(gen.x, gen.y))));
        Assert.Empty(LevelPageFaults.Of(page));
        var faults = LevelPageReview.Of(page);
        if (fault.Length == 0) Assert.Empty(faults);
        else Assert.Contains(fault, faults);
    }

    [Theory] // of the pieces that wait above a column
    [InlineData("BOMB", true)]
    [InlineData("RANDOM", true)]
    [InlineData("SAND_L1", false)]      // ground, painted beyond the page
    [InlineData("GIFT_BOX1", false)]
    public void Says_what_can_not_fall_in(string queued, bool isFine)
    {
        var page = Page("*** *** ***", "NORMAL_A 9");
        page.prePlacedElement.AddRange([new(), new([queued])]);
        Assert.Equal(isFine ? [] : [$"prePlacedElement[1]: {queued} can't fall"], LevelPageReview.Of(page));
    }

    [Theory] // beside 90 plain pieces
    [InlineData("BOMB", 4, -1, true)]
    [InlineData("BOMB", 10, -1, false)]
    [InlineData("JAM_BAG1", 10, -1, false)]
    [InlineData("JAM_BAG1", 10, 3, true)]
    public void Says_when_blasts_would_bring_each_other(string kind, int weight, int mostBags, bool isFine)
    {
        var page = Page("*** *** ***", "NORMAL_A 9");
        page.jamBagCountLimit = mostBags;
        page.creators[0].elements = [new("NORMAL_A", 30), new("NORMAL_B", 30), new("NORMAL_C", 30), new(kind, weight)];
        Assert.Equal(isFine, LevelPageReview.Of(page).Count == 0);
    }

    [Fact]
    public void Things_to_bring_down_need_a_way_out()
    {
        var page = Page("*C* *** ***", "COLLECTION 1");
        page.collectionTarget = new() { isTarget = true, total = 1, elements = ["COLLECTION1"], collectPos = [new(2, 0)] };
        Assert.Empty(LevelPageReview.Of(page));
        page.collectionTarget.collectPos = [new(0, 2)];
        Assert.Contains("collectionTarget.collectPos: from <1,2> nothing can fall to one", LevelPageReview.Of(page));
    }

    [Fact]
    public void The_pages_of_a_level_fit_together()
    {
        QEraseMapData coins = Page("***", "COIN 0"), timed = Page("***", "NORMAL_A 1");
        timed.mode = QMapMode.TIME;
        Assert.Equal(
            ["targets: COIN only on the last page of a level", "mode: all pages of a level must count the same"],
            LevelPageReview.OfLevel([coins, timed]));
        Assert.Empty(LevelPageReview.OfLevel([timed]));
    }
}

using QMatch3;

namespace FernWick.Game.Tests;

public class BoardTests
{
    [Fact]
    public void A_piece_reacts_once_to_a_group_and_remembers_the_last_ten()
    {
        var piece = new QEraseElement(QElementName.NORMAL_A, QCellShape.CENTER);
        bool[] accepted = [.. new uint[] { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 1, 11, 0, 0 }.Select(piece.HandleMsgGroup)];
        Assert.Equal([.. Enumerable.Repeat(true, 12), false, true, true], accepted);
    }

    [Fact]
    public void A_wide_piece_leaves_all_its_cells()
    {
        var board = new TestBoard("... ... ...").Put(1, 0, QElementName.DISH);
        Assert.Equal("... .xx .xx", board.Filled);
        Assert.Equal(4, board.Count(QElementName.DISH));
        Assert.False(board.Map.GetCell(2, 1)!.canDrop);
        Assert.NotNull(board.Map.RemoveElement(new QCoordinate(2, 1), QElementLayer.OBJECT, QCellShape.CENTER));
        Assert.Equal("... ... ...", board.Filled);
        Assert.True(board.Map.GetCell(2, 1)!.canDrop);
    }

    [Fact]
    public void Carpet_stays_known_when_it_is_gone()
    {
        var board = new TestBoard("a").Put(0, 0, QElementName.JAM);
        board.Map.RemoveElement(QCoordinate.zero, QElementLayer.SAND, QCellShape.CENTER);
        Assert.True(board.Map.GetCell(0, 0)!.hasJam);
    }

    [Fact]
    public void Chance_fills_a_page_without_a_match_and_with_a_move()
    {
        for (int seed = 0; seed < 50; seed++)
        {
            var board = new TestBoard("..... ..... ..... .....", seed: seed, change: page =>
            {
                page.layers[0].elements = [.. Enumerable.Repeat("RANDOM", 20)];
                page.creators[0].elements = page.creators[0].elements[..4];
            });
            Assert.Empty(QPatternUtil.FindErasePatterns(board.Map, null));
            Assert.True(board.Map.HasPossibleMove());
        }
    }

    [Fact]
    public void The_stream_of_the_rules_is_the_same_everywhere()
    {
        QEraseRandom.SetSeed(1);
        Assert.Equal([71, 98, 20, 2], new[] { 0, 0, 0, 0 }.Select(_ => QEraseRandom.Range(0, 100)));
        QEraseRandom.SetSeed(1);
        Assert.Equal([3, 4, 1, 1], new[] { 0, 0, 0, 0 }.Select(_ => QEraseRandom.RandomElementByWeight([1, 2, 3, 4], [1, 1, 1, 1])));
        Assert.Equal(3, QEraseRandom.RandomElementByWeight([1, 2, 3], [0, 0, 0]));
    }

    [Theory] // ice over new pieces works only at the end of the list
    [InlineData("NORMAL_A JELLY_L1 NORMAL_B", 0, 0)]
    [InlineData("NORMAL_A NORMAL_B JELLY_L1", 0.28, 0.34)]
    public void Ice_falls_in_with_new_pieces(string kinds, double least, double most)
    {
        QEraseRandom.SetSeed(5);
        var data = new QEraseMapData.CreatorData
        {
            elements =
            [.. kinds.Split(' ').Select(k => new QEraseMapData.KeyValue(k, k[0] == 'J' ? 30 : 1))]
        };
        var creator = new QEraseElementCreator.CreatorNormal(data, null);
        double share = Enumerable.Range(0, 5000).Count(_ => creator.RollJelly() == QElementName.JELLY_L1) / 5000.0;
        Assert.InRange(share, least, most);
    }

    [Fact]
    public void What_the_page_has_queued_falls_in_first()
    {
        var page = new QEraseMapData { width = 3 };
        page.creators.Add(new QEraseMapData.CreatorData { elements = [new("NORMAL_A", 1)] });
        page.prePlacedElement.AddRange([new(), new(), new(["RANDOM", "BOMB"])]);
        var creator = new QEraseElementCreator(page, null);
        Assert.Equal(QElementName.NORMAL_A, creator.DropElement(new QCoordinate(2, 0), out var rolledBy));
        Assert.NotNull(rolledBy);
        Assert.Equal(QElementName.BOMB, creator.DropElement(new QCoordinate(2, 0), out var queuedBy));
        Assert.Null(queuedBy);
        Assert.Equal(QElementName.NORMAL_A, creator.DropElement(new QCoordinate(2, 0), out _));
    }

    [Fact]
    public void Carpet_bags_stop_at_their_limit()
    {
        var page = new QEraseMapData { jamBagCountLimit = 2 };
        page.creators.Add(new QEraseMapData.CreatorData { elements = [new("JAM_BAG1", 1000000), new("NORMAL_A", 1)] });
        var creator = new QEraseElementCreator(page, null);
        Assert.Equal(
            [QElementName.JAM_BAG1, QElementName.JAM_BAG1, QElementName.NORMAL_A, QElementName.NORMAL_A],
            Enumerable.Range(0, 4).Select(i => creator.DropElement(QCoordinate.zero, out _)));
    }

    [Fact]
    public void After_many_failures_more_of_the_wanted_colours_fall_in()
    {
        var page = new QEraseMapData { targets = [new() { name = "NORMAL_C", count = 9 }] };
        page.creators.Add(new QEraseMapData.CreatorData
        {
            elements = [new("NORMAL_A", 10), new("NORMAL_B", 10), new("NORMAL_C", 10), new("NORMAL_D", 10), new("COIN", 5)],
        });
        var extra = new QEraseMapExtraData(page);
        extra.OpenProtect();
        var config = QTableManager.Instance.GetGameConfigByID(1)!;
        Assert.Equal(Math.Min(config.M34ElementsChange, 4), extra.defaultDropWeightModify.Count);
        Assert.Equal((config.M3DropWeightRatio + 1) * 10, extra.defaultDropWeightModify[QElementName.NORMAL_C]);

        QEraseRandom.SetSeed(1);
        var creator = new QEraseElementCreator(page, extra);
        int wanted = Enumerable.Range(0, 4500).Count(_ => creator.DropElement(QCoordinate.zero, out var _) == QElementName.NORMAL_C);
        Assert.True(wanted > 1100, $"{wanted} of 4500; without help about 1000");
    }

    [Theory]
    [InlineData("aab bba", "0,1 1,1 2,0")]                      // the moving piece is shown where it is now
    [InlineData("cab -|c", "0,0 1,0")]                          // two special pieces beside each other
    [InlineData("abc cab", "")]
    public void Shows_a_move(string rows, string cells)
    {
        var hint = new TestBoard(rows).Map.GetHintMove();
        Assert.Equal(cells, string.Join(' ', (hint ?? []).OrderBy(co => co.x).Select(co => $"{co.x},{co.y}")));
    }

    [Theory]
    [InlineData("abcabc abcabc", true)]
    [InlineData("aaaa aaaa", false)]                            // no order without a match: all stays where it was
    public void Shuffles_until_there_is_a_move_and_no_match(string rows, bool works)
    {
        var board = new TestBoard(rows);
        Assert.Equal(works, board.Map.CheckAndShuffle(true));
        Assert.Equal(works, board.Rows != rows);
        Assert.Equal(works, QPatternUtil.FindErasePatterns(board.Map, null).Count == 0);
        Assert.Equal(rows.Order(), board.Rows.Order());
    }

    [Fact]
    public void Boosters_prefer_plain_pieces_and_then_the_lowest_empty_cells()
    {
        var board = new TestBoard("o.o ooo ooo .oa ooo", change: page => page.itemBoosterConfig = new(1, 0, 0));
        Assert.Equal([new(2, 1), new(0, 1), new(1, 4)], board.Map.FindItemReplace(3, false)!);
        Assert.Null(new TestBoard("ooo").Map.FindItemReplace(1, false));
    }

    [Fact]
    public void Two_boosters_land_side_by_side_if_they_shall()
    {
        var board = new TestBoard("abcdef fedcba", change: page => page.itemBoosterConfig = new(1, 0, 0));
        var cells = board.Map.FindItemReplace(2, true)!;
        Assert.True(cells[0].IsConnect(cells[1]));
    }

    [Fact]
    public void Equal_elements_leave_a_heap_in_the_order_that_its_layout_gives()
    {
        var heap = new QMinHeap<Equal>();
        foreach (string name in (string[])["A", "B", "C"]) heap.Push(new Equal(name));
        Assert.Equal("ACB", string.Concat(heap.Pop()!.Name, heap.Pop()!.Name, heap.Pop()!.Name));
        Assert.Null(heap.Pop());
    }

    sealed record Equal(string Name) : IMinHeapElement
    {
        public int Compare(IMinHeapElement other) => 0;
    }
}

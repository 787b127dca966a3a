using QMatch3;
using static QMatch3.QDirection;
using static QMatch3.QElementName;

namespace FernWick.Game.Tests;

public class ObstacleTests
{
    [Theory] // what a match beside, a rocket and the hammer leave of a piece
    [InlineData(BALLOON, EMPTY, EMPTY)]
    [InlineData(COIN, EMPTY, EMPTY)]
    [InlineData(TIRE, EMPTY, EMPTY)]
    [InlineData(STONE_L2, STONE_L1, STONE_L1)]
    [InlineData(STONE_L1, EMPTY, EMPTY)]
    [InlineData(HANOI_L3, HANOI_L2, HANOI_L2)]
    [InlineData(HANOI_L1, EMPTY, EMPTY)]
    [InlineData(BULB_2, BULB_1, BULB_1)]
    [InlineData(BULB_1, EMPTY, EMPTY)]
    [InlineData(STATUE_3, STATUE_2, STATUE_2)]
    [InlineData(STATUE_1, EMPTY, EMPTY)]
    [InlineData(GIFT_BOX3, GIFT_BOX2, GIFT_BOX2)]
    [InlineData(COLLECTION2_GEN2, COLLECTION2_GEN1, COLLECTION2_GEN1)]
    [InlineData(JAM_BAG3, JAM_BAG2, JAM_BAG2)]
    [InlineData(BREAD_MACHINE, BREAD_MACHINE, BREAD_MACHINE)]       // gives bread for ever
    [InlineData(COLLECTION1, COLLECTION1, COLLECTION1)]             // leaves the board only at its exit
    [InlineData(ENERGYBOMB_B, ENERGYBOMB_B, ENERGYBOMB_B)]          // counts pieces of its colour, nothing else
    public void An_obstacle_takes_one_hit(QElementName piece, QElementName afterMatch, QElementName afterRocket)
    {
        Assert.Equal(afterMatch, MatchBeside(piece).At(1, 1));
        Assert.Equal(afterRocket, new TestBoard("c...- ....-").Put(1, 0, piece).Tap(4, 0).At(1, 0));
    }

    [Theory] // what hits of each kind leave of a cover; the piece below it must stay
    [InlineData(CIRRUS_L3, CIRRUS_L2, CIRRUS_L2)]
    [InlineData(CIRRUS_L1, EMPTY, EMPTY)]
    [InlineData(WOOD_3, WOOD_2, WOOD_2)]
    [InlineData(WOOD_1, EMPTY, EMPTY)]
    [InlineData(ICE_2, ICE_1, ICE_1)]
    [InlineData(ICE_1, EMPTY, EMPTY)]
    [InlineData(JELLY_L2, JELLY_L2, JELLY_L1)]                      // melts when its own piece is matched
    [InlineData(JELLY_L1, JELLY_L1, EMPTY)]
    public void A_cover_takes_the_hit_for_its_piece(QElementName cover, QElementName afterMatch, QElementName afterRocket)
    {
        var layer = QTableManager.Instance.GetM3ElementByID(cover)!.Layer;
        var matched = MatchBeside(cover, NORMAL_C);
        var shot = new TestBoard("c...- .c..-").Put(1, 0, cover).Tap(4, 0);
        Assert.Equal((afterMatch, NORMAL_C), (matched.At(1, 1, layer), matched.At(1, 1)));
        Assert.Equal((afterRocket, NORMAL_C), (shot.At(1, 0, layer), shot.At(1, 0)));
    }

    [Theory] // the match runs over the cover or the ground; its other pieces go
    [InlineData(JELLY_L2, JELLY_L1, NORMAL_A)]
    [InlineData(JELLY_L1, EMPTY, NORMAL_A)]
    [InlineData(BUBBLE, EMPTY, EMPTY)]
    [InlineData(SAND_L3, SAND_L2, EMPTY)]
    [InlineData(SAND_L1, EMPTY, EMPTY)]
    [InlineData(SPREAD_SAND, EMPTY, EMPTY)]
    public void A_match_works_on_what_lies_with_its_pieces(QElementName other, QElementName after, QElementName piece)
    {
        var layer = QTableManager.Instance.GetM3ElementByID(other)!.Layer;
        var board = new TestBoard("....- ..a.. aa...").Put(1, 0, other).Swap(2, 1, BOTTOM);
        Assert.Equal((after, piece, EMPTY), (board.At(1, 0, layer), board.At(1, 0), board.At(0, 0)));
    }

    [Fact]
    public void A_gem_stone_shields_what_lies_behind_it() =>
        Assert.Equal("cc?..", new TestBoard("ccccc-").Put(2, 0, STATUE_3).Tap(5, 0).Rows[..5]);

    [Fact]
    public void A_spoon_is_free_as_soon_as_its_honey_is_gone()
    {
        var board = MatchBeside(ICE_1, DIAMOND, "DIAMOND 1");
        Assert.Equal((EMPTY, 1), (board.At(1, 1), board.Reached));
    }

    [Fact]
    public void Each_hit_on_a_tray_takes_one_plant()
    {
        var board = new TestBoard("....- ....- ....- ....-", "PLANT 9").Put(0, 0, DISH);
        for (int row = 0; row < 2; row++) board.Tap(4, row);        // both cells of the row belong to the one tray
        Assert.Equal((DISH, 2), (board.At(1, 1), board.Reached));
    }

    [Fact]
    public void A_towel_goes_to_the_match_of_its_colour()
    {
        const string Blue = "3", BlueAndYellow = "7";               // with the mark that every rail carries
        var board = TowelRail(BlueAndYellow);
        Assert.Equal((RAINBOW_CAKE, 1), (board.At(0, 1), board.Reached));
        Assert.Equal((EMPTY, 1), (TowelRail(Blue).At(0, 1), TowelRail(Blue).Reached));
        Assert.Equal(0, TowelRail("5").Reached);                    // yellow only: blue pieces take nothing

        static TestBoard TowelRail(string colours) =>
            new TestBoard("....- ..... ..a.. aa...", "TOWEL 9").Put(0, 1, RAINBOW_CAKE, colours).Swap(2, 1, BOTTOM);
    }

    [Fact]
    public void A_crate_throws_what_it_holds_onto_the_board()
    {
        var board = new TestBoard("c.c.c c.c.c ..a.. aa...").Put(1, 1, COLLECTION3_GEN1).Swap(2, 1, BOTTOM);
        Assert.Equal((EMPTY, 1), (board.At(1, 1), board.Count(COLLECTION3)));
    }

    [Fact]
    public void What_jumps_out_of_a_present_survives_the_blast_that_opened_it()
    {
        var board = new TestBoard("cd.e- -....", change: page =>
            page.magicBoxCreator = new QEraseMapData.CreatorData { elements = [new("BOMB", 1)] })
            .Put(2, 1, GIFT_BOX1).Tap(4, 1);
        Assert.Equal(1, board.Count(BOMB));
    }

    [Fact]
    public void Every_second_hit_makes_the_machine_blow_bubbles()
    {
        var board = new TestBoard("cdcdcd- dcdcdc- ......- ......-").Put(0, 0, BUBBLE_MACHINE).Tap(6, 0);
        Assert.Equal(0, board.Count(BUBBLE));
        Assert.Equal(4, board.Tap(6, 1).Count(BUBBLE));
    }

    [Fact]
    public void An_energy_bomb_counts_nine_pieces_of_its_colour_and_clears_its_cross()
    {
        var board = new TestBoard("....c.... c.......c -aaaaaaaa -a.......").Put(4, 2, ENERGYBOMB_A);
        board.Tap(0, 1);
        Assert.Equal((1, ENERGYBOMB_A), (board.Piece(4, 2).energy, board.At(4, 2)));
        Assert.Equal("......... ......... ......... .........", board.Tap(0, 0).Rows);
    }

    [Fact]
    public void Carpet_spreads_over_all_pieces_of_a_match_that_touches_it()
    {
        var board = new TestBoard("....- ..a.. aa...", "JAM 20").Put(0, 0, JAM).Swap(2, 1, BOTTOM);
        Assert.Equal((3, 2), (board.Count(JAM), board.Reached));
        Assert.Equal(EMPTY, board.At(0, 0));
    }

    [Fact]
    public void A_carpet_bag_unrolls_crosswise()
    {
        var board = new TestBoard("....c ..... ccac. aa..c", "JAM 20").Put(1, 1, JAM_BAG1).Swap(2, 1, BOTTOM);
        for (int x = 0; x < 5; x++) Assert.Equal(JAM, board.At(x, 1, QElementLayer.SAND));
        for (int y = 0; y < 4; y++) Assert.Equal(JAM, board.At(1, y, QElementLayer.SAND));
        Assert.Equal(8, board.Count(JAM));
    }

    [Theory] // the sand that no move touches creeps on, and the goal grows with it
    [InlineData(0, 0, 0, 0)]    // hit: gone, and nothing new
    [InlineData(4, 2, 2, 1)]    // left alone
    public void Sand_creeps_on_when_it_is_left_alone(int x, int y, int sands, int newNeed)
    {
        var board = new TestBoard("....c ...c. ..a.. aa...", "SPREAD_SAND 1").Put(x, y, SPREAD_SAND).Swap(2, 1, BOTTOM);
        Assert.Equal((sands, 1 + newNeed), (board.Count(SPREAD_SAND), board.Runtime.goal.targets[0].need));
    }

    [Theory] // an ice maker stands at 4, 4; a match of three melts one of the two layers of ice in it
    [InlineData(1, 6, 3, 1, 1)]     // beside the ice maker, if only over a corner: it rests
    [InlineData(6, 4, 7, 8, 2)]     // further away: it makes new ice
    public void An_ice_maker_rests_when_its_ice_was_hit(int left, int y, int iced, int closing, int ice)
    {
        var board = new TestBoard(string.Join(' ', Enumerable.Range(0, 9).Select(row => row % 2 == 0 ? "dcdcdcdcd" : "cdcdcdcdc")));
        for (int x = left; x < left + 3; x++) board.Put(x, y, x == closing ? NORMAL_B : NORMAL_A);
        board.Put(closing, y + 1, NORMAL_A).Put(iced, y, JELLY_L2).Put(4, 4, ICEBERG).Swap(closing, y + 1, BOTTOM);
        Assert.Equal(ice, board.Count(JELLY_L1));
    }

    [Theory] // a jewel case opens at the first hit and shuts again unless the same move hits it once more
    [InlineData(JEWELRY_BOX2, JEWELRY_BOX1)]
    [InlineData(JEWELRY_BOX1, EMPTY)]
    public void A_jewel_case_opens_and_empties(QElementName box, QElementName after) => Assert.Equal(after, MatchBeside(box).At(1, 1));

    [Fact]
    public void A_jewel_case_left_alone_shuts_again() =>
        Assert.Equal(JEWELRY_BOX2, new TestBoard("....- ..a.. aa...").Put(4, 1, JEWELRY_BOX1).Swap(2, 1, BOTTOM).At(4, 1));

    // Three pieces match in the lowest row, below the piece at 1, 1.
    static TestBoard MatchBeside(QElementName piece, QElementName? below = null, string goals = "COIN 1")
    {
        var board = new TestBoard("c...- ..... ..a.. aa...", goals);
        if (below != null) board.Put(1, 1, below.Value);
        return board.Put(1, 1, piece).Swap(2, 1, BOTTOM);
    }
}

using QMatch3;
using static QMatch3.QDirection;

namespace FernWick.Game.Tests;

public class SpecialPieceTests
{
    // No line and no square anywhere, with room for two pieces in the middle row.
    const string Board = "abcabca bcabcab cabcabc ab{0}bca bcabcab cabcabc abcabca";

    [Theory] // the middle piece is tapped
    [InlineData("c-", "xxxxxxx xxxxxxx xxxxxxx ....... xxxxxxx xxxxxxx xxxxxxx")]
    [InlineData("c|", "xxx.xxx xxx.xxx xxx.xxx xxx.xxx xxx.xxx xxx.xxx xxx.xxx")]
    [InlineData("co", "xxxxxxx xxx.xxx xx...xx x.....x xx...xx xxx.xxx xxxxxxx")]
    [InlineData("c*", ".xx.xx. xx.xx.x x.xx.xx .xx.xx. xx.xx.x x.xx.xx .xx.xx.")]    // of equally many colours the first
    public void Goes_off_at_a_double_tap(string pieces, string left) =>
        Assert.Equal(left, new TestBoard(string.Format(Board, pieces)).Tap(3, 3).Filled);

    [Theory] // the left one is moved onto the right one, into the middle of the board
    [InlineData("--", "xxx.xxx xxx.xxx xxx.xxx ....... xxx.xxx xxx.xxx xxx.xxx")]
    [InlineData("|-", "xxx.xxx xxx.xxx xxx.xxx ....... xxx.xxx xxx.xxx xxx.xxx")]
    [InlineData("o-", "xx...xx xx...xx ....... ....... ....... xx...xx xx...xx")]
    [InlineData("|o", "xx...xx xx...xx ....... ....... ....... xx...xx xx...xx")]
    [InlineData("oo", "xx...xx x.....x ....... ....... ....... x.....x xx...xx")]
    [InlineData("**", "....... ....... ....... ....... ....... ....... .......")]
    [InlineData("-b", "xxxxxxx xxxxxxx xxxxxxx ....... xxxxxxx xxxxxxx xxxxxxx")]    // with a plain piece: goes off alone
    [InlineData("b|", "xx.xxxx xx.xxxx xx.xxxx xx.xxxx xx.xxxx xx.xxxx xx.xxxx")]    // where the special piece ends up
    [InlineData("b*", "x.xx.xx .xx.xx. xx.xx.x x....xx .xx.xx. xx.xx.x x.xx.xx")]    // the colour of its partner
    public void Combines_with_its_neighbour(string pieces, string left)
    {
        var board = new TestBoard(string.Format(Board, pieces)).Swap(2, 3, RIGHT);
        Assert.Equal(left, board.Filled);
        Assert.Equal(19, board.Runtime.moveLeft);
    }

    [Theory] // a plane clears what is around it, then flies to the tire; its partner goes off there
    [InlineData("c+", "xxxxxxx xxxxxxx xxx.xxx xx...xx xxx.xxx xxxxxxx xxxxxx.")]
    [InlineData("+-", "xxxxxxx xxxxxxx xxx.xxx xx...xx xxx.xxx xxxxxxx .......")]
    [InlineData("|+", "xxxxxx. xxxxxx. xxx.xx. xx...x. xxx.xx. xxxxxx. xxxxxx.")]
    [InlineData("+o", "xxxxxxx xxxxxxx xxx.xxx xx...xx xxx.xx. xxxxx.. xxxx...")]
    public void Flies_to_what_is_still_missing(string pieces, string left)
    {
        var board = new TestBoard(string.Format(Board, pieces), goals: "TIRE 2").Put(6, 0, QElementName.TIRE);
        if (pieces == "c+") board.Tap(3, 3);
        else board.Swap(2, 3, RIGHT);
        Assert.Equal(left, board.Filled);
        Assert.Equal(1, board.Reached);
    }

    [Fact]
    public void Two_planes_send_three() =>
        Assert.Equal(3, new TestBoard(string.Format(Board, "++"), goals: "TIRE 9")
            .Put(0, 0, QElementName.TIRE).Put(6, 0, QElementName.TIRE).Put(0, 6, QElementName.TIRE).Put(6, 6, QElementName.TIRE)
            .Swap(2, 3, RIGHT).Reached);

    [Theory] // the wheel turns both c, the colour that there is most of, into its partner
    [InlineData("cabdefc*o", "...x.....")]
    [InlineData("cabdefc*-", ".........")]
    public void Wheel_makes_many_of_its_partner(string row, string left) =>
        Assert.Equal(left, new TestBoard(row, seed: 2).Swap(7, 0, RIGHT).Filled);

    [Fact]
    public void Wheel_and_plane_make_planes()
    {
        var board = new TestBoard("cabdefc*+").Start();
        board.Flow.Swap(new(7, 0), new(8, 0));
        var seen = new HashSet<QElementName>();
        for (int tick = 0; tick < 200; tick++) seen.Add(board.Tick().At(0, 0));
        Assert.Equal([QElementName.NORMAL_C, QElementName.SQUARE_ERASE, QElementName.EMPTY], seen);
    }

    [Fact]
    public void A_wheel_charges_for_a_second_and_nothing_falls_into_its_cell_meanwhile()
    {
        var board = new TestBoard("b### *#cc", drops: true).Start();
        board.Flow.Tap(new(0, 0));
        Assert.Equal("b### .#cc", board.Tick(55).Rows);
        Assert.Equal(".### b#..", board.Settle().Rows);
    }

    [Fact]
    public void The_cells_of_a_wheel_and_its_partner_stay_empty_while_it_works()
    {
        var board = new TestBoard("bd### *o#cc", drops: true).Start();
        board.Flow.Swap(new(0, 0), new(1, 0));
        Assert.Equal("bd### ..#cc", board.Tick(55).Rows);
    }

    [Fact]
    public void A_new_special_piece_is_not_set_off_by_the_move_that_made_it() =>
        Assert.Equal("... ... .|. ...", new TestBoard(".a. .a. ao. .a.").Swap(0, 1, RIGHT).Rows);

    [Theory] // one move closes the match; the special piece stands where the moved one went
    [InlineData("..a.... aa.a...", 2, 1, BOTTOM, "....... ..-....")]
    [InlineData(".a. a.. .a. .a.", 0, 2, RIGHT, "... .|. ... ...")]
    [InlineData("..a.. aa.aa", 2, 1, BOTTOM, "..... ..*..")]
    [InlineData("a.. .a. aa.", 0, 2, BOTTOM, "... +.. ...")]
    [InlineData("a... a... .aa. a...", 0, 0, TOP, ".... .... o... ....")]
    [InlineData(".a. .a. a.a .a.", 1, 0, TOP, "... ... .o. ...")]
    public void A_match_leaves_a_special_piece(string rows, int x, int y, QDirection direction, string after) =>
        Assert.Equal(after, new TestBoard(rows).Swap(x, y, direction).Rows);
}

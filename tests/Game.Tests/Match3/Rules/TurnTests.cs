using QMatch3;
using static QMatch3.QDirection;
using static QMatch3.QElementName;

namespace FernWick.Game.Tests;

public class TurnTests
{
    [Fact]
    public void A_swap_without_a_match_goes_back_and_costs_nothing()
    {
        const string Rows = "abcab bcabc cabca";
        var board = new TestBoard(Rows).Start();
        Assert.True(board.Flow.Swap(new(0, 0), new(1, 0)));
        Assert.Equal("abcab bcabc acbca", board.Tick(10).Rows);
        Assert.Equal(Rows, board.Tick().Rows);
        Assert.Equal(20, board.Runtime.moveLeft);
    }

    [Fact]
    public void A_double_tap_is_a_move_like_any_other()
    {
        var board = new TestBoard("-.... ..... ....c ....c", "SPREAD_SAND 1").Put(4, 0, SPREAD_SAND).Tap(0, 3);
        Assert.Equal((19, 2), (board.Runtime.moveLeft, board.Count(SPREAD_SAND)));
    }

    [Fact]
    public void Pieces_that_fall_or_match_cannot_be_swapped()
    {
        var board = new TestBoard("a# .b", drops: true, view: NoAnimations.Instance).Tick(30);    // its fall has not been shown yet
        Assert.False(board.Map.CanSwap(new(0, 0), new(1, 0)));
        board.Piece(0, 0).dropInfo.Clear();
        Assert.True(board.Map.CanSwap(new(0, 0), new(1, 0)));
        board.Piece(1, 0).SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
        Assert.False(board.Map.CanSwap(new(0, 0), new(1, 0)));
    }

    [Fact]
    public void A_bubble_travels_with_its_piece_and_sand_stays()
    {
        var board = new TestBoard("..a.- aab..").Put(2, 0, BUBBLE).Put(2, 1, SAND_L1).Swap(2, 1, BOTTOM);
        Assert.Equal((NORMAL_B, BUBBLE), (board.At(2, 1), board.At(2, 1, QElementLayer.BUBBLE)));
        Assert.Equal(SAND_L1, board.At(2, 1, QElementLayer.SAND));
    }

    [Theory] // three pieces of 10 points each
    [InlineData(-1, 0)]
    [InlineData(0, 30)]
    public void A_match_scores_and_charges_the_energy_bar_from_its_level_on(int levelsAfterOpening, int energy)
    {
        var board = new TestBoard("..a.- aa...");
        board.Runtime.levelId = QTableManager.Instance.GetGameConfigByID(1)!.M3EnergyOpenLevel + levelsAfterOpening;
        board.Swap(2, 1, BOTTOM);
        Assert.Equal((30, energy), (board.Runtime.levelScore, board.Runtime.energyScore));
    }

    [Fact]
    public void Play_that_goes_on_is_not_held_back_by_what_the_end_cut_short()
    {
        var board = new TestBoard("abcabc bcabca cabcab abcabc").Start();
        board.Flow.Shuffle();
        Assert.False(board.Tick(5).Flow.operatableWhileSegmentsNotEmpty);
        board.Flow.Start(board.Map, true);
        Assert.True(board.Flow.operatableWhileSegmentsNotEmpty);
    }

    [Theory] // after one move that matches three a
    [InlineData("NORMAL_A 3", 2, EraseEndType.BONUS_TIME)]      // won, and a move is left
    [InlineData("NORMAL_A 3", 1, EraseEndType.SUCCESS)]         // won with the last one
    [InlineData("NORMAL_A 4", 1, EraseEndType.FAILED)]
    [InlineData("NORMAL_A 3, TIRE 1", 1, EraseEndType.FAILED)]
    [InlineData("COIN 1", 1, EraseEndType.SUCCESS)]             // a coin level can't be lost
    [InlineData("NORMAL_A 4", 2, EraseEndType.FAILED)]          // nothing left to do on the board
    public void A_page_ends(string goals, int moves, EraseEndType end) =>
        Assert.Equal([end], new TestBoard("..a.. aa..c", goals, moves).Swap(2, 1, BOTTOM).Ends);

    [Fact]
    public void What_falls_matches_by_itself_and_counts_as_a_chain()
    {
        var board = new TestBoard("##a## aab#- bb.##", drops: true).Swap(2, 2, BOTTOM);     // the b falls beside the other two
        Assert.Equal(("##.## ...#- ...##", 19, 1), (board.Rows, board.Runtime.moveLeft, board.Chain));
        Assert.Equal(2, board.Flow.comboEraseRound);
    }

    [Fact]
    public void Moves_that_are_left_become_special_pieces_nine_ticks_apart()
    {
        var board = new TestBoard("..a.b#c#d aa.......", "NORMAL_A 3", moves: 6).Swap(2, 1, BOTTOM);
        Assert.Equal([EraseEndType.BONUS_TIME], board.Ends);
        Assert.Equal(5, board.Runtime.moveLeft);

        var turns = new List<uint>();
        board.Runtime.MoveChangeEvent += () => turns.Add(board.Flow.timeline.CurrentTick());
        uint now = board.Flow.timeline.CurrentTick();
        Assert.True(board.Flow.EnterBonusMode());
        Assert.False(board.Flow.EnterBonusMode());
        board.Settle();
        Assert.Equal(EraseEndType.SUCCESS, board.Ends[^1]);
        Assert.Equal([now + 1, now + 9, now + 18], turns);          // nothing starts in the tick that has begun
        Assert.Equal(2, board.Runtime.moveLeft);
        Assert.InRange(board.Runtime.bonusScore, 9, 12);            // three or four coins for each
    }

    [Fact]
    public void The_bonus_ends_early_when_it_is_skipped()
    {
        var board = new TestBoard("..a.b#c#d aa.......", "NORMAL_A 3", moves: 6).Swap(2, 1, BOTTOM);
        board.Flow.EnterBonusMode();
        board.Flow.skipBonus = true;
        board.Settle();
        Assert.Equal(EraseEndType.SUCCESS, board.Ends[^1]);
        Assert.Equal(0, board.Runtime.bonusScore);                  // the three pieces have not gone off
    }

    [Fact]
    public void A_challenge_keeps_its_moves_instead_of_a_bonus()
    {
        var board = new TestBoard("..a.- aa...", "NORMAL_A 3", mode: QGameMode.CHALLENGE);
        board.Runtime.AddMove(10);
        Assert.Equal([EraseEndType.SUCCESS], board.Swap(2, 1, BOTTOM).Ends);
    }

    [Fact]
    public void A_win_notes_the_time_that_is_left_and_stops_the_clock()
    {
        var board = new TestBoard("..a.- aa...", "NORMAL_A 3", moves: 40, change: page => page.mode = QMapMode.TIME).Swap(2, 1, BOTTOM);
        board.Flow.DecreaseTime(5);
        Assert.Equal((40, 40f), (board.Runtime.successTimeLeft, board.Runtime.timeLeft));
    }

    [Theory]
    [InlineData(-1, true)]
    [InlineData(0, false)]
    public void Matches_end_when_the_bonus_has_made_too_many_special_pieces(int beyondLimit, bool matches)
    {
        var board = new TestBoard("....- ..a.. aa...", "NORMAL_A 3").Swap(2, 1, BOTTOM);
        board.Flow.EnterBonusMode();
        board.Runtime.IncreaseSpecial(QTableManager.Instance.GetGameConfigByID(1)!.M3LimitCombineMax + beyondLimit, isBounseTime: true);
        board.Put(0, 0, NORMAL_B).Put(1, 0, NORMAL_B).Put(2, 0, NORMAL_B);
        Assert.Equal(matches, board.Flow.AutoMatchPattern().Count > 0);
    }

    [Fact]
    public void Time_runs_out_between_two_moves()
    {
        var board = new TestBoard("....- ..a.. aa...", "NORMAL_A 9", moves: 10, change: page => page.mode = QMapMode.TIME);
        board.Swap(2, 1, BOTTOM);
        board.Flow.DecreaseTime(9.5f);
        Assert.Empty(board.Ends);
        board.Flow.DecreaseTime(0.5f);
        Assert.Equal([EraseEndType.FAILED], board.Ends);
    }

    [Fact]
    public void A_full_energy_bar_fires_at_three_goals()
    {
        var board = new TestBoard("....-.. ..a.... aa.....", "TIRE 9").Put(6, 0, TIRE).Put(6, 1, TIRE).Put(6, 2, TIRE);
        board.Runtime.IncreaseScore(QTableManager.Instance.GetGameConfigByID(1)!.M3MaxEnergy);
        board.Swap(2, 1, BOTTOM);
        Assert.Equal((3, 0), (board.Reached, board.Runtime.energyScore));
    }

    [Theory] // the hammer, the bomb, and the rockets for a row and a column, each on the piece at 1, 1
    [InlineData("in_one_erase", "abca b.ab cabc")]
    [InlineData("in_bomb_set", "abca boab cabc")]
    [InlineData("row", "abca .... cabc")]
    [InlineData("column", "a.ca b.ab c.bc")]
    public void Boosters_work_at_once_and_cost_no_move(string booster, string after)
    {
        var board = new TestBoard("abca bcab cabc").Start();
        var co = new QCoordinate(1, 1);
        Assert.True(booster switch
        {
            "in_one_erase" => board.Flow.Spade(co),
            "in_bomb_set" => board.Flow.BoomSet(co),
            "row" => board.Flow.LineEraseH(co),
            _ => board.Flow.LineEraseV(co),
        });
        board.Settle();
        Assert.Equal((after, 20), (board.Rows, board.Runtime.moveLeft));
    }

    [Fact]
    public void Shuffling_keeps_the_pieces_and_holds_the_player_back()
    {
        const string Rows = "abcabc bcabca cabcab abcabc";
        var board = new TestBoard(Rows).Start();
        Assert.True(board.Flow.Shuffle());
        Assert.False(board.Flow.operatableWhileSegmentsNotEmpty);   // from the very tick on in which it was decided
        Assert.NotEqual(Rows, board.Tick(5).Rows);
        Assert.Equal(Rows.Order(), board.Rows.Order());
        Assert.Equal(0, board.Waits);
        board.Settle();
        Assert.True(board.Flow.operatableWhileSegmentsNotEmpty);
    }

    [Fact]
    public void Boosters_from_before_the_level_become_pieces()
    {
        var board = new TestBoard("abca bcab cabc", change: page => page.itemBoosterConfig = new(10, 0, 0)).Start();
        Assert.False(board.Flow.ReplaceBoosterItems([], true));
        Assert.False(board.Flow.ReplaceBoosterItems(["in_shuffle"], true));     // stands for no piece
        Assert.True(board.Flow.ReplaceBoosterItems(["pre_line_erase", "pre_double_bomb"], true));
        Assert.Equal((1, 1, 2), (board.Count(LINE_H), board.Count(LINE_V), board.Count(BOMB)));
    }

    [Fact]
    public void A_board_waits_until_its_falls_were_shown()
    {
        var board = new TestBoard("##a## aab#- bb.##", drops: true, view: NoAnimations.Instance).Start();
        Assert.True(board.Flow.Swap(new(2, 2), new(2, 1)));
        board.Tick(500);
        Assert.Equal((0, "##.## ...#- bbb##"), (board.Waits, board.Rows));      // has fallen, but nobody has seen it yet
        board.Piece(2, 0).dropInfo.Clear();
        Assert.Equal("##.## ...#- ...##", board.Settle().Rows);
    }

    [Fact]
    public void The_trace_tells_what_happened_when()
    {
        var trace = new StringWriter();
        var board = new TestBoard("##a## aab#- bb.##", drops: true).Start();
        board.Flow.timeline.Trace = trace;
        board.Swap(2, 2, BOTTOM);
        string[] lines = trace.ToString().Split('\n');
        Assert.Equal(["1 Swap starts <2,2> <2,1>", "11 Swap ends <2,2> <2,1>", "11 Match starts three <0,1>"], lines[..3]);
        Assert.Contains(lines, line => line.Contains("Drop moves NORMAL_B<2,0>"));
    }

    [Fact]
    public void One_seed_plays_one_game()
    {
        Assert.Equal(Play(7), Play(7));
        Assert.NotEqual(Play(7), Play(8));

        static string Play(int seed)
        {
            var board = new TestBoard("abcab bcabc cabca abcab bcabc", drops: true, seed: seed, change: page =>
            {
                for (int x = 0; x < 5; x++) page.genPositions.Add(new(x, 4, 0));
            });
            var trace = new StringWriter();
            board.Flow.timeline.Trace = trace;
            board.Put(2, 2, LINE_V).Put(3, 3, BOMB).Tap(2, 2);
            return trace + board.Rows;
        }
    }
}

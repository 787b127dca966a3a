using GameEvents;
using static FernWick.Game.Tests.ChallengePlay;
using Reason = FernWick.Game.QChallengeChangePositionReason;

namespace FernWick.Game.Tests;

/// <summary>The stops and buttons of the challenge's map.</summary>
public sealed class MapTests
{
    [Theory] // a letter for each stop: done, here, ahead
    [InlineData(0, "haaaaaaaaaaaaaaaaa", "stage1", "Stage 1", false)]
    [InlineData(5, "dddddhaaaaaaaaaaaa", "box1", null, true)]        // a box is opened, not played
    [InlineData(6, "ddddddhaaaaaaaaaaa", "stage6", "Stage 6", true)]
    [InlineData(18, "dddddddddddddddddd", "box3", null, true)]       // the cat stays on the terrace
    public void It_opens_where_the_player_stands(int position, string looks, string seat, string? play, bool canShare)
    {
        using var game = new TestGame(Begun(position)).OpenMap();

        Assert.Equal(looks, Looks(game));
        Assert.Equal(Stop(game, seat).Seat, game.Find("marker")!.LocalPosition);
        Assert.InRange(game.Find(seat)!.WorldPosition.X, 400, 1520);
        Assert.Equal(play, game.Shows("playStage") ? game.Text("challengeLevelLabel") : null);
        Assert.Equal(canShare, game.Shows("historyNode"));
        Assert.Equal(position == 18, game.Shows("allPassFlag"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)] // seconds until the map's pictures are loaded; the haze hides it so long
    public void After_a_win_the_stone_turns_then_the_cat_hops_and_the_next_one_opens(double loading)
    {
        using var game = new TestGame(Begun(position: 1)).Wait(1);
        PendingPictures? pictures = loading > 0 ? new(game.World) : null;
        game.Send(EnterChallenge.Create(Reason.LEVEL_FINISH, false, null)).Wait(loading);
        pictures?.Finish();
        game.Wait(0.6);
        Node cat = game.Find("marker")!;
        Vector2 from = Stop(game, "stage1").Seat, to = Stop(game, "stage2").Seat;
        Assert.Equal(("haa", from), (Looks(game)[..3], cat.LocalPosition));

        game.Wait(0.7);
        Assert.Equal("daa", Looks(game)[..3]);
        Assert.InRange(cat.LocalPosition.X, from.X + 50, to.X - 50);

        game.Wait(1);
        Assert.Equal("dha", Looks(game)[..3]);
        Assert.True(Vector2.Distance(to, cat.LocalPosition) < 1);
    }

    [Fact]
    public void An_opened_box_sends_its_moves_to_the_purse_and_the_map_stays_where_it_is()
    {
        using var game = new TestGame(Begun(position: 11, moves: 40)).OpenMap();
        Vector2 offset = game.Find<QMainWeeklyChallengeDialog>()!.scrollRect.Offset;
        var flights = game.Hear<ChallengeSyncStepWithAnim>();

        game.Press("box2").Wait(3).PressBack().Wait(1.3); // no card is taken
        Assert.Equal("dha", Looks(game)[10..13]);

        game.Send(ChallengeChestOpened.Create(2)).Send(ChestDialogClosed.Create(QChestType.CHALLENGE, 2)).Wait(5);
        Assert.Equal("ddh", Looks(game)[10..13]);
        Assert.Single(flights);
        Assert.Equal($"{40 + game.Tables.GetWeeklyChallengeChestByID(2)!.StepNumber}", game.Text("steps"));
        Assert.Equal(offset, game.Find<QMainWeeklyChallengeDialog>()!.scrollRect.Offset);
    }

    [Theory]
    [InlineData(0, 0, 0, 1, "hidden")] // nothing to take back yet
    [InlineData(0, 1, 0, 1, "shown")]
    [InlineData(1, 0, 0, 1, "shown")]
    [InlineData(0, 0, 1, 1, "grey")]
    [InlineData(3, 9, 0, 0, "hidden")] // switched off
    public void Starting_over_is_offered_once_there_is_something_to_take_back(int position, int spent, int resets, int isOpen, string look)
    {
        TestOptions options = Begun(position);
        options.Tables["game_config"] = rows => rows[0]!["weekly_ch_reset_is_open"] = isOpen;
        using var game = new TestGame(options);
        game.Challenge.stepLeft = QGameRuntime.Instance.GameConfig.WeeklyChStartMoves - spent;
        game.Challenge.resetTimes = resets;

        game.OpenMap();

        bool isGrey = game.Find<QMainWeeklyChallengeDialog>()!.resetButton.Grey;
        Assert.Equal(look, !game.Shows("restart") ? "hidden" : isGrey ? "grey" : "shown");
    }

    [Fact]
    public void A_stage_above_the_players_level_and_the_locked_terrace_say_so()
    {
        TestOptions options = Begun();
        options.Tables["m3_stage_weekly"] = rows => rows[0]!["need_m3_main_level"] = 31;
        using var game = new TestGame(options).OpenMap();
        var tips = game.Hear<PromptShowTip>();

        game.Press("roomRoot").Press("stage1");

        Assert.Equal("Level 31", game.Text("levelLimitLabel"));
        Assert.Equal(2, tips.Count);
        Assert.IsType<QMainWeeklyChallengeDialog>(game.Top);
    }

    [Fact]
    public void On_Monday_it_counts_down_to_Friday_and_can_still_be_left()
    {
        using var game = new TestGame(Begun(position: 2)).OpenMap();
        Assert.Equal("Ends in 2d 16h", game.Text("countdownOpen"));

        game.PassTo(Closing).Wait(3);
        Assert.Equal("3d 23h", game.Text("countdownLock"));
        Assert.False(game.Shows("playStage") || game.Shows("stepNode") || game.Shows("restart") || game.Shows("roomRoot"));

        game.PressBack().Until<QMainDialog>();
        Assert.Null(game.Find<QChallengeMap>());
    }

    static QWeeklyNodeBase Stop(TestGame game, string name) => game.Find(name)!.Get<QWeeklyNodeBase>()!;

    static string Looks(TestGame game) => string.Concat(
        from stop in game.Find("mapRoot")!.Children
        where stop.IsActive && stop.Get<QWeeklyNodeBase>() is not null
        from part in stop.Children
        where part is { IsActive: true, Name: "done" or "here" or "ahead" }
        select part.Name[0]);
}

/*
 * Plays the game with its built-in practice ads and checks when they appear, what they pay and
 * what they hold up. Each test builds its own TestGame, drives it with chained presses, waits and
 * events, and reads the result from the record, the heard events or the nodes on screen. The node
 * named PracticeAd tells whether an ad is up. Run gives access to the level being played, and Lose
 * brings a level to its lost end, where the video offer or the restart dialog follows.
 */
using System.Text.Json.Nodes;
using GameEvents;
using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>The game as it is shipped, with its practice network.</summary>
public sealed class PracticeAdTests
{
    /// <summary>
    /// Looked up anew on each use, so it follows the controller of the current level. It needs a
    /// level to have been started, since a missing controller would throw.
    /// </summary>
    static QEraseRuntimeData Run => QEraseManager.Instance.eraseController!.eraseRuntime;

    [Theory]
    [InlineData("59", 3)]      // moves
    [InlineData("15", 10)]     // seconds
    public void A_lost_level_goes_on_after_each_of_two_whole_videos_and_is_over_after_half_of_one(string level, int more)
    {
        // The cap of 3 is above the two videos watched in the first attempt, so it can't be the
        // reason why a third isn't offered there. Being offline shows that the practice network
        // needs no connection.
        using var game = new TestGame(new()
        {
            Level = int.Parse(level),
            Tables = { ["ads_video"] = rows => rows.Single(row => (string?)row!["id"] == "add_steps_time")!["max_times"] = 3 },
        })
        { IsOnline = false };
        List<int> added = game.Hear((EraseIncreaseMove e) => e.move);
        game.StartLevel(level);
        for (int video = 0; video < 2; video++)
        {
            // After 4.5 seconds the video is still running: music is off and nothing has been
            // added yet.
            Lose(game).Press("watch").Until(() => game.Shows("PracticeAd")).Wait(4.5);
            Assert.False(game.Logic<QAudioLogic>().CanPlayMusic());
            Assert.Equal(video, added.Count);
            // The extra moves or seconds come within 3 more seconds, and the level must still be
            // running 2 seconds later.
            game.Until(() => added.Count > video, 3).Wait(2);
            Assert.False(Run.IsLevelEnded());
        }
        Lose(game).Until<QM3GameRestartDialog>(); // no third one is offered

        // A new attempt offers a video again. Going back after 2 seconds ends it unpaid, so the
        // list keeps its two entries.
        game.Press("playButton").UntilTurn();
        Lose(game).Press("watch").Until(() => game.Shows("PracticeAd")).Wait(2).PressBack().Until<QM3GameRestartDialog>();
        Assert.Equal([more, more], added);
    }

    [Fact]
    public void The_home_gives_gems_for_a_video_once_the_player_is_no_newcomer()
    {
        using var game = new TestGame(new() { Level = 4 });
        Assert.False(game.Shows("gemVideo"));
        long gems = game.Record.GetGems();

        // Level 5 is the first at which the button shows; at 4 it is still hidden.
        game.Record.SetLevel(5);
        game.Press("gemVideo").Press("watch").Press("collect");

        Assert.Equal(gems + 3, game.Record.GetGems());
    }

    [Fact]
    public void A_booster_for_a_video_is_there_to_be_used_in_the_level_and_costs_no_time()
    {
        // Level 15 is played against the clock, which starts with the first move. Without that
        // move the time check below would prove nothing.
        using var game = new TestGame(new() { Level = 15 }).StartLevel("15").Move();
        QM3BoosterBtn button = game.Find<QM3BoosterBtn>()!;
        // The booster is unlocked but its stock is emptied, so that pressing its button leads to
        // the offer instead of using one.
        game.Record.m3UserData.UnlockBooster(button.boosterId);
        game.Record.m3UserData.ClearBoosters();

        game.UntilTurn().Press(button.Node).Press("free").Until(() => game.Shows("PracticeAd"));
        // Read when the video appears and compared when it is gone; the clock may lose at most a
        // tenth of a second.
        float seconds = Run.timeLeft;
        game.Until(() => !game.Shows("PracticeAd"));
        Assert.InRange(seconds - Run.timeLeft, 0, 0.1f);
        game.Until<QEraseGameDialog>();

        Assert.Equal(1, game.Record.m3UserData.GetBoosterCount(button.boosterId));
        Assert.True(LevelScript.IsPlayersTurn(QEraseManager.Instance.eraseController!));
    }

    [Fact]
    public void In_the_challenge_an_interstitial_follows_a_stage_and_a_video_empties_a_gift()
    {
        var analytics = new RecordedAnalytics();
        using var game = new TestGame(ChallengePlay.Begun() with { Services = analytics.Provide });
        game.OpenMap().StartStage().WinStage();
        // The interstitial has to come and go by itself before the map can be used again.
        game.Until(() => game.Shows("PracticeAd")).Until(() => !game.Shows("PracticeAd"), 9);

        // Counts the level nodes before the first node of another kind, which is also that node's
        // index: after two levels the position would be 2.
        game.Challenge.SetPosition(QChallengeHelper.GetNodeList().TakeWhile(node => node.type == QChallengeNode.NodeType.LEVEL).Count());
        game.Send(ChallengeOpenNode.Create(QChallengeHelper.GetCurrentNode())).Until<QMainChestOpenDialog>();
        game.Wait(3).Press("video").Until(() => game.Shows("goAllClaimed"), 10).Wait(2).PressBack().UntilMap();

        // One closing report for each ad, in the order they were shown: first the interstitial
        // after the stage, then the gift's video.
        Assert.Equal(["challenge_level_complete", "challenge_chest_reward_video"],
            analytics.Named("q_qad_ad_close").Select(report => report["slot"]));
        Assert.Equal("success", analytics.Named("q_weekly_challenge").Single()["level_result"]);
        RecordedAnalytics.Report gift = analytics.Named("q_chest_open").Single();
        Assert.Equal(("weekly_challenge", "video"), (gift["chestType"], gift["openType"]));
    }

    [Theory]
    [InlineData(19, false)] // its win makes the player one of level 20
    [InlineData(20, true)]
    public void No_poster_hides_a_win_before_that_of_level_20(int level, bool comes)
    {
        // All levels get the same page, so a win at 19 and one at 20 differ only in the player's
        // level.
        using var game = new TestGame(new() { Level = level, Tables = { ["m3_level"] = PlayTheFirstPage } });
        game.StartLevel($"{level}").Run("play").Until<QMatch3.QM3GameLevelCompleteDialog>(60);
        Assert.Equal(level + 1, game.Record.GetLevel());
        // The level has already risen when this is checked: 20 brings no ad, 21 does. The false
        // case watches for 3 seconds.
        Assert.Equal(comes, game.ComesTrue(() => game.Shows("PracticeAd"), 3));

        static void PlayTheFirstPage(JsonArray rows)     // the bot always wins it
        {
            foreach (JsonNode? row in rows) (row!["level_file"], row["tutorial_level_file_1"]) = ("1", "");
        }
    }

    [Fact]
    public void An_interstitial_holds_pointer_and_keys_for_two_seconds_and_is_the_last_for_a_quarter_of_an_hour()
    {
        using var game = new TestGame(new() { Level = 21 }).Wait(1);
        // Measured before the ad covers the button, so that later clicks aim at what lies beneath
        // it.
        Vector2 play = game.Find("uiMatch3")!.WorldRect.Center;

        // The click and the back key come between the request and the ad, and neither may open
        // anything or stop the ad from appearing.
        game.Send(QGA_ShowInterstitial.Create("test", null)).Click(play).PressBack().Until(() => game.Shows("PracticeAd"));
        game.Click(play).PressBack();
        Assert.True(game.Shows("PracticeAd"));
        Assert.False(game.Shows("PracticeAd/close"));
        // Once the hold is over, the back key closes the ad. The home dialog on top proves that
        // none of the earlier input got through to the game.
        game.Wait(1.5).PressBack();
        Assert.False(game.Shows("PracticeAd"));
        Assert.IsType<QMainDialog>(game.Top);
        Assert.IsType<QMainAndroidQuitDialog>(game.PressBack().Top); // the keys are the game's again

        // 12 minutes and 45 seconds have passed here, which is too early. The restart adds 3
        // minutes, making more than 15, and shows that the time of the last ad outlives a restart.
        Assert.False(IsInterrupted(game.CloseDialogs().PassHours(0.2).Wait(45)));
        Assert.True(IsInterrupted(game.Restart(TimeSpan.FromMinutes(3)).Wait(2)));
        game.Until(() => !game.Shows("PracticeAd"), 9);

        // A true result leaves an ad on screen, which the caller has to wait out.
        static bool IsInterrupted(TestGame game) =>
            game.Send(QGA_ShowInterstitial.Create("test", null)).ComesTrue(() => game.Shows("PracticeAd"), 2);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)] // before the poster is whole
    [InlineData(false, true)] // as after a late login
    [InlineData(true, true)]
    public void The_loading_screen_stays_until_the_poster_hides_it(bool leaves, bool entersHome)
    {
        using var game = new TestGame(new() { Level = 21 }).Wait(1);
        // Catches the moment when the ad exists but the loading screen is still up.
        game.Press("gemVideo").Press("watch").Until(() => game.Shows("PracticeAd"));
        Assert.True(game.Shows("adloadRoot"));

        if (leaves) game.PressBack();
        if (entersHome) game.Send(GameToHome.Create(false, false, null, null));
        game.Wait(0.5);
        // In all four cases the loading screen is gone after half a second, and the ad remains
        // unless the player left it. Entering the home must neither close the ad nor leave it half
        // faded in.
        Assert.Equal((false, !leaves), (game.Shows("uiRoot"), game.Shows("PracticeAd")));
        if (!leaves) Assert.Equal(1, game.Find<PracticeAd>()!.board.Alpha);
    }

    [Fact]
    public void Switched_off_it_leaves_no_advertisement_and_no_offer()
    {
        using var game = new TestGame(new() { Level = 21, Settings = new() { PracticeAds = false } }).Wait(2);
        Assert.False(game.Shows("removeAdButton") || game.Shows("gemVideo"));
        // Covers each reward type, so a type added to the enum is checked too.
        Assert.All(Enum.GetValues<QAdLogic.RvType>(), type => Assert.False(QAdLogic.OfferRv(type)));
        Assert.Equal(QAdLogic.SHOW_AD_RESULT.SAR_NOAD, game.Logic<QAdLogic>().ShowInterstitial("test"));

        game.Ui.PushDialog(Dialogs.Game_Buy_Booster_Dialog)!.Init("in_line_erase", null, hideGemBar: false);
        Assert.False(game.Wait(1).Shows("free"));
        // With no video to offer, leaving the lost level leads straight to the restart dialog.
        Lose(game.CloseDialogs().StartLevel("59")).Until<QM3GameRestartDialog>();
    }

    [Fact]
    public void Quiet_frames_allocate_nothing_for_advertisements()
    {
        // Three seconds let the start-up work finish, so that only quiet frames are measured.
        using var game = new TestGame(new() { Level = 21 }).Wait(3);
        var parts = new List<Component>();
        // The components are gathered before the measurement, because building the list allocates.
        foreach (Node owner in (Node[])[game.Logic<QAdLogic>().Node, KeshSDK.Ad.QAd.Instance.Node, GoogleMobileAdsScript.instance.Node])
            parts.AddRange(owner.Components);

        Assert.Equal(0, Garbage.Of(() =>
        {
            // 300 frames of 0.02 seconds make 6 seconds of game time, run by calling the
            // components directly.
            for (int frame = 0; frame < 300; frame++)
                for (int i = 0; i < parts.Count; i++) parts[i].Update(0.02f);
        }));
    }

    /// <summary>Plays until moves or time are out, and buys no more.</summary>
    static TestGame Lose(TestGame game)
    {
        // A level with moves is lost by the bot's bad play; a timed one needs one move to start
        // the clock and then runs out.
        if (Run.mode == QMapMode.MOVE) game.Run("play badly");
        else game.Move(); // the clock starts with it
        game.Until<QM3GameContinueDialog>(200);
        // Declines the continue dialog. What comes next, a video offer or the restart dialog, is
        // for the caller to check.
        return game.Press("leave");
    }
}

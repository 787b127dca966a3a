/*
 * Checks that a rewarded video answers its request once, pays only when watched, respects the
 * daily cap and loses nothing when dialogs or the game go away. Two set-ups are used: AdGame,
 * whose scripted networks behave as the given Conduct says, and TestGame with the practice ad,
 * where a test must act at a visible moment of the video. Offers are opened by buttons, events or
 * pushed dialogs. Payment is then read from callbacks, heard events, the saved record and the
 * daily counters in Preferences.
 */
using System.Text.Json.Nodes;
using GameEvents;
using static FernWick.Game.Tests.ScriptedNetwork;
using RvType = FernWick.Game.QAdLogic.RvType;

namespace FernWick.Game.Tests;

public sealed class RewardedVideoTests
{
    const string Booster = "in_line_erase";

    /// <summary>
    /// Two conducts pay, and the second must pay once although the network reports everything
    /// twice. All other cases must end in a refusal and leave the game usable.
    /// </summary>
    [Theory]
    [InlineData(Conduct.Watched, true, true)]
    [InlineData(Conduct.SaysAllTwiceElsewhere, true, true)]
    [InlineData(Conduct.Watched, false, false)]              // the internet goes while the offer is open
    [InlineData(Conduct.LeftEarly, true, false)]
    [InlineData(Conduct.RewardsAfterClosing, true, false)]   // whoever waited has had a refusal by then
    [InlineData(Conduct.FailsToLoad, true, false)]
    [InlineData(Conduct.FailsToOpen, true, false)]
    [InlineData(Conduct.FallsSilent, true, false)]
    [InlineData(Conduct.Throws, true, false)]
    [InlineData(Conduct.AlwaysThrows, true, false)]
    public void Each_offer_is_answered_once_and_pays_only_for_a_watched_video(Conduct conduct, bool isOnline, bool pays)
    {
        using var ads = new AdGame(conduct: conduct);
        TestGame game = ads.Game;
        var outcomes = new List<string>();
        // The listeners and the callback write to one list, so the final comparison checks order
        // and number as well as content. Note returns true only so that it can stand behind the &&
        // filters.
        game.Hear((UserAddItemWithAnim e) => e.count > 0 && Note($"{e.count} for {e.slot}"));
        game.Hear((UserAddItem e) => e.slot == "gem_reward_video" && Note($"{e.count} for {e.slot}"));
        game.Hear((DoPickAll e) => Note($"cards for {e.type}"));
        Action<bool, int> goOn = (isGranted, amount) => Note($"{isGranted} {amount}");
        int boosters = game.Record.m3UserData.GetBoosterCount(Booster);
        // Energy is emptied so that the energy offer has something to give.
        game.Record.energyData.DecreaseEnergy((int)game.Record.energyData.curValue);

        foreach (RvType type in Enum.GetValues<RvType>())
        {
            // The round before may have ended offline, and the offer has to open while there is
            // still a connection.
            game.IsOnline = true;
            bool isChest = type is RvType.levelChest or RvType.challengeChest;
            // Chests are pushed directly, the gem and energy offers come up on going back from
            // shop and heart, and the remaining types are requested with the callback.
            if (isChest) OpenChest(game, type == RvType.levelChest ? QChestType.LEVEL : QChestType.CHALLENGE);
            else if (type == RvType.gem) game.Press("uiShop").Wait(1).PressBack();
            else if (type == RvType.energy) game.Press("uiHeart").PressBack();
            else game.Send(QGA_TryShowRv.Create(type, goOn));
            // Set only after the offer is open, so the offline case loses its connection between
            // offer and press.
            game.IsOnline = isOnline;
            game.Press(isChest ? "video" : "watch");
            WaitForTheEnd();
            // The chest dialog has to be gone before the next type's offer opens.
            if (isChest) game.Wait(2).PressBack().Until(() => game.Top is not QMainChestOpenDialog);
            if (game.Top is QMainVideoRewardDialog) game.Press("collect");
        }
        game.IsOnline = true;
        if (isOnline)
        {
            // The booster offer is a further video outside the enum. It is meant to raise the
            // stock without calling back, as a "bought" in the list would break the comparison.
            game.Ui.PushDialog(Dialogs.Game_Buy_Booster_Dialog)!.Init(Booster, (_, _) => Note("bought"), hideGemBar: false);
            game.Press("free");
            WaitForTheEnd();
        }

        string[] paid = ["cards for video", "3 for gem_reward_video", "5 for gem_reward_video", "True 3", "True 10", "cards for video"];
        // Only the two types requested with a callback hear of a refusal, as "False 0". Chests,
        // gems and energy simply pay nothing.
        Assert.Equal(pays ? paid : ["False 0", "False 0"], outcomes);
        Assert.Equal(boosters + (pays ? 1 : 0), game.Record.m3UserData.GetBoosterCount(Booster));
        // After a refusal the booster dialog stays open, so home is on top only if the video paid
        // or that dialog was never opened, as in the offline case.
        Assert.Equal(pays || !isOnline, game.Top is QMainDialog);
        Assert.Equal($"{game.Record.energyData.curValue}", game.Text("energyCurValue"));
        // A refused or failed video uses up none of the day's count.
        Assert.All(Enum.GetValues<RvType>(),
            type => Assert.Equal(pays ? 1 : 0, game.World.Get<Preferences>().GetInt($"qal.rv.type.count.{type}")));

        bool Note(string outcome)
        {
            outcomes.Add(outcome);
            return true;
        }

        void WaitForTheEnd()
        {
            // A silent network never reports an end, so this case gets 12 seconds for the game to
            // give up by itself.
            game.Wait(conduct == Conduct.FallsSilent ? 12 : AdGame.ShowSeconds);
            // Whatever the outcome, the music must be back and the loading screen gone.
            Assert.True(ads.MusicPlays);
            Assert.False(game.Shows("uiRoot"));
        }
    }

    [Fact]
    public void Gems_rise_with_each_video_of_a_day_up_to_its_cap_and_begin_anew_at_midnight()
    {
        // Ten minutes before midnight, so that 0.2 hours, or 12 minutes, are enough to reach the
        // next day.
        using var ads = new AdGame(new()
        {
            Date = new DateTime(2026, 6, 1, 23, 50, 0, DateTimeKind.Utc),
            Tables = { ["ads_video"] = rows =>
            {
                // There are three amounts for four videos. The fourth falls on a step of 0 and
                // pays the last amount again, which gives 5 + 10 + 20 + 20 = 55 gems.
                int[] steps = [5, 10, 20, 0, 0];
                for (int i = 0; i < steps.Length; i++) rows[0]![$"reward_param_{i + 1}"] = steps[i];
                rows[0]!["max_times"] = 4;
            } },
        });
        TestGame game = ads.Game;
        long gems = game.Record.GetGems();

        game.Send(QGA_TryShowRv.Create(RvType.gem, false)).Press("watch");
        // Each round checks the amount just earned and asks for the next video, so the loop starts
        // videos two to four.
        foreach (string shown in (string[])["x5", "x10", "x20"])
        {
            game.Until<QMainVideoRewardDialog>();
            Assert.Equal(shown, game.Text("uiPriceNumber"));
            game.Press("uiReceiveAndWatchGo");
        }
        game.Until<QMainVideoRewardDialog>();
        Assert.False(game.Shows("uiReceiveAndWatchGo"));
        // Going back collects the last reward as well, and the claim sent after it must add
        // nothing.
        game.PressBack().Send(QGA_ClaimRvGemRewards.Create(false));
        Assert.Equal(gems + 5 + 10 + 20 + 20, game.Record.GetGems());
        Assert.Equal(["False", "True", "True", "True"], ads.Analytics.Named("q_qad_reward_video").Select(show => show["watchAgain"]));

        game.Restart().Send(QGA_TryShowRv.Create(RvType.gem, false)).Wait(1);
        Assert.Equal("Left today: 0", game.Text("uiRemainingTimes"));
        // Calls the handler directly, whatever state the button is in. The offer staying on top
        // shows that no video was started.
        game.Find<QMainVideoDialog>()!.onWatch();
        Assert.IsType<QMainVideoDialog>(game.Wait(AdGame.ShowSeconds).Top);

        // Past midnight both the amount and the remaining count begin again. The restart before it
        // changed neither, since the day was still the same.
        game.PressBack().PassHours(0.2).Send(QGA_TryShowRv.Create(RvType.gem, false)).Wait(1);
        Assert.Equal(("x5", "Left today: 4"), (game.Text("uiPriceNumber"), game.Text("uiRemainingTimes")));
    }

    [Fact]
    public void An_offer_that_is_open_already_gives_no_video_beyond_the_days_cap()
    {
        using var ads = new AdGame(new() { Tables = { ["ads_video"] = rows => rows[0]!["max_times"] = 2 } });
        TestGame game = ads.Game;
        game.Press("gemVideo").Press("watch").Until<QMainVideoRewardDialog>();
        // The second video is already requested when a new offer opens, so that offer says one is
        // left although the last one is about to be used.
        game.Press("uiReceiveAndWatchGo").Press("gemVideo");              // in the second before the next video
        Assert.Equal("Left today: 1", game.Text("uiRemainingTimes"));
        game.Until<QMainVideoRewardDialog>();
        game.Press("collect");
        long gems = game.Record.GetGems();

        // The open offer still has its watch button. The cap has to be checked again on pressing
        // it, which ends in the message and leaves the gems as they were.
        game.Press("watch").Wait(AdGame.ShowSeconds);
        Assert.Equal("There is no video right now. Try again later!", game.Text("promptTipLabel"));
        game.Press("gemVideo");
        Assert.Equal("Left today: 0", game.Text("uiRemainingTimes"));
        Assert.Equal(gems, game.Record.GetGems());
        // Counted over all networks, so a video shown without being paid would be noticed too.
        Assert.Equal(2, ads.Networks.Sum(network => network.Shows.Count));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_watched_videos_gems_are_kept_once_when_the_game_ends_over_them(bool crashes)
    {
        using var ads = new AdGame();
        TestGame game = ads.Game;
        long gems = game.Record.GetGems();
        // Stops at the reward dialog without collecting, so the gems have to be saved by then.
        game.Press("gemVideo").Press("watch").Until<QMainVideoRewardDialog>();

        (crashes ? game.Kill() : game.Quit()).Start().Press("gemVideo");
        // The gems are there once after the restart, and the video still counts: 4 are left.
        Assert.Equal((gems + 3, "Left today: 4"), (game.Record.GetGems(), game.Text("uiRemainingTimes")));
    }

    /// <summary>The first level chest holds 150 coins, 5 gems and 2 hammers.</summary>
    [Theory]
    [InlineData(RvType.gem, "gemVideo watch", 0, 3, 0, 0)]
    [InlineData(RvType.energy, "uiHeart back watch", 0, 0, 5, 0)]
    [InlineData(RvType.levelChest, "goLevelChestOpenable video", 150, 5, 0, 2)]
    [InlineData(RvType.levelChest, "goLevelChestOpenable card1 video", 150, 5, 0, 0)] // the free card has the gems
    public void What_a_video_has_earned_is_saved_once_whenever_the_game_ends(
        RvType type, string clicks, int coins, int gems, int energy, int hammers)
    {
        using var game = new TestGame(new() { Level = 20, Tables = { ["level_chest"] = DrawOnlyGems } });
        // Three moments and two ways to end make six rounds in one game, each comparing with what
        // was owned at its own start.
        foreach (string moment in (string[])["earned", "closed", "paid"])
            foreach (bool crashes in (bool[])[false, true])
            {
                // A new day resets the video count, so each round can expect exactly 1 at its end.
                game.PassDays(1);
                game.Record.energyData.DecreaseEnergy((int)game.Record.energyData.curValue);
                // Puts the first chest back, as an earlier round has already opened it.
                game.Record.currentLevelChestId = 1;
                game.Record.NotifyDataChange();
                // Taken after energy and chest are reset but before the first click, so the
                // difference holds only what this round has earned.
                var before = Owned();
                game.Wait(4);
                // The word back stands for the back key, the others for buttons. "uiHeart back
                // watch" opens the heart dialog, leaves it and accepts the offer that follows.
                foreach (string click in clicks.Split(' ')) (click == "back" ? game.PressBack() : game.Press(click)).Wait(1.5);
                // The tick marks the video as earned while it is still on screen. The later
                // moments are after it has closed and 3 seconds after that, when the payment has
                // been made.
                game.Until(() => game.Shows("PracticeAd/tick"));
                if (moment != "earned") game.Until(() => !game.Shows("PracticeAd"));
                if (moment == "paid") game.Wait(3);

                (crashes ? game.Kill() : game.Quit()).Start();
                // Equality catches both a lost reward and one paid again on the next start.
                Assert.Equal((before.Coins + coins, before.Gems + gems, before.Energy + energy, before.Hammers + hammers), Owned());
                Assert.Equal(1, game.World.Get<Preferences>().GetInt($"qal.rv.type.count.{type}"));
            }

        (long Coins, long Gems, int Energy, int Hammers) Owned() => (game.Record.GetCoins(), game.Record.GetGems(),
            (int)game.Record.energyData.curValue, game.Record.m3UserData.GetBoosterCount("in_one_erase"));

        static void DrawOnlyGems(JsonArray rows) => (rows[0]!["item_weight_1"], rows[0]!["item_weight_3"]) = (0, 0);
    }

    [Fact]
    public void A_chest_that_is_swept_away_during_its_video_still_pays()
    {
        using var game = new TestGame(new() { Level = 8 });
        var before = Owned();
        game.Wait(1).Press("goLevelChestOpenable").Wait(1.5).Press("video").Until(() => game.Shows("PracticeAd"));
        // The conflict dialog arrives in the middle of the video and clears the chest away. The
        // video then runs to its end with nothing left to return to.
        game.Send(ShowUserConflict.Create()).Until(() => game.Shows("PracticeAd/tick")).Until(() => !game.Shows("PracticeAd")).Wait(3);
        // The chest must also count as opened, so the next one is number 2. The labels below must
        // show the new amounts too, not only the record.
        Assert.Equal((before.Coins + 150, before.Gems + 5, 2), Owned());
        Assert.Equal(($"{before.Coins + 150}", $"{before.Gems + 5}"), (game.Text("coinAmount"), game.Text("gemAmount")));

        (long Coins, long Gems, int NextChest) Owned() =>
            (game.Record.GetCoins(), game.Record.GetGems(), game.Record.currentLevelChestId);
    }

    [Fact]
    public void A_gift_that_is_swept_away_during_its_video_still_unlocks_the_terrace_and_the_way_home()
    {
        // Without scripted services the practice ad plays, and the test can wait for its node.
        using var game = new TestGame(ChallengePlay.Begun(position: 5) with { Services = null });
        game.OpenMap().Send(ChallengeOpenNode.Create(QChallengeHelper.GetCurrentNode())).Until<QMainChestOpenDialog>();
        game.Wait(2).Press("video").Until(() => game.Shows("PracticeAd"));
        // The gift's dialog is removed during its video, yet the new room must still be announced.
        // Leaving the map afterwards shows that the player isn't stuck there.
        game.CloseDialogs().Until<QMainNewRoomDialog>();
        game.Wait(2).PressBack().OpenMap().Press("leaveMap").Until<QMainDialog>();
    }

    [Fact]
    public void A_second_request_neither_takes_nor_doubles_the_reward_of_the_video_under_way()
    {
        using var ads = new AdGame();
        TestGame game = ads.Game;
        var answers = new List<string>();

        // The second request is refused at once, while the first is answered only when its video
        // ends. That is why the second comes first in the expected list.
        game.Send(Show("first")).Send(Show("second"));
        Assert.False(ads.MusicPlays);
        // The direct way past the dialogs is refused too while a video is running, and its
        // callback must never be called.
        Assert.False(GoogleMobileAdsScript.instance.ShowRewardBasedVideo(() => answers.Add("booster")));
        // A claim for gems in the middle of the video must not use up the reward that the first
        // request is waiting for.
        game.Send(QGA_ClaimRvGemRewards.Create(false)).Wait(AdGame.ShowSeconds);

        Assert.Equal(["second False", "first True"], answers);

        // Labels each answer with its sender, so that a reward given to the wrong request would
        // show.
        QGA_ShowRv Show(string who) => QGA_ShowRv.Create(RvType.addSteps, new Dictionary<QGA_ShowRv.Key, object?>
        {
            [QGA_ShowRv.Key.callback] = (Action<bool, int>)((isGranted, _) => answers.Add($"{who} {isGranted}")),
        });
    }

    [Fact]
    public void Dialogs_that_are_cleared_away_still_answer_and_pay()
    {
        using var ads = new AdGame();
        TestGame game = ads.Game;
        var answers = new List<bool>();
        long gems = game.Record.GetGems();
        int boosters = game.Record.m3UserData.GetBoosterCount(Booster);

        // An offer cleared away before anyone pressed it has to answer with a refusal, or its
        // caller would wait forever.
        game.Send(QGA_TryShowRv.Create(RvType.addSteps, (Action<bool, int>)((isGranted, _) => answers.Add(isGranted)))).CloseDialogs();
        game.Send(QGA_TryShowRv.Create(RvType.gem, false)).Press("watch").Until<QMainVideoRewardDialog>();
        // The gem reward is cleared away without being collected and must be paid all the same.
        game.CloseDialogs().Ui.PushDialog(Dialogs.Game_Buy_Booster_Dialog)!.Init(Booster, null, hideGemBar: false);
        // Here the dialog goes while its video is running, and the booster must still arrive.
        game.Press("free").CloseDialogs().Wait(AdGame.ShowSeconds);

        Assert.Equal([false], answers);
        Assert.Equal((gems + 3, boosters + 1), (game.Record.GetGems(), game.Record.m3UserData.GetBoosterCount(Booster)));
        Assert.IsType<QMainDialog>(game.Top);
    }

    [Fact]
    public void A_video_button_hides_without_the_internet_and_in_a_room_with_the_other_buttons()
    {
        using var ads = new AdGame();
        TestGame game = ads.Game;
        // Below level 5 the home has no gem button, and half of this test would see nothing.
        game.Record.SetLevel(5);
        OpenChest(game, QChestType.LEVEL);
        Assert.Equal((true, true), Seen());

        // The news about available videos comes after the hiding and must not bring the gem button
        // back. The chest's button isn't part of the room and stays.
        game.Send(HideAllRoomUis.Create()).Send(QGA_TryInformRvAvailability.Create());
        Assert.Equal((true, false), Seen());
        game.Send(UpdateAllRoomUis.Create());
        Assert.Equal((true, true), Seen());

        List<bool> changes = game.Hear((QGA_NetworkReachabilityChanged e) => e.networkReachable);
        game.IsOnline = false;
        // Three seconds give the game time to notice the change of connection.
        game.Wait(3);
        Assert.Equal((false, false), Seen());
        game.IsOnline = true;
        game.Wait(3);
        Assert.Equal((true, true), Seen());
        // One event for each change, with no repeats during the waits.
        Assert.Equal([false, true], changes);

        (bool, bool) Seen() => (game.Shows("video"), game.Shows("gemVideo"));
    }

    static void OpenChest(TestGame game, QChestType type)
    {
        game.Ui.PushDialog(Dialogs.Main_Chest_Open_Dialog)!.Init(type, 1);
        // The chest needs this time before its video button can be checked or pressed.
        game.Wait(1.5);
    }
}

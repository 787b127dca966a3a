/*
 * Checks when the whole game shows an interstitial, which network gives it, and what happens when
 * an ad is refused, fails or expires. Each test builds an AdGame, whose three scripted networks
 * behave as the test tells them, then asks for ads directly or plays until the game does. Results
 * are read from the networks' show counts, the recorded analytics and the answers to the
 * callbacks. Game time matters throughout: asking through AdGame.Interstitial itself takes 2 s,
 * and ads need a gap between them.
 */
using GameEvents;
using static FernWick.Game.Tests.ScriptedNetwork;

namespace FernWick.Game.Tests;

public sealed class InterstitialTests
{
    /// <summary>
    /// The first level is inclusive, and -1 means never. A purchase ends the ads only if the table
    /// says that paying does.
    /// </summary>
    [Theory]
    //         level first  paid   payingEnds shown
    [InlineData(11, 12, false, 1, false)]
    [InlineData(12, 12, false, 1, true)]
    [InlineData(40, -1, false, 1, false)]
    [InlineData(40, 12, true, 1, false)]
    [InlineData(40, 12, true, 0, true)]
    public void They_come_from_a_level_on_and_never_for_who_has_paid_them_away(int level, int first, bool paid, int payingEnds, bool shown)
    {
        using var ads = new AdGame(new()
        {
            Level = level,
            Record = record =>
            {
                if (paid) record.iapData.BuyProduct(1);
            },
            Tables = { ["game_config"] = rows => (rows[0]!["show_ad_level"], rows[0]!["purchase_remove_ads"]) = (first, payingEnds) },
        });

        Assert.Equal(shown, ads.Interstitial());
        // The button that sells their removal is there just when they can come.
        Assert.Equal(shown, ads.Game.Shows("removeAdButton"));
        // The event is reported whether or not an ad follows.
        Assert.Single(ads.Analytics.Named("inter_level_complete"));
        // Loading depends on the purchase alone: below the first level, or with -1, interstitials
        // are loaded all the same. Rewarded videos load even for who has paid.
        Assert.All(ads.Networks, network => Assert.Equal(!paid || payingEnds == 0, network.Loads.Contains(AdFormat.Interstitial)));
        Assert.All(ads.Networks, network => Assert.Contains(AdFormat.Rewarded, network.Loads));
    }

    [Fact]
    public void None_comes_during_a_story_or_within_45_seconds_and_a_refusal_leaves_the_running_one_alone()
    {
        using var ads = new AdGame();
        TestGame game = ads.Game;
        game.Send(StoryStart.Create("tale"));
        Assert.False(ads.Interstitial());
        game.Send(StoryEnd.Create("tale"));

        var answers = new List<string>();
        // The second request is refused at once while the first answers when its ad is over, so
        // "second" is heard first.
        game.Send(QGA_ShowInterstitial.Create("first", () => answers.Add("first")));
        game.Send(QGA_ShowInterstitial.Create("second", () => answers.Add("second")));
        Assert.Equal((false, true), (ads.MusicPlays, game.Logic<QAdLogic>().IsShowingAd)); // stories wait for it
        game.Wait(44);
        Assert.False(game.Logic<QAdLogic>().IsShowingAd);
        Assert.Equal(["second", "first"], answers);
        Assert.Equal("first", ads.Analytics.Named("q_qad_ad_close").Single()["slot"]);

        // This comes 44 s after the first ad was asked for, too early. The 2 s that the refused
        // request takes bring the next one to 46 s.
        Assert.False(ads.Interstitial());
        Assert.True(ads.Interstitial());
    }

    [Fact]
    public void They_follow_a_level_that_was_won_and_one_that_was_lost()
    {
        using var ads = new AdGame();
        TestGame game = ads.Game;
        game.StartLevel("1").Run("play").Until<QMatch3.QM3GameLevelCompleteDialog>(60);
        // The wait makes room for the gap after the first ad; without it the lost level would show
        // none.
        game.Wait(45).StartLevel("20").Run("play badly").Until<QM3GameContinueDialog>();
        game.Press("leave").Press("later").Until<QM3GameRestartDialog>();
        // The report is written when the ad closes, so the ad must be played out first.
        game.Wait(AdGame.ShowSeconds);
        Assert.Equal(["level_complete", "level_failed"], ads.Analytics.Named("q_qad_ad_close").Select(report => report["slot"]));
    }

    [Fact]
    public void Changing_rooms_has_a_cool_down_of_its_own_that_outlasts_a_restart()
    {
        using var ads = new AdGame(new()
        {
            Record = record => record.ownedHouses.addHouse(QTableManager.Instance.GetHouseByID(1)!, 2, false, false),
        });
        ads.Game.Press("uiHome").Wait(1).Press("room[1]").Wait(1).Press("unlocked_button").Until(() => ads.Admob.Shows.Count == 1);
        Assert.NotNull(ads.Game.Find<QMainRoomChapterDialog>()); // the new room isn't seen before
        ads.Game.Wait(AdGame.ShowSeconds + 1);
        Assert.Null(ads.Game.Find<QMainRoomChapterDialog>());

        ads.Game.Restart(TimeSpan.FromSeconds(200)).Wait(1);
        // Over 200 s have gone, far more than the common gap, and the next line does show an ad.
        // So what refuses here is the cool-down of this slot.
        Assert.False(ads.Interstitial("switch_room"));
        Assert.True(ads.Interstitial("level_failed"));

        // The 50 s of play also put the common gap behind the ad just shown.
        ads.Game.Wait(50).Pass(TimeSpan.FromSeconds(50));
        Assert.True(ads.Interstitial("switch_room"));
    }

    [Fact]
    public void The_offer_to_end_them_follows_one_a_day_but_not_the_first()
    {
        using var ads = new AdGame();
        bool IsOfferedAfter(double hours)
        {
            // Open dialogs are closed first, so that an offer found on top was brought by the ad.
            ads.Game.Restart(TimeSpan.FromHours(hours)).Wait(1).CloseDialogs();
            Assert.True(ads.Interstitial());
            return ads.Game.Top is QMainRemoveAdDialog;
        }

        // Counted from the first ad, these are hours 0, 23, 25 and 48. The offer comes at 25, a
        // day after the first ad, and at 48 it is only 23 hours old.
        Assert.Equal([false, false, true, false], ((double[])[0, 23, 2, 23]).Select(IsOfferedAfter));
    }

    [Fact]
    public void The_first_network_is_preferred_and_the_two_others_share_what_it_leaves()
    {
        using var ads = new AdGame();
        Assert.True(ads.Interstitial());
        Assert.Equal([1, 0, 0], ads.Networks.Select(network => network.Shows.Count));

        Disable(ads.Admob);
        for (int i = 0; i < 24; i++) ads.NextUnit();
        // The split isn't fixed: 24 shows would be 12 each if even, and 7 more or less is let
        // pass. The sum must still be exact.
        Assert.InRange(ads.IronSource.Shows.Count, 5, 19);
        Assert.Equal(24, ads.IronSource.Shows.Count + ads.EngineAds.Shows.Count);
        Assert.Equal(ads.IronSource.Shows.Count, ads.Analytics.Named("inter_ad_ironsource").Count);
        Assert.Equal(ads.EngineAds.Shows.Count, ads.Analytics.Named("inter_ad_engineads").Count);
        RecordedAnalytics.Report impression = ads.Analytics.Named("ironsource_impression")[0];
        Assert.Equal(("scripted", "", "NZ"), (impression["network"], impression["revenue"], impression["region"]));

        Disable(ads.EngineAds);
        int shows = ads.IronSource.Shows.Count;
        for (int i = 0; i < 6; i++) ads.NextUnit();
        // With the two others failing, the one that is left must serve each request.
        Assert.Equal(shows + 6, ads.IronSource.Shows.Count);
        Assert.Equal("NO_FILL", ads.Analytics.Named("engineads_inter_failed")[0]["reason"]);
        Assert.Equal("3", ads.Analytics.Named("admob_load_failed")[0]["error"]);

        // Both steps are needed: the conduct makes later loads fail, and Forget drops the ad that
        // is already loaded.
        static void Disable(ScriptedNetwork network)
        {
            network.Does = Conduct.FailsToLoad;
            network.Forget();
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Each_network_alone_pays_for_a_video_and_loads_again_after_a_failure(int only)
    {
        // All three fail at first, so that nothing is in stock when the one under test begins to
        // load.
        using var ads = new AdGame(conduct: Conduct.FailsToLoad);
        ScriptedNetwork network = ads.Networks[only];
        network.Does = Conduct.FailsToOpen;
        Assert.False(ads.Interstitial()); // nothing was ready, but now it loads
        // An ad that fails to open still counts as a show here. That it is ready again afterwards
        // proves that the failure led to a new load.
        Assert.True(ads.Interstitial());
        Assert.True(network.IsReady(AdFormat.Interstitial));

        var heard = new List<string>();
        // The loop variable is new in each turn, so a callback that comes late still names the
        // conduct of its own video.
        foreach (Conduct conduct in (Conduct[])[Conduct.Watched, Conduct.FailsToOpen, Conduct.LeftEarly, Conduct.SaysAllTwiceElsewhere])
        {
            network.Does = conduct;
            GoogleMobileAdsScript.instance.ShowRewardBasedVideo(() => heard.Add("paid"), () => heard.Add($"{conduct}"));
            ads.Game.Wait(AdGame.ShowSeconds);
        }
        Assert.Equal(["FailsToOpen", "LeftEarly", "paid", "SaysAllTwiceElsewhere"], heard);
    }

    [Fact]
    public void An_ad_that_expires_behind_the_loading_screen_ends_its_show()
    {
        using var ads = new AdGame();
        int answers = 0;
        ads.Game.Send(QGA_ShowInterstitial.Create("test", () => answers++));
        // Must come before any time passes: the request is accepted, but its ad is gone by the
        // time it should open. The caller is still answered once, and the music comes back.
        Array.ForEach(ads.Networks, network => network.Forget());
        ads.Game.Wait(AdGame.ShowSeconds);

        Assert.Equal((1, true), (answers, ads.MusicPlays));
        Assert.All(ads.Networks, network => Assert.Empty(network.Shows));
    }
}

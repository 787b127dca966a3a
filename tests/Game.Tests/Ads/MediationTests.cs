/*
 * Checks how the ad mediation chooses, requests, retries and bids for ad units. Unit tables go
 * into an AdGame, and the test plays the network by failing, loading or answering what was
 * requested. Results are read from the recorded analytics, the expected errors and the lists that
 * _audience keeps. Most tests come in through Start, which connects _audience; the first two build
 * their game without it. The last two tests leave unit choice aside and check the hand-over of
 * actions to the main thread and the priority queue.
 */
using System.Text.Json.Nodes;
using GameEvents;
using KeshSDK.Ad;
using static FernWick.Game.Tests.AdGame;

namespace FernWick.Game.Tests;

public sealed class MediationTests
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so Ads and Notices start empty and can be
    /// indexed from 0.
    /// </summary>
    readonly AudienceNetwork _audience = new();

    AdGame Start(params JsonObject[] units) => new(new() { Tables = Units(units), Services = _audience.Provide });

    [Fact]
    public void The_usable_unit_that_earns_most_is_shown()
    {
        // These three would beat the expected winner with 9 against 5, but each is ruled out by
        // one changed field. The odd type and the cap of 0 rule out two more, which leaves 5, 3
        // and 1 to choose from.
        JsonObject foreign = Unit("admob", "foreign", 9), otherGroup = Unit("admob", "otherGroup", 9), idle = Unit("admob", "idle", 9);
        foreign["platform"] = "ios";
        otherGroup["group_id"] = 1;
        idle["is_init_floor"] = 0;
        using var ads = new AdGame(new()
        {
            Tables = Units(Unit("admob", "low", 1), Unit("admob", "odd", 9, type: "Interstitial"), foreign, otherGroup, idle,
                Unit("inmobi", "capped", 8, cap: 0), Unit("aol", "best", 5), Unit("admob", "middle", 3)),
            ExpectedErrors = ["Unrecognized ad type from string:Interstitial", "capacity is full"],
        });

        Assert.Equal("best", ads.NextUnit());
        // Single also proves that one show makes one report. Its partner and ecpm must be those of
        // the unit shown, here aol and 5.
        RecordedAnalytics.Report show = ads.Analytics.Named("q_qad_interstitial").Single();
        Assert.Equal(["0", "True", "level_complete", "True", "aol", "5", "21"],
            ((string[])["adgroup_id", "matched", "slot", "result", "partner", "ecpm", "level"]).Select(key => show[key]));

        // The listener has to be in place before the dump is requested, or its text would be
        // missed.
        List<string> dumps = ads.Game.Hear((DebugSetValue e) => e.value);
        ads.Game.Send(QGA_DumpAdInfo.Create());
        Assert.Contains("inmobi:False - enabled - non-bidding - capped - 8 - no cache\n", dumps.Single());
        Assert.EndsWith("Cache Limitation:\ninmobi : 0 / 0, --:--:--\n===- The End -===\n", dumps.Single());
    }

    [Fact]
    public void Without_units_of_one_kind_the_other_still_works()
    {
        using var ads = new AdGame(new() { Tables = Units(), ExpectedErrors = ["Failed"] });

        // With no interstitial units the request is refused and still reported as unmatched, while
        // the rewarded video below starts.
        Assert.False(ads.Interstitial());
        Assert.Equal("False", ads.Analytics.Named("q_qad_interstitial").Single()["matched"]);
        Assert.True(QAd.Instance.ShowRVAd("slot", null));
    }

    [Fact]
    public void A_failed_load_is_retried_after_doubling_pauses_and_then_given_up()
    {
        using AdGame ads = Start(Unit("facebook", "unit", 1));
        foreach (double least in (double[])[5, 10, 20])
        {
            // The count is taken before the failure, so Until stops at the new request. The range
            // allows 3.2 seconds on top of each pause.
            int requests = _audience.Ads.Count;
            DateTime failedAt = ads.Game.Clock.UtcNow;
            _audience.Ads[^1].Fail();
            ads.Game.Until(() => _audience.Ads.Count > requests, 30);
            Assert.InRange((_audience.Ads[^1].RequestedAt - failedAt).TotalSeconds, least, least + 3.2);
        }
        // The first request and three retries make four. Another doubling would mean 40 seconds,
        // so a watch of 50 would catch a fifth request.
        _audience.Ads[^1].Fail();
        Assert.False(ads.Game.ComesTrue(() => _audience.Ads.Count > 4, 50));
    }

    [Fact]
    public void A_partner_gets_only_so_many_requests_within_any_hour()
    {
        using AdGame ads = Start(Unit("facebook", "unit", 1, cap: 2));
        // Requests fall at about 0 and 0.5 hours, each show making room for the next. The second
        // show leads to no third request, because both earlier ones still count against the cap of
        // 2.
        _audience.Ads[0].Load();
        ads.Game.PassHours(0.5);
        ads.NextUnit();
        _audience.Ads[1].Load();
        ads.NextUnit();
        Assert.Equal(2, _audience.Ads.Count);

        ads.Game.PassHours(0.51); // the first request has left the hour, the second hasn't
        ads.NextUnit();
        _audience.Ads[2].Load();
        // Now the requests from 0.5 and 1.01 hours fill the cap, so the count stays at 3.
        ads.NextUnit();
        Assert.Equal(3, _audience.Ads.Count);
    }

    [Theory]
    [InlineData(4.5f, 2)]
    [InlineData(4f, 1)]     // three others earn as much
    public void After_a_show_only_units_that_would_rank_high_ask_again(float ecpm, int requests)
    {
        using AdGame ads = Start(Unit("admob", "a", 5), Unit("admob", "b", 4), Unit("facebook", "unit", ecpm));
        // The only request so far fails, so a second one in the list has to be a new attempt. At
        // 4.5 only unit a of the two admob units earns more, and the unit asks again; at 4 it
        // doesn't.
        _audience.Ads[0].Fail();
        ads.Game.Step();

        Assert.True(ads.Interstitial());
        Assert.Equal(requests, _audience.Ads.Count);
    }

    [Theory]
    [InlineData(4.5f, -1, "won", "a")]
    [InlineData(6f, -1, "won", "bidder")]
    [InlineData(4f, -1, "lost", "a")]       // three others earn as much
    [InlineData(6f, 0, "lost", "a")]        // the hour's requests are used up
    [InlineData(null, -1, null, "a")]
    public void A_bid_wins_when_it_would_rank_among_the_first_three(float? price, int cap, string? notice, string shown)
    {
        using AdGame ads = Start(
            Unit("admob", "a", 5), Unit("admob", "b", 4), Unit("admob", "c", 4), Unit("facebook", "bidder", 1, bids: true, cap: cap));
        ads.Game.ExpectError("Failed to get bid response");

        // The answer comes twice on purpose, as the asserts below accept just one notice and one
        // ad.
        _audience.Answer(price);
        _audience.Answer(price);
        ads.Game.Step();
        Assert.Equal(notice is null ? [] : [notice], _audience.Notices);
        Assert.Equal(notice == "won" ? [$"ad for {price}"] : [], _audience.Ads.Select(ad => ad.Payload));

        _audience.Ads.ForEach(ad => ad.Load());
        Assert.Equal(shown, ads.NextUnit());
        if (shown != "bidder") return;
        _audience.Ads[0].Click();
        ads.Game.Step();
        Assert.Equal(1, _audience.Ads[0].Shows);
        Assert.Equal("True", ads.Analytics.Named("q_qad_ad_click").Single()["is_bidding"]);
    }

    [Fact]
    public void Handed_over_actions_run_in_order_in_one_frame_although_one_throws()
    {
        using AdGame ads = Start(Unit("admob", "unit", 1));
        ads.Game.ExpectError("on purpose");
        QAd mediation = QAd.Instance;
        var ran = new List<int>();

        // The outer action only hands over another one when it runs, so that one queues behind the
        // two added below. The order is outer, throw, 1, 2, all within the single Step.
        ScriptedNetwork.Elsewhere(() => mediation.ExecuteOnMainThread(() => mediation.ExecuteOnMainThread(() => ran.Add(2))));
        mediation.ExecuteOnMainThread(() => throw new InvalidOperationException("on purpose"));
        mediation.ExecuteOnMainThread(() => ran.Add(1));
        ads.Game.Step();

        Assert.Equal([1, 2], ran);
    }

    [Fact]
    public void The_queue_gives_the_best_first_and_ties_in_its_own_fixed_order()
    {
        // The arguments are swapped in the comparison, so the higher digit comes first.
        var queue = new QPriorityQueue<string>(Comparer<string>.Create((a, b) => b[1].CompareTo(a[1])));
        foreach (string ad in (string[])["A3", "B5", "C3", "D5"]) queue.push(ad);
        // Ties don't follow the order of pushing: C3 comes before A3 although A3 was pushed first.
        Assert.Equal(["B5", "D5", "C3", "A3"], queue.toArray());

        // D5, C3 and A3 remain. With seven more the digits must still come out in falling order,
        // the two threes side by side.
        queue.remove("B5");
        foreach (char rank in "1947286") queue.push($"X{rank}");
        Assert.Equal("9876543321", string.Concat(queue.toArray().Select(ad => ad[1])));
    }
}

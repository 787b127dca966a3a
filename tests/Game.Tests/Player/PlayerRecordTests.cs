/*
 * Checks the player's record without a running game: balances and their events, its JSON form, and
 * the counters by which two copies are compared. Records come from a TestRecordHost, whose own
 * device counts as "me". Listen and NewRecord(_heard) collect events as text, so tests can compare
 * their order as well as their number. Played fills a record with varied values for the tests that
 * write it out and read it back or try to damage it.
 */
using System.Text.Json.Nodes;

namespace FernWick.Game.Tests;

public class PlayerRecordTests
{
    readonly TestRecordHost _host = new();
    readonly List<string> _heard = [];

    static JsonObject Parse(string json) => JsonNode.Parse(json)!.AsObject();

    [Fact]
    public void Balances_never_fall_below_zero_and_tell_what_was_asked()
    {
        var record = _host.NewRecord();
        record.SetCoins(10);
        // Listening starts only now, so that setting the 10 coins is not heard.
        record = Listen(record);
        record.ModifyCoins(-25);
        Assert.Equal(0, record.GetCoins());
        // The event carries the change asked for, -25, though only 10 coins could go.
        Assert.Equal(["coins -25", "data"], _heard);

        // The extremes check that a sum stops at its limit instead of wrapping round: gems end at
        // 0, and 5 more coins on top of long.MaxValue change nothing.
        record.ModifyGems(long.MinValue);
        record.ModifyTickets(-1);
        record.ModifyCoins(long.MaxValue);
        record.ModifyCoins(5);
        Assert.Equal((0, 0, long.MaxValue), (record.GetGems(), record.GetTickets(), record.GetCoins()));
    }

    [Fact]
    public void Gems_on_their_way_arrive_once()
    {
        var record = _host.NewRecord();
        // Brings the gems to 5, whatever a new record starts with.
        record.ModifyGems(5 - record.GetGems());
        record.ModifyGemsDelay(30);
        Listen(record);
        record.MergeGemsFromDelay();
        record.MergeGemsFromDelay();
        Assert.Equal(35, record.GetGems());
        // 5 + 30 = 35. The gems are announced once, with the delayed amount already at 0; the
        // second merge still reports a data change but moves nothing.
        Assert.Equal(["gems 30, 0 on their way", "data", "data"], _heard);
    }

    QUserData Listen(QUserData record)
    {
        record.CoinChangedEvent += delta => _heard.Add($"coins {delta}");
        record.GemChangedEvent += delta => _heard.Add($"gems {delta}, {record.GetGemsDelay()} on their way");
        record.DataChangedEvent += () => _heard.Add("data");
        return record;
    }

    [Fact]
    public void A_record_reads_back_as_it_was_written()
    {
        var record = Played(_host.NewRecord());
        string text = record.ToJson().ToJsonString();
        var copy = _host.NewRecord();
        copy.Load(Parse(text));
        // Comparing the written texts covers all fields that are saved, without naming them one by
        // one.
        Assert.Equal(text, copy.ToJson().ToJsonString());
        Assert.Equal("Ann \"the\" Owl", copy.GetUserName());
        Assert.Equal(1.25f, copy.m3UserData.GetAbility());
        Assert.Empty(_host.Errors);

        // The forms that stored files and the server rely on
        Assert.Equal("\"12\"", record.ToJson()["_m3UserData"]!["_booster"]!["in_shuffle"]!.ToJsonString());
        Assert.Equal("\"True\"", record.ToJson()["_hasBoundFb"]!.ToJsonString());
        // Comes from the three calls of IncreaseRecordVersion in Played; the other changes there
        // don't count by themselves.
        Assert.Equal("""{"me":3}""", record.ToJson()["_versionMap"]!.ToJsonString());
        Assert.Equal("""{"new_player_2":"4"}""", record.ToJson()["_passedStories"]!.ToJsonString());
        Assert.StartsWith("""{"_completeBegin":"1","_userId":"","_userName":""", text);
        Assert.EndsWith(""","_completeEnd":"1"}""", text);
    }

    static QUserData Played(QUserData record)
    {
        record.SetUserName("Ann \"the\" Owl");
        record.ModifyGemsDelay(-3);
        record.m3UserData.AddBoosterCount("in_shuffle", 12);
        record.m3UserData.UnlockBooster("in_shuffle");
        record.m3UserData.SetAbility(1.25f);
        record.energyData.DecreaseEnergy(7);
        record.challengeData.OpenNewChallenge(20260102, 15);
        record.SetStoryPassed("new_player_2", 4);
        record.SetStoryExtraRecords("new_player_2", new JsonObject { ["count"] = 3 });
        record.SetFTEPassed(5);
        record.AddPopedFeature("challenge");
        record.HasBoundFb = true;
        // The order matters: the house must exist before its room can be made the current one, and
        // only then is there furniture to decorate.
        record.ownedHouses.addFirstHouse();
        record.ownedHouses.setFirstRoomAsCurrentOne();
        record.ownedHouses.currentHouse!.newestRoom!.furnitureGroups[0].decorate();
        record.ownedHouses.currentHouse.newestRoom.furnitureGroups[0].decorateWith(1);
        for (int i = 0; i < 3; i++) record.IncreaseRecordVersion();
        return record;
    }

    /// <summary>
    /// Unknown keys are kept at the top and inside nested parts, and are written back before
    /// "_completeEnd", which has to stay last.
    /// </summary>
    [Fact]
    public void What_a_newer_game_has_written_is_kept()
    {
        var record = _host.NewRecord();
        record.Load(Parse("""{"_coins":"42","_garden":{"trees":["oak"]},"_m3UserData":{"_winCount":"2","_hats":"3"}}"""));
        var json = record.ToJson();
        Assert.Equal("oak", (string?)json["_garden"]!["trees"]![0]);
        Assert.Equal("3", (string?)json["_m3UserData"]!["_hats"]);
        Assert.Equal(2, record.m3UserData.GetWinCount());
        Assert.Equal("_completeEnd", json.Last().Key);
    }

    /// <summary>
    /// A wrong container, such as a list or a text where a dictionary belongs, is passed over. A
    /// wrong value is not: numbers must be quoted, fit into a long and be readable, and a bool must
    /// be a word, not "1".
    /// </summary>
    [Theory]
    [InlineData("""{"_coins":"7","_serverAbTestGroupUsed":"true"}""", true)]
    [InlineData("""{"_coins":"7","_passedStories":[]}""", true)]
    [InlineData("""{"_coins":"7","_passedFTEs":"x"}""", true)]
    [InlineData("""{"_coins":7}""", false)]
    [InlineData("""{"_coins":"7","_gems":"many"}""", false)]
    [InlineData("""{"_coins":"7","_gems":"99999999999999999999"}""", false)]
    [InlineData("""{"_coins":"7","_serverAbTestGroupUsed":"1"}""", false)]
    [InlineData("""{"_coins":"7","_passedStories":["a"]}""", false)]
    [InlineData("""{"_coins":"7","_challengeData":{"_stepLeft":"five"}}""", false)]
    [InlineData("""{"_coins":"7","_challengeData":{"_state":1}}""", false)]
    public void A_record_is_read_whole_or_not_at_all(string json, bool canBeRead)
    {
        var record = Played(_host.NewRecord());
        var room = record.ownedHouses.newestRoom;
        string before = record.ToJson().ToJsonString();
        if (canBeRead)
        {
            record.Load(Parse(json));
            Assert.Equal(7, record.GetCoins());
        }
        else
        {
            Assert.ThrowsAny<FormatException>(() => record.Load(Parse(json)));
            // The coins in these texts may be good, but they must not get in when a later field
            // fails: the record stays exactly as it was.
            Assert.Equal(before, record.ToJson().ToJsonString());
        }
        // The texts name no houses, so even a successful load keeps the same room object. The
        // loading mark must be gone after an exception too.
        Assert.Same(room, record.ownedHouses.newestRoom);
        Assert.False(record.IsInLoading());
    }

    [Fact]
    public void Taking_over_another_record_leaves_nothing_of_the_old_one()
    {
        var record = _host.NewRecord();
        record.SetAvatarUrl("https://pictures/me.png");
        record.currentRunningStory = "story";
        // Gives the record an unknown key, which TakeOver has to remove along with the avatar and
        // the running story. Load alone would keep what its text doesn't mention.
        record.Load(Parse("""{"_garden":"1"}"""));
        var other = _host.NewRecord();
        other.ModifyCoins(77);
        other.ownedHouses.addFirstHouse();
        other.ownedHouses.setFirstRoomAsCurrentOne();
        record.TakeOver(other);
        Assert.Equal(other.ToJson().ToJsonString(), record.ToJson().ToJsonString());
        Assert.Null(record.GetAvatarUrl());
    }

    [Fact]
    public void Tutorials_that_only_lead_to_others_are_not_noted()
    {
        var record = _host.NewRecord(_heard);
        record.SetFTEPassed(1500);
        // Tutorial 1500 is dropped without any event, while 1008 is stored.
        Assert.Empty(_heard);
        record.SetFTEPassed(1008);
        Assert.True(record.IsFTEPassed(1008));
        Assert.False(record.IsFTEPassed(1500));
    }

    /// <summary>
    /// A missing counter counts as 0. If only the server is ahead on some device, its copy wins; if
    /// each side is ahead somewhere, it is a conflict; otherwise the local copy stays.
    /// </summary>
    [Theory] // the counters of the local record and of the server's copy
    [InlineData("{}", """{"me":2}""", "UseServer")]                     // installed anew
    [InlineData("""{"me":5}""", """{"me":5,"other":2}""", "UseServer")] // the other device has played on
    [InlineData("""{"me":6}""", """{"me":5,"other":1}""", "Conflict")]  // both have
    [InlineData("""{"me-here":6}""", """{"me-here":5,"other":1}""", "Conflict")] // before the folder was moved
    [InlineData("""{"me":6,"other":9}""", """{"other":3}""", "UseLocal")]
    [InlineData("""{"me":5,"other":2}""", """{"me":5,"other":2}""", "UseLocal")]
    [InlineData("""{"me":3}""", "{}", "UseLocal")]
    [InlineData("{}", "{}", "UseLocal")]
    public void Two_copies_are_compared_by_their_counters(string local, string server, string expected) =>
        Assert.Equal(expected, Map(local).GetMergeResult(Map(server)).ToString());

    [Fact]
    public void A_chosen_record_replaces_both_copies_and_nothing_else()
    {
        QUserVersionMap kept = Map("""{"me":6}"""), other = Map("""{"me":5,"other":1}""");
        kept.ResolveConflict(other);
        // The higher counter of each device is taken, 6 and 1, and the own one is raised to 7. The
        // result is ahead of both copies, so the same question can't come up again.
        Assert.Equal("""{"me":7,"other":1}""", kept.ToJson().ToJsonString());
    }

    QUserVersionMap Map(string json)
    {
        var map = _host.NewRecord().versionMap;
        map.FromJson(Parse(json));
        return map;
    }

    [Fact]
    public void Changes_that_belong_together_end_once()
    {
        var record = _host.NewRecord(_heard);
        record.ChangeGroupEndedEvent += () => _heard.Add("end");
        void PayAndFail()
        {
            using (record.ChangeTogether())
            {
                record.ModifyCoins(-1);
                using (record.ChangeTogether()) record.SetFinishedLevel(3);
                throw new InvalidOperationException();
            }
        }
        // The inner group ends without a sound. Only the outer one reports the end, once, and it
        // does so although an exception leaves it.
        Assert.Throws<InvalidOperationException>(PayAndFail);
        Assert.Equal(["coins -1", "data", "data", "end"], _heard);
        Assert.False(record.IsChangingTogether);
    }
}

using GameEvents;
using static FernWick.Game.Tests.ChallengePlay;

namespace FernWick.Game.Tests;

public sealed class WeekendTests
{
    [Fact]
    public void A_whole_weekend_and_the_next()
    {
        using var game = new TestGame(Friday with { Date = Opening.AddHours(-10), PopUps = true });
        CloseUntil<QMainDialog>(game);
        Assert.Equal("Opens on Friday", game.Text("challenge/closeNode"));

        game.Restart(away: TimeSpan.FromHours(12));
        CloseUntil<QWeeklyChallengeDetailDialog>(game);
        Assert.Equal("Ends in 2d 21h", game.Text("timeLabel"));
        game.Press("go").Until<QMainWeeklyChallengeStartDialog>();
        Assert.Equal(("150", "0"), (game.Text("initMoveLabel"), game.Text("steps")));
        Assert.DoesNotContain(typeof(QWeeklyChallengeDetailDialog), CloseUntil<QMainDialog>(game.Restart())); // it has been announced
        game.Press("challenge").Press("start").UntilMap();
        game.Press("help").PressBack();

        int purse = Purse, used = 0;
        for (int stage = 1; stage <= 15; stage++)
        {
            Assert.Equal(($"Stage {stage}", $"{purse}"), (game.Text("challengeLevelLabel"), game.Text("steps")));
            long tickets = game.Record.GetTickets();
            int moves = game.StartStage().WinStage();
            purse -= moves;
            used += moves;
            Assert.Equal(tickets + game.Tables.GetM3StageWeeklyByID(stage)!.RewardTicket, game.Record.GetTickets());
            if (stage % 5 != 0) continue;

            game.PickCard().Press("btnPickRemainingByGem").Wait(3).PressBack();
            if (stage == 15) break;
            purse += 25;
            if (stage == 5)
            {
                game.Until<QMainNewRoomDialog>();
                game.Wait(2).PressBack();
            }
            game.UntilMap().Wait(1);
        }

        game.Until<QMainWeeklyChallengeProgressDialog>();
        game.Wait(2);
        Assert.Equal(["Challenge complete!", "Stages cleared: 15", $"Moves used: {used}", "Better than 99% of players", "133"],
            ((string[])["title2", "passed", "moveUsed", "playerAgainst", "totalReward"]).Select(game.Text));
        var shared = game.Hear((ShareChallengeProgress e) => (e.uploadName, e.texture.Width, e.texture.Height));
        var completed = game.Hear((ShareCompleted e) => e.id);
        game.Press("share").Until(() => completed.Count > 0);
        Assert.Equal([($"weeklyEN-{used}-15-133.jpg", 900, 472)], shared);

        game.Wait(3).PressBack().Press("roomRoot").Wait(2);
        game.Press("event_room_hint").Until<QMainDialog>();
        game.Wait(4).Furnish("swing", 2);
        const long left = 133 - 25 - 20;    // the place, and the hammock
        Assert.Equal((QChallengeHelper.EVENT_ROOM_ID, 20, left), (game.RoomData.id, game.RoomData.beautyValue, game.Record.GetTickets()));
        string terrace = game.RoomData.ToJson().ToJsonString();

        game.PassTo(Closing);
        Assert.True(game.Shows("challenge/closeNode"));
        game.Restart(away: TimeSpan.FromDays(4)).Wait(2);
        QUserChallengeData next = game.Challenge;
        Assert.Equal((20260612, 0, Purse, true), (next.id, next.position, next.stepLeft, next.isNew));
        Assert.Equal((terrace, left), (game.RoomData.ToJson().ToJsonString(), game.Record.GetTickets()));
    }

    [Fact]
    public void A_map_that_is_still_to_be_downloaded_opens_when_it_has_come()
    {
        using var rig = new UpdateRig(Begun() with { Tables = [] });
        rig.Server.Add("challengemap", "Prefabs/challenge", "challengemap");
        Assert.True(rig.Announce().Check());
        TestGame game = rig.Game.Send(DebugNormalTimeUpdated.Create());
        Assert.True(game.Shows("challenge/downloadNode"));
        Assert.IsType<QMainDialog>(game.Press("challenge").Top);

        UpdateRig.Bundles.StartUpdateAssetBundle(new("challengemap"));
        game.Until(() => game.Shows("challenge/timeNode")).OpenMap();
    }

    /// <summary>Closes the other pop-ups of a login, and tells which they were.</summary>
    static List<Type> CloseUntil<T>(TestGame game) where T : QGameDialogBase
    {
        List<Type> closed = [];
        for (; game.Wait(3).Top is not (T or QMainDialog); game.Top!.CloseDialog()) closed.Add(game.Top!.GetType());
        Assert.IsType<T>(game.Top);
        return closed;
    }
}

/*
 * Brings a TestGame to a place where the player is busy, then sends ServerUserDataGot by hand, as
 * a login answered late would. The version map sent along steers the outcome: one without this
 * device's changes leads to a question, while the local map plus a foreign counter makes the
 * server's copy plainly newer. The closing checks look at the top dialog or open one from the
 * home, since anything left of the interrupted place would be in the way.
 */
using System.Text.Json.Nodes;
using GameEvents;
using QMatch3;
using static FernWick.Game.QIntroManager;

namespace FernWick.Game.Tests;

/// <summary>The server answers the login when the player is busy already, and asks which record goes on.</summary>
public sealed class LateLoginTests
{
    /// <summary>All stories but "postcard" have been told.</summary>
    internal static readonly TestOptions OneStory = new()
    {
        Level = 5,
        Stories = true,
        Settings = new() { PracticeAds = false }, // giving up would offer a video
        Record = record =>
        {
            // Only "postcard" stays untold, so the later check of IsStoryPassed depends on this
            // one story.
            foreach (var story in QTableManager.Instance.GetStory().entries)
                if (story.Id != "postcard") record.SetStoryPassed(story.Id, 0);
        },
    };

    internal static QGameEvent Postcard => FteEnd.Create("intro_take_photo_next_unnecessary");

    [Theory]
    [InlineData("level")]
    [InlineData("retry")]
    [InlineData("bonus")]
    [InlineData("story")]
    public void Nothing_goes_on_behind_the_home_and_nothing_is_lost(string place)
    {
        using var game = new TestGame(OneStory);
        if (place == "story") game.Send(Postcard).Until<QStoryDialogBase>();
        else game.StartLevel("3");
        if (place == "bonus")
        {
            // Filling the goals by hand and ending the chain wins the level without real moves;
            // the skip button then shows that the bonus runs.
            foreach (QLevelTargetData goal in QEraseManager.Instance.eraseController!.eraseRuntime.goal.targets) goal.current = goal.need;
            QEraseManager.Instance.eraseController.eraseFlow.ChainOver();
            game.Until(() => game.Shows("skipBtn"));
        }
        if (place == "retry")
        {
            QEraseManager.Instance.eraseController!.EraseEnd(EraseEndType.FAILED);
            game.Wait(1).Press("leave").Until<QM3GameRestartDialog>();
        }

        // The data is the player's own, but the map knows only the other device. Each side has a
        // counter that the other lacks, so the player must choose.
        var file = new JsonObject { ["data"] = game.Saved(), ["ver_map"] = new JsonObject { ["other device"] = 1 } };
        game.Send(ServerUserDataGot.Create(true, file)).Wait(1).Press("chooseLocal").Press("confirm");
        if (place == "story") game.Until<QStoryDialogBase>();
        game.Run("read").Press("uiMatch3").Until<QM3PregameDialog>();
        Assert.Null(QEraseManager.Instance.eraseController);
        // True only for "story": the interrupted story was not noted as passed, so it began anew
        // and could be read.
        Assert.Equal(place == "story", game.Record.IsStoryPassed("postcard"));
    }

    /// <summary>The server has the newer record, so nothing is asked: the home opens anew over whatever was there.</summary>
    [Theory]
    [InlineData("a lesson at home")]
    [InlineData("a lesson in a level")]
    [InlineData("a level's goals")]
    public void No_dark_stays_over_the_home(string place)
    {
        using var game = new TestGame(new()
        {
            Lessons = true,
            Record = record =>
            {
                record.SetStoryPassed("new_player_2", 1); // it decides the first lesson
                if (place == "a level's goals") record.DebugSetAllFTEData();
                else if (place == "a lesson in a level")
                    foreach (int group in record.Host.TutorialGroups.Where(group => GetLevelFTELevel((Group)group) != 1))
                        record.SetFTEPassed(group);
            },
        });
        if (place != "a lesson at home") game.Press("uiMatch3").Press("playButton");
        game.Until(() => game.Shows(place == "a level's goals" ? "QM3GameTargetDisplayDialog" : "guideNode")).Wait(0.5);

        // Done before the counters are copied, so the server's map covers this change too, and no
        // lesson is left to darken the new home.
        game.Record.DebugSetAllFTEData();
        JsonObject versions = game.Record.versionMap.ToJson();
        versions["other device"] = 1;
        game.Send(ServerUserDataGot.Create(true, new JsonObject { ["data"] = game.Record.ToJson(), ["ver_map"] = versions })).Wait(1);
        Assert.False(game.Shows("Dusk"));
        game.Press("uiMatch3").Until<QM3PregameDialog>();
    }

    [Fact]
    public void A_pause_that_is_just_closing_asks_nothing_at_home()
    {
        using var game = new TestGame(OneStory);
        game.StartLevel("3").PressBack();
        // The event follows the click at once, while the settings dialog is still closing.
        game.Click(game.Until<QM3GameSettingsDialog>().home.WorldRect.Center).Send(GameToHome.Create(false, false, null, null)).Wait(2);
        Assert.IsType<QMainDialog>(game.Top);
    }
}

using System.Text.Json.Nodes;
using GameEvents;
using Condition = FernWick.Game.QPopDialogLogic.PopCondition;
using PopEvent = FernWick.Game.QPopDialogLogic.PopEvent;

namespace FernWick.Game.Tests;

public sealed class PopUpTests
{
    /// <summary>Three events that no feature answers, so that a test can.</summary>
    static readonly PopEvent[] Rows = [PopEvent.energy_dialog, PopEvent.remove_ads, PopEvent.rate_us];

    [Theory] // the rows are A, B and C; "/" is where the player closes a dialog, "." the end of the chain
    [InlineData("000", "ABC", "A/B/C/.")] // one at a time
    [InlineData("020", "AB", "A/C.")]     // B gives way to A
    [InlineData("020", "B", "AB/C.")]     // but only when A has shown
    [InlineData("010", "BC", "AB./")]     // B ends the chain while it is still open
    [InlineData("090", "B", "AB/C.")]     // an unknown value lets the chain go on
    public void The_chain_asks_its_rows_in_order(string eats, string showing, string expected)
    {
        using TestGame game = WithChain(eats);
        string seen = "";
        game.Hear((PopEnterOrExitCondition chain) => seen += chain.isEnter ? "" : ".");
        game.Hear((TryPopDialog asked) =>
        {
            char row = (char)('A' + Array.IndexOf(Rows, asked.eventType));
            seen += row;
            asked.trigger(showing.Contains(row) ? QCommonMessageDialog.Show(isTwoButton: false, null) : null);
            return row;
        });

        game.Send(PopCondition.Create(Condition.m3_fail));
        while (game.Top is QCommonMessageDialog message)
        {
            Assert.Equal(2, QUIManager.Instance.GetDialogDepth());
            seen += "/";
            message.CloseDialog();
            game.Wait(1);
        }
        Assert.Equal(expected, seen);
    }

    [Fact]
    public void The_next_pop_up_waits_for_the_last_ones_present_and_for_what_the_player_does_meanwhile()
    {
        using TestGame game = WithChain("000");
        var asked = game.Hear((TryPopDialog e) =>
        {
            e.trigger(QCommonMessageDialog.Show(isTwoButton: false, null));
            return e.eventType;
        });
        game.Send(PopCondition.Create(Condition.m3_fail)).Wait(1);
        game.Top!.CloseDialog();
        game.Send(UserAddItemWithAnim.Create(QUserData.ItemType.COIN, 40, "test", default)).Wait(1.2);
        Assert.Single(asked);
        game.Press("uiMatch3").Wait(3);
        Assert.Single(asked);
        game.PressBack().Wait(1);
        Assert.Equal(2, asked.Count);
    }

    [Fact]
    public void A_level_announces_nothing_over_what_a_late_login_has_opened()
    {
        using TestGame game = WithChain("000");
        var asked = game.Hear((TryPopDialog e) => e.eventType);
        QCommonMessageDialog present = QCommonMessageDialog.Show(isTwoButton: false, null);
        game.Send(PopCondition.Create(Condition.m3_fail)).Wait(2);
        Assert.Empty(asked);
        present.CloseDialog();
        game.Wait(2);
        Assert.Equal(Rows, asked);
    }

    [Fact]
    public void What_pops_up_at_a_login_waits_for_a_home_that_is_still_coming()
    {
        using var game = new TestGame(new() { PopUps = true });
        game.Record.SetLevel(3);
        game.Send(GameToHome.Create(showFade: true, false, null, null)).Send(LoginFinished.Create()).Wait(4);
        Assert.IsType<QMainNewFeatureDialog>(game.Top);
    }

    [Theory]
    [InlineData("uiPhotoClose", true)]  // the lesson of the camera has held up what a win announces
    [InlineData("uiPhotoClose", false)] // the server has answered late
    [InlineData("sofa/icon_button", false)]
    [InlineData("uiSettings", false)]
    public void Nothing_pops_up_over_what_the_player_has_just_opened(string opened, bool isWin)
    {
        using var game = new TestGame(new()
        {
            PopUps = true,
            Tables = { ["game_config"] = rows => rows[0]!["hide_ui_unlock_fur_group"] = 0 },
        });
        game.World.Get<Preferences>().Set(QTakePhotoLogic.KEY_FTUE_SHOWN, 1);
        game.Wait(3).Record.SetLevel(3);
        if (isWin)
        {
            QIntroManager.Instance.IsIntroRunning = true;
            game.Send(PopCondition.Create(Condition.m3_pass));
            QIntroManager.Instance.IsIntroRunning = false;
        }
        QGameDialogBase? top = game.Press(opened).Top;
        if (!isWin) game.Send(LoginFinished.Create());
        Assert.Same(top, game.Wait(2).Top);
        game.PressBack().Until<QMainNewFeatureDialog>();
    }

    [Fact]
    public void The_next_pop_up_does_not_cover_the_new_feature_that_the_last_one_has_opened()
    {
        using var game = new TestGame(new() { PopUps = true });
        game.Wait(3).Record.SetLevel(7);
        game.Send(LoginFinished.Create()).Until<QMainNewFeatureDialog>();
        game.Wait(1).PressBack().Until<QMainMonthlySignInDialog>();
        Assert.IsType<QMainMonthlySignInDialog>(game.Wait(2).Top);
        game.PressBack().Until<QSevenDaysRewardDialog>();
    }

    [Fact]
    public void Nothing_pops_up_over_a_story_or_a_level()
    {
        using TestGame game = WithChain("000", hasStories: true);
        var asked = game.Hear((TryPopDialog e) =>
        {
            e.trigger(QCommonMessageDialog.Show(isTwoButton: false, null));
            return e.eventType;
        });
        game.Until(() => game.Top is QStoryDialogBase).Send(PopCondition.Create(Condition.m3_fail));
        Assert.Empty(asked);
        game.Run("skip stories").Wait(1).Send(PopCondition.Create(Condition.m3_fail));

        game.StartLevel("3");
        game.Send(PopCondition.Create(Condition.m3_fail));
        Assert.Equal([Rows[0]], asked);
    }

    /// <summary>The rows stand in the table against their order.</summary>
    static TestGame WithChain(string eats, bool hasStories = false) => new(new()
    {
        PopUps = true,
        Stories = hasStories,
        Tables =
        {
            ["pop_dialog"] = rows =>
            {
                rows.Clear();
                for (int i = 2; i >= 0; i--)
                    rows.Add(new JsonObject
                    {
                        ["id"] = i + 1, ["name"] = "", ["condition"] = "m3_fail", ["event"] = $"{Rows[i]}",
                            ["eat"] = eats[i] - '0', ["order"] = i,
                    });
            },
        },
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the player quits before coming home
    public void A_feature_is_announced_once_after_the_win_that_opens_it(bool quits)
    {
        using var game = new TestGame(new() { PopUps = true, Level = 4 });
        game.CloseDialogs();
        var shown = game.Hear((NewFeatureShown e) => e.entry.Id);

        game.StartLevel("4");
        game.Run("play").Until<QMatch3.QM3GameLevelCompleteDialog>();
        if (quits) shown = game.Restart().Hear((NewFeatureShown e) => e.entry.Id);
        else game.Wait(3).Press("continueButton");
        game.Until<QMainNewFeatureDialog>();
        Assert.Equal("Daily quests", game.Text("titleLabel"));
        game.Wait(1).PressBack().Wait(1);
        Assert.Equal(["daily_quest"], shown);
        Assert.True(QMenuButtonManager.Instance.GetState(QMenuButtonManager.MenuButtonId.DAILYTASK).newFeature);

        game.Restart();
        game.CloseDialogs();
        game.Send(PopCondition.Create(Condition.m3_pass));
        Assert.IsType<QMainDialog>(game.Top);
    }
}

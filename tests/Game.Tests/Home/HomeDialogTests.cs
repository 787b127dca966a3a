using GameEvents;

namespace FernWick.Game.Tests;

/// <summary>
/// What the dialogs round the home do to the player's record and settings. A refill costs 60 gems, and 30 energy is full.
/// </summary>
public sealed class HomeDialogTests : IDisposable
{
    readonly TestGame _game = new();
    readonly List<string> _heard = [];

    public HomeDialogTests()
    {
        QEventManager.Instance.Listen<ErasePrepare>(e => _heard.Add($"level {e.levelId}"));
        QEventManager.Instance.Listen<PromptShowTip>(e => _heard.Add(e.text));
    }

    public void Dispose() => _game.Dispose();

    QUserData Record => _game.Record;
    static QGameDialogBase Top => QUIManager.Instance.GetTop()!;

    void Click(string button)
    {
        Top.Node.FindDeep(button)!.Get<Button>()!.Click();
        _game.Wait(1);
    }

    [Theory] // energy, gems, refills; whether the refill is unticked; what is left
    [InlineData(4, 100, 0, false, 30, 40, 0)]
    [InlineData(0, 60, 0, false, 30, 0, 0)]
    [InlineData(4, 59, 0, false, 4, 59, 0)]
    [InlineData(4, 100, 2, false, 30, 100, 1)]
    [InlineData(4, 100, 2, true, 30, 40, 2)]
    public void Energy_is_filled_for_gems_or_with_a_refill(int energy, int gems, int refills, bool unticked,
        int energyLeft, int gemsLeft, int refillsLeft)
    {
        Record.energyData.DecreaseEnergy((int)Record.energyData.curValue - energy);
        Record.ModifyGems(gems - (int)Record.GetGems());
        Record.m3UserData.ClearBoosters();
        if (refills > 0) Record.m3UserData.AddBoosterCount("fill_energy", refills);

        _game.Send(new ShowEnergyDialog());
        _game.Wait(1);
        if (unticked) Click("booster");
        Button confirm = Top.Node.FindDeep("confirm")!.Get<Button>()!;
        confirm.Click();
        confirm.Click();
        _game.Wait(3);
        Assert.Equal((energyLeft, gemsLeft, refillsLeft),
            (Record.energyData.curValue, Record.GetGems(), Record.m3UserData.GetBoosterCount("fill_energy")));
    }

    [Fact]
    public void Energy_that_comes_back_while_the_dialog_closes_is_not_paid_for()
    {
        Record.ModifyGems(500);
        Record.m3UserData.ClearBoosters();
        Record.energyData.DecreaseEnergy(1);
        long gems = Record.GetGems();
        _game.Send(new ShowEnergyDialog()).Wait(1);
        Top.Node.FindDeep("confirm")!.Get<Button>()!.Click();
        Record.energyData.IncreaseEnergy(1, fromCd: true);
        Assert.Equal(gems, _game.Wait(2).Record.GetGems());
    }

    [Fact]
    public void Energy_that_comes_back_meanwhile_leads_to_the_next_level()
    {
        Record.energyData.DecreaseEnergy(1);
        _game.Send(new ShowEnergyDialog());
        _game.Wait(1);
        Record.energyData.IncreaseEnergy(1, fromCd: false);
        Click("confirm");
        Assert.Equal([$"level {Record.GetLevel()}"], _heard);
    }

    [Fact]
    public void The_name_can_be_changed_once()
    {
        string before = Record.GetUserName();
        Name("Mia#");
        Assert.Equal(before, Record.GetUserName());
        Assert.IsType<QMainNameChangeDialog>(Top);
        Name(" Mia ");
        Assert.Equal(("Mia", 1), (Record.GetUserName(), Record.nameChangedTimes));

        Click("changeName");
        Assert.IsType<QMainSettingDialog>(Top);
        Assert.Equal(["That name won't work. Please try another one.", "You've already changed your name."], _heard);
    }

    void Name(string name)
    {
        if (Top is QMainDialog) Click("uiSettings");
        if (Top is QMainSettingDialog) Click("changeName");
        ((QMainNameChangeDialog)Top).input.Text = name;
        Click("okButton");
    }

    [Fact]
    public void In_a_story_the_name_must_be_given_and_costs_no_change()
    {
        QUIManager.Instance.PushDialog("Main_Name_Change_Dialog")!.InitForFTE("");
        _game.Wait(1);
        Top.OnBackKey();
        Click("okButton");
        Assert.IsType<QMainNameChangeDialog>(Top);
        _game.Click(new(100, 900)).Run("type Ann"); // a click beside the panel
        Click("okButton");
        Assert.Equal(("Ann", 0), (Record.GetUserName(), Record.nameChangedTimes));
        Assert.IsType<QMainDialog>(Top);
    }

    [Fact]
    public void A_room_that_waits_for_the_level_tells_which()
    {
        QTableRoom.Entry bedroom = QTableManager.Instance.GetRoomByID(2)!;
        _game.Send(ShowLockLevelTip.Create(_game.RoomData, bedroom));
        _game.Wait(1);
        Assert.Equal("Reach level 8 to open Bedroom.", ((QCommonMessageImageDialog)Top).desc!.Text);
        ((QCommonMessageImageDialog)Top).OnDone();
        _game.Wait(1);
        Assert.Equal([$"level {Record.GetLevel()}"], _heard);
    }

    [Fact]
    public void Every_button_that_shows_at_home_does_something()
    {
        List<Button> buttons = [];
        _game.Home.Node.Find("screen")!.GetAllBelow(buttons);
        List<string> dead = [];
        foreach (Button button in buttons)
        {
            if (!button.Node.IsActive || !button.Node.Touchable) continue;
            if (!_game.World.Root.WorldRect.Contains(button.Node.WorldRect.Center)) continue;
            _heard.Clear();
            int open = QUIManager.Instance.GetDialogDepth();
            button.Click();
            bool unfolded = button.Node.Name == "fold" && _game.Home.uiMenu.Find("tray")!.IsActive;
            if (QUIManager.Instance.GetDialogDepth() == open && _heard.Count == 0 && !unfolded) dead.Add(button.Node.Name);
            QUIManager.Instance.ClearDialogsTillLevel(1);
            _game.Wait(0.5);
        }
        Assert.Empty(dead);
    }
}

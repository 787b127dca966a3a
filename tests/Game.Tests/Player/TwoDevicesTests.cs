using FernWick.Server;
using GameEvents;
using static FernWick.Game.QUserVersionMap;

namespace FernWick.Game.Tests;

/// <summary>One account on two devices, against the server over HTTP.</summary>
public sealed class TwoDevicesTests : SharedServerTests
{
    public override async Task InitializeAsync()
    {
        await base.InitializeAsync();
        Bind("desk", "laptop");
    }

    TestGame Start(string device, TestOptions? options = null) =>
        StartGame((options ?? new()) with { Device = device, Settings = new() { MainServers = [Host.Address] } });

    /// <summary>Starts a device that has only been switched on so far, and takes the server's record should it be asked.</summary>
    TestGame Join(string device)
    {
        TestGame game = Start(device);
        if (game.Top is QMainDataChangeDialog) game.Press("chooseServer").Press("confirm");
        return game.UntilSynced();
    }

    static TestGame Play(TestGame game, int coins, int level)
    {
        using (game.Record.ChangeTogether())
        {
            game.Record.SetCoins(coins);
            game.Record.SetFinishedLevel(level - 1);
            game.Record.SetLevel(level);
        }
        return game;
    }

    [Fact]
    public void A_new_device_goes_on_where_the_other_was()
    {
        TestGame desk = Play(Join("desk"), 4321, 5).UntilSynced();

        TestGame laptop = Join("laptop");
        Assert.Equal((4321, 4321), (laptop.Record.GetCoins(), laptop.Saved("_coins")));
        Assert.Equal(desk.Record.GetUserId(), laptop.Record.GetUserId());
    }

    [Fact]
    public void A_second_device_asks_above_the_first_story()
    {
        Play(Join("desk"), 4321, 5).UntilSynced();

        TestGame laptop = Start("laptop", TestOptions.Everything).Wait(5);
        Assert.IsType<QMainDataChangeDialog>(laptop.Top);
        laptop.Send(GameToHome.Create()).Wait(5); // as a room that was slow to load, it closes all dialogs
        Assert.IsType<QMainDataChangeDialog>(laptop.Top);
        Assert.True(QAccountManager.Instance.IsDataUnstable);
        laptop.Press("chooseServer").Press("confirm");
        Assert.False(QAccountManager.Instance.IsDataUnstable);
        Assert.Equal((4321, 5), (laptop.Record.GetCoins(), laptop.Record.GetLevel()));
    }

    [Theory]
    [InlineData("chooseLocal", 100, 7)]
    [InlineData("chooseServer", 200, 8)]
    public void When_both_have_played_the_player_chooses(string choice, long coins, int level)
    {
        TestGame desk = Play(Join("desk"), 50, 6);
        desk.World.Pause(true); // left open, without the focus
        desk.World.Get<Requests>().WaitForReplies(TimeSpan.FromSeconds(10));
        TestGame laptop = Join("laptop");
        Assert.Equal(50, laptop.Record.GetCoins()); // sent before the next save was due
        Play(laptop, 200, 8).UntilSynced();
        desk.PassHours(5).World.Pause(false);

        // The desk goes on with what it has: the server refuses it, and says so once.
        List<DateTime> refusals = desk.Hear<ShowUserConflict>(), logins = desk.Hear<LoginFinished>();
        Play(desk, 100, 7).Until(() => refusals.Count > 0).Wait(5);
        Assert.Single(refusals);
        desk.Record.dailyTaskData.AddProgress(2, 1); // short of the goal, so it isn't written yet

        desk.Press(desk.Until<QCommonMessageDialog>().buttonOneLabel.Node).Until<QMainDataChangeDialog>();
        Assert.Empty(logins);
        Assert.Equal((100, 1), (desk.Record.GetCoins(), desk.Record.dailyTaskData.GetProgress(2)));
        desk.Press(choice).Press("confirm");
        Assert.Single(logins);
        Assert.Equal((coins, level), (desk.Record.GetCoins(), desk.Record.GetLevel()));

        // What was chosen is now the newest everywhere.
        desk.UntilSynced();
        laptop.Restart();
        Assert.Equal(RecordMergeResult.UseServer, QAccountManager.Instance.lastTimeMergeResult);
        Assert.Equal((coins, level), (laptop.Record.GetCoins(), laptop.Record.GetLevel()));
    }

    /// <summary>A copy of the data folder logs in elsewhere: the next save is refused, although this record is the newest.</summary>
    TestGame Refuse(TestGame desk)
    {
        Ask("/v2/login/login", "desk", "");
        desk.Record.SetCoins(4321);
        desk.Until<QCommonMessageDialog>();
        return desk;
    }

    [Theory]
    [InlineData("a room has loaded")]
    [InlineData("a story begins")]
    [InlineData("a save is refused again")]
    public void The_notice_stands_until_the_player_has_reconnected(string disturbance)
    {
        TestGame desk = Refuse(Start("desk", LateLoginTests.OneStory).UntilSynced());
        desk.ExpectError("401"); // the home asks for mail
        switch (disturbance)
        {
            case "a room has loaded": desk.Send(GameToHome.Create()); break;
            case "a story begins": desk.Send(LateLoginTests.Postcard); break;
            default: desk.Send(ShowUserConflict.Create()); break;
        }
        desk.Wait(3).Press("buttonOne").UntilSynced();
        Assert.Null(desk.Ui.FindDialog(Dialogs.Common_Message_text_Dialog));

        Assert.Equal(4321, Join("laptop").Record.GetCoins());
    }

    [Fact]
    public async Task A_reconnect_that_fails_is_asked_for_again()
    {
        TestGame desk = Refuse(Join("desk"));
        desk.ExpectError("WWW");
        string address = Host.Address;
        await Host.DisposeAsync();
        var answers = desk.Hear((ServerUserDataGot sent) => sent.isSuccess);
        desk.Press("buttonOne").Until(() => answers.Count > 0).Until<QCommonMessageDialog>();

        Host = await GameServerHost.Start(Server, new Uri(address).Port);
        desk.Press("buttonOne").UntilSynced();
        Assert.Equal([false, true], answers);
        Assert.IsType<QMainDialog>(desk.Top);
        Assert.Equal(4321, Join("laptop").Record.GetCoins());
    }

    [Fact]
    public void A_story_that_the_notice_has_closed_is_told_after_the_reconnect()
    {
        TestGame desk = Start("desk", LateLoginTests.OneStory).UntilSynced().Send(LateLoginTests.Postcard);
        desk.Until<QStoryDialogBase>();
        Refuse(desk).Press("buttonOne").Until<QStoryDialogBase>();
        Assert.Equal(RecordMergeResult.UseLocal, QAccountManager.Instance.lastTimeMergeResult);
        desk.Run("read").UntilSynced().Press("uiMatch3").Until<QM3PregameDialog>();
        Assert.True(desk.Record.IsStoryPassed("postcard"));
    }

    [Fact]
    public void The_choice_is_made_in_two_dialogs_and_can_be_thought_over()
    {
        TestGame desk = Join("desk");
        Play(Join("laptop"), 200, 8).UntilSynced();
        QMainDataChangeDialog dialog = Play(desk, 100, 7).Restart().Until<QMainDataChangeDialog>();
        List<DateTime> logins = desk.Hear<LoginFinished>();

        Assert.Equal(("100", "200"), (dialog.txtCoinLocal.Text, dialog.txtCoinSvr.Text));
        Assert.Equal(("7", "8"), (dialog.txtLevelLocal.Text, dialog.txtLevelSvr.Text));
        desk.Press("chooseLocal").Press("cancel");
        Assert.Same(dialog, desk.Top);
        Assert.True(QAccountManager.Instance is { IsDataChoosing: true, IsDataConfirming: false });
        Assert.Equal(100, desk.Record.GetCoins());

        desk.Press("chooseServer").Press("confirm").Until<QMainDialog>();
        Assert.False(QAccountManager.Instance.IsDataUnstable);
        Assert.Equal(200, desk.Record.GetCoins());
        Assert.Single(logins);
    }

    [Fact]
    public void What_was_played_without_the_server_reaches_it_at_the_next_login()
    {
        TestGame desk = Play(Join("desk"), 77, 1).Restart();
        Assert.Equal(RecordMergeResult.UseLocal, QAccountManager.Instance.lastTimeMergeResult);
        desk.UntilSynced();

        Assert.Equal(77, Join("laptop").Record.GetCoins());
    }

    [Fact]
    public void Devices_used_in_turns_never_ask()
    {
        TestGame[] devices = [Join("desk").Quit(), Join("laptop").Quit()];
        for (int turn = 1; turn < 6; turn++)
        {
            TestGame device = devices[(turn + 1) % 2].Start(TimeSpan.FromHours(turn));
            Assert.Equal(RecordMergeResult.UseServer, QAccountManager.Instance.lastTimeMergeResult);
            Assert.Equal(turn, device.Record.GetLevel());
            device.Record.energyData.DecreaseEnergy(6);  // some of it comes back while both are off
            Play(device, 100, turn + 1).Quit();          // before the next save is due
        }
    }

    [Fact]
    public void New_days_alone_are_no_changes()
    {
        TestGame desk = Play(Join("desk"), 100, 20).UntilSynced();
        Join("laptop");
        List<DateTime> refusals = desk.Hear<ShowUserConflict>();
        for (int day = 0; day < 8; day++) desk.PassDays(1); // with the whole weekly challenge
        Assert.Empty(refusals);
        desk.Restart();
        Assert.Equal(RecordMergeResult.UseServer, QAccountManager.Instance.lastTimeMergeResult);
    }

    [Fact]
    public void A_device_that_only_looks_changes_nothing()
    {
        TestGame desk = Play(Join("desk"), 100, 7).UntilSynced();
        TestGame laptop = Join("laptop");
        Play(desk.Restart(), 200, 8).Kill(); // before it is sent
        laptop.Restart().Wait(3).Quit();
        Assert.IsType<QMainDialog>(desk.Start().Top);
        Assert.Equal(200, desk.Record.GetCoins());
    }

    [Fact]
    public void What_a_device_has_not_sent_is_never_replaced_unasked()
    {
        TestGame desk = Play(Join("desk"), 100, 7).Kill();

        // The laptop's player is asked, too, after playing for long; but that answer tells nothing of the desk's last level.
        TestGame laptop = Start("laptop");
        for (int change = 0; change < 50; change++) laptop.Record.SetCoins(change);
        laptop.Press("chooseServer").Press("confirm");
        Play(laptop, 200, 8).UntilSynced().Quit();

        Assert.IsType<QMainDataChangeDialog>(desk.Start().Top);
        desk.Press("chooseLocal").Press("confirm").UntilSynced();
        Assert.Equal(7, laptop.Start().Record.GetLevel());
    }

    [Fact]
    public void Copies_of_a_data_folder_are_devices_of_their_own()
    {
        TestGame desk = Join("desk").Quit();
        string folder = Directory.CreateTempSubdirectory("fernwick-copy").FullName;
        foreach (string file in Directory.GetFiles(desk.Folder)) File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));

        Play(desk.Start(), 100, 7).Kill();
        TestGame copy = Start("desk", new() { Folder = folder });
        for (int change = 0; change < 50; change++) copy.Record.SetCoins(change);
        copy.Kill();

        desk.Start().UntilSynced();
        Assert.IsType<QMainDataChangeDialog>(copy.Start().Top);
        copy.Kill();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Saves_wait_for_a_server_that_is_away()
    {
        TestGame desk = Join("desk");
        desk.ExpectError("WWW");
        (string address, long synced) = (Host.Address, desk.Record.syncId);
        await Host.DisposeAsync();
        Play(desk, 55, 1).Until(() => desk.Record.processId == synced + 2);
        Assert.Equal(synced, desk.Record.syncId);

        Host = await GameServerHost.Start(Server, new Uri(address).Port);
        desk.UntilSynced();
        Assert.Equal(55, Join("laptop").Record.GetCoins());
    }
}

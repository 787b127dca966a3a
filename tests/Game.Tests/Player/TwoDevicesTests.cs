using System.Text;
using System.Text.Json.Nodes;
using FernWick.Server;
using GameEvents;
using static FernWick.Game.QUserVersionMap;

namespace FernWick.Game.Tests;

/// <summary>One account on two devices, against the server over HTTP.</summary>
public sealed class TwoDevicesTests : IAsyncLifetime
{
    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-devices").FullName;
    GameServer _server = null!;
    GameServerHost _host = null!;

    public async Task InitializeAsync()
    {
        _server = GameServer.Open(Path.Combine(_folder, "server.db"));
        _host = await GameServerHost.Start(_server, 0);
        string token = (string)Ask("/v2/login/login", "desk", "")["session_token"]!;
        Assert.Equal("OK", (string?)Ask("/v2/account/bind_credential", "laptop", token)["err_code"]);
    }

    public async Task DisposeAsync()
    {
        await _host.DisposeAsync();
        _server.Dispose();
        Directory.Delete(_folder, true);
    }

    JsonNode Ask(string path, string device, string token)
    {
        byte[] body = Encoding.UTF8.GetBytes($$$"""{"projectId":"veran_del","credential":{"type":"Device","device_id":"{{{device}}}"}}""");
        return JsonNode.Parse(_server.Handle(new ServerRequest
        {
            Method = "POST",
            Path = path,
            Authorization = $"bearer {token}",
            CheckSum = GameServer.Sign(body, ""),
            Body = body,
        }).Text)!;
    }

    RecordGame Start(string device) => new(Path.Combine(_folder, device), device, _host.Address);

    [Fact]
    public void A_new_device_goes_on_where_the_other_was()
    {
        var desk = Start("desk").Login();
        desk.Record.SetCoins(4321);
        desk.WaitForSync();

        var laptop = Start("laptop").Login();
        Assert.Equal(RecordMergeResult.UseServer, QAccountManager.Instance.lastTimeMergeResult);
        Assert.Equal(4321, laptop.Record.GetCoins());
        Assert.Equal("4321", (string?)laptop.Saved()["_coins"]);
        Assert.Equal(desk.Record.GetUserId(), laptop.Record.GetUserId());
    }

    [Theory]
    [InlineData(RecordMergeResult.UseLocal, 100, 7)]
    [InlineData(RecordMergeResult.UseServer, 200, 8)]
    public void When_both_have_played_the_player_chooses(RecordMergeResult choice, long coins, int level)
    {
        RecordGame desk = Start("desk").Login(), laptop = Start("laptop").Login();
        Play(laptop, 200, 8);
        laptop.WaitForSync();

        // The desk goes on with what it has: the server refuses it, and says so once.
        Play(desk, 100, 7);
        desk.Wait(() => desk.Heard.Contains(nameof(ShowUserConflict))).Pass(5);
        Assert.Single(desk.Heard, nameof(ShowUserConflict));

        desk.Send(ProcessConflict.Create());
        desk.Login();
        Assert.DoesNotContain(nameof(LoginFinished), desk.Heard);
        Assert.Equal(100, desk.Record.GetCoins());
        desk.Choose(choice);
        Assert.Contains(nameof(LoginFinished), desk.Heard);
        Assert.Equal((coins, level), (desk.Record.GetCoins(), desk.Record.GetLevel()));

        // What was chosen is now the newest everywhere.
        desk.WaitForSync();
        laptop.Login();
        Assert.Equal(RecordMergeResult.UseServer, QAccountManager.Instance.lastTimeMergeResult);
        Assert.Equal((coins, level), (laptop.Record.GetCoins(), laptop.Record.GetLevel()));
    }

    [Fact]
    public void The_choice_is_made_in_two_dialogs_and_can_be_thought_over()
    {
        RecordGame desk = Start("desk").Login(), laptop = Start("laptop").Login();
        Play(laptop, 200, 8);
        laptop.WaitForSync();
        Play(desk, 100, 7);
        desk.Login().Pass(1);

        var dialog = Assert.IsType<QMainDataChangeDialog>(QUIManager.Instance.GetTop());
        Assert.Equal(("100", "200", "7", "8"),
            (dialog.txtCoinLocal.Text, dialog.txtCoinSvr.Text, dialog.txtLevelLocal.Text, dialog.txtLevelSvr.Text));
        desk.Click("chooseLocal").Click("cancel");
        Assert.Same(dialog, QUIManager.Instance.GetTop());
        Assert.True(QAccountManager.Instance is { IsDataChoosing: true, IsDataConfirming: false });
        Assert.Equal(100, desk.Record.GetCoins());

        desk.Click("chooseServer").Click("confirm");
        Assert.False(QAccountManager.Instance.IsDataUnstable);
        Assert.Null(QUIManager.Instance.GetTop());
        Assert.Equal(200, desk.Record.GetCoins());
        Assert.Single(desk.Heard, nameof(LoginFinished));
    }

    static void Play(RecordGame game, int coins, int level)
    {
        World.Current = game.World;
        using (game.Record.ChangeTogether())
        {
            game.Record.SetCoins(coins);
            game.Record.SetFinishedLevel(level - 1);
            game.Record.SetLevel(level);
        }
    }

    [Fact]
    public void What_was_played_offline_reaches_the_server_at_the_next_login()
    {
        var desk = Start("desk");
        desk.Record.SetCoins(77);
        desk = Start("desk").Login().WaitForSync();
        Assert.Equal(RecordMergeResult.UseLocal, QAccountManager.Instance.lastTimeMergeResult);

        Assert.Equal(77, Start("laptop").Login().Record.GetCoins());
    }

    [Fact]
    public async Task Saves_wait_for_a_server_that_is_away()
    {
        var desk = Start("desk").Login();
        string address = _host.Address;
        await _host.DisposeAsync();
        desk.Record.SetCoins(55);
        desk.Wait(() => desk.Record.processId == 2);
        Assert.Equal(0, desk.Record.syncId);

        _host = await GameServerHost.Start(_server, new Uri(address).Port);
        desk.WaitForSync();
        Assert.Equal(55, Start("laptop").Login().Record.GetCoins());
    }
}

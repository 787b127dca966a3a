using System.Text.Json.Nodes;
using FernWick.Server;
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class GameNetworkTests : IDisposable
{
    const string Nobody = "http://127.0.0.1:9";

    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-network").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Theory]
    [InlineData("{}", "040b4b370c7fb8b5d43dfc70c23f3a59")]
    [InlineData("", "484cd9ecc203f440443845d5c6c0a2c1")]
    public void Requests_are_signed(string body, string expected)
    {
        using var game = new TestGame(new() { Settings = new() { SigningText = "AbCdEfGh123456" }, WaitsForHome = false });
        Assert.Equal(expected, QGameNetwork.Instance.CalcSum(body));
    }

    [Fact]
    public async Task A_login_goes_from_one_server_to_the_next_and_remembers_who_answered()
    {
        var reports = new List<string>();
        string[] away = [Nobody, "http://127.0.0.1:10", "http://127.0.0.1:11", "http://127.0.0.1:12"];
        using (TestGame lonely = Start(away))
        {
            Assert.Equal([" False 4"], reports);
            Assert.Equal(away[0], QGameConfig.MainServer);
            Assert.False(lonely.World.Get<Preferences>().Has("main_url"));
        }

        using var server = GameServer.Open(Path.Combine(_folder, "server.db"));
        await using var host = await GameServerHost.Start(server, 0);
        reports.Clear();
        using TestGame game = Start(Nobody, host.Address);
        Assert.Equal([$"{host.Address}/v2/login/login True 1"], reports);
        Assert.Equal(host.Address, game.World.Get<Preferences>().GetText("main_url"));

        TestGame Start(params string[] servers) => new(new()
        {
            Settings = new() { MainServers = servers },
            ExpectedErrors = ["WWW"],
            Services = _ =>
                QEventManager.Instance.Listen<QGB_SendLoginNetwork>(sent => reports.Add($"{sent.url} {sent.res} {sent.retryCount}")),
        });
    }

    [Fact]
    public void Servers_that_would_show_the_players_session_to_others_are_not_used()
    {
        Assert.Equal(["https://game.example", "http://127.0.0.1:3000"],
            GameServers.ToUse(["http://game.example", "https://game.example/", "ftp://game.example", "http://127.0.0.1:3000"]));
        Assert.Equal([InnerServer.Address], GameServers.ToUse(["http://game.example"]));
    }

    [Fact]
    public void A_shaky_connection_shows_until_it_is_stable()
    {
        using var game = new TestGame();
        var logic = new Node("Network").Add<QNetworkLogic>();
        var heard = new List<bool>();
        QEventManager.Instance.Listen<NetworkSensitive>(sent => heard.Add(sent.isStable));
        logic.OnStateChanged(new NetworkStateSensitive { stable = true });
        logic.OnStateChanged(new NetworkStateSensitive { stable = false });
        logic.OnStateChanged(new NetworkStateSensitive { stable = true });
        Assert.Equal([false, true], heard);

        game.Send(NetworkSetEnv.Create(QNetworkLogic.NetworkEnv.IN_GAMING));
        Assert.IsType<GameHandler>(logic.Handler);
        logic.Handler.ShowWaiting(true);
        logic.Handler.ShowWaiting(true);
        Assert.Equal(1, QMainWaitingDialog.waitingDepth);
        logic.Handler.ShowWaiting(false);
        Assert.Equal(0, QMainWaitingDialog.waitingDepth);
    }

    [Fact]
    public void What_the_server_refuses_is_no_success()
    {
        using var game = new TestGame(new() { WaitsForHome = false });
        game.ExpectError("save_file err: 400");
        bool? isSaved = null;
        QGameNetwork.Instance.Save([], [], (isOk, _) => isSaved = isOk);
        Assert.False(isSaved); // nobody has logged in

        List<DateTime> logins = game.Hear<LoginFinished>();
        game.Until(() => logins.Count > 0, 30);
        isSaved = null;
        QGameNetwork.Instance.Save(new JsonObject { ["_coins"] = "-1" }, [], (isOk, _) => isSaved = isOk);
        game.Until(() => isSaved != null);
        Assert.False(isSaved);
    }
}

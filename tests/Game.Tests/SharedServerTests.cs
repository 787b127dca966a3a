using System.Text;
using System.Text.Json.Nodes;
using FernWick.Server;

namespace FernWick.Game.Tests;

/// <summary>The base of tests in which several games talk to one game server over HTTP. Time passes for all of them alike.</summary>
public abstract class SharedServerTests : IAsyncLifetime
{
    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-server").FullName;
    readonly List<TestGame> _games = [];
    readonly SetClock _clock = new();

    protected GameServer Server { get; private set; } = null!;
    protected GameServerHost Host { get; set; } = null!;
    protected virtual ServerSettings Settings => new();

    public virtual async Task InitializeAsync()
    {
        Server = GameServer.Open(Path.Combine(_folder, "server.db"), Settings, new ClockTime(_clock));
        Host = await GameServerHost.Start(Server, 0);
    }

    public async Task DisposeAsync()
    {
        foreach (TestGame game in _games) game.Dispose();
        await Host.DisposeAsync();
        Server.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <summary>Starts a game that ends with the test.</summary>
    protected TestGame StartGame(TestOptions options)
    {
        var game = new TestGame(options with { Clock = _clock });
        _games.Add(game);
        return game;
    }

    /// <summary>Lets the second device play on the account of the first.</summary>
    protected void Bind(string device, string other)
    {
        string token = (string)Ask("/v2/login/login", device, "")["session_token"]!;
        Assert.Equal("OK", (string?)Ask("/v2/account/bind_credential", other, token)["err_code"]);
    }

    /// <summary>Sends what a game on that device would, and returns the answer.</summary>
    protected JsonNode Ask(string path, string device, string token)
    {
        byte[] body = Encoding.UTF8.GetBytes($$$"""{"projectId":"veran_del","credential":{"type":"Device","device_id":"{{{device}}}"}}""");
        return JsonNode.Parse(Server.Handle(new ServerRequest
        {
            Method = "POST",
            Path = path,
            Authorization = $"bearer {token}",
            CheckSum = GameServer.Sign(body, ""),
            Body = body,
        }).Text)!;
    }
}

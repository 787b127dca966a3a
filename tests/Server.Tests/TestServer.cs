using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace FernWick.Server.Tests;

/// <summary>A server over a store of its own, asked as a game asks it.</summary>
sealed class TestServer : IDisposable
{
    const string SigningText = "AbCdEfGh123456";

    public static readonly ServerSettings Limits = new()
    {
        SigningText = SigningText,
        MaxBodyBytes = 100_000,
        MaxHomeBytes = 5000,
        MaxBriefsBytes = 10_000,
        MaxPictureBytes = 1000,
        MaxPictureStoreBytes = 50_000,
    };

    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-server").FullName;

    readonly ServerSettings _settings;
    readonly TimeProvider? _clock;

    public TestServer(ServerSettings? settings = null, TimeProvider? clock = null)
    {
        _settings = settings ?? Limits;
        _clock = clock;
        Server = Open();
    }

    public GameServer Server { get; private set; }
    public List<string> LogLines { get; } = [];
    public string DatabasePath => Path.Combine(_folder, "server.db");

    /// <summary>Stops the server, lets the test tamper with its file, and starts it again.</summary>
    public void Restart(Action<string> tamper)
    {
        Server.Dispose();
        tamper(DatabasePath);
        Server = Open();
    }

    GameServer Open()
    {
        var server = GameServer.Open(DatabasePath, _settings, _clock);
        server.Log = LogLines.Add;
        return server;
    }

    /// <summary>Runs a statement on the store from outside, and gives its first value.</summary>
    public object? Sql(string statement)
    {
        using var connection = new SqliteConnection($"Data Source={DatabasePath};Pooling=False");
        connection.Open();
        using var command = new SqliteCommand(statement, connection);
        return command.ExecuteScalar();
    }

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(_folder, true);
    }

    public JsonObject Post(string path, string body, string token = "", string? checkSum = null) =>
        Post(path, Encoding.UTF8.GetBytes(body), token, checkSum);

    public JsonObject Post(string path, byte[] bytes, string token, string? checkSum = null)
    {
        var reply = Server.Handle(new ServerRequest
        {
            Method = "POST",
            Path = path,
            Authorization = token.Length > 0 ? $"bearer {token}" : "",
            CheckSum = checkSum ?? GameServer.Sign(bytes, SigningText),
            Body = bytes,
        });
        return JsonNode.Parse(reply.Text)!.AsObject();
    }

    public Player Login(string deviceId)
    {
        var reply = Post("/v2/login/login", LoginBody(deviceId));
        Assert.Equal("OK", Code(reply));
        return new Player((string)reply["account"]!["id"]!, (string)reply["session_token"]!, reply["file"]);
    }

    public string Save(Player player, string data, string versions) =>
        Code(Post("/v2/file/save_file", $$"""{"files":[{"data_id":"1","data":{{data}},"ver_map":{{versions}}}]}""", player.Token));

    public JsonArray Mails(Player player) => Post("/v2/mail/get_new_mail", "", player.Token)["mails"]!.AsArray();

    public static string LoginBody(string deviceId, string project = "veran_del", string type = "Device") => $$"""
        {"projectId":"{{project}}","credential":{"type":"{{type}}","device_id":"{{deviceId}}","firebase_id_token":"","wx_code":""},
         "file_data_id":"1"}
        """;

    public static string Code(JsonObject reply) => (string)reply["err_code"]!;
}

sealed record Player(string Id, string Token, JsonNode? File);

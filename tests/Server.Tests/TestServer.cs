using System.Text;
using System.Text.Json.Nodes;
using FernWick.Server;

namespace FernWick.Server.Tests;

/// <summary>A server over a store of its own, asked as a game asks it.</summary>
sealed class TestServer : IDisposable
{
    const string SigningText = "AbCdEfGh123456";

    readonly string _folder = Directory.CreateTempSubdirectory("fernwick-server").FullName;

    public TestServer()
    {
        Server = GameServer.Open(DatabasePath, new ServerSettings { SigningText = SigningText, MaxBodyBytes = 100_000, MaxPictureBytes = 1000 });
        Server.Log = LogLines.Add;
    }

    public GameServer Server { get; }
    public List<string> LogLines { get; } = [];
    public string DatabasePath => Path.Combine(_folder, "server.db");

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(_folder, true);
    }

    public JsonObject Post(string path, string body, string token = "", string? checkSum = null)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(body);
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
        {"projectId":"{{project}}","credential":{"type":"{{type}}","device_id":"{{deviceId}}","firebase_id_token":"","wx_code":""},"file_data_id":"1"}
        """;

    public static string Code(JsonObject reply) => (string)reply["err_code"]!;
}

sealed record Player(string Id, string Token, JsonNode? File);

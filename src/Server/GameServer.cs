using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace FernWick.Server;

/// <summary>
/// Answers the games: login, the stored copy of a player's record, what others may see of it, mail, and shared pictures.
/// It trusts nothing that it is sent; a request that it refuses changes nothing. Any thread may call it.
/// </summary>
public sealed partial class GameServer(GameStore store, ServerSettings settings, TimeProvider? clock = null) : IDisposable
{
    internal const string UploadPath = "/upload/verandel";

    /// <summary>For whoever opens the printed address in a browser.</summary>
    const string Greeting = "The game server is running. Games that name this address in their settings.json play on it.";

    const string ProjectName = "veran_del";
    const string FileId = "1";
    const int MaxIdLength = 128;
    const int MaxBriefs = 200;

    /// <summary>The requests of the games, which carry a signed body.</summary>
    static readonly Dictionary<string, Func<GameServer, ServerRequest, JsonElement, ServerReply>> SignedRequests = new()
    {
        ["/v2/login/login"] = static (server, _, body) => server.Login(body),
        ["/v2/file/save_file"] = static (server, request, body) => server.SaveFile(request, body),
        ["/v2/file/batch_load_user_files"] = static (server, request, body) => server.LoadBriefs(request, body),
        ["/v2/mail/get_new_mail"] = static (server, request, _) => server.LoadMails(request),
        ["/v2/mail/read_mail"] = static (server, request, body) => server.RemoveMails(request, body),
        ["/v2/mail/send_new_mail"] = static (server, request, body) => server.SendMail(request, body),
        ["/v2/account/bind_credential"] = static (server, request, body) => server.BindDevice(request, body),
    };

    readonly TimeProvider _clock = clock ?? TimeProvider.System;

    /// <summary>Told of each refusal and fault. The lines hold no id, no token and nothing of a body.</summary>
    public Action<string>? Log { get; set; }

    public ServerSettings Settings => settings;

    long Now => _clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Opens the server over the store in <paramref name="databasePath"/>.</summary>
    public static GameServer Open(string databasePath, ServerSettings? settings = null, TimeProvider? clock = null) =>
        new(GameStore.Open(databasePath), settings ?? new ServerSettings(), clock);

    public void Dispose() => store.Dispose();

    public ServerReply Handle(ServerRequest request)
    {
        try
        {
            return RouteOrRestart(request);
        }
        catch (Refusal refusal)
        {
            Log?.Invoke($"{KnownPath(request)}: {refusal.Code}, {refusal.Message}");
            return Envelope(refusal.Code, refusal.Message, refusal.Status);
        }
        catch (Exception e)
        {
            Log?.Invoke($"{KnownPath(request)} failed: {e.GetType().Name}\n{e.StackTrace}");
            return Envelope(ReplyCode.GeneralError, "The server could not do that now.", 500);
        }
    }

    /// <summary>A store that turns out to be corrupt is replaced by an empty one: the games send their records again.</summary>
    ServerReply RouteOrRestart(ServerRequest request)
    {
        int generation = store.Generation;
        try
        {
            return Route(request);
        }
        catch (Exception e) when (GameStore.IsCorruption(e))
        {
            RestartStore(generation);
            return Route(request);
        }
    }

    void RestartStore(int generation)
    {
        if (!store.StartOver(generation)) return;
        Log?.Invoke("The store is damaged and was set aside.");
        foreach (Resident resident in _residents.Values) StoreResident(resident);
    }

    ServerReply Route(ServerRequest request) => request.Path switch
    {
        "/exists/verandel" => PictureExists(request),
        UploadPath => UploadPicture(request),
        "/picture/verandel" => ShowPicture(request),
        "/picture/logo" => ShowOwnPicture("logo.webp"),
        "/" when request.Method == "GET" => new ServerReply(200, Greeting) { ContentType = "text/plain; charset=utf-8" },
        _ when request.Path.StartsWith("/verandel/", StringComparison.Ordinal) => ShowPicturePage(request),
        _ => HandleSigned(request),
    };

    ServerReply HandleSigned(ServerRequest request)
    {
        if (request.Method != "POST") throw new Refusal(ReplyCode.UnsupportMethod, "Only POST is answered here.", 405);
        if (request.Body.Length > settings.MaxBodyBytes) throw new Refusal(ReplyCode.GeneralError, "The body is too large.", 413);
        CheckSignature(request);
        using var body = RequestBody.Parse(request.Body);
        return SignedRequests.TryGetValue(request.Path, out var answer)
            ? answer(this, request, body.Root)
            : throw new Refusal(ReplyCode.UnsupportMethod, "There is nothing at this address.", 404);
    }

    /// <summary>The signature of a body, as the games and the server both work it out.</summary>
    public static string Sign(ReadOnlySpan<byte> body, string signingText)
    {
        using var md5 = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        md5.AppendData(body);
        md5.AppendData(Encoding.UTF8.GetBytes(signingText));
        return Convert.ToHexStringLower(md5.GetHashAndReset());
    }

    void CheckSignature(ServerRequest request)
    {
        string expected = Sign(request.Body.Span, settings.SigningText);
        if (!CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(request.CheckSum)))
            throw new Refusal(ReplyCode.GeneralError, "The checksum does not fit the body.");
    }

    ServerReply Envelope(ReplyCode code, string message, int status = 200, Action<Utf8JsonWriter>? content = null)
    {
        using var stream = new MemoryStream();
        using (var json = new Utf8JsonWriter(stream))
        {
            json.WriteStartObject();
            json.WriteString("err_code", code.ToString());
            json.WriteString("err_msg", message);
            json.WriteString("server_time", Now.ToString(CultureInfo.InvariantCulture));
            content?.Invoke(json);
            json.WriteEndObject();
        }
        return new ServerReply(status, Encoding.UTF8.GetString(stream.GetBuffer(), 0, (int)stream.Length));
    }

    // A wrong path may hold anything, so only the known ones are logged.
    static string KnownPath(ServerRequest request) =>
        SignedRequests.ContainsKey(request.Path) || request.Path is "/exists/verandel" or UploadPath or "/picture/verandel"
            ? request.Path : "(unknown path)";

    static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
    static string NewSecret() => RandomNumberGenerator.GetHexString(64, lowercase: true);
    static string NewId() => RandomNumberGenerator.GetHexString(24, lowercase: true);
}

using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace FernWick.Server;

/// <summary>
/// Answers the games: login, the stored copy of a player's record, what others may see of it, mail, and shared pictures.
/// It trusts nothing that it is sent; a request that it refuses changes nothing. Any thread may call it.
/// </summary>
public sealed class GameServer(GameStore store, ServerSettings settings, TimeProvider? clock = null) : IDisposable
{
    const string ProjectName = "veran_del";
    const string FileId = "1";
    const int MaxIdLength = 128;
    const int MaxBriefs = 200;

    readonly TimeProvider _clock = clock ?? TimeProvider.System;

    /// <summary>Told of each refusal and fault. The lines hold no id, no token and nothing of a body.</summary>
    public Action<string>? Log { get; set; }

    public ServerSettings Settings => settings;

    long Now => _clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Opens the server over the store in <paramref name="databasePath"/>.</summary>
    public static GameServer Open(string databasePath, ServerSettings? settings = null) =>
        new(GameStore.Open(databasePath), settings ?? new ServerSettings());

    public void Dispose() => store.Dispose();

    public ServerReply Handle(ServerRequest request)
    {
        try
        {
            return request.Path switch
            {
                "/exists/verandel" => PictureExists(request),
                "/upload/verandel" => UploadPicture(request),
                _ => HandleSigned(request),
            };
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

    ServerReply HandleSigned(ServerRequest request)
    {
        if (request.Method != "POST") throw new Refusal(ReplyCode.UnsupportMethod, "Only POST is answered here.", 405);
        if (request.Body.Length > settings.MaxBodyBytes) throw new Refusal(ReplyCode.GeneralError, "The body is too large.", 413);
        CheckSignature(request);
        using var body = RequestBody.Parse(request.Body);
        return request.Path switch
        {
            "/v2/login/login" => Login(body.Root),
            "/v2/file/save_file" => SaveFile(request, body.Root),
            "/v2/file/batch_load_user_files" => LoadBriefs(request, body.Root),
            "/v2/mail/get_new_mail" => LoadMails(request),
            "/v2/mail/read_mail" => RemoveMails(request, body.Root),
            "/v2/mail/send_new_mail" => SendMail(request, body.Root),
            "/v2/account/bind_credential" => BindDevice(request, body.Root),
            _ => throw new Refusal(ReplyCode.UnsupportMethod, "There is nothing at this address.", 404),
        };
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

    ServerReply Login(JsonElement body)
    {
        if (body.Text("projectId") != ProjectName) throw new Refusal(ReplyCode.UnknownProject, "Unknown project.", 200);
        string deviceId = DeviceOf(body);
        string deviceHash = Hash(deviceId);
        string token = NewSecret();
        string accountId = store.Together(() =>
        {
            string id = store.AccountOfDevice(deviceHash) ?? AddAccount(deviceHash);
            store.StartSession(Hash(token), deviceHash, id, Now);
            return id;
        });
        var file = body.TryGetProperty("file_data_id", out _) ? store.LoadFile(accountId) : null;
        return Envelope(ReplyCode.OK, "", 200, json =>
        {
            json.WriteStartObject("account");
            json.WriteString("id", accountId);
            // The other devices' ids are what they log in with: they stay here.
            json.WriteStartArray("devices");
            json.WriteStringValue(deviceId);
            json.WriteEndArray();
            json.WriteEndObject();
            json.WriteString("session_token", token);
            if (file == null) return;
            json.WriteStartObject("file");
            json.WriteNumber("data_id", int.Parse(FileId));
            json.WritePropertyName("data");
            json.WriteRawValue(file.Data);
            json.WritePropertyName("ver_map");
            json.WriteRawValue(file.VersionMap);
            json.WriteEndObject();
        });
    }

    /// <summary>
    /// The id of the device that asks. It is the proof of who asks, whatever kind of credential carries it: a social
    /// account adds nothing to it, and its tokens can't be verified here.
    /// </summary>
    static string DeviceOf(JsonElement body)
    {
        var credential = body.Object("credential");
        string type = credential.Text("type");
        if (type is not ("Device" or "Facebook")) throw new Refusal(ReplyCode.UnsupportMethod, "This kind of login is not offered.", 200);
        if (credential.OptionalText("firebase_id_token").Length > 0 || credential.OptionalText("wx_code").Length > 0)
            throw new Refusal(ReplyCode.FacebookVerifyFailed, "The social login can't be verified.", 200);
        string deviceId = credential.Text("device_id");
        if (deviceId.Length is 0 or > MaxIdLength) throw new Refusal(ReplyCode.LoginFailed, "The device id has a wrong length.", 200);
        return deviceId;
    }

    string AddAccount(string deviceHash)
    {
        string accountId = NewId();
        store.AddAccount(accountId, null, Now);
        store.AddDevice(deviceHash, accountId);
        foreach (string mail in WelcomeMails.All) store.AddMail(NewId(), accountId, mail, Now, 0);
        return accountId;
    }

    ServerReply SaveFile(ServerRequest request, JsonElement body)
    {
        var session = FindSession(request);
        var files = body.Array("files");
        if (files.GetArrayLength() != 1) throw new Refusal(ReplyCode.GeneralError, "One file is saved at a time.");
        var file = files[0];
        if (file.Text("data_id") != FileId) throw new Refusal(ReplyCode.GeneralError, "There is no such file.");
        var data = file.Object("data");
        var versions = RecordRules.ReadVersionMap(file.Object("ver_map"));
        RecordRules.Check(data, session.AccountId);
        // The same device has logged in from elsewhere since: whoever plays here must merge first.
        if (session.Replaced) return Conflict();

        return store.Together(() =>
        {
            if (store.LoadVersionMap(session.AccountId) is { } stored && RecordRules.HasNewerThan(stored, versions)) return Conflict();
            store.SaveFile(session.AccountId, new StoredFile(data.GetRawText(), file.GetProperty("ver_map").GetRawText()), Now);
            return Envelope(ReplyCode.OK, "");
        });
    }

    ServerReply Conflict() => Envelope(ReplyCode.SaveVerionConflict, "The stored copy has changes that this one lacks.");

    ServerReply LoadBriefs(ServerRequest request, JsonElement body)
    {
        FindValidSession(request);
        int idType = body.Number("id_type");
        if (body.Text("file_data_id") != FileId) throw new Refusal(ReplyCode.GeneralError, "There is no such file.");
        List<string> ids = body.Texts("ids"), fields = body.Texts("fields");
        if (ids.Count > MaxBriefs) throw new Refusal(ReplyCode.GeneralError, "Too many players are asked for at once.");
        foreach (string field in fields)
            if (!RecordRules.MayOthersRead(field)) throw new Refusal(ReplyCode.GeneralError, "A field is asked for that is not public.");

        return Envelope(ReplyCode.OK, "", 200, json =>
        {
            json.WriteStartObject("briefs");
            foreach (string id in ids.Distinct())
            {
                string? accountId = idType switch { UserIds => id, SocialIds => store.AccountOfSocialId(id), _ => null };
                if (accountId == null || store.LoadFile(accountId) is not { } file) continue;
                json.WriteStartObject(id);
                json.WriteStartObject("data");
                using var record = JsonDocument.Parse(file.Data);
                foreach (string field in fields.Distinct())
                {
                    if (field == "_userId") json.WriteString(field, accountId);
                    else if (field == "_facebookId") json.WriteString(field, idType == SocialIds ? id : "");
                    else if (RecordRules.Find(record.RootElement, field) is { } value)
                    {
                        json.WritePropertyName(field);
                        value.WriteTo(json);
                    }
                }
                json.WriteEndObject();
                json.WriteEndObject();
            }
            json.WriteEndObject();
        });
    }

    const int UserIds = 0;
    const int SocialIds = 2;

    /// <summary>
    /// Gives a player who exists only here, as a friend to visit, the record <paramref name="data"/>. The game's own
    /// people are no login: no device opens their account.
    /// </summary>
    public void SetResident(string socialId, string data) => store.Together(() =>
    {
        string? accountId = store.AccountOfSocialId(socialId);
        if (accountId == null) store.AddAccount(accountId = NewId(), socialId, Now);
        store.SaveFile(accountId, new StoredFile(data, "{}"), Now);
        return true;
    });

    ServerReply LoadMails(ServerRequest request)
    {
        string accountId = FindValidSession(request).AccountId;
        var mails = store.LoadMails(accountId, Now);
        return Envelope(ReplyCode.OK, "", 200, json =>
        {
            json.WriteStartArray("mails");
            foreach (var mail in mails)
            {
                json.WriteStartObject();
                json.WriteString("_id", mail.Id);
                json.WritePropertyName("content");
                json.WriteRawValue(mail.Content);
                json.WriteString("to", accountId);
                json.WriteNumber("created_time", mail.CreatedTime);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        });
    }

    ServerReply RemoveMails(ServerRequest request, JsonElement body)
    {
        string accountId = FindValidSession(request).AccountId;
        var ids = body.Texts("mail_ids");
        return store.Together(() =>
        {
            foreach (string id in ids) store.RemoveMail(id, accountId);
            return Envelope(ReplyCode.OK, "");
        });
    }

    ServerReply SendMail(ServerRequest request, JsonElement body)
    {
        string sender = FindValidSession(request).AccountId;
        string content = EnergyGift.Check(body.Object("mail"), sender);
        var recipients = body.Texts("to");
        if (recipients.Count is 0 or > MaxBriefs) throw new Refusal(ReplyCode.GeneralError, "A mail goes to at least one player and at most 200.");
        int seconds = body.TryGetProperty("expired_seconds", out _) ? body.Number("expired_seconds") : 0;
        if (seconds < 0) throw new Refusal(ReplyCode.GeneralError, "A mail can't have expired before it is sent.");

        return store.Together(() =>
        {
            foreach (string recipient in recipients.Distinct())
                if (store.AccountExists(recipient) && store.CountMails(recipient) < settings.MaxMailsPerPlayer)
                    store.AddMail(NewId(), recipient, content, Now, seconds);
            return Envelope(ReplyCode.OK, "");
        });
    }

    /// <summary>Lets another device log in to the account of the session. Only who holds that device knows its id.</summary>
    ServerReply BindDevice(ServerRequest request, JsonElement body)
    {
        string accountId = FindValidSession(request).AccountId;
        string deviceHash = Hash(DeviceOf(body));
        return store.Together(() =>
        {
            string? owner = store.AccountOfDevice(deviceHash);
            if (owner != null && owner != accountId) return Envelope(ReplyCode.FacebookAlreadyBind, "The device belongs to another account.");
            if (owner == null) store.AddDevice(deviceHash, accountId);
            return Envelope(ReplyCode.OK, "");
        });
    }

    ServerReply PictureExists(ServerRequest request) => new(200, store.HasPicture(request.PictureName) ? "1" : "0");

    ServerReply UploadPicture(ServerRequest request)
    {
        if (request.Method != "POST") throw new Refusal(ReplyCode.UnsupportMethod, "Only POST is answered here.", 405);
        if (request.Body.Length > settings.MaxPictureBytes) throw new Refusal(ReplyCode.GeneralError, "The picture is too large.", 413);
        if (!IsPictureName(request.PictureName)) throw new Refusal(ReplyCode.GeneralError, "The picture has no plain name.");
        var bytes = request.Body.Span;
        if (!bytes.StartsWith(PngStart) && !bytes.StartsWith(JpegStart))
            throw new Refusal(ReplyCode.GeneralError, "Only PNG and JPEG pictures are kept.");
        store.AddPicture(request.PictureName, request.Body.ToArray(), Now);
        return Envelope(ReplyCode.OK, "");
    }

    static ReadOnlySpan<byte> PngStart => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];
    static ReadOnlySpan<byte> JpegStart => [0xFF, 0xD8, 0xFF];

    static bool IsPictureName(string name) =>
        name.Length is > 0 and <= MaxIdLength && name[0] != '.' && name.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_' or '.');

    Session FindSession(ServerRequest request)
    {
        const string scheme = "bearer ";
        string header = request.Authorization;
        string token = header.StartsWith(scheme, StringComparison.OrdinalIgnoreCase) ? header[scheme.Length..] : "";
        return (token.Length > 0 ? store.FindSession(Hash(token)) : null)
            ?? throw new Refusal(ReplyCode.LoginFailed, "Log in first.", 401);
    }

    Session FindValidSession(ServerRequest request)
    {
        var session = FindSession(request);
        return session.Replaced ? throw new Refusal(ReplyCode.LoginFailed, "This device has logged in again since.", 401) : session;
    }

    ServerReply Envelope(ReplyCode code, string message, int status = 200, Action<Utf8JsonWriter>? content = null)
    {
        using var stream = new MemoryStream();
        using (var json = new Utf8JsonWriter(stream))
        {
            json.WriteStartObject();
            json.WriteString("err_code", code.ToString());
            json.WriteString("err_msg", message);
            json.WriteString("server_time", Now.ToString());
            content?.Invoke(json);
            json.WriteEndObject();
        }
        return new ServerReply(status, Encoding.UTF8.GetString(stream.GetBuffer(), 0, (int)stream.Length));
    }

    // A wrong path may hold anything, so only the known ones are logged.
    static string KnownPath(ServerRequest request) =>
        request.Path is "/v2/login/login" or "/v2/file/save_file" or "/v2/file/batch_load_user_files" or "/v2/mail/get_new_mail"
            or "/v2/mail/read_mail" or "/v2/mail/send_new_mail" or "/v2/account/bind_credential" or "/exists/verandel" or "/upload/verandel"
            ? request.Path : "(unknown path)";

    static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
    static string NewSecret() => RandomNumberGenerator.GetHexString(64, lowercase: true);
    static string NewId() => RandomNumberGenerator.GetHexString(24, lowercase: true);
}

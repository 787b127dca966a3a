using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace FernWick.Server;

/// <summary>Logins, sessions, and the devices of an account.</summary>
public sealed partial class GameServer
{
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
            // The other devices' ids are their login credentials, so they are never sent.
            json.WriteStartArray("devices");
            json.WriteStringValue(deviceId);
            json.WriteEndArray();
            json.WriteEndObject();
            json.WriteString("session_token", token);
            if (settings.TableGroups.Count > 0) json.WriteNumber("abtest_group_id", GroupOf(accountId));
            WriteUpdatePage(json);
            WriteContentVersion(json);
            if (file == null) return;
            json.WriteStartObject("file");
            json.WriteNumber("data_id", int.Parse(FileId, CultureInfo.InvariantCulture));
            json.WritePropertyName("data");
            json.WriteRawValue(file.Data);
            json.WritePropertyName("ver_map");
            json.WriteRawValue(file.VersionMap);
            json.WriteEndObject();
        });
    }

    /// <summary>The same at every login, and as likely as any other.</summary>
    int GroupOf(string accountId)
    {
        uint number = BinaryPrimitives.ReadUInt32LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(accountId)));
        return settings.TableGroups[(int)(number % settings.TableGroups.Count)];
    }

    void WriteUpdatePage(Utf8JsonWriter json)
    {
        if (settings.UpdatePage == "") return;
        json.WriteStartObject("config_vals");
        json.WriteString("googleplay_url", settings.UpdatePage);
        json.WriteString("ios_url", settings.UpdatePage);
        json.WriteEndObject();
    }

    void WriteContentVersion(Utf8JsonWriter json)
    {
        if (Settings.ContentVersion == 0) return;
        json.WriteStartObject("game_config");
        json.WriteString("ota_version_android", $"{Settings.ContentVersion}");
        json.WriteString("min_native_version_android", $"{Settings.OldestProgram}");
        json.WriteEndObject();
    }

    /// <summary>
    /// The id of the requesting device. It is the only proof of identity, whatever kind of credential carries it: a social account's tokens
    /// can't be verified here.
    /// </summary>
    static string DeviceOf(JsonElement body)
    {
        var credential = body.Object("credential");
        string type = credential.Text("type");
        if (type is not ("Device" or "Facebook"))
            throw new Refusal(ReplyCode.UnsupportMethod, "This kind of login is not offered.", 200);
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
        return accountId;
    }

    /// <summary>Lets another device log in to the account of the session. Knowing that device's id proves its possession.</summary>
    ServerReply BindDevice(ServerRequest request, JsonElement body)
    {
        string accountId = FindValidSession(request).AccountId;
        string deviceHash = Hash(DeviceOf(body));
        return store.Together(() =>
        {
            string? owner = store.AccountOfDevice(deviceHash);
            if (owner != null && owner != accountId)
                return Envelope(ReplyCode.FacebookAlreadyBind, "The device belongs to another account.");
            if (owner == null) store.AddDevice(deviceHash, accountId);
            return Envelope(ReplyCode.OK, "");
        });
    }

    /// <summary>
    /// Lets friends find the account by its id on a social network. No request leads here: it is for a host that has verified the id.
    /// </summary>
    public void SetSocialId(string accountId, string socialId) => store.SetSocialId(accountId, socialId);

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
}

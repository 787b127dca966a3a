using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using FernWick.Server;
using Google.Protobuf;
using KeshSDK;
using Proto;

namespace FernWick.Game;

/// <summary>A handler of one kind of server message.</summary>
public delegate void TocHandler(object message);

/// <summary>
/// The game's client of the game server: signed JSON over HTTP. What it sends and receives is the player's own business,
/// so the log only tells how long it is.
/// </summary>
public sealed partial class QGameNetwork : Singleton<QGameNetwork>
{
    /// <summary>The one file that the server keeps for each player.</summary>
    public const string DataID = "1";
    public const string CHECK_SUM_HEAD = "checksumflag";

    const int TimeOut = 60;

    /// <summary>Escapes only what JSON demands; these texts never end up in HTML.</summary>
    static readonly JsonSerializerOptions Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Dictionary<Type, TocHandler> handlerDic = [];

    string MD5_SIGING_KEY => World.Get<GameSettings>().SigningText;

    static QUserData? Record => QGameRuntime.Instance.userData;

    // ---- signing and sending

    public void MakeHTTPRequest(string url, string param, bool needToken, Action<bool, string>? onRequestResult, int timeout)
    {
        if (needToken) QHttpManager.Instance.MakeHTTPRequest(url, param, OnSendRequest, onRequestResult, timeout);
        else QHttpManager.Instance.MakeHTTPRequest(url, param, onRequestResult, timeout);
    }

    /// <summary>Signs a request and adds the token of the session.</summary>
    public void OnSendRequest(QNetworkHttpRequest req)
    {
        if (req.NeedToken && sessionToken.Length > 0)
        {
            Log.Info("HTTP >> token header is set");
            req.SetHeader("authorization", $"bearer {sessionToken}");
        }
        req.SetHeader(CHECK_SUM_HEAD, CalcSum(req.Param));
    }

    /// <summary>MD5 of the text followed by the signing text, as 32 hex digits.</summary>
    public string CalcSum(string data) => GameServer.Sign(Encoding.UTF8.GetBytes(data), MD5_SIGING_KEY);

    public static string HexToString(byte[] bytes) => Convert.ToHexStringLower(bytes);

    public bool CheckSum(string data, string signature) => CalcSum(data) == signature;

    void SendToMainServer(string path, JsonObject? body, Action<bool, string>? onResult) =>
        MakeHTTPRequest(QGameConfig.MainServer + path, Write(body), needToken: true, onResult, TimeOut);

    // ---- bodies and replies

    static string Write(JsonObject? body) => body?.ToJsonString(Compact) ?? "";

    static JsonObject Parse(string text)
    {
        try
        {
            return StrictJson.ParseObject(text);
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <summary>The result code of a reply, given by name or number; None when it is neither.</summary>
    static ServerErrCode CodeOf(JsonObject reply) =>
        Enum.TryParse(reply["err_code"].AsText(), out ServerErrCode code) && Enum.IsDefined(code) ? code : ServerErrCode.None;

    static bool IsOk(bool isOk, string text) => isOk && CodeOf(Parse(text)) == ServerErrCode.OK;

    static JsonArray Texts(IEnumerable<string> texts) => new([.. texts.Select(text => JsonValue.Create(text))]);

    // ---- messages of the binary protocol

    /// <summary>Frames a message of the binary protocol and drops the frame: no server of this game reads it.</summary>
    public void SendMessage(IMessage obj)
    {
        if (ProtoDic.ContainProtoType(obj.GetType())) _ = Frame(obj);
        else Log.Error($"Wrong proto type! {obj.GetType().FullName}");
    }

    /// <summary>The id of a registered message's class, then its encoding, without a length.</summary>
    internal static byte[] Frame(IMessage message)
    {
        var buffer = new QByteBuffer();
        buffer.WriteShort((ushort)ProtoDic.GetProtoIdByProtoType(message.GetType()));
        buffer.WriteBytes(message.ToByteArray());
        byte[] frame = buffer.ToBytes();
        buffer.Close();
        return frame;
    }

    public void AddHandler(Type type, TocHandler handler) =>
        handlerDic[type] = handlerDic.TryGetValue(type, out var others) ? others + handler : handler;

    // ---- the description of this game

    /// <summary>The parameters that describe this game in analytics and requests. None of them identifies the player.</summary>
    public Dictionary<string, object?> GetCommonInfo()
    {
        // A time of the local kind would have to fit the offset that this machine has at that time.
        var local = DateTime.SpecifyKind(QTimeUtils.GetLocalStableDateTime(), DateTimeKind.Unspecified);
        var now = new DateTimeOffset(local, World.Clock.Zone.GetUtcOffset(World.Clock.UtcNow));
        var info = new Dictionary<string, object?>();
        if (Record != null) info["user_id"] = "";
        info["group_id"] = QGameRuntime.Instance.currentABTestGroup.ToString(CultureInfo.InvariantCulture);
        info["group_version"] = QTableManager.Instance.GetGameConfigByID(1)?.AbtestVersion.ToString(CultureInfo.InvariantCulture);
        info["device_id"] = "";
        info["game_version"] = World.Get<Platform>().Version;
        info["language"] = QPlatformUtils.Instance.GetSystemLanguage();
        info["nation"] = QPlatformUtils.Instance.GetCountryCode();
        info["client_time"] = now.ToString("o");
        info["client_utc_time"] = now.UtcDateTime.ToString("o");
        info["mnc"] = "";
        info["mcc"] = "";
        info["android_id"] = GetAndroidId();
        return info;
    }

    /// <summary>No desktop has such an id.</summary>
    public static string GetAndroidId() => "";

    public void AddCommonFieldsToObj(JsonObject content)
    {
        populateJsonObjectFromDict(content, GetCommonInfo());
        content["buildEnv"] = QGameConfig.BuildEnv;
        content["buildNo"] = QGameConfig.BuildNumber;
    }

    public static void populateJsonObjectFromDict(JsonObject json, Dictionary<string, object?> dict)
    {
        foreach (var (key, value) in dict) json[key] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
    }
}

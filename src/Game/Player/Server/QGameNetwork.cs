using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using FernWick.Server;
using Google.Protobuf;
using KeshSDK;
using Proto;
using QJson;

namespace FernWick.Game;

/// <summary>A handler of one kind of server message.</summary>
public delegate void TocHandler(object message);

/// <summary>
/// The game's client of the game server: signed JSON over HTTP. What it sends and receives is the player's own business,
/// so the log only tells how long it is.
/// </summary>
public sealed class QGameNetwork : Singleton<QGameNetwork>
{
    /// <summary>The one file that the server keeps for each player.</summary>
    public const string DataID = "1";
    public const string CHECK_SUM_HEAD = "checksumflag";

    const string ProjectId = "veran_del";
    const string LoginPath = "/v2/login/login";
    const string Unauthorized = "401";
    const int TimeOut = 60;
    const int BiTimeOut = 10;
    const float FirstLoginWait = 0.1f;
    const float LongestLoginWait = 60;

    /// <summary>Escapes only what JSON demands; these texts never end up in HTML.</summary>
    static readonly JsonSerializerOptions Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Dictionary<Type, TocHandler> handlerDic = [];
    string sessionToken = "";
    DateTime _beginLoginTime;
    int _retryTimes;
    int _loginNumber;
    bool _isSessionRenewed;     // the session was renewed, and no save has been stored since
    float _nextLoginWait = FirstLoginWait;

    /// <summary>The player's id at the server, from the last login that it has answered.</summary>
    public string uid { get; private set; } = "";

    public LoginState loginState { get; private set; }

    string MD5_SIGING_KEY => World.Get<GameSettings>().SigningText;

    static QUserData? Record => QGameRuntime.Instance.userData;

    // What all requests share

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

    /// <summary>Tries one address after the other until one answers, which is then remembered.</summary>
    public void PostInternal(URLList lists, string query, string param, Action<bool, string> callback, int retry)
    {
        string url = lists.Url + query;
        Log.Info($"post try,{url}");
        MakeHTTPRequest(url, param, needToken: true, OnResult, TimeOut);

        void OnResult(bool isOk, string text)
        {
            if (isOk)
            {
                Log.Info("post ok");
                lists.Save();
                ReportLogin(url, true);
                callback(true, text);
                return;
            }
            if (lists.Next())
            {
                _retryTimes++;
                if (retry > 1)
                {
                    PostInternal(lists, query, param, callback, retry - 1);
                    return;
                }
                Log.Info("post fail!");
            }
            else
            {
                Log.Info($"bad url:{url}");
            }
            ReportLogin("", false);
            callback(false, text);
        }
    }

    public void PostMainServer(string query, string param, Action<bool, string> callback) =>
        PostInternal(QGameConfig.MainServerList, query, param, callback, QGameConfig.MainServerList.RetryCount);

    void ReportLogin(string url, bool res) => Send(
        GameEvents.QGB_SendLoginNetwork.Create(url, res, (World.Clock.UtcNow - _beginLoginTime).TotalSeconds, _retryTimes));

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

    static void TakeServerTime(JsonObject reply)
    {
        if (reply["server_time"].AsText() is not { } text) return;
        if (int.TryParse(text, CultureInfo.InvariantCulture, out int time)) QTimeUtils.SyncServerTime(time);
        else Log.Error($"server time format error {text.Length}");
    }

    // Login

    public static JsonObject CreateCredential(CredentialType type)
    {
        Log.Info("LoginProcedure >> CreateCredential");
        return new JsonObject
        {
            ["type"] = type.ToString(),
            ["device_id"] = Record?.GetClientId() ?? QPlatformUtils.Instance.GetUUID(),
            ["firebase_id_token"] = "",
            ["wx_code"] = "",
        };
    }

    /// <summary>
    /// Logs in. The outcome comes as one event: ServerUserDataGot or FacebookVerifiedFailed. Of several logins only the
    /// reply to the newest counts.
    /// </summary>
    public void Login(CredentialType type, string deviceId, string platformId)
    {
        _nextLoginWait = FirstLoginWait;
        SendLogin(type);
    }

    void SendLogin(CredentialType type)
    {
        int number = ++_loginNumber;
        _beginLoginTime = World.Clock.UtcNow;
        _retryTimes = 0;
        var body = new JsonObject { ["projectId"] = ProjectId, ["credential"] = CreateCredential(type), ["file_data_id"] = DataID };
        Log.Info("LoginProcedure >> Login");
        PostMainServer(LoginPath, Write(body), (isOk, text) =>
        {
            if (number == _loginNumber) OnLoginReply(type, isOk, text);
        });
    }

    void OnLoginReply(CredentialType type, bool isOk, string text)
    {
        Log.Info($"LoginProcedure >> result: {isOk}, msg: {text.Length}");
        try
        {
            if (isOk && text.Length > 0) TakeLoginReply(type, Parse(text));
            else FailLogin();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            SendServerData(false, null);
        }
    }

    void TakeLoginReply(CredentialType type, JsonObject reply)
    {
        QAccountManager.Instance.LastTimeLoginABTestGroupId = reply.ContainsKey("abtest_group_id") ? reply["abtest_group_id"].AsInt() : -1;
        QAccountManager.Instance.LastTimeLoginABTestOverride = reply["is_override_abtest_group"].AsBool();
        TakeServerTime(reply);
        switch (CodeOf(reply))
        {
            case ServerErrCode.OK:
                TakeAccount(reply);
                break;
            case ServerErrCode.UnknownProject:
                loginState = LoginState.Fail;
                int number = _loginNumber;
                Delay(_nextLoginWait, () =>
                {
                    if (number == _loginNumber) SendLogin(type);
                });
                _nextLoginWait = Math.Min(_nextLoginWait * 2, LongestLoginWait);
                break;
            case ServerErrCode.FacebookVerifyFailed:
                Send(GameEvents.FacebookVerifiedFailed.Create());
                break;
            default:
                FailLogin();
                break;
        }
    }

    void FailLogin()
    {
        loginState = LoginState.Fail;
        SendServerData(false, null);
    }

    void SendServerData(bool isSuccess, JsonObject? file) => Send(GameEvents.ServerUserDataGot.Create(isSuccess, file));

    void TakeAccount(JsonObject reply)
    {
        loginState = LoginState.Ok;
        if (reply["account"] is not JsonObject saved)
        {
            SendServerData(false, null);
            return;
        }
        _isSessionRenewed = false;
        TakeSession(reply, saved);
        if (reply["config_vals"] is JsonObject config) Send(GameEvents.ServerConfigUpdated.Create(config));

        // The whole choice between the two records runs inside this event.
        SendServerData(true, reply["file"] as JsonObject);
        if (reply["game_config"] is not JsonObject gameConfig) return;
        Log.Info($"OTA Procedure >> ota version ios = {gameConfig["ota_version_ios"]}, " +
            $"min native version ios = {gameConfig["min_native_version_ios"]}, " +
            $"ota version ios = {gameConfig["ota_version_android"]}, " +
            $"min native version ios = {gameConfig["min_native_version_android"]}");
        Send(GameEvents.ResourceOtaConfigGot.Create(gameConfig));
    }

    void TakeSession(JsonObject reply, JsonObject saved)
    {
        uid = saved["id"].AsText() ?? uid;
        if (Record?.Account is { } account) FillAccount(account, saved);
        sessionToken = reply["session_token"].AsText() ?? sessionToken;
        Log.Info("LoginProcedure >> a session token was received");
    }

    void FillAccount(Account account, JsonObject saved)
    {
        account.uid = uid;
        if (saved["devices"] is JsonArray devices)
        {
            account.devices.Clear();
            account.devices.AddRange(devices.Select(device => device.AsText()).OfType<string>());
        }
        account.facebookId = saved[QGameConfig.kFacebookId].AsText() ?? account.facebookId;
        account.firebaseId = saved[QGameConfig.kFirebaseId].AsText() ?? account.firebaseId;
        account.wxOpenId = saved[QGameConfig.kWxOpenId].AsText() ?? account.wxOpenId;
        account.wxSessionKey = saved[QGameConfig.kWxSessionKey].AsText() ?? account.wxSessionKey;
        account.wxUnionId = saved[QGameConfig.kWxUnionId].AsText() ?? account.wxUnionId;
        Log.Info($"LoginProcedure >> rsp, uid: {account.uid.Length}, devices: {account.devices.Count}");
    }

    /// <summary>After a failed login fetches a token, so that at least requests that change nothing work.</summary>
    public void EnsureToken(CredentialType type, string deviceId, string platformId, Action<bool> callback)
    {
        if (loginState != LoginState.Fail)
        {
            callback(loginState is LoginState.Ok or LoginState.HasToken);
            return;
        }
        Log.Info("LoginProcedure >> Login for Token");
        var body = new JsonObject { ["projectId"] = ProjectId, ["credential"] = CreateCredential(type) };
        SendToMainServer(LoginPath, body, (isOk, text) =>
        {
            var reply = Parse(isOk ? text : "");
            TakeServerTime(reply);
            bool hasToken = CodeOf(reply) == ServerErrCode.OK;
            if (hasToken)
            {
                sessionToken = reply["session_token"].AsText() ?? sessionToken;
                loginState = LoginState.HasToken;
            }
            callback(hasToken);
        });
    }

    // The player's record

    /// <summary>Sends the record to the server. The answer is true only when the server has stored it.</summary>
    public void Save(JsonObject data, JsonObject versionMap, Action<bool, string> callback)
    {
        if (loginState != LoginState.Ok)
        {
            callback(false, "bad login state");
            return;
        }
        var file = new JsonObject { ["data_id"] = DataID, ["data"] = data, ["ver_map"] = versionMap };
        SendToMainServer("/v2/file/save_file", new JsonObject { ["files"] = new JsonArray(file) }, (isOk, text) =>
        {
            Log.Info($"save err:{isOk}, msg:{text.Length}");
            bool isStored = IsOk(isOk, text);
            if (isStored) _isSessionRenewed = false;
            callback(isStored, text);
            if (CodeOf(Parse(text)) == ServerErrCode.SaveVerionConflict) ProcessSaveConflict();
            else if (!isOk && text.StartsWith(Unauthorized, StringComparison.Ordinal)) RenewSession();
        });
    }

    /// <summary>
    /// The server has forgotten the session: logs in once more, unnoticed by the player. The repeated save shows whether the
    /// server's copy has moved on meanwhile.
    /// </summary>
    void RenewSession()
    {
        if (_isSessionRenewed) return;
        int number = _loginNumber;
        var body = new JsonObject { ["projectId"] = ProjectId, ["credential"] = CreateCredential(CredentialType.Device) };
        SendToMainServer(LoginPath, body, (isOk, text) =>
        {
            if (!isOk || number != _loginNumber) return;
            _isSessionRenewed = true;
            var reply = Parse(text);
            if (CodeOf(reply) != ServerErrCode.OK || reply["account"] is not JsonObject account) return;
            TakeSession(reply, account);
            Record?.SetUserId(uid); // a server that has lost its store makes a new account
        });
    }

    /// <summary>The player has gone on elsewhere: ends a running level, goes home and says so, unless that is under way already.</summary>
    void ProcessSaveConflict()
    {
        Log.Info("LoginProcedure >> Save Response, need process conflict");
        Send(GameEvents.IsProcessingConflict.Create(isProcessing =>
        {
            if (isProcessing)
            {
                Log.Info("LoginProcedure >> Save Response, is processing conflict, ignore action");
                return;
            }
            Send(GameEvents.IsInGame.Create(isInGame =>
            {
                if (isInGame)
                {
                    Send<GameEvents.EraseEndGame>();
                    Send(GameEvents.GameToHome.Create(false, false, null, null));
                }
                Send(GameEvents.ShowUserConflict.Create());
            }));
        }));
    }

    /// <summary>Asks for fields of other players' records, such as "_level" or "_ownedHouses.newestRoomId".</summary>
    public void GetUserBriefs(IdType type, List<string> ids, List<string> fields, Action<bool, Dictionary<string, UserBrief>?>? callback)
    {
        var body = new JsonObject { ["id_type"] = (int)type, ["file_data_id"] = DataID, ["ids"] = Texts(ids), ["fields"] = Texts(fields) };
        SendToMainServer("/v2/file/batch_load_user_files", body, (isOk, text) =>
        {
            if (!isOk || Parse(text)["briefs"] is not JsonObject briefs)
            {
                callback?.Invoke(false, null);
                return;
            }
            callback?.Invoke(true, briefs.ToDictionary(brief => brief.Key,
                brief => new UserBrief { Uid = brief.Key, Data = (brief.Value as JsonObject)?["data"] as JsonObject }));
        });
    }

    static JsonArray Texts(IEnumerable<string> texts) => new([.. texts.Select(text => JsonValue.Create(text))]);

    // Shared pictures

    /// <summary>A check that fails counts as "exists": then nothing is uploaded.</summary>
    public void IsPictureExist(string picName, Action<bool> callback)
    {
        if (QGameConfig.ShareServer.Length == 0)
        {
            callback(true);
            return;
        }
        string url = $"{QGameConfig.ShareServer}/exists/verandel?name={Uri.EscapeDataString(picName)}";
        QHttpManager.Get(url, "", (isOk, text) => callback(!isOk || text == "1"));
    }

    /// <summary>Calls back only when the picture is stored.</summary>
    public void UploadPicture(byte[] picData, string picName, Action? callback)
    {
        if (QGameConfig.ShareServer.Length == 0) return;
        QHttpManager.Upload($"{QGameConfig.ShareServer}/upload/verandel", picName, picData, (isOk, _) =>
        {
            if (isOk) callback?.Invoke();
        });
    }

    // Mail

    /// <summary>Fetches the mails that wait; the list is null when there are none.</summary>
    public void LoadMail(Action<bool, List<Mail>?> callback) => SendToMainServer("/v2/mail/get_new_mail", null, (isOk, text) =>
    {
        if (!IsOk(isOk, text))
        {
            callback(false, null);
            return;
        }
        var mails = (Parse(text)["mails"] as JsonArray ?? []).Select(json =>
        {
            var mail = new Mail();
            mail.ReadJson(json);
            return mail;
        }).ToList();
        callback(true, mails.Count > 0 ? mails : null);
    });

    public void ReadMail(List<string> mails, Action<bool>? callback) =>
        SendToMainServer("/v2/mail/read_mail", new JsonObject { ["mail_ids"] = Texts(mails) },
            (isOk, text) => callback?.Invoke(IsOk(isOk, text)));

    public void SendMail(MailContent mail, string to, int expired_seconds) => SendMails(mail, [to], expired_seconds);

    public void SendMails(MailContent mail, List<string> toIds, int expired_seconds)
    {
        var body = new JsonObject { ["mail"] = mail.WriteJson(), ["to"] = Texts(toIds) };
        if (expired_seconds > 0) body["expired_seconds"] = expired_seconds;
        SendToMainServer("/v2/mail/send_new_mail", body, null);
    }

    // Others

    public void BindSocialUser(string dataId, Action<bool, string> callback)
    {
        var body = new JsonObject { ["file_data_id"] = dataId, ["credential"] = CreateCredential(CredentialType.Facebook) };
        Log.Info($"LoginProcedure >> BindSocialUser, dataId: {dataId}");
        SendToMainServer("/v2/account/bind_credential", body, (isOk, text) =>
        {
            Log.Info($"LoginProcedure >> BindSocialUser Response: {isOk}, {text.Length}");
            callback(isOk, text);
        });
    }

    public void SendInHouseBi(JsonObject biInfo, Action<bool, string>? onResult)
    {
        if (QGameConfig.BIServer.Length == 0) onResult?.Invoke(false, "");
        else MakeHTTPRequest(QGameConfig.BIServer, Write(biInfo), needToken: true, onResult, BiTimeOut);
    }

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

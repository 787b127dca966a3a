/*
 * Logs the player in to the main server and holds the session token that OnSendRequest puts on
 * later requests. Login goes through SendLogin and PostInternal, which moves from address to
 * address, and the reply comes back through OnLoginReply to TakeLoginReply, which stores the
 * account and then sends the event that starts the choice between the records. EnsureToken and
 * RenewSession use the same path on the server but post once to a single address and send no such
 * event. The state is shared with the saving code: Save sends only while loginState is Ok, calls
 * RenewSession on a 401 and clears _isSessionRenewed once a save is stored.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>Logging in, and the session that the server then knows.</summary>
public sealed partial class QGameNetwork
{
    const string ProjectId = "veran_del";
    const string LoginPath = "/v2/login/login";
    const float FirstLoginWait = 0.1f;
    const float LongestLoginWait = 60;

    string sessionToken = "";
    DateTime _beginLoginTime;
    int _retryTimes;
    /// <summary>
    /// Number of the newest login. Replies and delayed retries remember the number they began with
    /// and are dropped when it has changed. RenewSession only reads it, so a renewal never
    /// displaces a login.
    /// </summary>
    int _loginNumber;
    bool _isSessionRenewed;     // the session was renewed, and no save has been stored since
    float _nextLoginWait = FirstLoginWait;

    /// <summary>The player's id at the server, from the last login that it has answered.</summary>
    public string uid { get; private set; } = "";

    /// <summary>
    /// HasToken comes from EnsureToken and is not enough for Save, which demands Ok.
    /// </summary>
    public LoginState loginState { get; private set; }

    // ---- one address after the other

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
            // The list moves on even after the last attempt, so a later call starts from the next
            // address.
            if (lists.Next())
            {
                _retryTimes++;
                // The count includes the request that has just failed: with 3, requests go out
                // with 3, 2 and 1 left, and the failure of the third reaches the callback.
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
            // A failure is reported once for the whole round, with an empty address, and the
            // callback gets the text of the last attempt.
            ReportLogin("", false);
            callback(false, text);
        }
    }

    public void PostMainServer(string query, string param, Action<bool, string> callback) =>
        PostInternal(QGameConfig.MainServerList, query, param, callback, QGameConfig.MainServerList.RetryCount);

    void ReportLogin(string url, bool res) => Send(
        GameEvents.QGB_SendLoginNetwork.Create(url, res, (World.Clock.UtcNow - _beginLoginTime).TotalSeconds, _retryTimes));

    // ---- login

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
        // Reset here and not in SendLogin, because the delayed retries also pass through SendLogin
        // and would otherwise never wait longer.
        _nextLoginWait = FirstLoginWait;
        SendLogin(type);
    }

    void SendLogin(CredentialType type)
    {
        int number = ++_loginNumber;
        // The start time and the retry count must be set before the post, since ReportLogin reads
        // both when the round ends.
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
            // A reply that succeeded but has no text counts as a failed login.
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
        // Taken before the code is looked at, so a refusal that carries a time sets the clock too.
        TakeServerTime(reply);
        // Text that is not JSON becomes an empty object in Parse, so its code is None and it ends
        // in the default branch.
        switch (CodeOf(reply))
        {
            case ServerErrCode.OK:
                TakeAccount(reply);
                break;
            case ServerErrCode.UnknownProject:
                loginState = LoginState.Fail;
                // No event goes out here, so the login stays open until a retry settles it. A
                // Login called during the wait raises the number, and this retry then does
                // nothing.
                int number = _loginNumber;
                Delay(_nextLoginWait, () =>
                {
                    if (number == _loginNumber) SendLogin(type);
                });
                // The waits run 0.1, 0.2, 0.4 and so on up to 51.2; the next would be 102.4 and is
                // cut to 60.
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
        // The id and token must be in place before the event below: DiffLocalRemoteData copies uid
        // into the record, and a save sent from then on needs the new token.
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
        // A field that the reply lacks keeps its earlier value, here and for the token.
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
            // The device list is replaced as a whole, and only if the reply has one; entries
            // without a text are dropped.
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

    static void TakeServerTime(JsonObject reply)
    {
        if (reply["server_time"].AsText() is not { } text) return;
        // A number beyond the range of int fails as well, and the clock then stays as it was.
        if (int.TryParse(text, CultureInfo.InvariantCulture, out int time)) QTimeUtils.SyncServerTime(time);
        else Log.Error($"server time format error {text.Length}");
    }

    // ---- after a login

    /// <summary>After a failed login fetches a token, so that at least requests that change nothing work.</summary>
    public void EnsureToken(CredentialType type, string deviceId, string platformId, Action<bool> callback)
    {
        // Only a failed login leads to a request. In other states the answer comes at once, and it
        // is false while no login has been answered yet.
        if (loginState != LoginState.Fail)
        {
            callback(loginState is LoginState.Ok or LoginState.HasToken);
            return;
        }
        Log.Info("LoginProcedure >> Login for Token");
        var body = new JsonObject { ["projectId"] = ProjectId, ["credential"] = CreateCredential(type) };
        SendToMainServer(LoginPath, body, (isOk, text) =>
        {
            // The body of a failed request is replaced by empty text, so an error page can't pass
            // for a reply.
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

    /// <summary>
    /// The server has forgotten the session: logs in once more, unnoticed by the player. The repeated save shows whether the
    /// server's copy has moved on meanwhile.
    /// </summary>
    void RenewSession()
    {
        // One renewal until a save is stored or a login succeeds; otherwise a server that keeps
        // answering 401 would cause an endless run of saves and renewals.
        if (_isSessionRenewed) return;
        int number = _loginNumber;
        var body = new JsonObject { ["projectId"] = ProjectId, ["credential"] = CreateCredential(CredentialType.Device) };
        SendToMainServer(LoginPath, body, (isOk, text) =>
        {
            // When a login has begun meanwhile, its token must not be overwritten by this older
            // reply. The flag stays unset, so a later 401 may try again.
            if (!isOk || number != _loginNumber) return;
            _isSessionRenewed = true;
            var reply = Parse(text);
            if (CodeOf(reply) != ServerErrCode.OK || reply["account"] is not JsonObject account) return;
            TakeSession(reply, account);
            Record?.SetUserId(uid); // a server that has lost its store makes a new account
        });
    }

    public void BindSocialUser(string dataId, Action<bool, string> callback)
    {
        var body = new JsonObject { ["file_data_id"] = dataId, ["credential"] = CreateCredential(CredentialType.Facebook) };
        Log.Info($"LoginProcedure >> BindSocialUser, dataId: {dataId}");
        SendToMainServer("/v2/account/bind_credential", body, (isOk, text) =>
        {
            Log.Info($"LoginProcedure >> BindSocialUser Response: {isOk}, {text.Length}");
            // Passes on only whether the request itself succeeded; a refusal by result code has to
            // be read from the text.
            callback(isOk, text);
        });
    }
}

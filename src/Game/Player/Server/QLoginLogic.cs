using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game;

/// <summary>
/// Logs the game in to its server and, when it is settled which record counts, tells everybody who needs the server. While
/// the reply is on its way the home already opens from the local record; without a reply the game goes on with that.
/// </summary>
public partial class QLoginLogic : QLogicBase
{
    public enum LoginState { NOT_LOGIN, CONNECTING, LOGIN_SUCCESS }

    /// <summary>A player who has passed this story stays in the A/B test group that it was played in.</summary>
    const string GroupStory = "new_player_2";

    /// <summary>How long the social network may take to say whether the player is logged in there.</summary>
    const float SecondsForSocialLogin = 2;

    LoginState _loginState;
    int _socialQuestion;

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<StartLogin>(_ => OnLoginAsked());
        events.Listen<ServerUserDataGot>(sent => OnServerUserData(sent.isSuccess, sent.jsonFile));
        events.Listen<UserProfileChosen>(_ =>
        {
            OnUserProfileChosen();
            events.Send(UserDataStableFromServer.Create(true));
        });
        events.Listen<FacebookVerifiedFailed>(_ =>
        {
            events.Send(SocialLogout.Create());
            TrySocialLogin();
        });
        events.Listen<LoginEnsureToken>(sent =>
        {
            var callback = sent.callback;
            events.Send(SocialRetriveLogin.Create(isOk => EnsureToken(isOk, Player.GetClientId(), callback)));
        });
        events.Listen<GetLoginStatus>(query => query.callback(_loginState));
        events.Listen<ServerConfigUpdated>(sent => OnServerConfigUpdated(sent.config));
    }

    void OnLoginAsked()
    {
        Player.SetUserId(QPlatformUtils.Instance.GetUUID());
        TrySocialLogin();
    }

    public void TrySocialLogin()
    {
        int question = ++_socialQuestion;
        Send(SocialRetriveLogin.Create(GoOn));
        Delay(SecondsForSocialLogin, () => GoOn(false));

        void GoOn(bool isOk)
        {
            if (question != _socialQuestion) return;
            _socialQuestion++;
            StartLogin(isOk, Player.GetClientId());
        }
    }

    public void StartLogin(bool isSocialLogInOK, string deviceId)
    {
        Log.Info($"LoginProcedure >> Login: start login clientId: {deviceId.Length}, isOk: {isSocialLogInOK}");
        Show("login", "connecting");
        Show("server", QGameConfig.MainServer ?? "");
        _loginState = LoginState.CONNECTING;
        try
        {
            QGameNetwork.Instance.Login(KindOf(isSocialLogInOK), deviceId, PlatformId(isSocialLogInOK));
        }
        finally
        {
            // Loading the local record opens the home, whatever becomes of the login.
            Send(LoadLocalUserData.Create());
        }
    }

    public void EnsureToken(bool isSocialLogInOK, string deviceId, Action<bool> callback) =>
        QGameNetwork.Instance.EnsureToken(KindOf(isSocialLogInOK), deviceId, PlatformId(isSocialLogInOK), callback);

    static CredentialType KindOf(bool isSocialLogInOK) => isSocialLogInOK ? CredentialType.Facebook : CredentialType.Device;
    static string PlatformId(bool isSocialLogInOK) => isSocialLogInOK ? Player.FacebookId ?? "" : "";

    void Show(string key, string value) => Send(DebugSetValue.Create(key, value));

    void OnServerUserData(bool isSuccess, JsonObject? jsonFile)
    {
        if (OnServerDataGot(isSuccess, jsonFile)) return;
        if (!Player.serverAbTestGroupUsed) DecideGroup(Player.abTestGroup);
        Send(UserDataStableFromServer.Create(false));
        Send(ResourceUseDefaultOtaConfig.Create());
    }

    /// <summary>Compares the server's copy with the local record. False: the local one goes on alone.</summary>
    public bool OnServerDataGot(bool isSuccess, JsonObject? jsonFile)
    {
        if (!isSuccess)
        {
            _loginState = LoginState.NOT_LOGIN;
            Show("login", "failed");
            return false;
        }
        Log.Warning($"LoginProcedure >> server data got, state = {_loginState}");
        if (!QAccountManager.Instance.ParseServerFile(jsonFile))
        {
            Show("login", "invalid file");
            return false;
        }
        QAccountManager.Instance.DiffLocalRemoteData();
        return true;
    }

    public void OnUserProfileChosen()
    {
        Log.Info("LoginProcedure >> OnUserProfileChosen");
        _loginState = LoginState.LOGIN_SUCCESS;
        Player.SetUserId(QGameNetwork.Instance.uid);
        TryToApplyAbTest();
        QGameRuntime.Instance.hasLoggedIn = true;
        Show("login", "success");
        Show("user id", $"{Player.GetUserId().Length}");
        Send(LoginFinished.Create());
    }

    /// <summary>
    /// Chooses the A/B test group: this device's comes first, then the one the player had before (unless the server insists), then the
    /// server's.
    /// </summary>
    public void TryToApplyAbTest()
    {
        var account = QAccountManager.Instance;
        if (!Player.serverAbTestGroupUsed && Player.abTestGroup >= 1) DecideGroup(Player.abTestGroup);
        else if (!account.LastTimeLoginABTestOverride && Player.IsStoryPassed(GroupStory)) Player.serverAbTestGroupUsed = true;
        else DecideGroup(account.LastTimeLoginABTestGroupId >= 0 ? account.LastTimeLoginABTestGroupId : Player.serverAbTestGroup);
    }

    static void DecideGroup(int group)
    {
        using (Player.ChangeTogether())
        {
            Player.serverAbTestGroup = group;
            Player.serverAbTestGroupUsed = true;
        }
        QGameRuntime.Instance.currentABTestGroup = group;
    }

    public void OnServerConfigUpdated(JsonObject? config)
    {
        if (config == null) return;
        string key = QPlatformUtils.Instance.GetPlatform() == "iOS" ? "ios_url" : "googleplay_url";
        QGameConfig.ShopUpdateUrl = config[key].AsText() ?? "";
        Log.Info($"shop update url = {QGameConfig.ShopUpdateUrl}");
        if (int.TryParse(config["min_version"].AsText(), out int forced)) Log.Info($"Force update version {forced}");
        if (int.TryParse(config["current_version"].AsText(), out int current)) Log.Info($"Remaind update version {current}");
    }
}

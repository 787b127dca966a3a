using GameEvents;
using static FernWick.Game.QPopDialogLogic;

namespace FernWick.Game;

/// <summary>When the player logs in to the social network, and the reward for it. The friends are in QSocialLogic.Friends.cs.</summary>
public sealed partial class QSocialLogic : QSocialLogicBase
{
    const string KEY_FB_GUIDE = "HAS_POPUP_FB_GUIDE", WelcomeKey = "social.pop.welcome";
    const string InvitationShareId = "invite_friends";
    const float LoginCheckDelay = 0.1f;

    bool isLoginning;

    protected override void registerEvents()
    {
        base.registerEvents();
        Listen<SocialRetriveLogin>(asked =>
        {
            Action<bool> callback = asked.callback;
            Delay(LoginCheckDelay, () => TryRetriveLogin(callback));
        });
        Listen<SocialManualLogin>(asked => OnManualLogin(asked.fromWhere));
        Listen<TryPopDialog>(OnTryPopDialog);
        Listen<ShareToFbMessenger>(_ => ShareToFbMessenger());
        ListenForFriends();
    }

    /// <summary>Tells the game's login whether the player is logged in here; an old user is logged in again first.</summary>
    public void TryRetriveLogin(Action<bool> callback)
    {
        if (!IsInitialized())
        {
            ShowDevelopers("facebook sdk not initialized");
            callback(false);
            return;
        }
        Log.Info("LoginProcedure >> FB, TryRetriveLogin()");
        if (IsLoggedIn())
        {
            Log.Info("LoginProcedure >> FB, TryRetriveLogin(): IsLoggedIn");
            ShowDevelopers("try retrive login logged in old user");
            callback(true);
        }
        else if (IsOldUser())
        {
            Log.Info("LoginProcedure >> FB, TryRetriveLogin(): Not IsLoggedIn");
            ShowDevelopers("try retrive login logged out old user");
            StartLogin((isOk, _) => callback(isOk), manually: false);
        }
        else
        {
            Log.Info("LoginProcedure >> FB, TryRetriveLogin(): is not old user and not logged in");
            ShowDevelopers($"try retrive login new user {Stored.GetInt(WelcomeKey)}");
            Stored.Set(WelcomeKey, 1);
            callback(false);
        }
    }

    static void ShowDevelopers(string state) => Send(DebugSetValue.Create("fb_welcome", state));

    static bool IsGameLoggedIn => Ask<QLoginLogic.LoginState>(GetLoginStatus.Create) == QLoginLogic.LoginState.LOGIN_SUCCESS;

    void OnManualLogin(SocialManualLogin.FromWhere fromWhere)
    {
        if (isLoginning)
        {
            Log.Info("LoginProcedure >> FB, GameEvents.SocialManualLogin, is loginning, ignore cmd");
            return;
        }
        if (!IsGameLoggedIn)
        {
            Prompt("TID_CODE_FB_NET_ERROR");
            return;
        }
        isLoginning = true;
        Log.Info("LoginProcedure >> FB, GameEvents.SocialManualLogin");
        StartLogin(OnAnswer, manually: true);

        void OnAnswer(bool isSuccess, string socialId)
        {
            Log.Info($"LoginProcedure >> FB, GameEvents.SocialManualLogin: isSuccess: {isSuccess}");
            isLoginning = false;
            if (!isSuccess)
            {
                Prompt("TID_CODE_FB_NET_ERROR");
                return;
            }
            Send(SocialLoggedIn.Create("facebook", socialInfo.id, fromWhere.ToString(), socialId));
            if (IsRewardDue) ShowReward();
            else Prompt("TID_CODE_LOGGED_IN");
        }
    }

    public override void StartLogin(Action<bool, string> callback, bool manually) => base.StartLogin((isOk, socialId) =>
    {
        callback(isOk, socialId);
        if (isOk) ReloadFriends();
    }, manually);

    protected override void OnBeginFBOperation()
    {
        QMainWaitingDialog.ShowWaiting();
        Log.Info("LoginProcedure >> FB, ShowWaiting()");
    }

    protected override void OnEndFBOperation() => QMainWaitingDialog.HideWaiting();

    bool IsRewardDue => IsLoggedIn() && !Player.HasBoundFb;

    static QGameDialogBase? ShowReward() => QUIManager.Instance.FindDialog(Dialogs.Main_Get_Reward_Dialog) is null
        ? QUIManager.Instance.PushDialog(Dialogs.Main_Get_Reward_Dialog)
        : null;

    void OnTryPopDialog(TryPopDialog asked)
    {
        if (asked.eventType == PopEvent.fb_bind_reward && IsRewardDue) asked.trigger(ShowReward());
        if (asked.eventType != PopEvent.fb_guide) return;

        // The invitation to log in never opens by itself; its turn is only noted.
        bool isGuideDue = !Player.HasBoundFb && !IsLoggedIn() && Stored.GetInt(KEY_FB_GUIDE) < 1
            && Player.GetLevel() >= QGameRuntime.Instance.GameConfig.FbLoginGuide;
        if (isGuideDue) Stored.Set(KEY_FB_GUIDE, 1);
        else asked.trigger(null);
    }

    public void ShareToFbMessenger()
    {
        if (Network is not { } network)
        {
            Prompt("TID_CODE_FB_NET_ERROR");
            return;
        }
        QLocalizationManager texts = QLocalizationManager.Instance;
        string server = QGameConfig.ShareServer, language = SharePicture.Language;
        network.Invite(new Invitation(
            texts.Translate("TID_UI_FB_INVITATION_TITLE"),
            texts.Translate("TID_UI_FB_INVITE_FRIEND_DESC"),
            server == "" ? "" : $"{server}/{QGameConfig.GameName}/{InvitationShareId}/{language}",
            QGameConfig.ShareImageUrlToFbMessenger.Replace("{0}", language)));
    }
}

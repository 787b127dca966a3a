using GameEvents;
using QSettingEvents;

namespace FernWick.Game;

/// <summary>What the player can set, and the links to all that is rarely needed. A page without an address has no button.</summary>
public sealed class QMainSettingDialog : QGameDialogBase
{
    const int LongestSocialName = 30;
    const int LogOutButton = 0;

    public Toggle musicSwitchRoot = null!, soundSwitchRoot = null!, notificationSwitchRoot = null!;
    public Label txtName = null!, txtFirstLoginReward = null!, txtFacebookID = null!;
    public Node rootLogIn = null!, rootLogOut = null!, goFacebookNotFirst = null!, goFbCoinReward = null!;
    public Image changeNameButtonImg = null!;
    public Node changeNameButtonTextEnable = null!, changeNameButtonTextDisable = null!;
    public Node community = null!, privacy = null!, notifications = null!;

    static QGameSettings Settings => QGameSettings.Instance;
    static bool CanChangeName => Player.nameChangedTimes < 1;
    GameSettings Pages => World.Get<GameSettings>();

    public void Init()
    {
        ShowLoginReward();
        QLocalizeLabel.SetText(txtFirstLoginReward, "TID_CODE_LOGIN_TO_GET_GEM", QGameRuntime.Instance.GameConfig.FbGemReward);
    }

    public override void ShowSample() => Init();

    protected override void OnStarted()
    {
        Listen<MusicEnabled>(e => Show(musicSwitchRoot, e.enabled));
        Listen<SoundEnabled>(e => Show(soundSwitchRoot, e.enabled));
        Listen<NotificationEnabled>(e => Show(notificationSwitchRoot, e.enabled));
        Listen<SocialProps.IsLoggedIn>(e => OnLoginChanged(e.isLoggedIn));
        Listen<SocialProps.UserInfo>(e => txtFacebookID.Text = e.info.GetLimitedLengthName(LongestSocialName));
        Listen<UserDataProps.Name>(e => OnNameChanged(e.name));
        notifications.SetActive(QPlatformUtils.Instance.ShowsNotifications);
        privacy.SetActive(Pages.PrivacyPage.Length > 0);
        community.SetActive(DebugEvents.community.QCommunityDialog.HasPages(Pages));
    }

    // ---- switches

    void Show(Toggle toggle, bool isOn)
    {
        toggle.Value = isOn;
        dialogManager.GuardLastClick();
    }

    void OnMusic(bool on)
    {
        if (on != Settings.musicEnabled) Settings.musicEnabled = on;
    }

    /// <summary>A player who turns the sounds on hears the click.</summary>
    void OnSound(bool on)
    {
        if (on == Settings.soundEnabled) return;
        Settings.soundEnabled = on;
        Send(GameEvents.PlaySound.Create(ButtonSound.Button));
    }

    void OnNotification(bool on)
    {
        if (on != Settings.notificationEnabled) Settings.notificationEnabled = on;
    }

    // ---- name and account

    void OnNameChanged(string name)
    {
        txtName.Text = name;
        changeNameButtonImg.Grey = !CanChangeName;
        changeNameButtonTextEnable.SetActive(CanChangeName);
        changeNameButtonTextDisable.SetActive(!CanChangeName);
    }

    void OnChangeName()
    {
        if (CanChangeName) dialogManager.PushDialog(Dialogs.Main_Name_Change_Dialog);
        else Refuse("TID_CODE_CAN_NOT_CHANGE_NAME_AGAIN");
    }

    void OnLoginChanged(bool isLoggedIn)
    {
        ShowLoginReward();
        rootLogIn.SetActive(!isLoggedIn);
        rootLogOut.SetActive(isLoggedIn);
        dialogManager.GuardLastClick(); // the one button lies where the other did
    }

    /// <summary>Only the first login ever is rewarded.</summary>
    void ShowLoginReward()
    {
        goFbCoinReward.SetActive(!Player.HasBoundFb);
        goFacebookNotFirst.SetActive(Player.HasBoundFb);
    }

    void OnFaceBook()
    {
        if (rootLogOut.ActiveSelf) AskToLogOut();
        else Send(SocialManualLogin.Create(SocialManualLogin.FromWhere.setting));
    }

    static void AskToLogOut()
    {
        var question = QCommonMessageDialog.Show(isTwoButton: true, button =>
        {
            if (button == LogOutButton) Send(SocialLogout.Create());
        });
        question.HideTitle();
        QLocalizeLabel.SetText(question.messageLabel, "TID_CODE_ARE_YOU_SURE_TO_LOGOUT");
        QLocalizeLabel.SetText(question.buttonLeftLabel, "TID_UI_YES");
        QLocalizeLabel.SetText(question.buttonRightLabel, "TID_UI_NO");
    }

    // ---- the ways elsewhere

    void OnLanguage() => dialogManager.PushDialog(Dialogs.Main_Language_Dialog);
    void OnCommuity() => dialogManager.PushDialog(Dialogs.Main_Community_Dialog);
    void OnQuit() => Send(GameAskForQuit.Create());

    void OnShare()
    {
        dialogManager.GuardLastClick(); // else it saves two pictures, and shows them in two windows
        Send(ShareNormal.Create(QShareLogic.SettingsShareId));
    }

    void OnPrivacy()
    {
        dialogManager.GuardLastClick(); // else the browser opens two pages
        World.Get<Platform>().Open(Pages.PrivacyPage);
    }

    /// <summary>The page that comes with the game needs no network.</summary>
    void OnFAQ()
    {
        if (Pages.HelpServer.Length > 0 && !World.Get<Platform>().IsOnline) Prompt("TID_CODE_NETWORK_ERROR");
        else dialogManager.PushDialogIfNotExist(Dialogs.Main_Faqs_Dialog);
    }
}

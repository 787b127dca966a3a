using GameEvents;
using QSettingEvents;

namespace FernWick.Game;

/// <summary>What the player can set, and the ways to all that is rarely needed. What this installation doesn't offer isn't shown.</summary>
public sealed class QMainSettingDialog : QGameDialogBase
{
    public Toggle musicSwitchRoot = null!, soundSwitchRoot = null!;
    public Label txtName = null!;
    public Button changeName = null!;
    public Node help = null!, share = null!, community = null!, privacy = null!;

    static QGameSettings Settings => QGameSettings.Instance;
    GameSettings Pages => World.Get<GameSettings>();

    protected override void OnStarted()
    {
        Listen<MusicEnabled>(e => musicSwitchRoot.Value = e.enabled);
        Listen<SoundEnabled>(e => soundSwitchRoot.Value = e.enabled);
        Listen<UserDataProps.Name>(e => txtName.Text = e.name);
        help.SetActive(Pages.HelpServer.Length > 0);
        privacy.SetActive(Pages.PrivacyPage.Length > 0);
        community.SetActive(DebugEvents.community.QCommunityDialog.HasPages(Pages));
        share.SetActive(QEventManager.Instance.HasListeners<ShareNormal>());
    }

    void OnMusic(bool on)
    {
        if (on != Settings.musicEnabled) Settings.musicEnabled = on;
    }

    /// <summary>Who turns the sounds on hears it.</summary>
    void OnSound(bool on)
    {
        if (on == Settings.soundEnabled) return;
        Settings.soundEnabled = on;
        Send(GameEvents.PlaySound.Create(ButtonSound.Button));
    }

    void OnChangeName()
    {
        if (Player.nameChangedTimes < 1) dialogManager.PushDialog(Dialogs.Main_Name_Change_Dialog);
        else GameUtils.Prompt("TID_CODE_CAN_NOT_CHANGE_NAME_AGAIN");
    }

    void OnLanguage() => dialogManager.PushDialog(Dialogs.Main_Language_Dialog);
    void OnCommuity() => dialogManager.PushDialog(Dialogs.Main_Community_Dialog);
    void OnShare() => Send(ShareNormal.Create("settings"));
    void OnPrivacy() => World.Get<Platform>().Open(Pages.PrivacyPage);
    void OnQuit() => Send(GameAskForQuit.Create());

    /// <summary>The answers to frequent questions, in the player's language.</summary>
    void OnFAQ()
    {
        if (!World.Get<Platform>().IsOnline) GameUtils.Prompt("TID_CODE_NETWORK_ERROR");
        else World.Get<Platform>().Open($"{Pages.HelpServer.TrimEnd('/')}/home/faq/FAQ_{Settings.currentLanguage.ToLowerInvariant()}.html");
    }
}

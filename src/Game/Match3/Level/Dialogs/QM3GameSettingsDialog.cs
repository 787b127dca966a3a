using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>The pause of a level: sound, music, and giving up.</summary>
public sealed class QM3GameSettingsDialog : QGameDialogBase
{
    const int TimesWithTip = 2;

    public Node? setting;
    public Node musicOn = null!, musicOff = null!, soundOn = null!, soundOff = null!, home = null!;
    public Button? restart;
    public Node? costRoot, tip;
    public Label? cost, recommendMove;
    QEraseRuntimeData? _runtime;
    int _times;

    /// <param name="times">How often it was opened in this stage since the first move.</param>
    public void Init(int times) => _times = times;

    public override void ShowSample() => Init(0);

    protected override void OnStarted()
    {
        Listen<QSettingEvents.MusicEnabled>(e => Show(musicOn, musicOff, e.enabled));
        Listen<QSettingEvents.SoundEnabled>(e => Show(soundOn, soundOff, e.enabled));
        _runtime = QEraseManager.Instance.eraseController?.eraseRuntime;
        if (_runtime is not { } run) return;

        bool hasMoved = run.moveUsed > 0;
        if (restart is not null) restart.Enabled = hasMoved;
        costRoot?.SetActive(hasMoved);
        tip?.SetActive(hasMoved && _times < TimesWithTip);
        if (cost is not null) cost.Text = $"{QGameRuntime.Instance.GameConfig.WeeklyChRestartGem}";
        if (recommendMove is not null) recommendMove.Text = $"{QTableManager.Instance.GetM3StageWeeklyByID(run.stageId)?.RecommendMoves}";
    }

    void Show(Node on, Node off, bool isOn)
    {
        on.SetActive(isOn);
        off.SetActive(!isOn);
        dialogManager.GuardLastClick();
    }

    public void OnSetting() => OnClose();
    public void OnBg() => OnClose();
    public void OnMusicON() => QGameSettings.Instance.musicEnabled = true;
    public void OnMusicOff() => QGameSettings.Instance.musicEnabled = false;
    public void OnSoundOn() => QGameSettings.Instance.soundEnabled = true;
    public void OnSoundOff() => QGameSettings.Instance.soundEnabled = false;

    public void OnHome()
    {
        if (_runtime is not { } run) return;
        QUIManager ui = dialogManager;
        ui.PopDialog(this, () =>
        {
            if (QEraseManager.Instance.eraseController?.eraseRuntime != run) return; // the level has ended meanwhile
            if (run.gameMode != QGameMode.CHALLENGE) ui.PushDialog(Dialogs.Game_End_Confirm_Dialog)?.Init(run);
            else if (run.moveUsed == 0) Send(EraseChallengeFailed.Create(reduceMove: false, flyStep: false));
            else ui.PushDialog(Dialogs.Game_Weekly_End_Confirm_Dialog)?.Init(run);
        });
    }

    public void OnRestart()
    {
        if (_runtime is not { } run) return;
        if (!Player.challengeData.IsRunning)
        {
            Prompt("TID_CODE_WEEKLY_CH_TIME_OUT");
            return;
        }
        Send(UserCheckAndCostItem.Create(QUserData.ItemType.GEM, QGameRuntime.Instance.GameConfig.WeeklyChRestartGem, isPaid =>
        {
            if (!isPaid) return;
            restart!.Enabled = false;
            Send(EraseChallengeRestart.Create(run.stageId, run.stageLevelIndex));
        }, ""));
    }
}

using GameEvents;

namespace QMatch3;

/// <summary>
/// The HUD of a level: moves or time, goals, boosters, and the settings button. This file shows the run; the other files of the class show
/// its goals and its boosters.
/// </summary>
public sealed partial class QEraseGameDialog : QGameDialogBase
{
    const float CountInterval = 0.15f;
    const int FewMoves = 5, FewSeconds = 10;

    /// <summary>The pictures behind the board; each serves a few levels.</summary>
    static readonly string[] Backgrounds = ["mint", "lilac", "honey", "leaf", "rose"];
    const int LevelsPerBackground = 5;

    public Node left = null!, normal = null!, challenge = null!;
    public Label levelLabel = null!, stageLabel = null!;
    public Node moveFlag = null!, timeFlag = null!;
    public Node mapArea = null!;
    public Label limitLabelMove = null!, limitLabelTime = null!;
    public Label challengeMove = null!, challengeUsedMove = null!;
    public Label? challengeRecomendMove;
    public Node fxMove = null!;
    public Image background = null!;

    QEraseRuntimeData _runtime = null!;
    QEraseMapController? _controller;
    Routine? _counting;
    MovesInStage? _movesInStage;
    int from = -1;
    int openSettingTimes;
    int _shownSeconds = int.MinValue, _shownMoves = int.MinValue;

    public QEraseMapController? controller => _controller;

    bool IsChallenge => _runtime.gameMode == QGameMode.CHALLENGE;

    int CounterValue => _runtime.mode switch
    {
        QMapMode.MOVE => _runtime.moveLeft,
        QMapMode.TIME => (int)MathF.Ceiling(_runtime.timeLeft),
        _ => 0,
    };

    // ---- What the board's controller calls

    public void Init(QEraseMapController controller)
    {
        _controller = controller;
        _runtime = controller.eraseRuntime;
        _runtime.MoveChangeEvent += MoveChanged;
        _runtime.EnergyScoreUpdateEvent += UpdateEnergy;
        boosterTemplate.Node.SetActive(false);
        normal.SetActive(!IsChallenge);
        challenge.SetActive(IsChallenge);
        ShowLimitKind();
        MoveChanged();
        InitTarget();
        UpdateEnergy();
        left.SetActive(true);
        guidPage.Node.SetActive(false);
        mask.Node.SetActive(false);
        ShowPlace();
    }

    /// <summary>The run lives on after the level has gone from the screen.</summary>
    protected override void OnDestroyed()
    {
        if (_runtime is null) return;
        _runtime.MoveChangeEvent -= MoveChanged;
        _runtime.EnergyScoreUpdateEvent -= UpdateEnergy;
    }

    void ShowPlace()
    {
        if (IsChallenge)
        {
            QLocalizeLabel.SetText(stageLabel, "TID_CODE_STAGE_NUM", _runtime.stageId);
            if (challengeRecomendMove is not null && QTableManager.Instance.GetM3StageWeeklyByID(_runtime.stageId) is { } stage)
                challengeRecomendMove.Text = $"{stage.RecommendMoves}";
        }
        else QLocalizeLabel.SetText(levelLabel, "TID_CODE_LEVEL", _runtime.levelId);
        background.SetPicture(BackgroundOf(IsChallenge ? null : _runtime.levelId));
    }

    /// <param name="levelId">Null for the weekly challenge.</param>
    public static string BackgroundOf(int? levelId) =>
        "Pictures/board/" + (levelId is { } id ? Backgrounds[Math.Max(0, id - 1) / LevelsPerBackground % Backgrounds.Length] : "weekly");

    void ShowLimitKind()
    {
        bool isTime = _runtime.mode == QMapMode.TIME;
        foreach (Node part in (Node[])[limitLabelMove.Node, moveFlag]) part.SetActive(!isTime);
        foreach (Node part in (Node[])[limitLabelTime.Node, timeFlag]) part.SetActive(isTime);
    }

    public void UpdateNewLevel()
    {
        ShowLimitKind();
        MoveChanged();
        InitTarget();
        UpdateEnergy();
    }

    /// <summary>Slides the HUD in and shows the page's goals; the callback runs when the player has seen them.</summary>
    public void AppearWithTargetDisplay(Action? callback)
    {
        Appear(null);
        if (dialogManager.PushDialog(Dialogs.Game_Target_Display_Dialog) is not { } dialog)
        {
            callback?.Invoke();
            return;
        }
        dialog.ClosedEvent += () =>
        {
            if (!IsAlive) return;
            CheckUnlockEnergy(false);
            Send(GameTargetDisplayDialogClosed.Create());
            callback?.Invoke();
        };
        dialog.Init(_runtime, _controller!.isEditor);
    }

    protected override void OnStarted()
    {
        Listen<GoldMultiply>(e => ShowMultiplier(e.multiply));
        Listen<AddMoveOrTime>(_ => from = CounterValue);
        Listen<EraseIncreaseTargetDisplay>(e => OnCollected(e.target));
        Listen<EraseIncreaseTargetNeedDisplay>(e => OnMoreNeeded(e.target));
        if (_controller is null) return;
        Listen<EraseGameFinish>(e => OnResult(isFinal: e.success));
        Listen<EraseChallengeFinish>(e => OnResult(isFinal: e.success));
        Listen<EraseGameFailed>(e => OnResult(isFinal: !e.exitManually));
        InitBooster();
        CheckUnlockEnergy(true);
    }

    /// <summary>Hides the finished board and its counters for the result, unless the player can still buy more moves.</summary>
    void OnResult(bool isFinal)
    {
        if (!isFinal) return;
        PlayAnimation("game_hud_close");
        _controller!.FadeOutBoard();
    }

    public override void OnLoseTop()
    {
        base.OnLoseTop();
        _controller?.Pause(true);
    }

    public override void OnBecomeTop()
    {
        base.OnBecomeTop();
        _controller?.Resume();
    }

    // ---- Moves or time

    void MoveChanged()
    {
        if (from < 0 || !Node.IsActive)
        {
            if (_counting is not { IsRunning: true }) SetMoveText(CounterValue);
            return;
        }
        _counting?.Stop();
        int start = from;
        from = -1;
        _counting = StartRoutine(CountUp(start));
    }

    /// <summary>A continue counts up what it gives, one move after the other; seconds go faster.</summary>
    System.Collections.IEnumerator CountUp(int start)
    {
        int target = CounterValue;
        bool isTime = _runtime.mode == QMapMode.TIME;
        int steps = isTime ? (int)((target - start) * 0.03f / CountInterval) : target - start;
        if (steps > 0) fxMove.SetActive(true);
        for (int i = 0; i < steps; i++)
        {
            SetMoveText(isTime ? (int)(start + (target - start) * Math.Clamp(i / (float)steps, 0, 1)) : start + i);
            fxMove.GetBelow<Particles>()?.Restart();
            PlaySound("m_add_steps");
            yield return Wait.Seconds(CountInterval);
        }
        SetMoveText(CounterValue);
    }

    void SetMoveText(int value)
    {
        if (IsChallenge)
        {
            challengeMove.Text = $"{value}";
            challengeUsedMove.Text = $"{-_runtime.moveUsed}";
            challengeUsedMove.Node.SetActive(_runtime.moveUsed > 0);
            (_movesInStage ??= new MovesInStage(Player)).Note(_runtime.moveUsed);
        }
        else if (_runtime.mode == QMapMode.MOVE) ShowMoves(value);
        else if (value != _shownSeconds)
        {
            _shownSeconds = value;
            limitLabelTime.Text = $"{value / 60} : {Math.Max(value % 60, 0):D2}";
            Tint(limitLabelTime, value <= FewSeconds);
            if (value <= FewSeconds) Beat(limitLabelTime.Node);
        }
    }

    void ShowMoves(int value)
    {
        if (value == _shownMoves) return;
        _shownMoves = value;
        limitLabelMove.Text = $"{value}";
        Tint(limitLabelMove, value <= FewMoves);
        Beat(limitLabelMove.Node);
    }

    void Tint(Label number, bool isLow) => number.Color = World.Get<Theme>().Color(isLow ? "inkBad" : "ink");

    static void Beat(Node number)
    {
        number.KillTweens(complete: true);
        number.Scale = new(1.18f);
        number.ScaleTo(1, 0.25f, Ease.OutBack);
    }

    // ---- Settings

    /// <summary>A key press that was meant for a closing result dialog must not open the settings below the next one.</summary>
    public override void OnBackKey()
    {
        if (_controller is { hasEnded: false }) base.OnBackKey();
    }

    public void OnSetting()
    {
        if (boosterId.Length > 0)                   // the back key first cancels an aimed booster
        {
            OnMask();
            return;
        }
        if (dialogManager.GetTop() != this || QIntroManager.Instance.IsIntroRunning || _runtime.goal.IsTargetFinished()) return;
        if (!IsChallenge)
        {
            dialogManager.PushDialog(Dialogs.Game_Settings_Dialog);
            return;
        }
        dialogManager.PushDialog(Dialogs.Game_Weekly_Settings_Dialog)?.Init(openSettingTimes);
        if (_runtime.moveUsed > 0) openSettingTimes++;
    }
}

/*
 * Runs the challenge screen: it reacts to events about moves, state and position, and passes
 * button presses on as dialogs or events. OnCreated prepares the path and buttons, OnStarted
 * subscribes, and Init builds the stops and shows the player's place. The progress itself lives in
 * Player.challengeData and is read afresh each time; this class keeps the last state it heard of
 * in _state, which decides what is visible and which countdown label is filled.
 */
using GameEvents;
using Reason = FernWick.Game.QChallengeChangePositionReason;
using State = FernWick.Game.QUserChallengeData.State;

namespace FernWick.Game;

/// <summary>The map of the weekly challenge: the walk from the front door to the terrace, and the buttons round it.</summary>
public sealed partial class QMainWeeklyChallengeDialog : QGameDialogBase
{
    const string PressClip = "button_press";
    const float RecoveredDelaySeconds = 0.2f, MakeWaySeconds = 0.16f;

    public Node resetNode = null!, challengeNode = null!, historyNode = null!, allPassFlag = null!;
    public Image resetButton = null!;
    public Label challengeLevelLabel = null!;
    public Node roomRoot = null!, roomListNormal = null!, roomListGrey = null!, roomListRedMark = null!;
    public Node stepNode = null!, normalStep = null!, boughtStep = null!;
    public Node[] itemNeedToHideWhenLocked = [];
    public Node challengeLockNode = null!, mapGems = null!;
    public Label countdownOpen = null!, countdownLock = null!;

    /// <summary>Nodes that are hidden under other dialogs, which have their title, gems and close button in the same places.</summary>
    public Node[] shownOnlyOnTop = [];

    static QUserChallengeData Challenge => Player.challengeData;
    static QChallengeLogic? Logic => QGameRuntime.Instance.GetLogic<QChallengeLogic>();

    /// <summary>
    /// Set by OnState alone, and read by UpdateVisibility, ShowTimeLeft and UpdateRoomButton.
    /// </summary>
    State _state;
    ChallengeCountdown _countdown = null!;

    protected override void OnCreated()
    {
        CreatePath();
        List<QNonDrawingPressedButton> buttons = [];
        Node.GetAllBelow(buttons, inactiveToo: true);
        foreach (QNonDrawingPressedButton button in buttons)
        {
            // A button without an animator, or whose animator lacks the clip, keeps its usual
            // squash.
            if (button.Get<Animator>() is not { } animator || animator.Find(PressClip) is null) continue;
            button.Squashes = false; // the clip scales it
            button.pressedCallback = () => animator.Play(PressClip);
        }
    }

    protected override void OnStarted()
    {
        // Must exist before the State subscription below, since a new listener is called at once
        // and OnState uses the countdown.
        _countdown = new(Node, ShowTimeLeft) { CoarseStep = QChallengeHelper.HOUR_SECONDS };
        QMainShopDialog.RefreshEntrance(mapGems);
        Listen<ChallengeProps.StepLeft>(OnStepLeft);
        Listen<ChallengeProps.State>(OnState);
        Listen<ChallengeProps.RoomUnlocked>(_ => UpdateRoomButton());
        Listen<ChallengePositionChanged>(e => OnPositionChanged(e.reason));
        Listen<ChallengeShowM3Button>(e => ShowPlayButton(e.stage));
        Listen<QGH_NewRoomHintChanged>(e => ShowNewRoomMark(e.newRoomHint));
        Send(QGH_CheckNewRoomHint.Create(ShowNewRoomMark));
    }

    protected override void OnDestroyed() => Send(ChallengUnloadBundle.Create());

    public override void OnLoseTop() => FadeTopRow(0);

    public override void OnBecomeTop()
    {
        base.OnBecomeTop();
        FadeTopRow(1);
    }

    void FadeTopRow(float alpha)
    {
        foreach (Node item in shownOnlyOnTop) item.FadeTo(alpha, MakeWaySeconds);
    }

    public void Init(IReadOnlyList<QChallengeNode> nodeList, Reason reason)
    {
        LoadBackground();
        BuildNodes(nodeList);
        // A step that the haze would hide is taken when it lifts.
        bool isHidden = haze.ActiveSelf && _challengeMap is { IsLoaded: false };
        // While the haze hides the map the stops are shown at rest; the real reason is handed to
        // LiftHaze, which plays the step when it can be seen.
        UpdateNodes(Challenge.position, isHidden ? Reason.INIT : reason);
        if (haze.ActiveSelf) StartRoutine(LiftHaze(isHidden ? reason : null));
        UpdateResetButton();
        CheckStepRecovered();
    }

    public override void ShowSample()
    {
        Init(QChallengeHelper.GetNodeList(), Reason.INIT);
        // Plays a step as a sample: stop 2 turns to done, stop 3 becomes current and the marker
        // hops between them.
        UpdateNodes(3, Reason.LEVEL_FINISH);
    }

    void OnStepLeft(ChallengeProps.StepLeft moves)
    {
        normalStep.SetActive(!moves.isInRecovery);
        boughtStep.SetActive(moves.isInRecovery);
        CheckStepRecovered();
    }

    void CheckStepRecovered()
    {
        if (Logic is not { stepRecovered: true } logic) return;
        // Reported before the delay rather than after it, because Init and OnStepLeft both come
        // through here and could otherwise start the same display again.
        logic.FinishStepRecoveredDisplay();
        Delay(RecoveredDelaySeconds, () =>
        {
            stepNode.Get<Animator>()?.Play("weekly_step_tips");
            PlaySound("ui_weekly_step");
        });
    }

    void OnState(ChallengeProps.State changed)
    {
        // Stored before the countdown starts, as ShowTimeLeft chooses its label by it.
        _state = changed.state;
        // The remaining time becomes a fixed end on the server's clock: 5400 seconds left at
        // second 1000 run until 6400.
        _countdown.RunUntil(QTimeUtils.StableServerTime + changed.remainTime);
        UpdateVisibility();
        UpdateRoomButton();
    }

    void OnPositionChanged(Reason reason)
    {
        // A reset builds the stops anew, and UpdateNodes must follow to place the marker and the
        // scroll.
        if (reason == Reason.RESET) BuildNodes(QChallengeHelper.GetNodeList());
        UpdateNodes(Challenge.position, reason);
        if (reason == Reason.RESET) UpdateResetButton();
        UpdateVisibility();
    }

    void UpdateVisibility()
    {
        // These are switched before the history button is looked at, since that check goes on only
        // if the button is still active; it then narrows the result to players who have left the
        // first stop.
        foreach (Node item in itemNeedToHideWhenLocked) item.SetActive(_state == State.OPEN);
        challengeLockNode.SetActive(_state == State.CLOSE);
        if (!historyNode.ActiveSelf) return;
        historyNode.SetActive(Challenge.position > 0);
        allPassFlag.SetActive(QChallengeHelper.StagetClear());
    }

    void ShowTimeLeft(int seconds)
    {
        string left = GameUtils.DurationToHMSOrDayHour(seconds);
        if (_state == State.CLOSE) countdownLock.Text = left;
        else QLocalizeLabel.SetText(countdownOpen, "TID_CODE_WEEKLY_CH_LEFT_TIME_DESC", left);
    }

    void UpdateResetButton()
    {
        QTableGameConfig.Entry config = QGameRuntime.Instance.GameConfig;
        // The position is tested as well as the moves, so a player whose moves are back at the
        // starting number still counts as having begun.
        bool isUsed = Challenge.resetTimes >= 1, hasBegun = Challenge.stepLeft < config.WeeklyChStartMoves || Challenge.position > 0;
        // A used reset keeps its button in view, but grey; OnReset then answers with a refusal
        // instead of the dialog.
        resetNode.SetActive(config.WeeklyChResetIsOpen == 1 && (isUsed || hasBegun));
        resetButton.Grey = isUsed;
    }

    void UpdateRoomButton()
    {
        bool isUnlocked = QChallengeHelper.IsEventRoomUnlocked;
        // While the event room is locked the button shows in grey, and only as long as the
        // challenge is open; once unlocked it stays whatever the state.
        roomRoot.SetActive(isUnlocked || _state == State.OPEN);
        roomListNormal.SetActive(isUnlocked);
        roomListGrey.SetActive(!isUnlocked);
    }

    /// <summary>
    /// The mark needs a hint that wants to be shown and a known room of the event type; a null hint
    /// or an unknown room hides it.
    /// </summary>
    void ShowNewRoomMark(QGameHomeLogic.NewRoomHint? hint) =>
        roomListRedMark.SetActive(hint is not null && hint.shouldShowHintInMainDialog()
            && QTableManager.Instance.GetRoomByID(hint.getNewRoomIdInRoomListDialog())?.Type == "event");

    void ShowPlayButton(int? stage)
    {
        challengeNode.SetActive(stage is not null);
        if (stage is not null) QLocalizeLabel.SetText(challengeLevelLabel, "TID_CODE_STAGE_NUM", stage.Value);
    }

    void OnPlay()
    {
        // Nothing is sent from a gift box or after the last stop, where the current node is the
        // END node.
        if (QChallengeHelper.GetCurrentNode() is { type: QChallengeNode.NodeType.LEVEL } stage) Send(ChallengeOpenNode.Create(stage));
    }

    void OnReset()
    {
        if (Challenge.resetTimes < 1) dialogManager.PushDialog(Dialogs.Main_Weekly_Challenge_Restart_Dialog);
        else Refuse("TID_CODE_WEEKLY_CH_RESET_ONCE");
    }

    void OnHelp() => dialogManager.PushDialog(Dialogs.Main_Weekly_Challenge_Help_Dialog);
    void OnBuyStep() => dialogManager.PushDialog(Dialogs.Main_Weekly_Challenge_Move_Recover_Purchase_Dialog);
    void OnHistory() => Send(ShowChallengeShare.Create(false));

    void OnGem()
    {
        QMainShopDialog.Open("iap_shop");
        DirectReport.SendStandard("get_gem_weekly_chan");
    }

    void OnRoomList()
    {
        if (!QChallengeHelper.IsEventRoomUnlocked)
        {
            Refuse("TID_CODE_CHALLENGE_ROOMLIST_LOCKED");
            return;
        }
        int room = Player.ownedHouses.currentHouse?.currentRoom?.id ?? QRoomData.INVALID_ROOM_ID;
        // The callback replaces the room that the next line sends, so it has to have run by the
        // time Send returns.
        Send(QGH_CheckNewRoomHint.Create(hint => room = hint.RoomToOpenAt(room)));
        Send(QGH_EnterMainRoomChapterDialog.Create(room, true));
    }

    public override void OnClose()
    {
        // Only an explicit false keeps the player here; without the logic the comparison with null
        // fails and the dialog closes.
        if (Logic?.CanExitChallenge() == false) return;
        CloseDialog();
        Send(GameToHome.Create(false, false, null, null));
    }
}

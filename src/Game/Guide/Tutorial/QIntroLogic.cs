using GameEvents;
using QMatch3;
using static FernWick.Game.QIntroManager;

namespace FernWick.Game;

/// <summary>Runs the tutorial: turns what happens in the game into triggers, and starts the first step that waits for one.</summary>
public sealed partial class QIntroLogic : QLogicBase
{
    /// <summary>The steps that have finished in this run, other than those that repeat.</summary>
    readonly HashSet<string> _status = [];

    /// <summary>Chosen when their dialog was pushed; they begin when it has appeared.</summary>
    readonly List<QIntroBase> _waitingDialogAppear = [];

    QIntroBase? _runningStep;
    bool _waitingForLoadingMainDialog = true;

    static QIntroManager Registry => QIntroManager.Instance;

    public bool IsIntroRunning() => _runningStep is not null;
    public int GetRunningGroup() => (int?)_runningStep?.Group ?? -1;
    public string GetRunningStepName() => _runningStep?.stepName ?? "There is no intro step name";
    public bool IsMaskActive() => _runningStep is { IsMaskActive: true };
    public bool IsStepFinished(string stepName) => _status.Contains(stepName, StringComparer.OrdinalIgnoreCase);

    protected override void registerEvents()
    {
        Registry.InitCoGroup();
        Listen<IntroTrigger>(_Trigger);
        Listen<UserProfilesMergeConflict>(_ => OnMergeConflict());
        Listen<FteForceFinishAll>(_ => _runningStep?.Finish());
        Listen<IntroPause>(_ => _runningStep?.HideMask());
        Listen<IntroResume>(_ => Resume());
        Listen<ScreenFadeState>(e => OnScreenFade(e.hasScreenFade));
        Listen<QUIEvents.DialogPush>(e => _Trigger(IntroTrigger.DialogPush(e.dialogName)));
        Listen<FteTriggerNextOne>(e => _Trigger(IntroTrigger.BridgeTriggered(e.fteName)));
        Listen<QUIEvents.DialogPop>(OnDialogClosing);
        Listen<QUIEvents.DialogPushFinish>(e => OnDialogOpened(e.dialogName));
        Listen<PopCondition>(e => { if (e.condition == QPopDialogLogic.PopCondition.enter_home) _Trigger(IntroTrigger.RoomLoaded()); });
        Listen<GameLevelPageStarted>(e => _Trigger(IntroTrigger.GamePageEntered(e.levelPageId)));
        Listen<PhotoCloseButtonShowUp>(_ => _Trigger(IntroTrigger.PhotoButtonShown()));
        Listen<EraseBoosterItemExpanded>(_ => _Trigger(IntroTrigger.BoosterItemExpanded()));
        Listen<QGH_AllMainDialogUiElementAnimationCompleted>(_ => _Trigger(IntroTrigger.HomeAnimDone()));
        Listen<UserDataProps.Beauty>(_ => _Trigger(IntroTrigger.BeautyValueAchieved()));
        Listen<FteEnd>(e => LogAndTrigger("Listen FteEnd", IntroTrigger.GroupFinished(e.fteId)));
        Listen<ObtainFurnitureGroup>(OnFurnitureUpdated);
        Listen<ObtainFurniture>(OnFurnitureUpdated);
        Listen<QGH_FirstFurnitureSetInFurnitureGroup>(OnFurnitureUpdated);
        Listen<MainDecorationSelectOpened>(_ => _Trigger(IntroTrigger.MainDecorationSelectOpened()));
        Listen<UserDataLoaded>(_ => OnRecordReplaced());
        Listen<UserDataProps.Level>(_ => _LoadIntros());
        Listen<IsCoordsValidInFTE>(e => e.validCallback(e.coords.TrueForAll(cell => IsCoordValid(cell.x, cell.y))));
        Listen<UserResSyncAnim>(e => _Trigger(IntroTrigger.PropAnimDone(e.type)));
    }

    /// <summary>A player who is on the way to the list of rooms isn't also guided there.</summary>
    void OnDialogClosing(QUIEvents.DialogPop closing)
    {
        if (closing.dialog is QMainNewRoomDialog { LeadsToRooms: true }) return;
        _Trigger(IntroTrigger.Create(Trigger.DialogPopFinish, closing.dialogName, closing.dialog));
    }

    void OnFurnitureUpdated(QGameEvent cause) => LogAndTrigger(cause.GetType().Name, IntroTrigger.FurnitureUpdated());

    void LogAndTrigger(string cause, IntroTrigger trigger)
    {
        Log.Info("intro: " + cause);
        _Trigger(trigger);
    }

    public bool IsCoordValid(int x, int y) => _runningStep?.coords is not { } areas || areas.Exists(area => area.Contains(x, y));

    // ---- starting a step

    void _Trigger(IntroTrigger trigger)
    {
        if (QAccountManager.Instance.IsDataUnstable)
        {
            if (trigger.trigger == Trigger.StepFinished) PutOff(trigger.group); // or the step would count as running for ever
            return;
        }
        Log.Info($"evt {trigger.trigger}");
        if (trigger.trigger == Trigger.StepFinished && !_OnStepFinish(trigger.group, trigger.info ?? "")) return;
        if (FindStepFor(trigger) is not { } step) return;

        step.Prepare();
        if (trigger.trigger != Trigger.DialogPush || step.dialogPushBegin) Run(step);
        else
        {
            _waitingDialogAppear.Add(step);
            Log.Info("intro: will exec step " + step.stepName);
        }
    }

    /// <summary>Whether a step would begin with this.</summary>
    public bool WaitsFor(IntroTrigger trigger) => FindStepFor(trigger) is not null;

    /// <summary>In each group only the first step that isn't over is asked.</summary>
    QIntroBase? FindStepFor(IntroTrigger trigger)
    {
        foreach ((Group group, GroupData data) in _intros)
        {
            bool takesPart = data.enable && (data.ignoreFinish || !Registry.IsGroupFinished(group))
                && (_runningStep is null || _runningStep.Group == group);
            if (takesPart && data.steps.Find(step => step.MayAct) is { } next && next != _runningStep && next.ShouldExec(trigger))
                return next;
        }
        return null;
    }

    void Run(QIntroBase step, bool executes = true)
    {
        _runningStep = step;
        Log.Info("intro: exec step " + step.stepName);
        if (executes) step.Execute();
    }

    void OnDialogOpened(string dialog)
    {
        foreach (QIntroBase step in _waitingDialogAppear.FindAll(step => step.Param() == dialog))
        {
            _waitingDialogAppear.Remove(step);
            if (_runningStep is not null) continue;
            if (!step.ShouldExec(IntroTrigger.DialogPush(dialog))) FreeBoard();
            else
            {
                _waitingForLoadingMainDialog = dialog == Dialogs.Main_Dialog && Registry.IsLoadingToMainDialog;
                Run(step, executes: !_waitingForLoadingMainDialog);
            }
        }
    }

    static void FreeBoard() => Send(EraseSetActionAllowed.Create((uint)QEraseActionType.ALL));

    void OnScreenFade(bool isFading)
    {
        Registry.IsLoadingToMainDialog = isFading;
        if (isFading || !_waitingForLoadingMainDialog) return;
        _waitingForLoadingMainDialog = false;
        if (!Registry.IsIntroRunning) _runningStep?.Execute();
    }

    void Resume()
    {
        if (_runningStep is null || !Registry.IsIntroRunning) return;
        _runningStep.UpdateMask();
        Log.Info("intro resume step" + _runningStep.GetType().Name);
    }

    // ---- ending a step

    /// <summary>False when the step's group isn't loaded.</summary>
    bool _OnStepFinish(Group group, string stepName)
    {
        if (!_intros.TryGetValue(group, out GroupData? data)) return false;
        if (_runningStep is null) Log.Error("intro: running step is null " + stepName);
        else if (_runningStep.stepName != stepName)
            Log.Error($"intro: finish step not equal to running step{stepName}  {_runningStep.stepName}");
        _runningStep = null;
        if (Registry.IsGroupFinished(group))
        {
            Close(group, needSave: false); // the step was abandoned, or a developer has passed all lessons
            return true;
        }

        QIntroBase? step = data.steps.Find(step => step.stepName == stepName);
        Log.Info("intro: finish step " + stepName);
        if (step is { canRepeat: false }) _status.Add(stepName);
        if (step is { saveStep: true }) Registry.SetSaveBeforeFinish(group);
        if (step is { finalStep: true } || data.steps.TrueForAll(each => _status.Contains(each.stepName))) Close(group, needSave: true);
        return true;
    }

    void Close(Group group, bool needSave)
    {
        Log.Warning($"Intro >> finish {group}");
        FinishGroup(group, needSave);
        foreach (Group closed in Registry.CoGroups(group))
        {
            Log.Warning($"Intro >> finish co g {closed}");
            FinishGroup(closed, needSave: false);
        }
        _LoadIntros();
    }

    /// <summary>Drops a lesson that can't be shown now. It begins anew at its next trigger.</summary>
    public void PutOff(Group group)
    {
        Log.Info($"intro: {group} is put off");
        FinishGroup(group, needSave: false);
        _LoadIntros();
    }

    /// <summary>The step isn't finished: that would pass its lesson, and start the next one under the question.</summary>
    void OnMergeConflict()
    {
        if (_runningStep is { } step) PutOff(step.Group);
    }

    /// <summary>The running step isn't finished: the new record would have its lesson as passed.</summary>
    void OnRecordReplaced()
    {
        if (QAccountManager.Instance.lastTimeMergeResult == QUserVersionMap.RecordMergeResult.UseLocal) return;
        ClearGroups();
        _LoadIntros();
    }
}

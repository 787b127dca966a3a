using GameEvents;
using QMatch3;

namespace FernWick.Game;

/// <summary>
/// One step of a lesson: it darkens the screen round what it points at, says something, allows only what it asks for, and ends when the
/// player has done that.
/// </summary>
public partial class QIntroBase : QComponentBase
{
    const int TapsOfPatience = 3;

    /// <summary>The longest that a step waits, invisible, for its target to slide in.</summary>
    const float SecondsOfPatience = 0.8f;

    Node? _mask, _highlight, _target;
    bool _executed, _finished, _matchedOnce;
    int clickCount;
    float _secondsWithoutAim;

    public QIntroManager.Group Group { get; internal set; }
    public bool isFirstStep { get; internal set; }

    /// <summary>False once the step is finished for good.</summary>
    public bool MayAct => !_finished || canRepeat;

    public bool IsMaskActive => _mask is { IsActive: true };

    bool IsRunning => _executed && !_finished;
    QIntroMask Mask => _mask!.Get<QIntroMask>()!;
    QIntroDialog Guide => _mask!.Get<QIntroDialog>()!;
    static QIntroManager Registry => QIntroManager.Instance;
    static QIntroLogic Runner => QGameRuntime.Instance.GetLogic<QIntroLogic>()!;

    public virtual string Param() => param;
    public virtual string MsgTID() => msgTID;
    public virtual Node? OnSetMask(Node? area) => area;
    public virtual void ResetExecuted() { }
    public virtual void DoPreView() { }

    protected override void OnCreated()
    {
        Listen<IntroClickTarget>(OnIntroClick);
        Listen<SwapFinish>(_ => OnMoved(endsStep: swapFinish));
        Listen<DoubleTapFinish>(_ => OnMoved(endsStep: false));
        Listen<GameMatchAnimDone>(_ => OnMatched());
        Listen<GameMatchWaitForInput>(_ => FinishIf(enterWaitForInputState || (enterWaitForInputStateAfterOneMatch && _matchedOnce)));
        Listen<PhotoCloseButtonShowUp>(_ => FinishIf(photoButtonHasShown));
        Listen<MainDecorationSelectOpened>(_ => FinishIf(mainDecorationAnimDone));
        Listen<QUIEvents.DialogPushFinish>(_ => FinishIf(dialogPushed));
        Listen<UserResSyncAnim>(_ => FinishIf(propFlyAnimDone));
    }

    // ---- its life

    /// <summary>Called when the tutorial has chosen this step to run next.</summary>
    public virtual void Prepare()
    {
        Send(FteStart.Create(QIntroManager.IntroTemplateByGroup(Group)));
        _mask = QUIManager.Instance.CreateIntroMaskLayer();
        _mask?.SetActive(false);
        _mask?.Get<QIntroMask>()!.Reset();
        AllowOnBoard((allowDrag ? QEraseActionType.DRAG : 0) | (allowTap ? QEraseActionType.TAP : 0)
            | (allowDoubleTap ? QEraseActionType.DOUBLE_TAP : 0) | (allowSlide ? QEraseActionType.SLIDE : 0));
    }

    public virtual void Execute()
    {
        Registry.CurrentStepId = stepName;
        Registry.CurrentRunningGroupValue = (int)Group;
        Registry.IsIntroRunning = true;
        _executed = true;
        _matchedOnce = false;
        _secondsWithoutAim = 0;
        if (canRepeat) _finished = false;
        if (isFirstStep && closeAllDialogWhenIsFirst) QUIManager.Instance.ClearDialogsTillLevel(1);
        UpdateMask();
        if (nextFteName != "") Delay(0, HandOver);
        else if (finishImmediately) Delay(0, Finish);
    }

    void HandOver()
    {
        Finish();
        Send(FteTriggerNextOne.Create(CanPayNext ? nextFteName : nextFteNameWithoutCoins));
    }

    bool CanPayNext =>
        QTableManager.Instance.GetFurnitureGroupByID(nextFtePurchase) is not { } group || Player.GetCoins() >= group.PriceNum;

    public virtual void Finish()
    {
        if (!IsRunning) return;
        Log.Info("intro: finish 001 " + stepName);
        Release();
        Send(IntroTrigger.StepFinished(stepName, Group));
    }

    /// <summary>Gives screen, board and back key back to the player, without sending any event.</summary>
    internal void Release()
    {
        _finished = true;
        Registry.IsIntroRunning = false;
        AllowOnBoard(QEraseActionType.ALL);
        if (_mask is null) return;
        Mask.Reset();
        HideMask();
    }

    internal void HideMask() => _mask?.SetActive(false);

    static void AllowOnBoard(QEraseActionType actions) => Send(EraseSetActionAllowed.Create((uint)actions));

    // ---- showing

    /// <summary>Puts the step on the layer that all steps share, once what it points at can be seen.</summary>
    public void UpdateMask()
    {
        _highlight = OnSetMask(FindMarker<QIntroHighlight>(marker => marker.bindIntroSteps, findHighlightIncludeInActive));
        _target = FindMarker<QIntroTargetButton>(marker => marker.bindIntroSteps, inactiveToo: false);
        if (!CanBeShown()) return;

        _mask!.SetActive(true);
        Mask.SetMaskVisible(true);
        Mask.Color = maskColor;
        Mask.MaskArea = _highlight;
        Mask.CoordAreas = coords ?? [];
        Mask.InclickableCoordAreas = inclickableCoords ?? [];
        Mask.TouchableArea = touchableEqualToHighlight ? _highlight : _target;
        Mask.TouchableWorldRects = touchableEqualToHighlight ? Mask.CoordAreas : [];
        Mask.IsBlockTouch = blockTouch;

        Guide.SetGuideTheme(theme);
        Guide.guideNode.SetActive(theme != GuideTheme.NONE);
        if (theme != GuideTheme.NONE)
        {
            Guide.SetMsg(MsgTID(), tapToContinue);
            Guide.SetGuideSideAndPovit(guideSide, guidePivot);
            Guide.SetGuideOffset(guidePosition);
            Guide.SetArrowOffset(arrowOffsetX);
            Guide.UpdateArrow(showArrow);
        }
        Guide.UpdateHand(showHand, handRotation, handPosition, handAnim);
        Guide.BindIntro = stepName;
    }

    Node? FindMarker<T>(Func<T, IEnumerable<string>> stepsOf, bool inactiveToo) where T : Component
    {
        List<T> markers = [];
        QUIManager.Instance.Node.GetAllBelow(markers, inactiveToo);
        return markers.Find(marker => stepsOf(marker).Contains(stepName, StringComparer.OrdinalIgnoreCase))?.Node;
    }

    bool CanBeShown() => _mask is not null && HasAim && LieOnBoard(coords) && LieOnBoard(inclickableCoords)
        && (theme == GuideTheme.NONE || QLocalizationManager.Instance.Translate(MsgTID()) != MsgTID());

    bool HasAim => IsOwnDialogOnTop && (!needIntroButton || IsInSight(_target))
        && (_highlight is null || findHighlightIncludeInActive || IsInSight(_highlight)) && !IsSwapInVain;

    /// <summary>The board waits for the one swap that the step allows, and the pieces would only go back.</summary>
    bool IsSwapInVain => coords is [var from, var to] && QEraseManager.Instance.eraseController is { isWaitingForInput: true } level
        && !level.eraseMap.IsMove(new(from.x, from.y), new(to.x, to.y));

    bool IsInSight(Node? node) => node is { IsAlive: true, IsActive: true } && World.Root.WorldRect.Contains(node.WorldRect.Center);

    static bool LieOnBoard(List<CellArea>? areas) => areas is not { Count: > 0 } || (QEraseManager.Instance.eraseController is { } level
        && areas.TrueForAll(area => area is { x: >= 0, y: >= 0 } && area.x + area.width <= level.eraseMap.width
            && area.y + area.height <= level.eraseMap.height));

    /// <summary>
    /// A story, a question or a panel can hide the step's target, a booster can spoil its swap. The step must not block the player's
    /// input then.
    /// </summary>
    public override void Update(float dt)
    {
        if (!IsRunning || nextFteName != "" || finishImmediately) return;
        if (IsMaskActive && HasAim) return;
        HideMask();
        _secondsWithoutAim += dt;
        if (_secondsWithoutAim > SecondsOfPatience) Runner.PutOff(Group);
        else UpdateMask();
    }

    // ---- what the player does

    void OnIntroClick(IntroClickTarget click)
    {
        if (!IsRunning || !click.intros.Contains(stepName, StringComparer.OrdinalIgnoreCase)) return;
        if (!click.isMask) OnClickTarget();
        else if (++clickCount > TapsOfPatience && IsStuck()) Abandon();
        else OnClickMask();
    }

    public virtual void OnClickTarget() => Finish();

    /// <summary>The first tap only finishes typing out the message.</summary>
    public virtual void OnClickMask()
    {
        if (IsFurnitureClicked) _target!.Get<Button>()!.Click();
        else if (tapToContinue)
        {
            QUIManager.Instance.GuardLastClick(); // the message would go unread, or what lies below be pressed
            FinishIf(!Guide.TryFinishMsgAnim());
        }
    }

    /// <summary>The player clicks the piece of furniture itself, instead of the button over it that the step waits for.</summary>
    bool IsFurnitureClicked => _target?.GetAbove<QFurnitureGroupView>() is { } place && place ==
        World.Get<DrawOrder>().TopmostAt(World.Get<Pointer>().Position, beneath: Mask)?.Node.GetAbove<QFurnitureGroupView>();

    bool IsStuck()
    {
        bool isButtonLost = Mask.TouchableArea is { } area
            ? Mask.MaskArea is null || !area.WorldRect.Overlaps(Mask.MaskArea.WorldRect)
            : needIntroButton && Mask.TouchableWorldRects.Count == 0;
        return (!tapToContinue && isButtonLost) || !IsOwnDialogOnTop;
    }

    void Abandon()
    {
        Registry.FinishGroup(Group);
        Finish();
    }

    void OnMoved(bool endsStep)
    {
        if (IsRunning && blockEraseAfterMatch) AllowOnBoard(0);
        FinishIf(endsStep);
    }

    void OnMatched()
    {
        FinishIf(matchedAnimDone);
        if (!IsRunning) return;
        _matchedOnce = true;
        if (matchedAnimDoneToClearHL && _mask is not null) Mask.SetMaskVisible(false);
    }

    void FinishIf(bool isOver)
    {
        if (isOver) Finish();
    }
}

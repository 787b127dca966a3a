namespace QMatch3;

/// <summary>
/// Runs one page turn by turn: takes the player's actions, lets the timeline resolve them, and decides when the board has
/// settled whether play goes on, the level is won or lost, or the bonus begins.
/// </summary>
public sealed partial class QEraseFlow
{
    /// <summary>Seconds between two matches that still count as one combo.</summary>
    public const float ComboMaxInterval = 1.5f;

    /// <summary>
    /// The levels in which a lesson can point at what the first gift box throws: it lands in this cell, which needs a plain piece. That
    /// holds on the first of several pages only. A level that has a single page in the table m3_level has no such cell.
    /// </summary>
    static readonly Dictionary<int, QCoordinate> LessonTargets = new()
    {
        [188] = new(2, 1),
        [236] = new(2, 0),
    };

    QEraseMap _eraseMap = null!;                    // since Start
    readonly QEraseRuntimeData _eraseRuntime;
    readonly QTimelineExecutor _timelineExecutor = new();
    readonly IBoardAnimations _prefinedAnim;
    readonly IAnimationQueue? _animPlayer;
    readonly IEraseFlowListener? _listener;
    BonusMode _bonusMode;
    bool _hasBonusMode;
    bool _isWaitingForInput;
    readonly int _bonusTimeMaxSpecial;
    int _autoEraseRound;
    bool _dropEnable = true;
    readonly List<QCoordinate> _spadeTarget = [];
    readonly Action _clearSpadeTarget;
    uint? _lastComboTick;                           // null before the first match of a page

    public QEraseFlow(
        QEraseRuntimeData runtime, IBoardAnimations? prefinedAnim, IAnimationQueue? animPlayer, IEraseFlowListener? listener)
    {
        _eraseRuntime = runtime;
        _prefinedAnim = prefinedAnim ?? NoAnimations.Instance;
        _animPlayer = animPlayer;
        _listener = listener;
        _bonusTimeMaxSpecial = QTableManager.Instance.GetGameConfigByID(1)!.M3LimitCombineMax;
        _clearSpadeTarget = _spadeTarget.Clear;
    }

    public QEraseMap eraseMap => _eraseMap;
    public QEraseRuntimeData runtime => _eraseRuntime;
    public QTimelineExecutor timeline => _timelineExecutor;
    public IBoardAnimations prefinedAnim => _prefinedAnim;
    public IAnimationQueue? animPlayer => _animPlayer;
    public bool isWaitingForInput => _isWaitingForInput;
    public bool isInBonusMode => _bonusMode == BonusMode.RUNNING;

    /// <summary>The player does not want to see the rest of the bonus.</summary>
    public bool skipBonus { get; set; }

    /// <summary>Cascades since the player's last action.</summary>
    public int autoEraseRound => _autoEraseRound;

    /// <summary>The number of locks that keep the player from acting.</summary>
    public uint operationBlockCount { get; set; }

    public bool operatableWhileSegmentsNotEmpty => operationBlockCount == 0;

    /// <summary>Where the next thing to collect lands, when a lesson wants to know beforehand.</summary>
    public QCoordinate collectionGen { get; set; } = QCoordinate.invalid;

    /// <summary>Cells that planes of this tick have taken.</summary>
    public List<QCoordinate> spadeTarget => _spadeTarget;

    public int comboEraseRound { get; private set; } = 1;

    /// <summary>The level is played inside the level editor.</summary>
    public bool isEditor { get; set; }

    /// <summary>The flow is headless: falls are not queued for a view.</summary>
    public bool isAi { get; set; }

    public void Start(QEraseMap eraseMap, bool hasBonusMode)
    {
        _eraseMap = eraseMap;
        _quietSteps = 0;
        _autoEraseRound = 0;
        _lastComboTick = null;
        skipBonus = false;
        operationBlockCount = 0;
        _hasBonusMode = hasBonusMode;
        _bonusMode = BonusMode.INIT;
        if (_eraseRuntime.gameMode == QGameMode.NORMAL) collectionGen = FixedCollectionCell();
        _timelineExecutor.StartTimeline();
        _timelineExecutor.InsertDropSegment(this);
    }

    /// <summary>
    /// A flow over the same board on which moves can be tried without anything being shown. Some animations act as soon as they are built.
    /// </summary>
    internal QEraseFlow WithoutAnimations()
    {
        if (_prefinedAnim == NoAnimations.Instance) return this;
        var unseen = new QEraseFlow(_eraseRuntime, null, null, null) { isEditor = isEditor, isAi = true };
        unseen.Start(_eraseMap, _hasBonusMode);
        unseen._bonusMode = _bonusMode;
        return unseen;
    }

    /// <summary>From now on nothing falls and nothing comes in.</summary>
    public void DisableDrop() => _dropEnable = false;

    public bool Swap(QCoordinate cf, QCoordinate ct)
    {
        if (!_eraseMap.CanSwap(cf, ct)) return false;
        _isWaitingForInput = false;
        _timelineExecutor.InsertSwapSegment(this, cf, ct);
        return true;
    }

    public bool Tap(QCoordinate c)
    {
        if (Target(c, QEraseDefine.MSG_DOUBLE_TAP) is not { } target) return false;
        _isWaitingForInput = false;
        _timelineExecutor.InsertDoubleTapSegment(this, target);
        return true;
    }

    /// <summary>Uses the hammer booster on a cell.</summary>
    public bool Spade(QCoordinate co)
    {
        if (Target(co, QEraseDefine.MSG_SPADE_TAP) is not { } target) return false;
        _isWaitingForInput = false;
        var config = QEraseConfig.segConfig;
        uint delay = config.Hammer_Animation_Seg;
        if (_prefinedAnim.Hammer(co, config.SecPerSeg * delay) is { } anim) _timelineExecutor.InsertAnimSegment(this, [anim]);
        _timelineExecutor.InsertMatchSegment(this, QPatternHelper.SpadeTapPattern(target.coordinate, delay));

        var cell = _eraseMap.GetCell(co)!;
        if (_eraseRuntime.goal.HasTarget(QLvTarget.JAM) && !cell.hasJam && cell.canGenJam)
            _timelineExecutor.InsertMatchSegment(this, QPatternHelper.CreateJamPattern([target.coordinate], target.coordinate, delay));
        return true;
    }

    /// <summary>Turns a piece into a bomb.</summary>
    public bool BoomSet(QCoordinate co)
    {
        if (Target(co, QEraseDefine.MSG_BOOMSET_TAP) == null) return false;
        _isWaitingForInput = false;
        _timelineExecutor.InsertMatchSegment(this, QPatternHelper.BoomSetTapPattern(co));
        return true;
    }

    public bool LineEraseH(QCoordinate co)
    {
        if (Target(co, QEraseDefine.MSG_LINE_ERASE) is not { } target) return false;
        _isWaitingForInput = false;
        bool hasJam = QMapPickeUtil.SameLineHHasJam(_eraseMap, co);
        var rsp = new QEraseMsgResponse();
        rsp.Pattern(QPatternHelper.EraseH(_eraseMap, co, out var left, out var right, hasJam, false, true))
            .Animate(_prefinedAnim.LineHErase(target, left, right, -1, false, true, QEraseDefine.fx_dj_daodan_boom));
        PlayRsp(rsp);
        InsertMsgsToTimeline(rsp.patterns);
        return true;
    }

    public bool LineEraseV(QCoordinate co)
    {
        if (Target(co, QEraseDefine.MSG_LINE_ERASE) is not { } target) return false;
        _isWaitingForInput = false;
        bool hasJam = QMapPickeUtil.SameLineVHasJam(_eraseMap, co);
        var rsp = new QEraseMsgResponse();
        rsp.Pattern(QPatternHelper.EraseV(_eraseMap, co, out var up, out var down, hasJam, false, true))
            .Animate(_prefinedAnim.LineVErase(target, up, down, -1, false, true, QEraseDefine.fx_dj_daodan_boom));
        PlayRsp(rsp);
        InsertMsgsToTimeline(rsp.patterns);
        return true;
    }

    public bool Shuffle()
    {
        if (!_eraseMap.CheckAndShuffle(true)) return false;
        _isWaitingForInput = false;
        QStableUtil.ShuffleAniamtion(this);
        return true;
    }

    /// <summary>Puts the pieces that boosters stand for on the board.</summary>
    public bool ReplaceBoosterItems(string[]? items, bool isPreBooster)
    {
        if (items == null || items.Length == 0) return false;
        if (isPreBooster) Array.Sort(items, static (a, b) => BuyPrice(b).CompareTo(BuyPrice(a)));

        var names = new List<QElementName>();
        foreach (string item in items) names.AddRange(QEraseDefine.BoosterToElements(item));
        if (names.Count == 0) return false;

        bool boosterBeside = !isPreBooster && names.Count >= QTableManager.Instance.GetGameConfigByID(1)!.ItemRandomNum;
        var cells = _eraseMap.FindItemReplace(names.Count, boosterBeside);
        if (cells == null || cells.Count == 0) return false;

        const float Interval = 0.2f;
        var rsp = new QEraseMsgResponse();
        for (int i = 0; i < cells.Count; i++)
        {
            var old = _eraseMap.GetElementOrEmpty(cells[i], QElementLayer.OBJECT, QCellShape.CENTER)!;
            rsp.Modify(old, names[i], Interval * i, static (a, from, to, delay) => a.ModifyBooster(from, to, delay));
        }
        PlayRsp(rsp);
        return true;
    }

    /// <summary>The next match of a combo. Returns how many there are by now.</summary>
    public int Combo()
    {
        uint tick = _timelineExecutor.CurrentTick();
        bool isInTime = (tick - _lastComboTick) * QEraseConfig.segConfig.SecPerSeg <= ComboMaxInterval;
        comboEraseRound = isInTime ? comboEraseRound + 1 : 1;
        _lastComboTick = tick;
        return comboEraseRound;
    }

    /// <summary>New matches on a board where everything has come to rest.</summary>
    public IReadOnlyList<QEraseMsg> AutoMatchPattern()
    {
        if (IsBonusTimeReachMax()) return [];
        var msgs = QPatternHelper.PatternMsgs(_eraseMap, QPatternUtil.FindErasePatterns(_eraseMap, null));
        if (msgs.Count > 0)
        {
            _autoEraseRound++;
            Combo();
        }
        return msgs;
    }

    /// <summary>True when the bonus has made so many special pieces that it must stop.</summary>
    public bool IsBonusTimeReachMax() => isInBonusMode && _eraseRuntime.bonusTimeSpecial >= _bonusTimeMaxSpecial;

    /// <summary>Everything has settled: more work, the end, or the player's turn.</summary>
    public void ChainOver()
    {
        if (QStableUtil.StablizeChainOver(this, _dropEnable)) return;
        if (_eraseRuntime.goal.IsCoinGoal) ChainOverTimeMode();
        else ChainOverMoveMode();
    }

    /// <summary>Begins the bonus once the win was shown.</summary>
    public bool EnterBonusMode()
    {
        if (!_hasBonusMode || _bonusMode != BonusMode.WAITING) return false;
        _bonusMode = BonusMode.RUNNING;
        _isWaitingForInput = false;
        ChainOver();
        return true;
    }

    /// <param name="dt">Seconds that have passed on a page against time.</param>
    public void DecreaseTime(float dt)
    {
        if (_bonusMode == BonusMode.WAITING) return;
        _eraseRuntime.DecreaseTime(dt);
        if (!_isWaitingForInput || !_eraseRuntime.IsLevelEnded()) return;
        if (_eraseRuntime.goal.IsCoinGoal) BonusModeChain();
        else EndGame(EraseEndType.FAILED);
    }

    internal void Show(IEraseAnim? anim)
    {
        if (anim != null) _animPlayer?.AddAnim(anim);
    }

    /// <summary>Keeps other planes that start in this tick away from some cells.</summary>
    internal void ReserveForPlane(IEnumerable<QCoordinate>? cells)
    {
        if (cells != null) _spadeTarget.AddRange(cells);
        _timelineExecutor.InsertNextTickSegment(this, _clearSpadeTarget);
    }

    void ChainOverMoveMode()
    {
        if (_eraseRuntime.goal.IsTargetFinished()) BonusModeChain();
        else if (_eraseRuntime.IsLevelEnded() || !_eraseMap.HasPossibleMove()) EndGame(EraseEndType.FAILED);
        else WaitForInput();
    }

    void ChainOverTimeMode()
    {
        // A bonus that came early, for want of a move, has time left, and may bring new moves.
        if (isInBonusMode || _eraseRuntime.IsLevelEnded() || !_eraseMap.HasPossibleMove()) BonusModeChain();
        else WaitForInput();
    }

    void BonusModeChain()
    {
        if (_bonusMode == BonusMode.RUNNING)
        {
            if (QStableUtil.StablizeBonus(this) && !skipBonus) return;
            EndGame(EraseEndType.SUCCESS);
        }
        else if (_hasBonusMode && QStableUtil.IsNeedEnterBonusMode(this))
        {
            if (_bonusMode == BonusMode.WAITING) return;
            _eraseRuntime.RecordLevelSuccess();
            _bonusMode = BonusMode.WAITING;         // first: the listener may enter the bonus at once
            EndGame(EraseEndType.BONUS_TIME);
        }
        else EndGame(EraseEndType.SUCCESS);
    }

    void EndGame(EraseEndType type)
    {
        if (type != EraseEndType.BONUS_TIME) _timelineExecutor.StopTimeline();
        _listener?.EraseEnd(type);
    }

    void WaitForInput()
    {
        if (_isWaitingForInput) return;
        if (isAi) _eraseMap.TakeBack(_removed);     // no segment refers to them any more; only a view could still need them
        else _removed.Clear();
        _prefinedAnim.WaitsForInput();
        _isWaitingForInput = true;
        _listener?.WaitForInput();
        _autoEraseRound = 0;                        // reset only now, because the listener reads it
    }

    QEraseElement? Target(QCoordinate co, string msg) => _eraseMap.GetCell(co)?.MsgTarget(msg, QCellShape.CENTER);

    QCoordinate FixedCollectionCell() => _eraseRuntime is { totalPage: >= 2, currentPage: 0 }
        ? LessonTargets.GetValueOrDefault(_eraseRuntime.levelId, QCoordinate.invalid) : QCoordinate.invalid;

    static int BuyPrice(string boosterId) => QTableManager.Instance.GetBoosterByID(boosterId)?.BuyPrice ?? 0;
}

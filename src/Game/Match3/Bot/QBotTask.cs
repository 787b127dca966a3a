namespace QMatch3;

/// <summary>Plays one page from start to end headless, as fast as the machine can. One object is one run.</summary>
public sealed class QBotTask : IEraseFlowListener
{
    const int MaxTicksWithoutInput = 5000;
    const int MaxMoves = 3000;

    readonly QEraseRuntimeData _runtimeData;
    readonly QEraseMap _eraseMap;
    readonly QEraseFlow _eraseFlow;
    readonly QBotAI _ai;
    bool _isWaitingForInput;
    bool _isEnded;
    bool _isSuccess;

    public QBotTask(QEraseMapData mapData, string[]? boosters, bool aiSuccessMode)
    {
        _eraseMap = new QEraseMap(mapData, null);
        _runtimeData = new QEraseRuntimeData(0, [mapData], boosters, null, QGameMode.NORMAL);
        _eraseFlow = new QEraseFlow(_runtimeData, null, null, this) { isAi = true, isEditor = true };
        _ai = new QBotAI(aiSuccessMode);
    }

    public bool isSuccess => _isSuccess;

    /// <summary>The level score when the run ended, 0 when it never did.</summary>
    public int score { get; set; }

    public float leftMoveOrTime => _runtimeData.mode == QMapMode.TIME ? _runtimeData.timeLeft : _runtimeData.moveLeft;
    /// <summary>Pieces of the first goal that were collected.</summary>
    public int collected => _runtimeData.goal.targets is [var first, ..] ? first.current : 0;

    public QEraseGoal goal => _runtimeData.goal;

    public int shuffCount => _runtimeData.autoShuffCount;

    /// <summary>Seconds that each move takes from a page against time. 0: the time stands still.</summary>
    public float SecondsPerMove { get; init; }

    /// <summary>Matches charge the plane meter, as in every level but the first ones.</summary>
    public bool HasPlaneMeter { get => _eraseFlow.isEditor; init => _eraseFlow.isEditor = value; }

    public void Run()
    {
        _eraseFlow.Start(_eraseMap, true);
        _eraseFlow.ReplaceBoosterItems(_runtimeData.usedItems, true);
        _ai.Init(_eraseFlow);
        _isEnded = false;

        int idleTicks = 0, moves = 0;
        while (!_isEnded && idleTicks < MaxTicksWithoutInput && moves < MaxMoves)
        {
            _eraseFlow.timeline.Tick();
            idleTicks++;
            if (!_isWaitingForInput) continue;
            if (SecondsPerMove > 0 && moves > 0) _eraseFlow.DecreaseTime(SecondsPerMove);
            if (_isEnded || !MakeMove()) return;
            _isWaitingForInput = false;
            idleTicks = 0;
            moves++;
        }
    }

    public void EraseEnd(EraseEndType type)
    {
        _isEnded = true;
        _isSuccess = type != EraseEndType.FAILED;
        score = _runtimeData.levelScore;
    }

    public void WaitForInput() => _isWaitingForInput = true;

    bool MakeMove()
    {
        if (_ai.GetMove() is not { } move) return false;
        return move.type == QBotAI.AIMoveType.TAP ? _eraseFlow.Tap(move.coFrom) : _eraseFlow.Swap(move.coFrom, move.coTo);
    }
}

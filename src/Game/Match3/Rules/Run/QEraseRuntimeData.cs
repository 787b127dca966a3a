namespace QMatch3;

/// <summary>One attempt at a level: its page, the moves or seconds left, scores and goals, and what was bought on the way.</summary>
public sealed class QEraseRuntimeData
{
    public enum State { INIT = 0, RUNNING = 1, ENDED = 2 }

    /// <summary>Seconds that one step of the bonus is worth on a page against time.</summary>
    public const int Bonus_Time_Scale = 3;

    const int MaxRewardedVideos = 2;
    const float TimeIsUp = -0.000001f;

    /// <summary>The moves or the time left have changed.</summary>
    public event Action? MoveChangeEvent;

    /// <summary>The level score has changed, or a page was loaded.</summary>
    public event Action? ScoreUpdateEvent;

    /// <summary>The charge of the energy spade has grown.</summary>
    public event Action? EnergyScoreUpdateEvent;

    readonly string _uuid = new(Random.Shared.GetItems<char>("abcdefghijklmnopqrstuvwxyz", 10));
    int _startTime;
    int _endTime;
    readonly QGameMode _gameMode;
    readonly QEraseMapData[] _mapDatas;
    readonly QEraseMapExtraData? _extraMapData;
    int _currentPage;
    State _state;
    int _levelId;
    readonly int _stageId;
    readonly QEraseGoal _goal = new();
    float _timeLeft;
    int _moveLeft;
    int _moveUsedMax;
    int _moveUsed;
    int _levelScore;
    int _energyScore;
    int _bonusScore;
    int _combineSpecial;
    int _bonusTimeSpecial;
    int _buyContinueTimes;
    int _watchedRvTimes;
    int _gemCost;
    int _successMoveLeft;
    int _successTimeLeft;
    int _autoShuffCount;
    readonly string[]? _usedItems;

    public QEraseRuntimeData(
        int levelId, QEraseMapData[] mapDatas, string[]? usedItems, QEraseMapExtraData? extraMapData, QGameMode gameMode)
    {
        _levelId = levelId;
        _stageId = levelId;
        _mapDatas = mapDatas;
        _usedItems = usedItems;
        _extraMapData = extraMapData;
        _gameMode = gameMode;
        LoadPage(0);
    }

    public string UUID => _uuid;

    /// <summary>When the first page began, in seconds of the stable clock.</summary>
    public int startTime { get => _startTime; set => _startTime = value; }

    /// <summary>When the last page ended, in seconds of the stable clock.</summary>
    public int endTime { get => _endTime; set => _endTime = value; }

    public QGameMode gameMode => _gameMode;
    public QEraseMapData mapData => _mapDatas[_currentPage];
    public QEraseMapData[] mapDatas => _mapDatas;
    public QEraseMapExtraData? extraMapData => _extraMapData;
    public QMapMode mode => mapData.mode;
    public State state => _state;
    public int levelId { get => _levelId; set => _levelId = value; }

    public QTableM3Level.Entry? level => _extraMapData?.level ?? QTableManager.Instance.GetM3LevelByID(levelId);

    /// <summary>The weekly stage in a challenge, else the level.</summary>
    public int stageId => _stageId;

    public int stageLevelIndex { get; set; }
    public bool challengeRestart { get; set; }

    /// <summary>The level was lost or left: whatever its last move still does, it can't be won any more.</summary>
    public bool isGivenUp { get; set; }

    public QEraseGoal goal => _goal;
    public float timeLeft => _timeLeft;
    public int moveLeft => _moveLeft;

    /// <summary>Moves used in a weekly challenge; 0 elsewhere.</summary>
    public int moveUsed => _moveUsed;

    public int levelScore => _levelScore;
    public int energyScore => _energyScore;

    /// <summary>Coins earned in the bonus at the end.</summary>
    public int bonusScore => _bonusScore;

    /// <summary>Special pieces made on this page.</summary>
    public int combineSpecial => _combineSpecial;

    /// <summary>Special pieces made during the bonus.</summary>
    public int bonusTimeSpecial => _bonusTimeSpecial;

    public int ContinueTimes => _buyContinueTimes;
    public int glodMultiply { get; set; } = 1;
    public int gemCost => _gemCost;
    public int successMoveLeft => _successMoveLeft;
    public int successTimeLeft => _successTimeLeft;
    public int autoShuffCount => _autoShuffCount;
    public string[]? usedItems => _usedItems;
    public int currentPage => _currentPage;
    public int totalPage => _mapDatas.Length;
    public bool isInMainPage => _currentPage == _mapDatas.Length - 1;
    public bool hasEnded => _state == State.ENDED;

    bool IsTimePage => mode == QMapMode.TIME;

    public void LoadPage(int p)
    {
        if (p < 0 || p >= _mapDatas.Length) return;
        _currentPage = p;
        _goal.Load(mapData);
        _moveLeft = mapData.limit;
        _timeLeft = mapData.limit;
        if (_gameMode == QGameMode.CHALLENGE)
        {
            _moveLeft = _extraMapData?.moveLeft ?? 0;       // all levels of the challenge share them
            _moveUsedMax = _moveLeft;
        }
        else if (_extraMapData != null && isInMainPage && !_goal.IsCoinGoal)
        {
            _moveLeft = Math.Max(1, mapData.limit + _extraMapData.moveDelta);
        }
        _combineSpecial = 0;
        _bonusTimeSpecial = 0;
        _levelScore = 0;
        _energyScore = 0;
        MoveChangeEvent?.Invoke();
        ScoreUpdateEvent?.Invoke();
    }

    /// <param name="now">Seconds of the stable clock.</param>
    public void Start(int now)
    {
        _state = State.RUNNING;
        if (_currentPage == 0) _startTime = now;
    }

    public bool HasNextPage() => _currentPage + 1 < _mapDatas.Length;

    public bool NextPage()
    {
        if (!HasNextPage()) return false;
        LoadPage(_currentPage + 1);
        return true;
    }

    /// <summary>Play goes on after a continue.</summary>
    public void Restart() => _state = State.RUNNING;

    /// <param name="now">Seconds of the stable clock.</param>
    public void End(int now)
    {
        if (isInMainPage) _endTime = now;
        _state = State.ENDED;
    }

    /// <summary>Over, or out of moves or time.</summary>
    public bool IsLevelEnded() => hasEnded || (IsTimePage ? _timeLeft <= 0 : _moveLeft < 1);

    public void DoMove()
    {
        if (IsTimePage) return;
        _moveLeft = Math.Max(_moveLeft - 1, 0);
        _moveUsed = Math.Min(_moveUsedMax, _moveUsed + 1);
        MoveChangeEvent?.Invoke();
    }

    public void DecreaseTime(float dt)
    {
        if (!IsTimePage) return;
        _timeLeft -= dt;
        if (_timeLeft <= 0) _timeLeft = TimeIsUp;
        MoveChangeEvent?.Invoke();
    }

    /// <summary>The bonus takes one move, or a few seconds.</summary>
    public void DoBonusOnce()
    {
        if (IsTimePage) _timeLeft = Math.Max(_timeLeft - Bonus_Time_Scale, 0);
        else _moveLeft = Math.Max(_moveLeft - 1, 0);
        MoveChangeEvent?.Invoke();
    }

    public void AddMove(int n)
    {
        _moveLeft += n;
        MoveChangeEvent?.Invoke();
    }

    public void AddTime(float n)
    {
        _timeLeft += n;
        MoveChangeEvent?.Invoke();
    }

    /// <summary>Takes moves or seconds away but leaves one.</summary>
    public void CostMoveOrTime(int value)
    {
        if (IsTimePage) _timeLeft = Math.Max(1, _timeLeft - value);
        else
        {
            int left = Math.Max(1, _moveLeft - value);
            _moveUsed = Math.Min(_moveUsedMax, _moveUsed + _moveLeft - left);
            _moveLeft = left;
        }
        MoveChangeEvent?.Invoke();
    }

    /// <summary>The part of the page's moves or time that is left.</summary>
    public float GetMoveOrTimeProcess() => (IsTimePage ? _timeLeft : _moveLeft) / mapData.limit;

    public int GetBonusStep() => IsTimePage ? (int)MathF.Round(_timeLeft / Bonus_Time_Scale, MidpointRounding.ToEven) : _moveLeft;

    public void RecordLevelSuccess()
    {
        if (IsTimePage) _successTimeLeft = (int)_timeLeft;
        else _successMoveLeft = _moveLeft;
    }

    public void IncreaseLevelScore(int score)
    {
        _levelScore += score;
        ScoreUpdated();
    }

    public void ScoreUpdated() => ScoreUpdateEvent?.Invoke();

    /// <summary>Charges the energy spade.</summary>
    public void IncreaseScore(int score)
    {
        _energyScore += score;
        EnergyScoreUpdateEvent?.Invoke();
    }

    public void ClearEnergyScore() => _energyScore = 0;
    public void IncreaseBonusScore(int score) => _bonusScore += score;
    public void ResetBonusScore() => _bonusScore = 0;

    public void IncreaseSpecial(int n, bool isBounseTime)
    {
        _combineSpecial += n;
        if (isBounseTime) _bonusTimeSpecial += n;
    }

    public void increaseContinueTimes() => _buyContinueTimes++;
    public void increaseWatchedRvTimes() => _watchedRvTimes++;
    public bool canWatchRv() => _watchedRvTimes < MaxRewardedVideos;
    public void CostGemInGame(int value) => _gemCost += value;
    public void AutoShuff() => _autoShuffCount++;
}

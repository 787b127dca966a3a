/*
 * Drives the match-three rules tick by tick with random input, all of it drawn from one seed so
 * that a failed game can be played again. Play builds the game and Run repeats a cycle: Settle
 * ticks the flow until it calls back, the checks compare the board with the page and the goals,
 * then Act makes the next move. The callbacks WaitForInput and EraseEnd only set _isWaiting and
 * _end; Settle stops on either, and Run decides by _end whether to act, continue, enter the bonus
 * or stop. Every check reports through Require, whose exception Play wraps with the seed and the
 * actions.
 */
using QMatch3;
using static QMatch3.QEraseElement;

namespace FernWick.Support;

/// <summary>
/// Plays one page with any actions that a player can think of, and looks after each turn whether the board is sound.
/// Whatever is wrong ends the game with an exception that tells the seed.
/// </summary>
sealed class RandomGame : IEraseFlowListener
{
    const int LongestTurn = 60_000;                 // ticks: twenty minutes
    /// <summary>
    /// Counts passes through Settle, so a bonus and a turn without any action use one up too.
    /// </summary>
    const int MostTurns = 12;

    static readonly string[] Boosters =
        ["pre_double_bomb", "pre_line_erase", "pre_color_erase", "line_r", "bomb", "color_erase", "square_erase", "in_shuffle", "none"];

    readonly int _seed;
    readonly Random _random;
    readonly QEraseMapData _page;
    readonly QEraseMap _map;
    readonly QEraseRuntimeData _runtime;
    readonly QEraseFlow _flow;
    readonly List<string> _actions = [];
    /// <summary>
    /// Counted before the flow starts, as CheckGoals needs the untouched board to compare with. A
    /// target listed twice just stores the same count again.
    /// </summary>
    readonly Dictionary<QLvTarget, int> _onBoardAtFirst = [];
    bool _isWaiting;
    /// <summary>
    /// Null while the level goes on. Run and Continue must clear it before play resumes, or Settle
    /// would return without a tick.
    /// </summary>
    EraseEndType? _end;

    RandomGame(int seed)
    {
        _seed = seed;
        _random = new Random(seed);
        // The rules draw from their own generator, so both need the seed for a game to repeat. The
        // order of the draws counts as well: one more draw anywhere changes all that follow.
        QEraseRandom.SetSeed(seed);
        _page = new RandomPages(_random).Next();
        _map = new QEraseMap(_page, null);
        _runtime =
            new QEraseRuntimeData(_random.Next(300), [_page], null, null, _random.Next(10) == 0 ? QGameMode.CHALLENGE : QGameMode.NORMAL);
        _flow = new QEraseFlow(_runtime, null, null, this) { isAi = true };
        foreach (var goal in _runtime.goal.targets) _onBoardAtFirst[goal.target] = CountOnBoard(goal.target);
    }

    /// <returns>How many turns were played.</returns>
    public static int Play(int seed)
    {
        RandomGame? game = null;
        try
        {
            // If the constructor throws, game stays null and the message has the seed with an
            // empty list of actions.
            game = new RandomGame(seed);
            return game.Run();
        }
        catch (Exception e)
        {
            throw new InvalidOperationException($"Game {seed}: {e.Message}\nActions: {string.Join(", ", game?._actions ?? [])}", e);
        }
    }

    int Run()
    {
        _runtime.Start(now: 0);
        _flow.Start(_map, hasBonusMode: true);
        // GetItems may draw the same booster more than once.
        if (_random.Next(3) == 0) _flow.ReplaceBoosterItems([.. _random.GetItems(Boosters, 3)], isPreBooster: true);
        int turns = 0;
        while (true)
        {
            Settle();
            turns++;
            CheckPieces();
            CheckGoals();
            // Only a board that waits for the player has to be at rest; after an end, just pieces
            // and goals are checked.
            if (_end == null) CheckRest();
            // Continue is asked only after a failure. If it returns true, it has cleared _end, and
            // the same pass goes on to Act unless this was the last turn.
            if (_end == EraseEndType.SUCCESS || _end == EraseEndType.FAILED && !Continue() || turns == MostTurns) return turns;
            if (_end == EraseEndType.BONUS_TIME)
            {
                _actions.Add("bonus");
                _flow.skipBonus = _random.Next(10) == 0;
                _end = null;
                // Both calls count: the first must enter the bonus, the second must be refused.
                Require(_flow.EnterBonusMode() && !_flow.EnterBonusMode(), "the bonus doesn't begin once");
            }
            else if (_end == null) Act();
        }
    }

    void Settle()
    {
        for (int tick = 0; !_isWaiting && _end == null; tick++)
        {
            Require(tick < LongestTurn, $"the turn doesn't end after {tick} ticks");
            _flow.timeline.Tick();
            // The player may move on while pieces still fall.
            if (!_isWaiting && _end == null && _flow.operatableWhileSegmentsNotEmpty && _random.Next(200) == 0) SwapAnything();
        }
        // Cleared for the next turn, while _end is kept for Run to read.
        _isWaiting = false;
    }

    bool Continue()
    {
        if (_random.Next(2) == 0) return false;
        _actions.Add("continue");
        _end = null;
        _runtime.AddMove(3);
        _runtime.AddTime(10);
        _runtime.Restart();
        _flow.Start(_map, hasBonusMode: true);
        _flow.ReplaceBoosterItems([.. _random.GetItems(Boosters, 2)], isPreBooster: false);
        return true;
    }

    void Act()
    {
        // Running out of time can end the level within this call, hence the look at _end before
        // anything is tried.
        if (_runtime.mode == QMapMode.TIME) _flow.DecreaseTime(_random.Next(5));
        if (_end != null) return;
        for (int tries = 0; tries < 1000; tries++)
            if (TryToAct()) return;
        _isWaiting = true;                          // nothing works here: look again and give up after some turns
    }

    /// <summary>
    /// Of 100 numbers, 60 swap, 20 tap, six stand for one rare action each, and 86 to 99 do
    /// nothing. Only the chosen action is carried out, and it is logged only if the flow accepts
    /// it.
    /// </summary>
    bool TryToAct()
    {
        var co = new QCoordinate(_random.Next(_map.width), _random.Next(_map.height));
        int action = _random.Next(100);
        (string name, bool isDone) = action switch
        {
            < 60 => ("swap", SwapWell(co)),
            < 80 => ("tap", _flow.Tap(co)),
            80 => ("any swap", SwapAnything()),
            81 => ("hammer", _flow.Spade(co)),
            82 => ("bomb", _flow.BoomSet(co)),
            83 => ("row", _flow.LineEraseH(co)),
            84 => ("column", _flow.LineEraseV(co)),
            85 => ("shuffle", _flow.Shuffle()),
            _ => ("", false),
        };
        if (isDone) _actions.Add($"{name} {co}");
        return isDone;
    }

    bool SwapWell(QCoordinate co)
    {
        QCoordinate other = co + QEraseDefine.ALL_DIRS[_random.Next(4)];
        return _map.CanSwap(co, other) && _map.IsMove(co, other) && _flow.Swap(co, other);
    }

    /// <summary>
    /// Nothing is checked beforehand, so the second cell may lie off the board, as when (0, 0) is
    /// swapped to the left. Swap has to refuse that by itself.
    /// </summary>
    bool SwapAnything()
    {
        var co = new QCoordinate(_random.Next(_map.width), _random.Next(_map.height));
        return _flow.Swap(co, co + QEraseDefine.ALL_DIRS[_random.Next(4)]);
    }

    /// <summary>
    /// Pieces yields a large piece once for each cell it fills, so a piece of 2 by 2 must be met
    /// exactly four times.
    /// </summary>
    void CheckPieces()
    {
        var places = new Dictionary<QEraseElement, int>();
        foreach (var (co, layer, e) in Pieces())
        {
            Require(e.layer == layer, $"{e} lies in the layer {layer}");
            Require(e.isInCell && e.GetCoordinates().Contains(co), $"{e} also stands at {co}");
            places[e] = places.GetValueOrDefault(e) + 1;
        }
        foreach (var (e, count) in places) Require(count == e.width * e.height, $"{e} fills {count} cells");
    }

    // What neither falls in nor is made on the board can only become fewer, each one for the goal.
    void CheckGoals()
    {
        foreach (var goal in _runtime.goal.targets)
        {
            // Negative when there are more than at first: with 3 cells of carpet at first and 10
            // now, gone is -7 and the goal must have counted 7.
            int gone = _onBoardAtFirst[goal.target] - CountOnBoard(goal.target);
            if (goal.target == QLvTarget.JAM)
                Require(goal.current == -gone, $"{goal.current} cells of carpet were counted, {-gone} were laid");
            if (goal.target is not (QLvTarget.SAND or QLvTarget.BULB or QLvTarget.STATUE or QLvTarget.JEWELRY_BOX)) continue;
            Require(goal.current == gone, $"{goal.current} of {goal.target} were counted, {gone} are gone");
        }
    }

    void CheckRest()
    {
        // One segment remains even at rest, so the count to expect is 1 and not 0.
        Require(_flow.timeline.AllSegmentCount() == 1, "something still runs while the board waits for the player");
        for (int x = 0; x < _map.width; x++)
            for (int y = 0; y < _map.height; y++)
                Require(_map.GetCell(x, y) is not { IsBlocked: true }, $"the cell {x}, {y} is still blocked");
        foreach (var (_, _, e) in Pieces())
            foreach (var mark in (CommonIntKey[])[CommonIntKey.MATCHING, CommonIntKey.FALLING, CommonIntKey.OPERATED,
                CommonIntKey.PASS_MSG])
                Require(e.GetCommonValue(mark) == 0, $"{e} is still marked {mark}");
        Require(QPatternUtil.FindErasePatterns(_map, null).Count == 0, "a match was left");
        foreach (QCoordinate exit in _map.collectPoints)
            Require(_map.GetElement(exit, QElementLayer.OBJECT, QCellShape.CENTER)?.group != QElementGroup.COLLECTION,
                $"a thing to bring down lies on its exit at {exit}");
        // One wormhole that can circle is enough to skip the gaps of the whole board.
        if (!_page.wormHole.Exists(CanCircle)) CheckGaps();
        Require(_map.DropOneSeg().Count == 0, "a piece was left in the air");
        Require(_map.HasPossibleMove(), "there is no move");
    }

    // By the cells and the page alone: the board's own drop step would repeat its own mistakes.
    void CheckGaps()
    {
        for (int x = 0; x < _map.width; x++)
            for (int y = 0; y < _map.height; y++)
            {
                if (_map.GetCell(x, y) is not { canDrop: true, isFrozen: false } gap || HoldsPiece(gap)) continue;
                // An exit is fed by its wormhole, so a generator there may be empty; its source is
                // then the entrance.
                bool isExit = _page.wormHole.Exists(hole => hole.to == gap.coordinate);
                Require(isExit || !_page.genPositions.Exists(gen => (gen.x, gen.y) == (x, y)), $"the generator at {x}, {y} is empty");
                Require(_map.GetCell(SourceOf(gap.coordinate)) is not { canDrop: true } source || !HoldsPiece(source),
                    $"a piece waits for the empty cell {x}, {y}");
            }

        static bool HoldsPiece(QEraseCell cell) => cell.GetTopElement(QElementLayer.OBJECT) is not null;
    }

    /// <summary>
    /// The cell from which a piece falls straight into this one: the entrance if a wormhole ends
    /// here, else the next cell above that isn't AIR. With AIR at (2, 4), the source of (2, 3) is
    /// (2, 5). The result may lie above the board.
    /// </summary>
    QCoordinate SourceOf(QCoordinate co)
    {
        foreach (var hole in _page.wormHole)
            if (hole.to == co) return hole.from;
        do co += QDirection.TOP;
        while (_page.GetElement(co) == QElementName.AIR);
        return co;
    }

    /// <summary>Whether a gap at the wormhole's entrance can wander back to its exit; then the rules may leave it open.</summary>
    bool CanCircle(QEraseMapData.CoordinatePair hole)
    {
        // A gap moves against the fall, to where the filling piece came from. With an entrance at
        // (2, 1) and the exit at (2, 5), it climbs the column to the exit, whose source is the
        // entrance again.
        var reached = new HashSet<QCoordinate>();
        Visit(hole.from);
        return reached.Contains(hole.to);

        void Visit(QCoordinate co)
        {
            // Add returns false for a cell already seen, which ends the recursion on a circle.
            if (!_map.IsInside(co) || !reached.Add(co)) return;
            foreach (QCoordinate next in (QCoordinate[])[SourceOf(co), co + QDirection.LEFT_TOP, co + QDirection.RIGHT_TOP]) Visit(next);
        }
    }

    /// <summary>
    /// Evaluated anew at each enumeration, so it shows the board as it is then. COUNT is left out
    /// because it is no layer to look into.
    /// </summary>
    IEnumerable<(QCoordinate, QElementLayer, QEraseElement)> Pieces() =>
        from x in Enumerable.Range(0, _map.width)
        from y in Enumerable.Range(0, _map.height)
        from layer in Enum.GetValues<QElementLayer>()
        where layer < QElementLayer.COUNT
        let co = new QCoordinate(x, y)
        let e = _map.GetElement(co, layer, QCellShape.CENTER)
        where e != null
        select (co, layer, e);

    /// <summary>
    /// Counts filled cells rather than pieces, since Pieces repeats a large one.
    /// </summary>
    int CountOnBoard(QLvTarget goal) => Pieces().Where(piece => QTargetHelper.GetTarget(piece.Item3.name) == goal).Count();

    static void Require(bool isTrue, string fault)
    {
        if (!isTrue) throw new InvalidOperationException(fault);
    }

    public void WaitForInput() => _isWaiting = true;
    public void EraseEnd(EraseEndType type) => _end = type;
}

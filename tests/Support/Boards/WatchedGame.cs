using GameEvents;
using QMatch3;

namespace FernWick.Support;

/// <summary>
/// The whole game, in which a bot plays levels with all that a player would see. After each turn, what is shown must be
/// what the rules hold; whatever is wrong ends the level with an exception that tells its name and seed.
/// </summary>
sealed class WatchedGame : IDisposable
{
    const double LongestTurn = 60, LongestBonus = 300, LongestLevel = 1200;     // seconds of game time
    const float Near = 0.6f;                                // board units

    static readonly string[] Boosters =
        [QEraseDefine.BOOSTER_PRE_DOUBLE_BOMB, QEraseDefine.BOOSTER_PRE_LINE_ERASE, QEraseDefine.BOOSTER_PRE_COLOR_ERASE];

    readonly TestGame _game = new();
    Random _random = new();
    EagerPlayer? _eager;
    int _moves;
    double _waited;                                 // seconds since somebody has acted
    bool _isOver;

    /// <summary>Called after each frame.</summary>
    public Action<World>? Framed { get; init; }

    /// <summary>Seconds, when they shall all be the same.</summary>
    public double? Frame { get; init; }

    /// <summary>Between the bot's turns, pieces are swapped as soon as they have landed.</summary>
    public bool IsEager { get; set; }

    public WatchedGame() => QEventManager.Instance.Listen<EraseGameFinish>(_ => _isOver = true);

    public void Dispose() => _game.Dispose();

    /// <param name="first">A first move in place of the bot's; then the level is left as soon as the board has settled.</param>
    /// <returns>How many moves were made.</returns>
    public int Play(string name, QEraseMapData[] pages, int seed, Func<QEraseMapController, bool>? first = null)
    {
        try
        {
            Open(pages, seed);
            double begin = _game.World.Time.Total;
            while (!_isOver)
            {
                Settle();
                if (_isOver) break;
                Check(Controller);
                if (first is not null)
                {
                    if (_moves > 0) break;
                    Require(first(Controller), "the move is refused");
                }
                else if (!Move(Controller)) break;
                _moves++;
                Require(_game.World.Time.Total - begin < LongestLevel, "the level never ends");
            }
        }
        catch (Exception e) { throw new InvalidOperationException($"{name}, seed {seed}, move {_moves}: {e.Message}", e); }
        finally { End(); }
        return _moves;
    }

    public void Open(QEraseMapData[] pages, int seed)
    {
        _random = new Random(seed);
        QEraseRandom.SetSeed(seed);
        _eager = IsEager ? new EagerPlayer(_random) : null;
        _moves = 0;
        _isOver = false;
        _game.Send(EraseStartGame.Create(1, pages, new QEraseMapExtraData(pages[^1]), IsEager ? [.. Boosters] : []));
    }

    static QEraseMapController Controller => QEraseManager.Instance.eraseController!;

    /// <summary>Frames are as uneven as on a real machine.</summary>
    public void Pass(double seconds)
    {
        for (double time = 0; time < seconds;)
        {
            double frame = Frame ?? 1.0 / _random.Next(25, 144);
            _game.Step(frame);
            Framed?.Invoke(_game.World);
            time += frame;
            _waited += frame;
            if (_isOver || _eager is null || !_eager.Act(Controller)) continue;
            _moves++;
            _waited = 0;
        }
    }

    /// <summary>Until the player may act, or the level is over.</summary>
    public void Settle()
    {
        _waited = 0;
        do
        {
            for (double time = 0; !_isOver && !IsCalm; time += 0.1)
            {
                Require(_waited < (Controller.eraseFlow.isInBonusMode ? LongestBonus : LongestTurn),
                    $"the board waits for ever: {What(Controller)}");
                Pass(0.1);
                // A player reads what opens over the board, and closes it.
                if (time % 4 < 0.1 && _game.Ui.GetTop() is { } top and not QEraseGameDialog) top.OnBackKey();
            }
            Pass(0.6);  // pieces that have landed still give way
        }
        while (!_isOver && !IsCalm);
    }

    static bool IsCalm =>
        Controller.canOperate && Controller.isWaitingForInput && !Controller.eraseMapBoard.animPlayer.isRunning;

    string What(QEraseMapController controller)
    {
        QEraseFlow flow = controller.eraseFlow;
        QEraseMap map = controller.eraseMap;
        var falls = from x in Enumerable.Range(0, map.width)
                    from y in Enumerable.Range(0, map.height)
                    where map.GetCell(x, y)?.FirstToFall() is not null
                    select map.GetCell(x, y)!.FirstToFall()!;
        return $"{flow.timeline.AllSegmentCount()} segments, {flow.operationBlockCount} blocks, bonus {flow.isInBonusMode}, "
            + $"waits for input {flow.isWaitingForInput}, "
            + $"animations {controller.eraseMapBoard.animPlayer.isRunning}, on top {_game.Ui.GetTop()?.dialogName}, "
            + $"falling {string.Join(' ', falls.Select(e => $"{e} {e.view is not null}"))}";
    }

    /// <summary>Makes the bot's move; false when there is none.</summary>
    public static bool Move(QEraseMapController controller)
    {
        var bot = new QBotAI(false);
        bot.Init(controller.eraseFlow);
        if (bot.GetMove() is not { } move) return false;
        Require(move.type == QBotAI.AIMoveType.TAP ? controller.Tap(move.coFrom) : controller.Swap(move.coFrom, move.coTo),
            $"{move.type} {move.coFrom} {move.coTo} is refused");
        return true;
    }

    public void Check(QEraseMapController controller)
    {
        QEraseMap map = controller.eraseMap;
        Node root = controller.eraseMapBoard.currentMapGrid.elementRoot;
        var pieces = new HashSet<QEraseElement>();
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                for (QElementLayer layer = QElementLayer.CIRRUS; layer <= QElementLayer.SAND; layer++)
                    if (map.GetElement(new QCoordinate(x, y), layer, QCellShape.CENTER) is { } piece) pieces.Add(piece);

        foreach (QEraseElement piece in pieces)
        {
            Require(piece.view is QEraseElementView { IsAlive: true }, $"{piece} isn't shown");
            var view = (QEraseElementView)piece.view!;
            Require(view.element == piece, $"{piece} is shown as {view.element}");
            Node node = view.Node;
            Require(node.IsActive && node.Parent == root && node.Alpha == 1, $"{piece} can't be seen");
            Require(Vector2.Distance(node.LocalPosition, piece.coordinate.ToMapPosition()) < Near,
                $"{piece} is shown at {node.LocalPosition / QEraseDefine.CELL_SIZE}");
            Require(Vector2.Distance(node.Scale, Vector2.One) < 0.01f && node.Rotation == 0 && node.SortingLayer is null,
                $"{piece} is out of shape: {node.Scale}, {node.Rotation} degrees, in {node.SortingLayer}");
        }
        foreach (Node child in root.Children)
            Require(child.Get<QEraseElementView>() is { } view && pieces.Contains(view.element) && view.element.view == view,
                $"a {child.Name} is left over at {child.LocalPosition / QEraseDefine.CELL_SIZE}");
    }

    void End()
    {
        _eager = null;
        _game.Send(new EraseEndGame());
        Pass(0.1);
        Require(_game.World.ActiveScene.Children.All(node => node.GetBelow<QEraseMapGrid>(inactiveToo: true) is null),
            "the board is still there at the end");
        Require(QEraseElementPool.Instance.Node.Children.Count == 0, "views are left over at the end");
    }

    internal static void Require(bool holds, string fault)
    {
        if (!holds) throw new InvalidOperationException(fault);
    }
}

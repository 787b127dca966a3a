using QMatch3;

namespace FernWick.Game.Tests;

/// <summary>
/// A small board laid out by hand and played without a picture. Its rows are parted by blanks, the uppermost comes first.
/// Nothing falls and nothing comes in unless a test asks for it.
/// </summary>
sealed class TestBoard : IEraseFlowListener
{
    const int LongestTurn = 5000;                   // ticks

    static readonly Dictionary<char, QElementName> Symbols = new()
    {
        ['a'] = QElementName.NORMAL_A,
        ['b'] = QElementName.NORMAL_B,
        ['c'] = QElementName.NORMAL_C,
        ['d'] = QElementName.NORMAL_D,
        ['e'] = QElementName.NORMAL_E,
        ['f'] = QElementName.NORMAL_F,
        ['-'] = QElementName.LINE_H,
        ['|'] = QElementName.LINE_V,
        ['o'] = QElementName.BOMB,
        ['*'] = QElementName.COLOR_ERASE,
        ['+'] = QElementName.SQUARE_ERASE,
        ['.'] = QElementName.EMPTY,
        ['#'] = QElementName.NULL,
        ['~'] = QElementName.AIR,
    };

    public readonly QEraseMap Map;
    public readonly QEraseRuntimeData Runtime;
    public readonly QEraseFlow Flow;
    public readonly List<EraseEndType> Ends = [];
    public int Waits;

    /// <summary>Matches that came by themselves in the last turn.</summary>
    public int Chain;

    bool _hasStarted;

    /// <param name="goals">Such as "TIRE 3, NORMAL_A 10". Without one, the board can't be won.</param>
    /// <param name="change">Changes the page before the board is built.</param>
    /// <param name="view">Somebody who looks at the board, and shows its falls.</param>
    public TestBoard(
        string rows, string goals = "COIN 1", int moves = 20, bool drops = false, int seed = 1,
        Action<QEraseMapData>? change = null, IBoardAnimations? view = null, QGameMode mode = QGameMode.NORMAL)
    {
        QEraseRandom.SetSeed(seed);
        QPatternHelper.Reset();
        string[] lines = [.. rows.Split(' ').Reverse()];
        var page = new QEraseMapData { width = lines[0].Length, height = lines.Length, limit = moves };
        page.layers.Add(new QEraseMapData.LayerData { layer = "OBJECT", elements = [.. string.Concat(lines).Select(Ground)] });
        page.creators.Add(new QEraseMapData.CreatorData
        {
            elements = [.. Symbols.Take(6).Select(s => new QEraseMapData.KeyValue(s.Value.ToString(), 10))],
        });
        foreach (string goal in goals.Split(", "))
            page.targets.Add(new QEraseMapData.Target { name = goal.Split(' ')[0], count = int.Parse(goal.Split(' ')[1]) });
        change?.Invoke(page);

        Map = new QEraseMap(page, null);
        for (int y = 0; y < lines.Length; y++)
            for (int x = 0; x < lines[y].Length; x++)
                if (QEraseDefine.IsFixedElement(Symbols[lines[y][x]])) Put(x, y, Symbols[lines[y][x]]);
        Runtime = new QEraseRuntimeData(1, [page], null, null, mode);
        Flow = new QEraseFlow(Runtime, view, null, this) { isAi = view == null };
        if (!drops) Flow.DisableDrop();
    }

    /// <summary>The pieces as they lie now; "?" for those without a symbol.</summary>
    public string Rows => Read(e => Symbols.FirstOrDefault(s => s.Value == e.name, new('?', default)).Key);

    /// <summary>"x" where a piece lies, "." where none is left.</summary>
    public string Filled => Read(e => e.name == QElementName.EMPTY ? '.' : 'x');

    /// <summary>Puts a piece into its layer, also a wide one.</summary>
    public TestBoard Put(int x, int y, QElementName name, string? param = null)
    {
        var e = new QEraseElement(name, QCellShape.CENTER) { param = param };
        e.SetCoordinate(new QCoordinate(x, y));
        foreach (var co in e.GetCoordinates()) Map.SetElement(co, e, false);
        return this;
    }

    public QElementName At(int x, int y, QElementLayer layer = QElementLayer.OBJECT) =>
        Map.GetElementOrEmpty(new QCoordinate(x, y), layer, QCellShape.CENTER)!.name;

    public QEraseElement Piece(int x, int y, QElementLayer layer = QElementLayer.OBJECT) =>
        Map.GetElement(new QCoordinate(x, y), layer, QCellShape.CENTER)!;

    public int Count(QElementName name) => Map.CountElementOfName(name, QTableManager.Instance.GetM3ElementByID(name)!.Layer);

    /// <summary>How far the first goal is.</summary>
    public int Reached => Runtime.goal.targets[0].current;

    public TestBoard Start()
    {
        if (!_hasStarted) Flow.Start(Map, true);
        _hasStarted = true;
        return this;
    }

    /// <summary>Moves a piece by one cell and waits until the board has settled.</summary>
    public TestBoard Swap(int x, int y, QDirection direction)
    {
        Start();
        var co = new QCoordinate(x, y);
        Assert.True(Flow.Swap(co, co + direction), $"{co} can't move {direction}: {Rows}");
        return Settle();
    }

    public TestBoard Tap(int x, int y)
    {
        Start();
        Assert.True(Flow.Tap(new QCoordinate(x, y)), $"Nothing to tap at {x}, {y}: {Rows}");
        return Settle();
    }

    public TestBoard Tick(int count = 1)
    {
        Start();
        for (int i = 0; i < count; i++) Flow.timeline.Tick();
        return this;
    }

    /// <summary>Ticks until the board waits for the player or the page has ended.</summary>
    public TestBoard Settle()
    {
        Start();
        int ends = Ends.Count, waits = Waits;
        for (int i = 0; i < LongestTurn; i++)
        {
            Flow.timeline.Tick();
            if (Ends.Count > ends || Waits > waits) return this;
        }
        Assert.Fail($"The board doesn't come to rest: {Rows}");
        return this;
    }

    void IEraseFlowListener.EraseEnd(EraseEndType type) => Ends.Add(type);

    void IEraseFlowListener.WaitForInput()
    {
        Waits++;
        Chain = Flow.autoEraseRound;
    }

    static string Ground(char symbol) =>
        (QEraseDefine.HasCell(Symbols[symbol]) ? QElementName.EMPTY : Symbols[symbol]).ToString();

    string Read(Func<QEraseElement, char> symbolOf)
    {
        var rows = new List<string>();
        for (int y = Map.height - 1; y >= 0; y--)
            rows.Add(string.Concat(Enumerable.Range(0, Map.width).Select(x =>
                Map.GetElementOrEmpty(new QCoordinate(x, y), QElementLayer.OBJECT, QCellShape.CENTER) is { } e ? symbolOf(e) : '#')));
        return string.Join(' ', rows);
    }
}

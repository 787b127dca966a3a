using static QMatch3.QEraseElement;

namespace QMatch3;

/// <summary>
/// Picks the cells that an effect covers. Reads the board and changes nothing. The list of an area is valid until the next
/// area is picked; those of jam stay.
/// </summary>
public static partial class QMapPickeUtil
{
    /// <summary>All cells at most two steps away.</summary>
    public static readonly QCoordinate[] BOMB_OFFSETS =
    [
        new(0, 0), new(0, 1), new(0, -1), new(1, 0), new(-1, 0), new(0, 2), new(0, -2), new(2, 0), new(-2, 0),
        new(1, 1), new(1, -1), new(-1, 1), new(-1, -1),
    ];

    const int SuperBombSteps = 4;

    [ThreadStatic] static List<QCoordinate>? _area;
    [ThreadStatic] static int[,]? _edges;

    static readonly QDirection[] CrossArms = [QDirection.TOP, QDirection.BOTTOM, QDirection.LEFT, QDirection.RIGHT];

    public static List<QCoordinate> Bomb(QEraseMapBase map, QCoordinate co, bool ignoreCenter)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        for (int i = ignoreCenter ? 1 : 0; i < BOMB_OFFSETS.Length; i++)
        {
            QCoordinate cell = co + BOMB_OFFSETS[i];
            if (map.IsInside(cell) && !QPatternUtil.isExploreBlocked(co, cell, map)) cells.Add(cell);
        }
        return cells;
    }

    public static List<QCoordinate> SuperBomb(QEraseMapBase map, QCoordinate co)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        cells.Add(co);
        for (int dy = -SuperBombSteps; dy <= SuperBombSteps; dy++)
        {
            int reach = SuperBombSteps - Math.Abs(dy);
            for (int dx = -reach; dx <= reach; dx++)
            {
                var cell = new QCoordinate(co.x + dx, co.y + dy);
                if (cell != co && map.IsInside(cell) && !QPatternUtil.isExploreBlocked(co, cell, map)) cells.Add(cell);
            }
        }
        return cells;
    }

    /// <summary>The cell and its four neighbours; with <paramref name="checkJam"/> only those that take jam.</summary>
    public static List<QCoordinate> SquareArea(QEraseMapBase map, QCoordinate co, bool checkJam)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        Add(co);
        foreach (QDirection direction in QEraseDefine.ALL_DIRS) Add(co + direction);
        return cells;

        void Add(QCoordinate at)
        {
            if (map.IsInside(at, out QEraseCell? cell) && (!checkJam || cell.canGenJam)) cells.Add(at);
        }
    }

    /// <summary>The block of three by three.</summary>
    public static List<QCoordinate> SquareSquareArea(QEraseMapBase map, QCoordinate center)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        foreach (QDirection direction in QEraseDefine.ALL_DIRS_BOX)
            if (map.IsInside(center + direction)) cells.Add(center + direction);
        return cells;
    }

    /// <summary>Every place of the board, also those without a cell.</summary>
    public static List<QCoordinate> FullScreen(QEraseMapBase map)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                cells.Add(new QCoordinate(x, y));
        return cells;
    }

    /// <summary>Row and column through a cell, each arm up to the first wall.</summary>
    public static List<QCoordinate> LineCross(QEraseMapBase map, QCoordinate c, QCoordinate ignore)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        foreach (QDirection direction in CrossArms)
            for (QCoordinate at = c + direction; at.IsInBox(map.width, map.height); at += direction)
            {
                if (at == ignore || !map.IsInside(at, out QEraseCell? cell)) continue;
                cells.Add(at);
                if (cell.exploreBlock) break;
            }
        return cells;
    }

    /// <summary>
    /// One arm up to the first wall. Each hole on the way, and the edge at the end, is listed as an invalid coordinate, so that effects
    /// keep their pace across them.
    /// </summary>
    public static List<QCoordinate> SameLineWithDirection(QEraseMapBase map, QCoordinate c, QDirection dir)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        for (QCoordinate at = c + dir; ; at += dir)
        {
            if (map.IsInside(at, out QEraseCell? cell))
            {
                cells.Add(at);
                if (cell.exploreBlock) return cells;
                continue;
            }
            cells.Add(QCoordinate.invalid);
            if (!at.IsInBox(map.width, map.height)) return cells;
        }
    }

    /// <summary>Three rows and three columns, each cell once.</summary>
    public static List<QCoordinate> ThreeLine(QEraseMapBase map, QCoordinate center)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        for (int i = -1; i <= 1; i++)
        {
            var row = new QCoordinate(center.x, center.y + i);
            WalkRow(row, QDirection.LEFT);
            WalkRow(row, QDirection.RIGHT);
            var column = new QCoordinate(center.x + i, center.y);
            WalkColumn(column, QDirection.TOP);
            WalkColumn(column + QDirection.BOTTOM, QDirection.BOTTOM);
        }
        return cells;

        void WalkRow(QCoordinate from, QDirection direction)
        {
            for (QCoordinate at = from + direction; at.IsInBox(map.width, map.height); at += direction)
            {
                if (!map.IsInside(at, out QEraseCell? cell)) continue;
                if (Math.Abs(at.x - center.x) >= 2) cells.Add(at);      // the columns bring the others
                if (cell.exploreBlock) return;
            }
        }

        void WalkColumn(QCoordinate from, QDirection direction)
        {
            for (QCoordinate at = from; at.IsInBox(map.width, map.height); at += direction)
            {
                if (!map.IsInside(at, out QEraseCell? cell)) continue;
                cells.Add(at);
                if (cell.exploreBlock && at.y != center.y) return;
            }
        }
    }

    /// <summary>Nothing but the edge lies beyond a cell in this direction.</summary>
    public static bool IsEdgeByDirection(QEraseMapBase map, QCoordinate co, QDirection dir)
    {
        for (QCoordinate at = co + dir; at.IsInBox(map.width, map.height); at += dir)
            if (map.IsInside(at)) return false;
        return true;
    }

    /// <summary>
    /// Where the twelve rockets of a three-line effect end: leftmost and rightmost column of the three rows, then lowest
    /// and highest row of the three columns. One that reaches the edge flies on beyond it. Valid until the next call.
    /// </summary>
    public static int[,] GetThreeLineEdges(QEraseMapBase map, IReadOnlyList<QCoordinate> coodinates, QCoordinate co)
    {
        int[,] edges = _edges ??= new int[4, 3];
        for (int i = 0; i < 3; i++)
        {
            edges[0, i] = edges[1, i] = co.x;
            edges[2, i] = edges[3, i] = co.y;
        }
        for (int k = 0; k < coodinates.Count; k++)
        {
            QCoordinate cell = coodinates[k];
            int row = cell.y - co.y + 1, column = cell.x - co.x + 1;
            if (row is >= 0 and < 3)
            {
                edges[0, row] = Math.Min(edges[0, row], cell.x);
                edges[1, row] = Math.Max(edges[1, row], cell.x);
            }
            if (column is >= 0 and < 3)
            {
                edges[2, column] = Math.Min(edges[2, column], cell.y);
                edges[3, column] = Math.Max(edges[3, column], cell.y);
            }
        }

        int beyond = QEraseConfig.segConfig.LINE_ERASE_EFFECT_OUT;
        for (int i = 0; i < 3; i++)
        {
            int row = co.y - 1 + i, column = co.x - 1 + i;
            if (FliesOut(new QCoordinate(edges[0, i], row), QDirection.LEFT)) edges[0, i] = -beyond;
            if (FliesOut(new QCoordinate(edges[1, i], row), QDirection.RIGHT)) edges[1, i] = map.width + beyond - 1;
            if (FliesOut(new QCoordinate(column, edges[2, i]), QDirection.BOTTOM)) edges[2, i] = -beyond;
            if (FliesOut(new QCoordinate(column, edges[3, i]), QDirection.TOP)) edges[3, i] = map.height + beyond - 1;
        }
        return edges;

        bool FliesOut(QCoordinate end, QDirection direction) =>
            IsEdgeByDirection(map, end, direction) && map.GetCell(end) is not { exploreBlock: true };
    }

    public static List<QCoordinate> SameColor(QEraseMapBase map, int color)
    {
        List<QCoordinate> cells = Reused.Emptied(ref _area);
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (VisibleColor(map.GetCell(x, y)) == color) cells.Add(new QCoordinate(x, y));
        return cells;
    }

    /// <summary>The pieces of the most frequent colour; of equally frequent ones the lowest.</summary>
    public static List<QCoordinate> MaxColor(QEraseMapBase map)
    {
        const int colors = 6;
        Span<int> counts = stackalloc int[colors + 1];
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (VisibleColor(map.GetCell(x, y)) is >= 1 and <= colors and int color) counts[color]++;
        int most = 1;
        for (int color = 2; color <= colors; color++)
            if (counts[color] > counts[most]) most = color;
        return SameColor(map, most);
    }

    static int VisibleColor(QEraseCell? cell) =>
        cell is { hideObject: false } && cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is { group: QElementGroup.NORMAL } e
        && e.GetCommonValue(CommonIntKey.MATCHING) == 0 ? e.color : int.MinValue;
}

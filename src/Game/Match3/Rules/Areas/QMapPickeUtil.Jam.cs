/*
 * Works out which places an effect brings jam to. The straight spreads walk outward from the start
 * cell and hand each place to Spread, which keeps one flag per line: whether jam is being carried
 * at that point. The three-line effect first settles its block of three by three as a mask, then
 * walks three lines out of each side, with flags taken from the border of that mask. The two bombs
 * do not walk at all; they only ask SpreadsJam about their centre.
 */
namespace QMatch3;

// How jam spreads along with an effect. It passes through holes and through every cell that takes it, and stops at the first that does not.
// Lists may name places without a cell: callers skip those.
public static partial class QMapPickeUtil
{
    /// <summary>
    /// Jam on a cell that cannot take jam does not count here, since SpreadsJam wants both flags.
    /// </summary>
    public static bool SameLineHHasJam(QEraseMapBase map, QCoordinate c)
    {
        for (int x = 0; x < map.width; x++)
            if (SpreadsJam(map.GetCell(x, c.y))) return true;
        return false;
    }

    public static bool SameLineVHasJam(QEraseMapBase map, QCoordinate c)
    {
        for (int y = 0; y < map.height; y++)
            if (SpreadsJam(map.GetCell(c.x, y))) return true;
        return false;
    }

    /// <summary>
    /// The start cell only sets the flag and is not listed. If it has no jam, an arm lists nothing
    /// until it has passed a cell that spreads.
    /// </summary>
    public static List<QCoordinate> JamH(QEraseMapBase map, QCoordinate co)
    {
        var cells = new List<QCoordinate>();
        SpreadAlong(map, co, QDirection.RIGHT, cells);
        SpreadAlong(map, co, QDirection.LEFT, cells);
        return cells;
    }

    public static List<QCoordinate> JamV(QEraseMapBase map, QCoordinate co)
    {
        var cells = new List<QCoordinate>();
        SpreadAlong(map, co, QDirection.TOP, cells);
        SpreadAlong(map, co, QDirection.BOTTOM, cells);
        return cells;
    }

    public static List<QCoordinate> JamLineCross(QEraseMapBase map, QCoordinate co) => [.. JamH(map, co), .. JamV(map, co)];

    /// <summary>
    /// Null means that the centre spreads no jam. Otherwise this is the shared list of Bomb,
    /// without the centre, which the next picked area overwrites.
    /// </summary>
    public static List<QCoordinate>? JamBomb(QEraseMapBase map, QCoordinate co) =>
        SpreadsJam(map.GetCell(co)) ? Bomb(map, co, true) : null;

    /// <summary>
    /// Hands back the caller's own list, not a copy, or null when the centre spreads no jam.
    /// </summary>
    public static List<QCoordinate>? JamSuperBomb(List<QCoordinate> cos, QEraseMapBase map, QCoordinate co) =>
        SpreadsJam(map.GetCell(co)) ? cos : null;

    /// <summary>Which cells of the block of three by three get jam, by column and row.</summary>
    public static bool[,] JamThreeLineBase(QEraseMapBase map, QCoordinate co)
    {
        var mask = new bool[3, 3];
        for (int i = 0; i < 3; i++)
            for (int j = 0; j < 3; j++)
                mask[i, j] = map.GetCell(co.x - 1 + i, co.y - 1 + j) is { hasJam: true };
        // Rows come before columns, because the second pass reads what the first has set. Jam in
        // the centre alone fills the middle row, and through it all nine places; jam in the lower
        // middle alone fills just the lower row.
        for (int j = 0; j < 3; j++)
            if (mask[1, j]) mask[0, j] = mask[2, j] = true;
        for (int i = 0; i < 3; i++)
            if (mask[i, 1]) mask[i, 0] = mask[i, 2] = true;
        // Cleared last, so a cell that takes no jam can still pass on its own within the block.
        // Holes stay set and carry the spread outward.
        for (int i = 0; i < 3; i++)
            for (int j = 0; j < 3; j++)
                if (map.GetCell(co.x - 1 + i, co.y - 1 + j) is { canGenJam: false }) mask[i, j] = false;
        return mask;
    }

    public static List<QCoordinate> JamThreeLine(QEraseMapBase map, QCoordinate co)
    {
        bool[,] mask = JamThreeLineBase(map, co);
        var cells = new List<QCoordinate>();
        // Inside the block, holes and cells that already have jam are left out; the lines outside
        // list both.
        for (int i = 0; i < 3; i++)
            for (int j = 0; j < 3; j++)
                if (mask[i, j] && map.GetCell(co.x - 1 + i, co.y - 1 + j) is { hasJam: false })
                    cells.Add(new QCoordinate(co.x - 1 + i, co.y - 1 + j));

        // Each side starts from its own border of the mask and must be walked outward, since every
        // step changes the flags for the next.
        bool[] carry = [mask[0, 0], mask[0, 1], mask[0, 2]];
        for (int x = co.x - 2; x >= 0; x--) JamThreeLineH(cells, map, co, carry, x);
        carry = [mask[2, 0], mask[2, 1], mask[2, 2]];
        for (int x = co.x + 2; x < map.width; x++) JamThreeLineH(cells, map, co, carry, x);
        carry = [mask[0, 0], mask[1, 0], mask[2, 0]];
        for (int y = co.y - 2; y >= 0; y--) JamThreeLineV(cells, map, co, carry, y);
        carry = [mask[0, 2], mask[1, 2], mask[2, 2]];
        for (int y = co.y + 2; y < map.height; y++) JamThreeLineV(cells, map, co, carry, y);
        return cells;
    }

    /// <summary>One step of the spread along the three rows, at column <paramref name="j"/>.</summary>
    public static void JamThreeLineH(List<QCoordinate> cos, QEraseMapBase map, QCoordinate co, bool[] hasJam, int j)
    {
        for (int k = 0; k < 3; k++) Spread(map, new QCoordinate(j, co.y - 1 + k), ref hasJam[k], cos);
    }

    /// <summary>One step of the spread along the three columns, at row <paramref name="j"/>.</summary>
    public static void JamThreeLineV(List<QCoordinate> cos, QEraseMapBase map, QCoordinate co, bool[] hasJam, int j)
    {
        for (int k = 0; k < 3; k++) Spread(map, new QCoordinate(co.x - 1 + k, j), ref hasJam[k], cos);
    }

    static void SpreadAlong(QEraseMapBase map, QCoordinate co, QDirection direction, List<QCoordinate> cells)
    {
        bool carries = SpreadsJam(map.GetCell(co));
        for (QCoordinate at = co + direction; at.IsInBox(map.width, map.height); at += direction) Spread(map, at, ref carries, cells);
    }

    static void Spread(QEraseMapBase map, QCoordinate at, ref bool carries, List<QCoordinate> cells)
    {
        QEraseCell? cell = map.GetCell(at);
        // The cell that starts the flag has jam already and is not listed. With jam at 4 and a
        // cell that refuses it at 7, a walk to the right from a clean 2 lists 5 and 6, then
        // nothing until another cell spreads.
        if (!carries) carries = SpreadsJam(cell);
        else if (cell is { canGenJam: false }) carries = false;
        else cells.Add(at);
    }

    static bool SpreadsJam(QEraseCell? cell) => cell is { hasJam: true, canGenJam: true };
}

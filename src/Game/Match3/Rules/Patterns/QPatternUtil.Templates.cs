namespace QMatch3;

// The shapes that count. Offsets are from the anchor, which always belongs to the shape.
public static partial class QPatternUtil
{
    public sealed class PatternSet(PatternName name, QCoordinate[] template, bool fixCenter, bool checkExtension)
    {
        public readonly PatternName name = name;
        public readonly QCoordinate[] template = template;
        public readonly bool fixCenter = fixCenter;

        /// <summary>The match takes in every further line of three that touches it.</summary>
        public readonly bool checkExtension = checkExtension;
    }

    /// <summary>
    /// Which walls cut off the far corner of a box of x × y cells from its near one: all cells of any one row. An entry
    /// of (0, 0) only fills a row up.
    /// </summary>
    public sealed class ExploreBlockSet(int x, int y, QCoordinate[,] template)
    {
        public readonly int x = x;
        public readonly int y = y;
        public readonly QCoordinate[,] template = template;
    }

    // The first shapes take their pieces first.
    static readonly PatternSet[] _patterns =
    [
        Shape(PatternName.FIVE_ONE_LINE, (0, 1), (0, 2), (0, 3), (0, 4)),
        Shape(PatternName.FIVE_ONE_LINE, (1, 0), (2, 0), (3, 0), (4, 0)),
        Shape(PatternName.L_STYLE, (-2, 0), (-1, 0), (0, -1), (0, -2)),
        Shape(PatternName.L_STYLE, (1, 0), (2, 0), (0, 1), (0, 2)),
        Shape(PatternName.L_STYLE, (1, 0), (2, 0), (0, -1), (0, -2)),
        Shape(PatternName.L_STYLE, (-2, 0), (-1, 0), (0, 1), (0, 2)),
        Shape(PatternName.T_STYLE, (-1, 0), (1, 0), (0, -1), (0, -2)),
        Shape(PatternName.T_STYLE, (1, 0), (2, 0), (0, 1), (0, -1)),
        Shape(PatternName.T_STYLE, (0, 1), (0, 2), (-1, 0), (1, 0)),
        Shape(PatternName.T_STYLE, (-2, 0), (-1, 0), (0, 1), (0, -1)),
        Shape(PatternName.CROSS_STYLE, (-1, 0), (1, 0), (0, 1), (0, -1)),
        Shape(PatternName.FOUR_ONE_LINE_V, (0, 1), (0, 2), (0, 3)),
        Shape(PatternName.FOUR_ONE_LINE_H, (1, 0), (2, 0), (3, 0)),
        Shape(PatternName.SQUARE, (1, 0), (0, 1), (1, 1)),
        Plain(PatternName.THREE, (1, 0), (2, 0)),
        Plain(PatternName.THREE, (0, 1), (0, 2)),
    ];

    // Every place that a piece can have in a line of three.
    static readonly PatternSet[] _extensionPatterns =
    [
        Plain(PatternName.THREE, (0, 1), (0, 2)),
        Plain(PatternName.THREE, (0, -1), (0, 1)),
        Plain(PatternName.THREE, (0, -1), (0, -2)),
        Plain(PatternName.THREE, (1, 0), (2, 0)),
        Plain(PatternName.THREE, (-1, 0), (1, 0)),
        Plain(PatternName.THREE, (-1, 0), (-2, 0)),
    ];

    // The same, and every place in a square.
    static readonly PatternSet[] _easyPatterns =
    [
        .. _extensionPatterns,
        Plain(PatternName.SQUARE, (1, 0), (0, 1), (1, 1)),
        Plain(PatternName.SQUARE, (-1, 0), (0, 1), (-1, 1)),
        Plain(PatternName.SQUARE, (0, -1), (1, -1), (1, 0)),
        Plain(PatternName.SQUARE, (-1, 0), (-1, -1), (0, -1)),
    ];

    static readonly ExploreBlockSet[] _exporePatterns =
    [
        new(2, 2, new[,] { { At(0, 1), At(1, 0) } }),
        new(2, 3, new[,] { { At(0, 1) }, { At(1, 1) } }),
        new(3, 2, new[,] { { At(1, 0) }, { At(1, 1) } }),
        new(3, 3, new[,] { { At(1, 0), At(0, 1) }, { At(1, 1), At(0, 0) }, { At(2, 1), At(1, 2) } }),
        new(2, 4, new[,] { { At(0, 1), At(0, 0) }, { At(1, 2), At(0, 0) }, { At(1, 1), At(0, 2) } }),
        new(4, 2, new[,] { { At(1, 0), At(0, 0) }, { At(2, 1), At(0, 0) }, { At(1, 1), At(2, 0) } }),
    ];

    static PatternSet Shape(PatternName name, params (int x, int y)[] offsets) =>
        new(name, ToOffsets(offsets), name is PatternName.L_STYLE or PatternName.T_STYLE or PatternName.CROSS_STYLE, true);

    static PatternSet Plain(PatternName name, params (int x, int y)[] offsets) => new(name, ToOffsets(offsets), false, false);

    static QCoordinate[] ToOffsets((int x, int y)[] offsets) => Array.ConvertAll(offsets, offset => At(offset.x, offset.y));

    static QCoordinate At(int x, int y) => new(x, y);
}

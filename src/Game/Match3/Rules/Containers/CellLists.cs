namespace QMatch3;

/// <summary>
/// Ready-made lists of cells. Most messages and pieces name one cell, or the four around one, and nobody changes their
/// lists: so all share these.
/// </summary>
static class CellLists
{
    const int Size = 32;                            // larger boards get lists of their own

    static readonly QCoordinate[][] Single = Make(co => [co]);
    static readonly QCoordinate[][] Around = Make(AllAround);

    public static QCoordinate[] Only(QCoordinate co) => co.IsInBox(Size, Size) ? Single[co.x + co.y * Size] : [co];

    /// <summary>The cells above, below, left and right of one.</summary>
    public static QCoordinate[] Neighbours(QCoordinate co) => co.IsInBox(Size, Size) ? Around[co.x + co.y * Size] : AllAround(co);

    static QCoordinate[] AllAround(QCoordinate co) =>
        [co + QDirection.TOP, co + QDirection.BOTTOM, co + QDirection.LEFT, co + QDirection.RIGHT];

    static QCoordinate[][] Make(Func<QCoordinate, QCoordinate[]> list)
    {
        var lists = new QCoordinate[Size * Size][];
        for (int i = 0; i < lists.Length; i++) lists[i] = list(new QCoordinate(i % Size, i / Size));
        return lists;
    }
}

namespace QMatch3;

/// <summary>A message: one effect on its way to some cells. Pieces change only through messages.</summary>
public sealed class QEraseMsg : IEraseReusableItem
{
    /// <summary>A piece reacts once to all messages of a group. 0: no group, it reacts each time.</summary>
    public uint group_id;

    /// <summary>The pattern that was matched, if one was.</summary>
    public PatternName name;

    /// <summary>What happens: a column of the table m3_msg, or "swap".</summary>
    public string msg = "";

    public QCoordinate[] elements = [];
    public QCoordinate center;
    public QCellShape shape;

    /// <summary>Ticks until it is delivered.</summary>
    public uint segDelay;

    /// <summary>Ticks for which its cells are held afterwards.</summary>
    public uint segCount;

    public bool hasJam;

    /// <summary>In a notice to neighbours: the colour that was erased beside them.</summary>
    public int color;

    bool _ownsElements;

    /// <summary>Gives the message its own copy of its cells, when they stand in a list that will be reused.</summary>
    internal void CopyElements(ReadOnlySpan<QCoordinate> cells)
    {
        elements = SpareArrays<QCoordinate>.Take(cells.Length);
        cells.CopyTo(elements);
        _ownsElements = true;
    }

    /// <summary>Returns a delivered message to the pool.</summary>
    internal void GiveBack()
    {
        if (_ownsElements) SpareArrays<QCoordinate>.GiveBack(elements);
        _ownsElements = false;
        elements = [];
        QErasePool.Instance.Put(this);
    }

    public void Reuse()
    {
        group_id = 0;
        name = PatternName.NONE;
        msg = "";
        elements = [];
        center = QCoordinate.zero;
        shape = QCellShape.CENTER;
        segDelay = 0;
        segCount = 0;
        hasJam = false;
        color = 0;
    }
}

namespace QMatch3;

/// <summary>Keeps one cell out of falls and swaps for some time, from its insertion on.</summary>
public sealed class QCellBlockSegment() : QTimelineSegmentBase(ETimelineSegmentType.CellBlock)
{
    QEraseCell? _blockedCell;

    public void Init(QEraseFlow flow, QCoordinate co, uint segCount)
    {
        _segCount = segCount;
        _blockedCell = flow.eraseMap.GetCell(co);
        if (_blockedCell != null) _blockedCell.BlockCount++;
    }

    public override void OnSegmentEnd()
    {
        if (_blockedCell != null) _blockedCell.BlockCount--;
    }

    public override void Reuse()
    {
        _blockedCell = null;
        base.Reuse();
    }

    internal override void Describe(TextWriter trace) => trace.Write($" {_blockedCell?.coordinate}");
}

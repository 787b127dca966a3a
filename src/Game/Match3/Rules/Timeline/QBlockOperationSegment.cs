namespace QMatch3;

/// <summary>Keeps the player from acting, from its insertion on.</summary>
public sealed class QBlockOperationSegment() : QTimelineSegmentBase(ETimelineSegmentType.BlockOperation)
{
    QEraseFlow _eraseFlow = null!;

    public void Init(QEraseFlow flow, uint segCount)
    {
        _eraseFlow = flow;
        _segCount = segCount;
        flow.operationBlockCount++;
    }

    public override void OnSegmentEnd() => _eraseFlow.operationBlockCount--;
}

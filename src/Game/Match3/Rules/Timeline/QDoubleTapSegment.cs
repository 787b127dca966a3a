/*
 * Marks the tapped piece as matching for one tick and does the real work at the end. There the
 * move is booked first, the mark is cleared, and the pattern is dealt at the place where the piece
 * then lies.
 */
namespace QMatch3;

/// <summary>The player sets off a special piece by a double tap.</summary>
public sealed class QDoubleTapSegment() : QTimelineSegmentBase(ETimelineSegmentType.DoubleTap)
{
    QEraseFlow _eraseFlow = null!;
    QEraseElement _tapElement = null!;
    readonly QEraseMsgResponse _rsp = new();

    public void Init(QEraseFlow flow, QEraseElement tapElement)
    {
        _eraseFlow = flow;
        _tapElement = tapElement;
    }

    public override void OnSegmentTriggered() => _tapElement.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);

    public override void OnSegmentEnd()
    {
        _eraseFlow.runtime.DoMove();
        _tapElement.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 0);
        _rsp.Reuse();
        _eraseFlow.DealOnePattern(QPatternHelper.DoubleTapPattern(_tapElement.coordinate), _rsp);
        _eraseFlow.PlayRsp(_rsp);
        // Ends run before the triggers of a tick, so a follow-up without delay can still start in
        // this tick.
        _eraseFlow.InsertMsgsToTimeline(_rsp.patterns);
        QStableUtil.StablizeMoveDone(_rsp, _eraseFlow);
        _eraseFlow.prefinedAnim.DoubleTapFinished();
    }

    internal override void Describe(TextWriter trace) => trace.Write($" {_tapElement.coordinate}");
}

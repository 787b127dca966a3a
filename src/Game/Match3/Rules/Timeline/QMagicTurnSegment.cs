/*
 * Reserves a cell from its insertion, deals the bonus pattern there when the delay is over, and
 * frees the cell 60 ticks after that. The block and the mark are set in Init, so they also cover
 * the wait before the trigger.
 */
namespace QMatch3;

/// <summary>In the bonus after a won level: one move that was left turns one piece into a special piece.</summary>
public sealed class QMagicTurnSegment() : QTimelineSegmentBase(ETimelineSegmentType.MagicTurn)
{
    const uint TurnTicks = 60;

    QEraseFlow _eraseFlow = null!;
    QCoordinate _turnCoordinate;
    QEraseCell? _turnCell;
    QEraseElement? _turnElement;
    readonly QEraseMsgResponse _rsp = new();

    public void Init(QEraseFlow flow, QCoordinate co)
    {
        _segCount = TurnTicks;
        _eraseFlow = flow;
        _turnCoordinate = co;
        // Segments are reused and Reuse does not clear this field. Without the reset, a missing
        // cell would leave a piece from an earlier use here, and the end would clear its mark.
        _turnElement = null;
        _turnCell = flow.eraseMap.GetCell(co);
        if (_turnCell == null) return;
        _turnCell.BlockCount++;
        _turnElement = _turnCell.Get(QElementLayer.OBJECT, QCellShape.CENTER);
        _turnElement?.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
    }

    public override void OnSegmentTriggered()
    {
        _rsp.Reuse();
        _eraseFlow.DealOnePattern(QPatternHelper.BonusTime([_turnCoordinate]), _rsp);
        _eraseFlow.PlayRsp(_rsp);                   // its follow-up messages are dropped on purpose
        // Counted even if the cell is missing or holds no piece.
        _eraseFlow.runtime.DoBonusOnce();
    }

    public override void OnSegmentEnd()
    {
        if (_turnCell != null) _turnCell.BlockCount--;
        _turnElement?.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 0);
    }

    internal override void Describe(TextWriter trace) => trace.Write($" {_turnCoordinate}");
}

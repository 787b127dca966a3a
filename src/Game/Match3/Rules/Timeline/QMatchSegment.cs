/*
 * Carries an erase message through its delay, its delivery and its effect. Init blocks the cells
 * and marks their targets at insertion, so they are held during the delay too. The trigger deals
 * the message, marks the pieces that came of it and inserts the follow-ups. The end undoes just
 * what this segment has set, from its three lists, and gives the message back. With a delay of 5
 * and a length of 20, a message inserted during the triggers of tick 100 is dealt in tick 105 and
 * lets go in tick 125.
 */
namespace QMatch3;

/// <summary>Delivers one erase message and holds its cells until the effect is over.</summary>
public sealed class QMatchSegment() : QTimelineSegmentBase(ETimelineSegmentType.Match)
{
    QEraseFlow _eraseFlow = null!;
    QEraseMsg _pattern = null!;
    readonly List<QEraseElement> _matchElements = [];
    readonly List<QEraseElement> _newElements = [];
    readonly List<QEraseCell> _blockCells = [];
    readonly QEraseMsgResponse _rsp = new();

    public void Init(QEraseFlow flow, QEraseMsg msg)
    {
        _eraseFlow = flow;
        _pattern = msg;
        _segCount = msg.segCount;
        _matchElements.Clear();
        _newElements.Clear();
        _blockCells.Clear();

        foreach (var co in msg.elements)
        {
            if (flow.eraseMap.GetCell(co) is not { } cell) continue;
            // A count, not a flag, as several segments may hold one cell. A cell listed twice is
            // counted twice and also stored twice, so the end balances it. The cell is blocked
            // even when it has no target.
            cell.BlockCount++;
            _blockCells.Add(cell);
            if (cell.MsgTarget(msg.msg, QCellShape.CENTER) is not { } target) continue;
            if (target.GetCommonValue(QEraseElement.CommonIntKey.MATCHING) != 0) continue;  // another segment will release it
            target.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
            _matchElements.Add(target);
        }
    }

    public override void OnSegmentTriggered()
    {
        _rsp.Reuse();
        _eraseFlow.DealOnePattern(_pattern, _rsp);
        _eraseFlow.PlayRsp(_rsp, _newElements);
        foreach (var e in _newElements)
        {
            e.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
            // Messages that are still on their way through this cell must not set off the special piece just made.
            if (QEraseDefine.IsSpecialElement(e.group)) e.SetCommonValue(QEraseElement.CommonIntKey.PASS_MSG, 1);
        }
        // Triggers of this tick are already collected, so a follow-up starts in the next tick at
        // the earliest.
        _eraseFlow.InsertMsgsToTimeline(_rsp.patterns);
        _eraseFlow.prefinedAnim.MatchAnimDone();
    }

    public override void OnSegmentEnd()
    {
        foreach (var e in _matchElements) e.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 0);
        foreach (var e in _newElements)
        {
            if (QEraseDefine.IsSpecialElement(e.group)) e.SetCommonValue(QEraseElement.CommonIntKey.PASS_MSG, 0);
            e.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 0);
        }
        foreach (var cell in _blockCells) cell.BlockCount--;
        // Must come last: the message is not ours afterwards. The trace of the end, which reads
        // it, is written before this method is called.
        _pattern.GiveBack();
    }

    internal override void Describe(TextWriter trace)
    {
        trace.Write($" {_pattern.msg}");
        foreach (var co in _pattern.elements) trace.Write($" {co}");
    }
}

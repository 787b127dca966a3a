/*
 * Exchanges two pieces on the map at the trigger, decides at once whether the swap is valid, and
 * acts on the outcome ten ticks later. The response filled at the trigger carries the decision and
 * the follow-up messages to the end, so nothing may reset it in between. A valid swap books a
 * move, plays the response and puts its messages on the timeline; an invalid one is exchanged back
 * and costs no move. Both cells stay blocked and both pieces marked while the swap runs.
 */
namespace QMatch3;

/// <summary>The player exchanges two pieces. Without a match or a combination they go back.</summary>
public sealed class QSwapSegment() : QTimelineSegmentBase(ETimelineSegmentType.Swap)
{
    /// <summary>
    /// At 0.02 seconds a tick, the outcome comes 0.2 seconds after the trigger.
    /// </summary>
    const uint SwapTicks = 10;

    QEraseFlow _eraseFlow = null!;
    QCoordinate _cf;
    QCoordinate _ct;
    QEraseElement _ef = null!;
    QEraseElement _et = null!;
    QEraseCell _cellf = null!;
    QEraseCell _cellt = null!;
    readonly QEraseMsgResponse _rsp = new();
    readonly QEraseElement?[] _swapped = new QEraseElement?[2];

    bool IsValid => _rsp.swapType != QEraseMsgResponse.SwapType.INVAILD;

    /// <summary>
    /// Both coordinates must have a cell. The pieces are taken here, at insertion, but nothing is
    /// blocked or marked before the trigger.
    /// </summary>
    public void Init(QEraseFlow flow, QCoordinate cf, QCoordinate ct)
    {
        _segCount = SwapTicks;
        _eraseFlow = flow;
        _cf = cf;
        _ct = ct;
        _cellf = flow.eraseMap.GetCell(cf)!;
        _cellt = flow.eraseMap.GetCell(ct)!;
        _ef = _cellf.GetOrEmpty(QElementLayer.OBJECT, QCellShape.CENTER);
        _et = _cellt.GetOrEmpty(QElementLayer.OBJECT, QCellShape.CENTER);
    }

    public override void OnSegmentTriggered()
    {
        var map = _eraseFlow.eraseMap;
        _ef.SetCommonValue(QEraseElement.CommonIntKey.OPERATED, 1);
        _et.SetCommonValue(QEraseElement.CommonIntKey.OPERATED, 1);
        map.SwapElement(_cf, _ct);

        _swapped[0] = _ef;
        _swapped[1] = _et;
        // The search runs on the map as it is after the exchange, starting from the two pieces.
        var msgs = QPatternHelper.PatternMsgs(map, QPatternUtil.FindErasePatterns(map, _swapped));
        _rsp.Reuse();
        QSwapOverUtil.DoSwap(_ef, _et, msgs, _eraseFlow, _rsp);

        if (!IsValid) AnimateSwap(needFx: true, checkEnd: false);
        else
        {
            HoldFollowUps(true);
            if (_rsp.isSpecialSwap)
            {
                _eraseFlow.Show(_eraseFlow.prefinedAnim.SpecialSwapEffect(_cf, _ct));
                _eraseFlow.Show(_eraseFlow.prefinedAnim.Swap(_ef, true, false));
            }
            else AnimateSwap(needFx: false, checkEnd: false);
        }

        _ef.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
        _et.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
        // Counted apart from HoldFollowUps: a swapped cell that the move will also hit stands two
        // higher, and the end takes off one for each.
        _cellf.BlockCount++;
        _cellt.BlockCount++;
    }

    public override void OnSegmentEnd()
    {
        foreach (var e in _swapped)
        {
            e!.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 0);
            e.SetCommonValue(QEraseElement.CommonIntKey.OPERATED, 0);
        }
        _cellf.BlockCount--;
        _cellt.BlockCount--;

        if (IsValid)
        {
            _eraseFlow.runtime.DoMove();
            _eraseFlow.Combo();
            _eraseFlow.PlayRsp(_rsp);
            // Must come before the insertion. A match segment leaves a piece that is already
            // marked to its holder, so with the hold still on it would not take the piece over,
            // and the release would then strip the mark.
            HoldFollowUps(false);
            _eraseFlow.InsertMsgsToTimeline(_rsp.patterns);
            QStableUtil.StablizeMoveDone(_rsp, _eraseFlow);
        }
        else
        {
            // The map goes back before the animation, since AnimateSwap shows what the cells hold
            // at the time of the call.
            _eraseFlow.eraseMap.SwapElement(_cf, _ct);
            AnimateSwap(needFx: false, checkEnd: true);
        }
        _eraseFlow.prefinedAnim.SwapFinished();
    }

    // From the swap on, the cells that the move will hit are blocked for everything else.
    void HoldFollowUps(bool hold)
    {
        // Called once with true and once with false, and both calls must see the same messages and
        // cells, or a block count would stay off balance.
        foreach (var msg in _rsp.patterns)
        {
            foreach (var co in msg.elements)
            {
                if (_eraseFlow.eraseMap.GetCell(co) is not { } cell) continue;
                cell.BlockCount += hold ? 1 : -1;
                cell.GetOrEmpty(QElementLayer.OBJECT, QCellShape.CENTER)
                    .SetCommonValue(QEraseElement.CommonIntKey.MATCHING, hold ? 1 : 0);
            }
        }
    }

    void AnimateSwap(bool needFx, bool checkEnd)
    {
        var anims = _eraseFlow.prefinedAnim;
        for (var layer = QElementLayer.CIRRUS; layer <= QElementLayer.OBJECT; layer++)
        {
            if (_cellf.Get(layer, QCellShape.CENTER) is { } moved)
            {
                _eraseFlow.Show(anims.Swap(moved, true, checkEnd));
                // Played once at most, with the first layer found in the first cell. The flag is
                // true for a swap along a row, such as (3,4) with (4,4).
                if (needFx) anims.SwapEffect(moved, _cf.y == _ct.y);
                needFx = false;
            }
            if (_cellt.Get(layer, QCellShape.CENTER) is { } other) _eraseFlow.Show(anims.Swap(other, false, checkEnd));
        }
    }

    internal override void Describe(TextWriter trace) => trace.Write($" {_cf} {_ct}");
}

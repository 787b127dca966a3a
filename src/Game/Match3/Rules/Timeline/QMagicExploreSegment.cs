/*
 * Works as one link of a chain that sets off special pieces one after another. Init picks a piece
 * and marks it, the trigger deals the bonus pattern on it, and the end clears the mark and inserts
 * the next link. The chain stops at the first link that finds no piece. While a link is on the
 * timeline, the drop step does not report the chain as over.
 */
namespace QMatch3;

/// <summary>In the bonus after a won level: sets off one special piece, then hands on to the next segment of its kind.</summary>
public sealed class QMagicExploreSegment() : QTimelineSegmentBase(ETimelineSegmentType.MagicExplore)
{
    QEraseFlow _eraseFlow = null!;
    QEraseElement? _exploreElement;
    readonly QEraseMsgResponse _rsp = new();

    public void Init(QEraseFlow flow)
    {
        _segCount = QEraseConfig.segConfig.BONUS_MODE_EXPLORE_INTERVAL;
        _eraseFlow = flow;
        _exploreElement = FindSpecial(flow.eraseMap);
        _exploreElement?.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 1);
    }

    public override void OnSegmentTriggered()
    {
        if (_exploreElement == null) return;
        _rsp.Reuse();
        _eraseFlow.DealOnePattern(QPatternHelper.BonusTime([_exploreElement.coordinate]), _rsp);
        _eraseFlow.PlayRsp(_rsp);
        _eraseFlow.InsertMsgsToTimeline(_rsp.patterns);
    }

    public override void OnSegmentEnd()
    {
        if (_exploreElement == null) return;
        _exploreElement.SetCommonValue(QEraseElement.CommonIntKey.MATCHING, 0);
        // Inserted during the ends with no countdown, the next link starts in this same tick. With
        // an interval of 15, a link that starts in tick 100 is followed by one in tick 115.
        _eraseFlow.timeline.InsertMagicExploreSegment(_eraseFlow);
    }

    /// <summary>
    /// Takes the first match, column by column from x = 0. Missing and frozen cells are passed
    /// over, and so are pieces that are already marked as matching.
    /// </summary>
    static QEraseElement? FindSpecial(QEraseMap map)
    {
        for (int x = 0; x < map.width; x++)
        {
            for (int y = 0; y < map.height; y++)
            {
                if (map.GetCell(x, y) is not { isFrozen: false } cell) continue;
                if (cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is not { } e) continue;
                if (QEraseDefine.IsSpecialElement(e.group) && e.GetCommonValue(QEraseElement.CommonIntKey.MATCHING) == 0) return e;
            }
        }
        return null;
    }

    internal override void Describe(TextWriter trace) => trace.Write($" {_exploreElement?.coordinate}");
}

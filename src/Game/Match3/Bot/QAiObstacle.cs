/*
 * Scores each candidate by the obstacles in the cells that its patterns hit and, for messages that
 * spread, in the cells around them. The highest score wins, and ties go on to the next stage.
 */
namespace QMatch3;

/// <summary>Hits as many obstacles as possible.</summary>
public sealed class QAiObstacle : QAiDecision
{
    /// <summary>
    /// The patterns were found with the pieces swapped, so the board is read that way. Moves that
    /// hit nothing stay below the bar of 1.
    /// </summary>
    public override bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle) =>
        Settle(flow, Best(flow.moves, 1, move => Swapped(bundle.eraseMap, move, () => Value(bundle.eraseMap, move))));

    public static bool IsObstacle(QElementGroup gp) => gp is QElementGroup.CIRRUS or QElementGroup.JELLY or QElementGroup.ICE
        or QElementGroup.WOOD or QElementGroup.TIRE or QElementGroup.STONE;

    /// <summary>How much stands in the way at one cell.</summary>
    public static int GetScore(QEraseMap map, QCoordinate co)
    {
        // Neighbours are passed in unchecked, so a place without a cell must count as 0.
        if (map.GetCell(co) is not { } cell) return 0;
        int score = 0;
        if (ObjectAt(map, co)!.group is QElementGroup.TIRE or QElementGroup.STONE or QElementGroup.DIAMOND) score++;
        if (cell.Get(QElementLayer.WOOD, QCellShape.CENTER) != null) score++;
        if (cell.Get(QElementLayer.CIRRUS, QCellShape.CENTER) != null) score++;
        if (cell.Get(QElementLayer.ICE, QCellShape.CENTER) != null) score += IsBesideIceberg(map, co) ? 2 : 1;
        return score;
    }

    static int Value(QEraseMap map, QBotAI.AIMove move)
    {
        int value = 0;
        foreach (var msg in move.msgRsp.patterns)
        {
            bool spreads = QMsgUtil.ShouldNotifyNeighbor(msg.msg);
            foreach (var co in msg.elements)
            {
                // Cells can count repeatedly: one wood in the middle of a spreading line of three
                // scores 1 itself and 1 from each side, 3 in all.
                value += GetScore(map, co);
                if (!spreads) continue;
                foreach (var direction in QEraseDefine.ALL_DIRS) value += GetScore(map, co + direction);
            }
        }
        return value;
    }

    static bool IsBesideIceberg(QEraseMap map, QCoordinate co)
    {
        foreach (var direction in QEraseDefine.ALL_DIRS)
            if (ObjectAt(map, co + direction)?.group == QElementGroup.ICEBERG) return true;
        return false;
    }
}

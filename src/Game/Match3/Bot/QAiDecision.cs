namespace QMatch3;

/// <summary>
/// One stage of the bot's decision. It picks a move, or passes the best moves on to the next stage, or has no opinion. It holds no state,
/// so all bots share it.
/// </summary>
public abstract class QAiDecision
{
    public enum AiDecisionType { SPECIAL_SWAP = 0, MERGE_SPECIAL = 1, TARGET = 2, MERGE_OR_TARGET = 3, OBSTACLE = 4, FALL_BACK = 5 }

    // In the order of AiDecisionType.
    static readonly QAiDecision[] _decisionCache =
    [
        new QAiSpecialSwap(), new QAiMergeSpecial(), new QAiTarget(), new QAIMergeOrTarget(), new QAiObstacle(), new QAiFallback(),
    ];

    public static QAiDecision GetDecision(AiDecisionType type) => _decisionCache[(int)type];

    /// <summary>True when the final move is set.</summary>
    public abstract bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle);

    /// <summary>A single remaining move is chosen, several go on to the next stage, and with none the earlier candidates stay.</summary>
    protected static bool Settle(QAiDecisionFlow flow, List<QBotAI.AIMove> kept)
    {
        if (kept.Count == 1)
        {
            flow.finalMove = kept[0];
            return true;
        }
        if (kept.Count > 1) flow.moves = kept;
        return false;
    }

    /// <summary>Keeps the moves with the highest value of at least <paramref name="bar"/>.</summary>
    protected static List<QBotAI.AIMove> Best(List<QBotAI.AIMove> moves, int bar, Func<QBotAI.AIMove, int> valueOf)
    {
        var kept = new List<QBotAI.AIMove>();
        int best = bar;
        foreach (var move in moves)
        {
            int value = valueOf(move);
            if (value < best) continue;
            if (value > best) kept.Clear();
            best = value;
            kept.Add(move);
        }
        return kept;
    }

    /// <summary>Looks at the board as it is right after the pieces of a swap have changed places.</summary>
    protected static T Swapped<T>(QEraseMap map, QBotAI.AIMove move, Func<T> look)
    {
        if (move.type == QBotAI.AIMoveType.TAP) return look();
        map.SwapElement(move.coFrom, move.coTo);
        try
        {
            return look();
        }
        finally
        {
            map.SwapElement(move.coFrom, move.coTo);
        }
    }

    protected static QEraseElement? ObjectAt(QEraseMap map, QCoordinate co) =>
        map.GetElementOrEmpty(co, QElementLayer.OBJECT, QCellShape.CENTER);
}

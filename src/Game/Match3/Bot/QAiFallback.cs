/*
 * Gives each candidate a cost from the height of the cells it hits and the special pieces in them,
 * and picks the cheapest, so any candidate at all yields a move.
 */
namespace QMatch3;

/// <summary>The last resort: acts low on the board, where most will fall, and spares special pieces.</summary>
public sealed class QAiFallback : QAiDecision
{
    static int elementCost(QElementName name) => name switch
    {
        QElementName.LINE_H or QElementName.LINE_V => 5,
        QElementName.BOMB => 4,
        QElementName.COLOR_ERASE => 10,
        _ => 0,
    };

    public override bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle)
    {
        if (flow.moves.Count == 0) return false;
        // On a tie FilterMoves leaves just the cheapest moves in flow.moves, so the first is one
        // of them.
        if (flow.moves.Count == 1) flow.finalMove = flow.moves[0];
        else if (!FilterMoves(flow, bundle)) flow.finalMove = flow.moves[0];
        return true;
    }

    public static bool FilterMoves(QAiDecisionFlow flow, QEraseFlow bundle) =>
        Settle(flow, Best(flow.moves, int.MinValue, move => -Cost(bundle.eraseMap, move)));

    /// <summary>
    /// A bomb in row 2 costs 2 + 4 = 6, as much as a plain piece in row 6.
    /// </summary>
    static int Cost(QEraseMap map, QBotAI.AIMove move)
    {
        int cost = 0;
        foreach (var msg in move.msgRsp.patterns)
            foreach (var co in msg.elements)
                cost += co.y + (ObjectAt(map, co) is { } e ? elementCost(e.name) : 0);
        return cost;
    }
}

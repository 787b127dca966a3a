/*
 * Narrows the candidates to swaps with a special piece in both cells, read before they change
 * places. A lone one is played at once; with none, all candidates stay for the next stage.
 */
namespace QMatch3;

/// <summary>Prefers swapping two special pieces with each other.</summary>
public sealed class QAiSpecialSwap : QAiDecision
{
    public override bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle)
    {
        var kept = new List<QBotAI.AIMove>();
        foreach (var move in flow.moves)
            if (move.type == QBotAI.AIMoveType.SWAP && IsSpecial(move.coFrom) && IsSpecial(move.coTo)) kept.Add(move);
        return Settle(flow, kept);

        bool IsSpecial(QCoordinate co) => ObjectAt(bundle.eraseMap, co) is { } e && QEraseDefine.IsSpecialElement(e.group);
    }
}

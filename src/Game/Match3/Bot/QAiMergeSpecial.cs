namespace QMatch3;

/// <summary>Makes the best special piece that there is to make.</summary>
public sealed class QAiMergeSpecial : QAiDecision
{
    // In the order of PatternName; a plain line of three is worth nothing.
    static readonly int[] patternScore = [0, 6, 2, 2, 4, 4, 4, 2, 0];

    public override bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle) => Settle(flow, Best(flow.moves, 1, Value));

    static int Value(QBotAI.AIMove move)
    {
        if (move.type == QBotAI.AIMoveType.TAP) return 0;
        int value = 0;
        foreach (var msg in move.msgRsp.patterns) value += patternScore[(int)msg.name];
        return value;
    }
}

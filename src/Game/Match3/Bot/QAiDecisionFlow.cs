namespace QMatch3;

/// <summary>The candidate moves, and in the end the chosen one.</summary>
public sealed class QAiDecisionFlow
{
    public List<QBotAI.AIMove> moves = [];
    public QBotAI.AIMove? finalMove;

    public void Clear()
    {
        moves = [];
        finalMove = null;
    }
}

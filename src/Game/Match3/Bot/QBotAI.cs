namespace QMatch3;

/// <summary>Plays a board as a player would: tries every move on the real rules without making it, then picks one.</summary>
public sealed class QBotAI(bool successMode)
{
    public enum AIMoveType { SWAP = 0, TAP = 1 }

    /// <summary>A move that was tried.</summary>
    /// <param name="msgRsp">What it would do.</param>
    /// <param name="coFrom">The tapped cell, or the one whose piece is moved.</param>
    public sealed record AIMove(AIMoveType type, QEraseMsgResponse msgRsp, QCoordinate coFrom, QCoordinate coTo = default);

    static readonly QAiDecision.AiDecisionType[] decisionNormalMode =
    [
        QAiDecision.AiDecisionType.SPECIAL_SWAP, QAiDecision.AiDecisionType.MERGE_OR_TARGET,
        QAiDecision.AiDecisionType.OBSTACLE, QAiDecision.AiDecisionType.FALL_BACK,
    ];

    static readonly QAiDecision.AiDecisionType[] decisionSuccessMode =
    [
        QAiDecision.AiDecisionType.SPECIAL_SWAP, QAiDecision.AiDecisionType.TARGET, QAiDecision.AiDecisionType.MERGE_SPECIAL,
        QAiDecision.AiDecisionType.OBSTACLE, QAiDecision.AiDecisionType.FALL_BACK,
    ];

    static readonly QDirection[] Check_Directions = [QDirection.RIGHT, QDirection.TOP];

    QEraseFlow _bundle = null!;                     // since Init
    readonly QAiDecisionFlow _aiFlow = new();
    readonly bool _isSuccessMode = successMode;

    public QEraseMap eraseMap => _bundle.eraseMap;
    public QEraseRuntimeData runtime => _bundle.runtime;
    public IBoardAnimations prefinedAnim => _bundle.prefinedAnim;
    public bool isInBonusMode => _bundle.isInBonusMode;
    public uint operationBlockCount { get; set; }
    public bool operatableWhileSegmentsNotEmpty => operationBlockCount == 0;

    /// <summary>Binds the bot to the page that the flow plays now. The flow may be a visible one: trial moves aren't shown.</summary>
    public void Init(QEraseFlow bundle) => _bundle = bundle.WithoutAnimations();

    /// <summary>The move that the bot wants to make now, or null when there is none.</summary>
    public AIMove? GetMove()
    {
        _aiFlow.Clear();
        _aiFlow.moves = AllPossibleMoves();
        foreach (var type in _isSuccessMode ? decisionSuccessMode : decisionNormalMode)
            if (QAiDecision.GetDecision(type).MakeDecision(_aiFlow, _bundle)) return _aiFlow.finalMove;
        return null;
    }

    /// <summary>Every move on the board, column by column, each one tried. The board is afterwards as it was.</summary>
    public List<AIMove> AllPossibleMoves()
    {
        var moves = new List<AIMove>();
        for (int x = 0; x < eraseMap.width; x++)
        {
            for (int y = 0; y < eraseMap.height; y++)
            {
                if (eraseMap.GetCell(x, y) is not { } cell) continue;
                var co = cell.coordinate;
                if (cell.MsgTarget(QEraseDefine.MSG_DOUBLE_TAP, QCellShape.CENTER) is { } tapped) moves.Add(TryTap(co, tapped));
                foreach (var direction in Check_Directions)
                    if (eraseMap.CanSwap(co, co + direction)) TrySwap(co, co + direction, moves);
            }
        }
        return moves;
    }

    AIMove TryTap(QCoordinate co, QEraseElement tapped)
    {
        var rsp = new QEraseMsgResponse();
        QMsgUtil.SendMsg(tapped, QPatternHelper.DoubleTapPattern(co), _bundle, rsp);
        ForgetPlanes();
        return new AIMove(AIMoveType.TAP, rsp, co);
    }

    void TrySwap(QCoordinate co, QCoordinate target, List<AIMove> moves)
    {
        var from = eraseMap.GetElementOrEmpty(co, QElementLayer.OBJECT, QCellShape.CENTER)!;
        var to = eraseMap.GetElementOrEmpty(target, QElementLayer.OBJECT, QCellShape.CENTER)!;
        var rsp = new QEraseMsgResponse();
        QEraseMsgResponse? reverse = null;
        eraseMap.SwapElement(co, target);
        try
        {
            var msgs = QPatternHelper.PatternMsgs(eraseMap, QPatternUtil.FindErasePatterns(eraseMap, [from, to]));
            QSwapOverUtil.DoSwap(from, to, msgs, _bundle, rsp);
            DeliverSwapMsgs(rsp);
            ForgetPlanes();
            if (rsp.swapType == QEraseMsgResponse.SwapType.IRREVERSIBLE)
            {
                reverse = QSwapOverUtil.DoSwap(to, from, msgs, _bundle, new QEraseMsgResponse());
                ForgetPlanes();
            }
        }
        finally
        {
            eraseMap.SwapElement(co, target);
        }

        if (rsp.swapType == QEraseMsgResponse.SwapType.INVAILD) return;
        if (reverse != null) moves.Add(new AIMove(AIMoveType.SWAP, reverse, target, co));
        moves.Add(new AIMove(AIMoveType.SWAP, rsp, co, target));
    }

    void DeliverSwapMsgs(QEraseMsgResponse rsp)
    {
        int count = rsp.patterns.Count;             // patterns that the delivery adds are ignored
        for (int i = 0; i < count; i++)
        {
            var msg = rsp.patterns[i];
            if (msg.msg != QEraseDefine.MSG_SWAP) continue;
            foreach (var co in msg.elements)
                if (eraseMap.GetCell(co)?.MsgTarget(msg.msg, QCellShape.CENTER) is { } receiver)
                    QMsgUtil.SendMsg(receiver, msg, _bundle, rsp);
        }
    }

    // A plane of a trial move must not reserve cells against the next one.
    void ForgetPlanes() => _bundle.spadeTarget.Clear();
}

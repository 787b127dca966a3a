/*
 * Adds up, for each candidate, what its messages do for the open goals, and keeps the moves with
 * the highest sum. Value walks the cells hit and, if a goal is served from beside, their
 * neighbours; CellTargetScore weighs each cell against the goals, and Credit says how much it
 * counts for one of them. A lone best move is final, ties go on to the next stage.
 */
namespace QMatch3;

/// <summary>Serves the goals of the page: what is rarest in them counts most.</summary>
public sealed class QAiTarget : QAiDecision
{
    /// <summary>
    /// Equals one credit of a goal with need 50, so for smaller needs a single credit outweighs one
    /// plane.
    /// </summary>
    const float PlaneBonus = 0.02f;
    const float Tolerance = 0.000001f;

    public override bool MakeDecision(QAiDecisionFlow flow, QEraseFlow bundle) => Settle(flow, FilterMoves(bundle, flow.moves));

    public static List<QBotAI.AIMove> FilterMoves(QEraseFlow bundle, List<QBotAI.AIMove> moves)
    {
        var map = bundle.eraseMap;
        bool looksAround = false, hasCollections = false;
        foreach (var goal in bundle.runtime.goal.targets)
        {
            looksAround |= IsServedFromBeside(goal.target);
            hasCollections |= goal.target == QLvTarget.COLLECTION;
        }
        // Searched once, before the trial swaps, and shared by all moves.
        var collections = hasCollections ? FindCollections(map) : [];

        var kept = new List<QBotAI.AIMove>();
        // Starting at 0 keeps moves worth nothing until a better one turns up, so when no move
        // serves a goal all of them stay.
        float best = 0;
        foreach (var move in moves)
        {
            float value = Swapped(map, move, () => Value(bundle, collections, move, looksAround));
            if (value > best)
            {
                kept.Clear();
                best = value;
            }
            // Sums of the same weights can round differently by order, so a value just below the
            // best still counts as a tie.
            if (MathF.Abs(best - value) < Tolerance) kept.Add(move);
        }
        return kept;
    }

    /// <summary>How much a message to one cell serves the goals that are still open.</summary>
    public static float CellTargetScore(QEraseFlow bundle, List<QEraseElement> collections, string msg, QCoordinate c)
    {
        var map = bundle.eraseMap;
        if (ObjectAt(map, c) is not { } piece) return 0;
        float score = 0;
        foreach (var goal in bundle.runtime.goal.targets)
        {
            if (goal.isFinished) continue;
            // A goal with need 2 gives 0.5 per credit and one with need 20 gives 0.05; the Max
            // prevents a division by zero.
            float weight = 1f / Math.Max(goal.need, 1);
            var inLayer = map.GetElementOrEmpty(c, QTargetHelper.GetTargetLayer(goal.target), QCellShape.CENTER)!;
            score += weight * Credit(goal.target, msg, c, piece, inLayer, collections);
        }
        return score;
    }

    static int Credit(
        QLvTarget target, string msg, QCoordinate c, QEraseElement piece, QEraseElement inLayer, List<QEraseElement> collections)
    {
        // Creating jam counts only where there is none yet, and such a message earns nothing for
        // other goals.
        if (msg == QEraseDefine.MSG_CREATE_JAM) return target == QLvTarget.JAM && inLayer.group == QElementGroup.EMPTY ? 1 : 0;
        if (target == QLvTarget.JAM) return piece.group == QElementGroup.JAM_BAG ? 5 : 0;
        if (target == QLvTarget.COLLECTION)
        {
            int credit = inLayer.group == QElementGroup.COLLECTION_GEN ? 4 : 0;
            // Counts the collections higher up in the same column: with two at y 6 and 8, a hit at
            // y 4 earns 2, at y 7 only 1.
            foreach (var e in collections) if (e.coordinate.x == c.x && e.coordinate.y > c.y) credit++;
            return credit;
        }
        bool counts = QTargetHelper.GetTarget(inLayer.name) == target
            || target == QLvTarget.BREAD && inLayer.group == QElementGroup.BREAD_MACHINE
            || target == QLvTarget.PLANT && inLayer.group == QElementGroup.DISH
            || target == QLvTarget.TOWEL && inLayer.group == QElementGroup.RAINBOW_CAKE;
        return counts ? 1 : 0;
    }

    static float Value(QEraseFlow bundle, List<QEraseElement> collections, QBotAI.AIMove move, bool looksAround)
    {
        var map = bundle.eraseMap;
        float value = 0;
        foreach (var msg in move.msgRsp.patterns)
        {
            bool spreads = looksAround && QMsgUtil.ShouldNotifyNeighbor(msg.msg);
            foreach (var co in msg.elements)
            {
                value += CellTargetScore(bundle, collections, msg.msg, co);
                if (!spreads) continue;
                foreach (var direction in QEraseDefine.ALL_DIRS)
                    if (map.IsInside(co + direction)) value += CellTargetScore(bundle, collections, msg.msg, co + direction);
            }
        }
        value += PlaneValue(map, move.coFrom);
        // A tap has no second cell; its coTo is just the default coordinate.
        if (move.type == QBotAI.AIMoveType.SWAP) value += PlaneValue(map, move.coTo);
        return value;
    }

    static float PlaneValue(QEraseMap map, QCoordinate co) =>
        ObjectAt(map, co)?.name == QElementName.SQUARE_ERASE ? PlaneBonus : 0;

    static bool IsServedFromBeside(QLvTarget target) => target is QLvTarget.JAM or QLvTarget.BALLOON or QLvTarget.BREAD
        or QLvTarget.TIRE or QLvTarget.DIAMOND or QLvTarget.BULB or QLvTarget.PLANT or QLvTarget.TOWEL
        or QLvTarget.JEWELRY_BOX or QLvTarget.COLLECTION;

    static List<QEraseElement> FindCollections(QEraseMap map)
    {
        var found = new List<QEraseElement>();
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetElement(new QCoordinate(x, y), QElementLayer.OBJECT, QCellShape.CENTER) is { group: QElementGroup.COLLECTION } e)
                    found.Add(e);
        return found;
    }
}

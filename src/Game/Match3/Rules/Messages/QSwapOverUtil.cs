/*
 * Turns a swap of two pieces into a chain of calls on a QEraseMsgResponse. DoSwap gets an action
 * name from the table by the groups of both pieces, finds the handler under that name and lets it
 * fill the response. A handler settles whether the swap stands, adds the patterns matched anyway,
 * then its own erases, patterns, animations and score key. Default serves pairs without an entry,
 * Detonate a single special piece, the rest deal with colour pieces and combinations. The square
 * handlers share one scratch set per thread, filled from the erased area before they pick targets.
 */
namespace QMatch3;

/// <summary>Decides what a swap of two pieces does: nothing, a match, a blast, or a combination of two special pieces.</summary>
public static class QSwapOverUtil
{
    /// <summary>
    /// Handlers return nothing; their outcome is what they add to rsp, so a handler that adds
    /// nothing leaves the swap undecided.
    /// </summary>
    public delegate void QSwapAction(
        QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> patternMsgs, QEraseFlow flow, QEraseMsgResponse rsp);

    /// <summary>
    /// Serves both as a key of Actions and as the fallback of GetActionName, so a pair without an
    /// entry in the table still finds a handler.
    /// </summary>
    public const string DEFAULT_ACTION = "Default";

    /// <summary>
    /// The keys have to match the texts in m3_swap exactly, case included, or DoSwap only logs an
    /// error. Lambdas bind what sets related actions apart: the group, the message, the score key.
    /// They read Config when a swap happens, not when this table is built.
    /// </summary>
    static readonly Dictionary<string, QSwapAction> Actions = new()
    {
        [DEFAULT_ACTION] = Default,
        ["LineH"] = (from, to, msgs, flow, rsp) => Detonate(QElementGroup.LINE_H, from, to, msgs, flow, rsp),
        ["LineV"] = (from, to, msgs, flow, rsp) => Detonate(QElementGroup.LINE_V, from, to, msgs, flow, rsp),
        ["Bomb"] = (from, to, msgs, flow, rsp) => Detonate(QElementGroup.BOMB, from, to, msgs, flow, rsp),
        ["SquareBase"] = (from, to, msgs, flow, rsp) => Detonate(QElementGroup.SQUARE_ERASE, from, to, msgs, flow, rsp),
        ["EraseColor"] = EraseColor,
        ["LineCross"] = LineCross,
        ["LineBomb"] = LineBomb,
        ["LineColor"] = (from, to, msgs, flow, rsp) =>
            TurnColor(QEraseDefine.MSG_MAGIC_TURN_LINE, "stripeMagic", from, to, msgs, flow, rsp.SwapReversible()),
        ["SuperBomb"] = SuperBomb,
        ["BombColor"] = (from, to, msgs, flow, rsp) =>
            TurnColor(QEraseDefine.MSG_MAGIC_TURN_BOMB, "bombMagic", from, to, msgs, flow, rsp.SwapIrreversible()),
        ["FullScreen"] = FullScreen,
        ["SquareLineH"] = (from, to, msgs, flow, rsp) =>
            SquareCombo(from, to, msgs, flow, rsp, 1, QEraseDefine.MSG_SQUARE_LINE_H, Config.Square_Plane_Seg, "squareStripe"),
        ["SquareLineV"] = (from, to, msgs, flow, rsp) =>
            SquareCombo(from, to, msgs, flow, rsp, 1, QEraseDefine.MSG_SQUARE_LINE_V, Config.Square_Plane_Seg, "squareStripe"),
        ["SquareBomb"] = (from, to, msgs, flow, rsp) =>
            SquareCombo(from, to, msgs, flow, rsp, 1, QEraseDefine.MSG_SQUARE_BOMB, Config.Square_Plane_Seg, "squareBomb"),
        ["SquareColor"] = (from, to, msgs, flow, rsp) =>
            TurnColor(QEraseDefine.MSG_MAGIC_TURN_SQUARE, "squareMagic", from, to, msgs, flow, rsp.SwapIrreversible()),
        ["SuperSquare"] = SuperSquare,
    };

    /// <summary>
    /// Each thread starts with null here, which is why the field is nullable and passed by ref. Its
    /// content counts only within one handler call.
    /// </summary>
    [ThreadStatic] static HashSet<QCoordinate>? _reserved;

    static QSegmentConfig Config => QEraseConfig.segConfig;

    internal static bool Knows(string action) => Actions.ContainsKey(action);

    /// <summary>What the table m3_swap says about a moved piece of one group and its partner of another.</summary>
    public static string GetActionName(string fromGroup, string toGroup)
    {
        // The order counts: the moved piece's group picks the row and the partner's group the
        // column, so A onto B and B onto A are two entries. A missing row and an empty entry both
        // end as the default action.
        string? action = QTableManager.Instance.GetM3SwapByID(fromGroup)?.GetValue(toGroup);
        return string.IsNullOrEmpty(action) ? DEFAULT_ACTION : action;
    }

    /// <summary>The pieces have changed places already: the moved one stands where the drag ended.</summary>
    public static QEraseMsgResponse DoSwap(
        QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> patternMsgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        string name = GetActionName(from.GetGroupString(), to.GetGroupString());
        // With an unknown name rsp goes back as it came in, without even a SwapBack.
        if (Actions.TryGetValue(name, out var action)) action(from, to, patternMsgs, flow, rsp);
        else RuleLog.Error($"No swap action: {name}");
        return rsp;
    }

    static void Default(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // Without a match the pieces return; with at least one the swap stands and only the
        // matches are erased.
        if (msgs.Count == 0) rsp.SwapBack();
        else rsp.SwapReversible().Pattern(msgs);
    }

    /// <summary>
    /// Handles a swap in which one piece goes off by itself. The piece is found by group, and when
    /// both belong to it the moved one goes off.
    /// </summary>
    static void Detonate(
        QElementGroup group, QEraseElement from, QEraseElement to,
        IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        rsp.SwapReversible().Pattern(msgs);
        // This message belongs to the method only until GiveBack. The handler from GoingOff needs
        // it, so it is given back last and must not be touched afterwards.
        QEraseMsg msg = QPatternHelper.SwapPattern(flow.eraseMap, from, to);
        QMsgUtil.GoingOff(group)(from.group == group ? from : to, msg, flow, rsp);
        msg.GiveBack();
    }

    static void EraseColor(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var (magic, other) = Split(QElementGroup.COLOR_ERASE, from, to);
        // Asked before any erase is added to rsp, while both pieces still count as part of the
        // swap; the other handlers keep to this order too.
        bool hasJam = QPatternHelper.HasJamsInElements(flow.eraseMap, from, to);
        rsp.SwapReversible().Pattern(msgs).Erase(magic);
        // EraseColor has to stay ahead in the chain: its out values are filled before the
        // arguments of BlockCell and Animate are evaluated. The same finish blocks the magic
        // piece's cell and times the animation, so the two end together.
        rsp.Pattern(QPatternHelper.EraseColor(
                flow.eraseMap, magic, other, hasJam, out var targets, out var delays, out var flyTimes, out uint finish))
            .BlockCell(magic.coordinate, finish)
            .Animate(flow.prefinedAnim.MagicErase(magic, magic, targets, delays, flyTimes, finish))
            .AddScore("eraseMagic");
    }

    static void LineCross(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var map = flow.eraseMap;
        bool hasJam = QPatternHelper.HasJamsInElements(map, from, to);
        // Both lines run through from.coordinate, the cell where the drag ended, and not through
        // the partner's cell. The four ends come out of EraseH and EraseV, so the animation can
        // only follow them.
        rsp.SwapIrreversible().SpecialSwap().Pattern(msgs).Erase(to).Erase(from)
            .Pattern(QPatternHelper.EraseH(map, from.coordinate, out var left, out var right, hasJam, false, false))
            .Pattern(QPatternHelper.EraseV(map, from.coordinate, out var up, out var down, hasJam, true, false))
            .Animate(flow.prefinedAnim.LineCross(from, to, left, right, up, down))
            .AddScore("stripeStripe");
    }

    static void LineBomb(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var map = flow.eraseMap;
        // EraseThreeLine yields the cells from which the edges of the animation are worked out, so
        // it must come before Animate. The jam pattern is asked for without a hasJam check here,
        // unlike in the other combinations.
        rsp.SwapIrreversible().SpecialSwap().Pattern(msgs).Erase(to).Erase(from)
            .Pattern(QPatternHelper.EraseThreeLine(map, from.coordinate, out var cells))
            .Pattern(QPatternHelper.CreateJamThreeLine(map, from.coordinate))
            .Animate(flow.prefinedAnim.ThreeLineErase(from, to, QMapPickeUtil.GetThreeLineEdges(map, cells, from.coordinate)))
            .AddScore("stripeBomb");
    }

    static void SuperBomb(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        bool hasJam = QPatternHelper.HasJamsInElements(flow.eraseMap, from, to);
        // The blast is centred on the cell of the moved piece. Its animation needs no out values,
        // so it can be added ahead of the pattern.
        rsp.SwapReversible().SpecialSwap().Pattern(msgs).Erase(from).Erase(to)
            .Animate(flow.prefinedAnim.SuperBombErase(from, to))
            .Pattern(QPatternHelper.EraseSuperBomb(flow.eraseMap, from.coordinate, hasJam))
            .AddScore("bombBomb");
    }

    static void FullScreen(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        bool hasJam = QPatternHelper.HasJamsInElements(flow.eraseMap, from, to);
        // Collected once and handed to both patterns, so that the erase and the jam work from the
        // same cells.
        var cells = QMapPickeUtil.FullScreen(flow.eraseMap);
        rsp.SwapReversible().SpecialSwap().Pattern(msgs).Erase(from).Erase(to)
            .Animate(flow.prefinedAnim.FullScreenErase(from, to))
            .Pattern(QPatternHelper.EraseFullScreen(cells, from.coordinate))
            .Pattern(QPatternHelper.CreateJamFullScreen(cells, from.coordinate, hasJam))
            .AddScore("magicMagic");
    }

    // The colour piece turns every piece of a colour into its partner's kind; then they go off one after the other.
    static void TurnColor(
        string turnMsg, string scoreKey,
        QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var (magic, other) = Split(QElementGroup.COLOR_ERASE, from, to);
        bool hasJam = QPatternHelper.HasJamsInElements(flow.eraseMap, from, to);
        // No swap verdict is given here, because the callers have already put SwapReversible or
        // SwapIrreversible on rsp; a new caller must do so too. MagicTurnSpecial returns two
        // times: rayFinish times the animation, while triggerFinish keeps both swapped cells
        // blocked until the turned pieces have gone off.
        rsp.SpecialSwap().Pattern(msgs).Erase(magic).Erase(other)
            .Animate(flow.prefinedAnim.NormalErase(other, 0, false, 1))
            .Pattern(QPatternHelper.MagicTurnSpecial(
                turnMsg, flow.eraseMap, from, other, hasJam,
                out var targets, out var delays, out var flyTimes, out uint rayFinish, out uint triggerFinish))
            .Animate(flow.prefinedAnim.MagicErase(from, magic, targets, delays, flyTimes, rayFinish))
            .BlockCell(magic.coordinate, triggerFinish)
            .BlockCell(other.coordinate, triggerFinish)
            .AddScore(scoreKey);
    }

    static void SuperSquare(QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // The number of targets asked for. The code below goes by what comes back, and with none
        // the area is still erased and the score still added.
        const int Planes = 3;
        var map = flow.eraseMap;
        bool hasJam = QPatternHelper.HasJamsInElements(map, from, to);
        var areaMsgs = QPatternHelper.EraseSquareSquare(map, from, out var area, 0);
        var jamMsg = QPatternHelper.CreateJamArea(map, from.coordinate, 0, area, hasJam, from);
        // The area has to be known first: its cells are reserved, so that the planes look for
        // targets elsewhere.
        var reserved = Reused.SetOf(ref _reserved, area!);
        var targets = QMapPickeUtil.GetCellsAffectedByItemSpade(flow.runtime, map, Planes, flow, reserved, hasJam);
        bool hasTarget = targets.Count > 0;

        rsp.SwapReversible().SpecialSwap().Pattern(msgs)
            .Erase(from)
            .Animate(flow.prefinedAnim.Square3x3Erase(from))
            .Animate(flow.prefinedAnim.NoEffectErase(from, hasTarget))
            .Erase(to)
            .Animate(flow.prefinedAnim.NoEffectErase(to, hasTarget))
            .Pattern(areaMsgs)
            .Pattern(jamMsg);
        foreach (var target in targets)
        {
            rsp.Animate(flow.prefinedAnim.FlyPlane(from, "fx_cross_extra", target.co, flow))
                .Pattern(QPatternHelper.EraseSquareSquare_SingleCell(map, target.co, Config.Square_Plane_Seg));
            // A jam message for the area means that the swap spreads jam, so each target gets jam
            // as well, with the same delay as its erase.
            if (jamMsg != null) rsp.Pattern(QPatternHelper.CreateJamPattern(CellLists.Only(target.co), target.co, Config.Square_Plane_Seg));
        }
        rsp.AddScore("squareSquare");
    }

    // A plane that carries its partner along.
    static void SquareCombo(
        QEraseElement from, QEraseElement to, IReadOnlyList<QEraseMsg> msgs, QEraseFlow flow, QEraseMsgResponse rsp,
        int planes, string payload, uint delay, string scoreKey)
    {
        var map = flow.eraseMap;
        // Told apart by name and not by group. When the moved piece is not SQUARE_ERASE the
        // partner is taken to be, so one of the two must be.
        var (square, other) = from.name == QElementName.SQUARE_ERASE ? (from, to) : (to, from);
        bool hasJam = QPatternHelper.HasJamsInElements(map, from, to);
        var areaMsgs = QPatternHelper.EraseSquare(map, from, out var area, 0, from);
        // Both swapped cells join the area before the jam pattern and the reserved set are made
        // from it. Left out, they would get no jam from it and could be picked as targets.
        area!.Add(from.coordinate);
        area.Add(to.coordinate);
        var jamMsg = QPatternHelper.CreateJamArea(map, from.coordinate, 0, area, hasJam, from);
        var reserved = Reused.SetOf(ref _reserved, area);
        var targets = QMapPickeUtil.GetCellsAffectedByItemSpade(flow.runtime, map, planes, flow, reserved, hasJam);

        // The matches come after both pieces' erases here, while the other combinations add them
        // first.
        rsp.SwapReversible().SpecialSwap()
            .Erase(from)
            .Animate(flow.prefinedAnim.SmallCrossErase(from))
            .Animate(flow.prefinedAnim.NoEffectErase(square, targets.Count > 0))
            .Erase(to)
            .Animate(flow.prefinedAnim.NormalErase(other, 0, false, 1))
            .BlockCell(from.coordinate, Config.Normal_Element_Erase_Seg)
            .BlockCell(to.coordinate, Config.Normal_Element_Erase_Seg)
            .Pattern(msgs)
            .Pattern(areaMsgs)
            .Pattern(jamMsg)
            .AddScore(scoreKey);

        string effect = payload switch
        {
            QEraseDefine.MSG_SQUARE_LINE_H or QEraseDefine.MSG_SQUARE_LINE_V => "fx_cross_line",
            QEraseDefine.MSG_SQUARE_BOMB => "fx_cross_bomb",
            _ => "fx_cross_extra",
        };
        foreach (var target in targets)
        {
            rsp.Animate(flow.prefinedAnim.FlyPlane(from, effect, target.co, flow));
            // Jam is due one step before the payload: with a delay of 30 it comes at 29. The delay
            // is unsigned and must be at least 1, as 0 would wrap round to a huge number.
            if (jamMsg != null) rsp.Pattern(QPatternHelper.CreateJamPattern(CellLists.Only(target.co), target.co, delay - 1));
            rsp.Pattern(QPatternHelper.SquareCombPattern(CellLists.Only(target.co), target.co, payload, delay));
        }
    }

    /// <summary>
    /// Only the moved piece is tested. If it is not of the group, the partner is returned as the
    /// special one unchecked, so callers must know that one of them is; if both are, the moved one
    /// wins.
    /// </summary>
    static (QEraseElement Special, QEraseElement Other) Split(QElementGroup group, QEraseElement from, QEraseElement to) =>
        from.group == group ? (from, to) : (to, from);
}

/*
 * Writes down what special pieces do when they go off, are created by a match or turn into another
 * kind. The reactions share one signature, are reached through the tables DefaultReactions and
 * NamedReactions, and return nothing: erasures, held cells, animations, follow-up messages and
 * score keys all go into the response. QPatternHelper works out the follow-up messages, often in a
 * list that it reuses, so a reaction hands that list to rsp.Pattern before it asks for another
 * effect. FireRow, FireColumn and Explode hold the blasts, which a piece on the board and the
 * cargo of a plane have in common.
 */
namespace QMatch3;

// Reactions of special pieces: how they go off, how they come into being, what their planes carry.
public static partial class QMsgUtil
{
    const string RocketEffect = "fx_dj_daodan_boom";
    const string PlaneEffect = "fx_cross_extra";

    /// <summary>
    /// One set per thread, so boards on different threads do not mix their cells. It has no
    /// initializer because that would run on the first thread only; Square_Erase passes it by ref
    /// and fills it anew.
    /// </summary>
    [ThreadStatic] static HashSet<QCoordinate>? _reserved;

    static void Line_H(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // The hold includes LINE_ERASE_WAIT_SEG because the hits on the neighbouring cells wait
        // just as long before they start.
        rsp.Erase(e).BlockCell(e.coordinate, Config.LINE_ERASE_MIN_BLOCK_SEG + Config.LINE_ERASE_WAIT_SEG);
        FireRow(e, msg.hasJam, flow, rsp);
    }

    static void Line_V(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        rsp.Erase(e).BlockCell(e.coordinate, Config.LINE_ERASE_MIN_BLOCK_SEG + Config.LINE_ERASE_WAIT_SEG);
        FireColumn(e, msg.hasJam, flow, rsp);
    }

    /// <summary>
    /// Only the erasure is added here. Explode holds the cell itself, and SquareBomb uses it
    /// without erasing the piece.
    /// </summary>
    static void Bomb(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        rsp.Erase(e);
        Explode(e, msg.hasJam, flow, rsp);
    }

    /// <summary>
    /// The piece is both source and target, so its own colour picks the victims; a colour below 1
    /// means the most frequent one. With no victims the list and the arrays are null and finish is
    /// 0.
    /// </summary>
    static void Color_Erase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        rsp.Erase(e);
        rsp.Pattern(QPatternHelper.EraseColor(
            flow.eraseMap, e, e, msg.hasJam, out var targets, out var delays, out var flyTimes, out uint finish));
        // Has to follow EraseColor, which sets finish: the cell stays held until the last ray has
        // landed and the closing delay is over.
        rsp.BlockCell(e.coordinate, finish)
            .Animate(flow.prefinedAnim.MagicErase(e, e, targets, delays, flyTimes, finish))
            .AddScore("eraseMagic");
    }

    // Clears the cells around it and sends a plane to one more.
    static void Square_Erase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var map = flow.eraseMap;
        bool hasJam = msg.hasJam || (map.GetCell(e.coordinate)?.hasJam ?? false);
        var areaMsgs = QPatternHelper.EraseSquare(map, e, out var area, 2, e);
        // Null when there is no jam, or no cell to put it on. CreateJamArea looks at the piece's
        // own cell too, so msg.hasJam is enough here.
        var jamMsg = QPatternHelper.CreateJamArea(map, e.coordinate, 0, area, msg.hasJam, e);

        // The set starts with the cells cleared around the piece and goes to the target search
        // along with the board.
        var reserved = Reused.SetOf(ref _reserved, area!);
        var planes = QMapPickeUtil.GetCellsAffectedByItemSpade(flow.runtime, map, 1, flow, reserved, jamMsg != null);
        var target = planes.Count > 0 ? planes[0].co : QCoordinate.invalid;
        bool hasTarget = target != QCoordinate.invalid;
        flow.ReserveForPlane(hasTarget ? reserved : null);

        rsp.Erase(e)
            .Animate(flow.prefinedAnim.SmallCrossErase(e))
            .Animate(flow.prefinedAnim.FlyPlane(e, PlaneEffect, target, flow))
            .Animate(flow.prefinedAnim.NoEffectErase(e, hasTarget))
            .Pattern(areaMsgs)
            .Pattern(jamMsg)
            .AddScore("eraseSquare");
        // The local effects are already written at this point. Only the landing is left out, as it
        // needs a valid coordinate.
        if (!hasTarget)
        {
            RuleLog.Info("Square_Erase"); // no fault: the board has no cell left that a plane could help
            return;
        }

        rsp.Pattern(QPatternHelper.EraseSquareSquare_SingleCell(map, target, Config.Square_Plane_Seg));
        // A target piece may cover several cells. All of them are held until the plane lands, not
        // just the one it aims at; without a piece in the object layer only the target cell is
        // held.
        if (map.GetElement(target, QElementLayer.OBJECT, QCellShape.CENTER) is { } hit)
            foreach (var co in hit.GetCoordinates()) rsp.BlockCell(co, Config.Square_Plane_Seg);
        else rsp.BlockCell(target, Config.Square_Plane_Seg);
        // Uses the same delay as the landing, so the jam does not appear while the plane is still
        // in the air.
        if (hasJam) rsp.Pattern(QPatternHelper.CreateJamPattern(CellLists.Only(target), target, Config.Square_Plane_Seg));
    }

    /// <summary>
    /// This and the next four differ only in the kind they pass to GenByPattern.
    /// </summary>
    static void GenBomb(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        GenByPattern(e, msg, flow, QElementName.BOMB, rsp, true);

    static void GenLineH(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        GenByPattern(e, msg, flow, QElementName.LINE_H, rsp, true);

    static void GenLineV(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        GenByPattern(e, msg, flow, QElementName.LINE_V, rsp, true);

    static void GenColorErase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        GenByPattern(e, msg, flow, QElementName.COLOR_ERASE, rsp, true);

    static void GenSquareErase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        GenByPattern(e, msg, flow, QElementName.SQUARE_ERASE, rsp, true);

    // All pieces of the pattern go; the one at its centre leaves a special piece behind.
    static void GenByPattern(
        QEraseElement e, QEraseMsg msg, QEraseFlow flow, QElementName kind, QEraseMsgResponse rsp, bool genScore)
    {
        // Stands before the erasure, so at the limit of bonus time the matched pieces stay on the
        // board as well.
        if (flow.IsBonusTimeReachMax()) return;
        rsp.Erase(e);
        // Each piece of the match runs this on its own. For a match on (2,4), (3,4), (4,4), (5,4)
        // with centre (3,4), three pieces fly to the centre and only (3,4) generates. The centre
        // must therefore be one of the matched cells, or no special piece appears.
        if (e.coordinate != msg.center)
        {
            rsp.Animate(flow.prefinedAnim.CombieToSpecial(e, msg.center));
            return;
        }
        rsp.Animate(flow.prefinedAnim.CombieErase(e))
            .Gen(e.coordinate, kind, 0, static (a, special, delay) => a.CombieTurn(special, delay))
            .GenSpecial();
        if (genScore) GenScore(kind, rsp);
    }

    /// <summary>
    /// Both rocket directions share one key. A kind not named here passes null to AddScore.
    /// </summary>
    static void GenScore(QElementName kind, QEraseMsgResponse rsp) => rsp.AddScore(kind switch
    {
        QElementName.LINE_H or QElementName.LINE_V => "genStripe",
        QElementName.BOMB => "genBomb",
        QElementName.COLOR_ERASE => "genMagic",
        QElementName.SQUARE_ERASE => "genSquare",
        _ => null,
    });

    /// <summary>
    /// Changes the piece in place, without the erasure and the centre test of GenByPattern, so
    /// every piece that gets the message becomes a bomb.
    /// </summary>
    static void GenBombWithoutScore(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        rsp.Modify(e, QElementName.BOMB, 0, static (a, from, to, delay) => a.ModifyBooster(from, to, delay));

    /// <summary>
    /// The order must match the weights listed in TurnSpecial, because kinds and weights are paired
    /// by position.
    /// </summary>
    static readonly QElementName[] BonusKinds = [QElementName.LINE_H, QElementName.LINE_V, QElementName.BOMB];

    static void TurnSpecial(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var balance = QTableManager.Instance.GetGameConfigByID(1)!;
        var kind = QEraseRandom.RandomElementByWeight(
            BonusKinds, [balance.M3ResStepLineH, balance.M3ResStepLineV, balance.M3ResStepBomb]);
        rsp.Modify(e, kind, 0, static (a, from, to, delay) => a.BonusModeTurnSpecial(from, to, delay)).AddScore("bonus_time");
    }

    static void MagicTurnLineErase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        MagicTurn(e, QEraseRandom.Range(0, 2) == 0 ? QElementName.LINE_V : QElementName.LINE_H, rsp);

    static void MagicTurnBombErase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        MagicTurn(e, QElementName.BOMB, rsp);

    static void MagicTurnSquareErase(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        MagicTurn(e, QElementName.SQUARE_ERASE, rsp);

    /// <summary>
    /// Only changes the kind. The explosion is a separate step: MagicTurnSpecial queues a later
    /// MSG_TRIGGER for each target.
    /// </summary>
    static void MagicTurn(QEraseElement e, QElementName kind, QEraseMsgResponse rsp) =>
        rsp.Modify(e, kind, 0, static (a, from, to, delay) => a.MagicTurnElement(from, to, delay));

    // What a plane brings along goes off where it lands. The blast itself also hits the piece that stands there.
    static void SquareLineH(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // Shorter than the hold in Line_H: the wait is not added, and the piece is not erased
        // here.
        rsp.BlockCell(e.coordinate, Config.LINE_ERASE_MIN_BLOCK_SEG);
        FireRow(e, msg.hasJam, flow, rsp);
    }

    static void SquareLineV(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        rsp.BlockCell(e.coordinate, Config.LINE_ERASE_MIN_BLOCK_SEG);
        FireColumn(e, msg.hasJam, flow, rsp);
    }

    static void SquareBomb(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) =>
        Explode(e, msg.hasJam, flow, rsp);

    /// <summary>
    /// Pattern must come before Animate: EraseH sets left and right, which the animation then
    /// reads. The centre is not ignored, so the rocket's own cell gets a hit too.
    /// </summary>
    static void FireRow(QEraseElement e, bool hasJam, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Pattern(QPatternHelper.EraseH(flow.eraseMap, e.coordinate, out var left, out var right, hasJam, false, false))
        .Animate(flow.prefinedAnim.LineHErase(e, left, right, -1, true, true, RocketEffect))
        .AddScore("eraseStripe");

    static void FireColumn(QEraseElement e, bool hasJam, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Pattern(QPatternHelper.EraseV(flow.eraseMap, e.coordinate, out var up, out var down, hasJam, false, false))
        .Animate(flow.prefinedAnim.LineVErase(e, up, down, -1, true, true, RocketEffect))
        .AddScore("eraseStripe");

    /// <summary>
    /// EraseBomb returns null when it finds no cells; the hold, the animation and the score are
    /// written all the same.
    /// </summary>
    static void Explode(QEraseElement e, bool hasJam, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .BlockCell(e.coordinate, Config.BOMB_ERASE_MIN_BLOCK_SEG)
        .Animate(flow.prefinedAnim.BomnErase(e))
        .Pattern(QPatternHelper.EraseBomb(flow.eraseMap, e.coordinate, hasJam, false))
        .AddScore("eraseBomb");
}

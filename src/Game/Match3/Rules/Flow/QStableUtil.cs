/*
 * Decides what the board does on its own at its resting points, and reports by a bool whether it
 * did anything. QEraseFlow.ChainOver calls StablizeChainOver before it judges win or loss;
 * BonusModeChain asks IsNeedEnterBonusMode whether a bonus is due and, once it runs, calls
 * StablizeBonus at each rest. No state is kept here: the methods read the flow's map and runtime,
 * then act through PlayRsp or by inserting segments into the timeline. StablizeDropDone differs,
 * as it only fills the response it is given. The flow leaves the page open when StablizeChainOver
 * returns true, so true must mean that work was queued.
 */
namespace QMatch3;

/// <summary>What the board does by itself when it comes to rest: after a move, a fall, a chain, and in the bonus.</summary>
public static class QStableUtil
{
    const float SpreadSeconds = 0.7f;
    const uint BonusTurnInterval = 9;               // ticks

    /// <summary>After a move: sand creeps on, ice makers send out ice, open jewel cases close.</summary>
    /// <param name="rsp">The move's own response: what it hit stands in its messages.</param>
    public static bool StablizeMoveDone(QEraseMsgResponse rsp, QEraseFlow flow)
    {
        // The results go into locals first so that all three checks run. Chained directly with ||,
        // spreading sand would keep the ice makers and jewel cases from having their turn.
        bool hasSpread = CheckSpreadSand(rsp.patterns, flow);
        bool hasFrozen = CheckIceBergs(rsp.patterns, flow);
        bool hasClosed = CheckJewelryBoxs(rsp.patterns, flow);
        return hasSpread || hasFrozen || hasClosed;
    }

    /// <summary>After each step of falling: what has arrived leaves the board.</summary>
    public static bool StablizeDropDone(QEraseMsgResponse rsp, QEraseFlow flow)
    {
        var map = flow.eraseMap;
        // Spares the scan of the whole board, which would otherwise follow each step of falling,
        // on maps that have met neither group.
        if (!map.HasMet(QElementGroup.COLLECTION) && !map.HasMet(QElementGroup.DIAMOND)) return false;
        bool hasArrived = false;
        for (int x = 0; x < map.width; x++)
        {
            for (int y = 0; y < map.height; y++)
            {
                if (map.GetCell(x, y) is not { IsBlocked: false } cell) continue;
                if (cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is not { } e) continue;
                // A piece still between two cells is left for a later step, so nothing is taken
                // before it has landed.
                if (e.GetCommonValue(QEraseElement.CommonIntKey.FALLING) != 0) continue;
                bool isCollected = e.group == QElementGroup.COLLECTION && map.collectPoints.Contains(cell.coordinate);
                bool isFreed = e.group == QElementGroup.DIAMOND && !cell.isFrozen;
                if (!isCollected && !isFreed) continue;

                rsp.Erase(e);
                // Only a freed diamond holds its cell for a while; a collected piece leaves the
                // cell open for the next one.
                if (isFreed) rsp.BlockCell(e.coordinate, QEraseConfig.segConfig.DIAMOND_ERASE_MIN_BLOCK_SEG);
                rsp.Animate(flow.prefinedAnim.NormalErase(e, 0, false, 1));
                hasArrived = true;
            }
        }
        return hasArrived;
    }

    /// <summary>When a chain has run out: a full energy bar fires, a board without moves is shuffled.</summary>
    public static bool StablizeChainOver(QEraseFlow flow, bool checkShuffle)
    {
        // A full bar goes before the shuffle, since its hits may change the board and its moves.
        if (flow.runtime.energyScore >= QTableManager.Instance.GetGameConfigByID(1)!.M3MaxEnergy) return FireEnergySpade(flow);
        // CheckAndShuffle stands last because it may rearrange the board: it must not run when
        // falling is disabled or the goal is already reached.
        if (!checkShuffle || flow.runtime.goal.IsTargetFinished() || !flow.eraseMap.CheckAndShuffle(false)) return false;
        flow.runtime.AutoShuff();
        ShuffleAniamtion(flow);
        return true;
    }

    /// <summary>
    /// Expects the board to be shuffled already, as both callers see to it with CheckAndShuffle. It
    /// moves no piece and only queues what is shown, for each piece at its new cell.
    /// </summary>
    public static void ShuffleAniamtion(QEraseFlow flow)
    {
        var map = flow.eraseMap;
        for (int x = 0; x < map.width; x++)
        {
            for (int y = 0; y < map.height; y++)
            {
                if (map.GetCell(x, y) is not { canShuffle: true } cell) continue;
                if (cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is not { } e) continue;
                if (flow.prefinedAnim.Shuffle(e) is { } anim) flow.timeline.InsertAnimSegment(flow, [anim]);
            }
        }
        flow.prefinedAnim.ShuffleFx();
        var config = QEraseConfig.segConfig;
        // Queued even when no animation came back, so a flow without a view gets the same segment.
        flow.timeline.InsertBlockOperationSegment(flow, config.Shuff_Animation_Seg + config.Shuff_Animation_Waite_Seg);
    }

    /// <summary>
    /// Leftover moves are enough for a bonus; without them a single special piece will do, unless
    /// its cell is frozen. StablizeBonus passes over frozen cells too, so the two tests must stay
    /// in step.
    /// </summary>
    public static bool IsNeedEnterBonusMode(QEraseFlow flow)
    {
        if (flow.runtime.gameMode == QGameMode.CHALLENGE) return false;
        if (flow.runtime.GetBonusStep() > 0) return true;
        var map = flow.eraseMap;
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetCell(x, y) is { isFrozen: false } cell
                    && cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is { } e && QEraseDefine.IsSpecialElement(e.group))
                    return true;
        return false;
    }

    /// <summary>First the special pieces on the board go off, then the moves that are left become new ones.</summary>
    public static bool StablizeBonus(QEraseFlow flow)
    {
        if (flow.runtime.gameMode == QGameMode.CHALLENGE) return false;

        var map = flow.eraseMap;
        var candidates = new List<QCoordinate>();
        bool hasSpecials = false;
        for (int x = 0; x < map.width; x++)
        {
            for (int y = 0; y < map.height; y++)
            {
                if (map.GetCell(x, y) is not { isFrozen: false } cell) continue;
                if (cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is not { } e) continue;
                // A plain piece counts only when nothing lies on top of it; covered ones are not
                // turned into special pieces.
                if (e.group == QElementGroup.NORMAL && cell.GetTopElement(QElementLayer.OBJECT) == e) candidates.Add(cell.coordinate);
                else if (QEraseDefine.IsSpecialElement(e.group)) hasSpecials = true;
            }
        }
        // Returning here leaves the remaining moves untouched until a later call finds no special
        // piece outside frozen cells.
        if (hasSpecials)
        {
            flow.timeline.InsertMagicExploreSegment(flow);
            return true;
        }

        // The scarcer of the two sets the number: with 5 moves and 3 plain pieces, 3 are turned,
        // at ticks 0, 9 and 18.
        int count = Math.Min(candidates.Count, flow.runtime.GetBonusStep());
        if (count <= 0) return false;
        // Draws from the seeded stream once for each candidate, not for each piece turned: 40
        // candidates use 40 numbers. A change to the scan order or the candidate test therefore
        // changes how a seed plays out.
        var shuffled = QEraseRandom.ArrayShuffle(candidates.ToArray());
        for (int i = 0; i < count; i++) flow.timeline.InsertMagicTurnSegment(flow, shuffled[i], BonusTurnInterval * (uint)i);
        return true;
    }

    static bool FireEnergySpade(QEraseFlow flow)
    {
        // Emptied before targets are sought, so that the next ChainOver does not find the bar full
        // and fire again.
        flow.runtime.ClearEnergyScore();
        int count = QTableManager.Instance.GetGameConfigByID(1)!.M3EnergyNum;
        var targets = QMapPickeUtil.GetCellsAffectedByItemSpade(flow.runtime, flow.eraseMap, count, flow, null, true);
        if (targets.Count == 0) return false;

        var anims = new List<IEraseAnim>();
        foreach (var target in targets)
        {
            if (flow.prefinedAnim.EnergySpade(flow, target.co, out float seconds) is { } anim) anims.Add(anim);
            // Turns the flight time into whole ticks, dropping the fraction, so that the hit falls
            // together with the landing. At 0.05 seconds a tick, 0.52 seconds would give 10.
            uint delay = (uint)(seconds / QEraseConfig.segConfig.SecPerSeg);
            flow.timeline.InsertMatchSegment(flow, QPatternHelper.SpadeItemNormalPattern(target.co, delay));
            if (target.tt == QLvTarget.JAM)
                flow.timeline.InsertMatchSegment(flow, QPatternHelper.CreateJamPattern([target.co], target.co, delay));
        }
        flow.timeline.InsertAnimSegment(flow, anims);
        return true;
    }

    /// <summary>
    /// Sand creeps only after a move that hit none of it. One message cell that holds spread sand
    /// at this moment is enough to stop it everywhere.
    /// </summary>
    static bool CheckSpreadSand(List<QEraseMsg> moveMsgs, QEraseFlow flow)
    {
        var map = flow.eraseMap;
        if (!map.HasMet(QElementGroup.SPREAD_SAND)) return false;
        var sands = QMapPickeUtil.GetSpreadSands(map);
        if (sands.Count == 0) return false;

        bool wasHit = false;
        var except = new List<QCoordinate>();
        foreach (var msg in moveMsgs)
        {
            foreach (var co in msg.elements)
            {
                if (map.GetElement(co, QElementLayer.SAND, QCellShape.CENTER)?.group == QElementGroup.SPREAD_SAND)
                {
                    wasHit = true;
                    // Leaves only the inner loop; the test of wasHit below makes the partly filled
                    // list harmless.
                    break;
                }
                except.Add(co);
            }
        }
        if (wasHit) return false;

        var cell = QMapPickeUtil.GenSpreadSand(map, sands, except);
        if (cell == QCoordinate.invalid) return false;
        // The sand is on the board as soon as PlayRsp returns; the seconds only delay its
        // animation.
        flow.PlayRsp(new QEraseMsgResponse().Gen(cell, QElementName.SPREAD_SAND, SpreadSeconds));
        flow.prefinedAnim.TargetNeedIncreased(QLvTarget.SPREAD_SAND);
        return true;
    }

    /// <summary>
    /// Works like the sand, but hitting ice counts only beside an ice maker. A single such hit
    /// holds back all ice makers for this move.
    /// </summary>
    static bool CheckIceBergs(List<QEraseMsg> moveMsgs, QEraseFlow flow)
    {
        var map = flow.eraseMap;
        if (!map.HasMet(QElementGroup.ICEBERG)) return false;
        var bergs = QMapPickeUtil.GetIceBergs(map);
        if (bergs.Count == 0) return false;

        var except = new List<QCoordinate>();
        foreach (var msg in moveMsgs)
        {
            foreach (var co in msg.elements)
            {
                if (IsIceBeside(map, co, bergs)) return false;
                except.Add(co);
            }
        }

        var growth = QMapPickeUtil.GenIce(map, bergs, except);
        if (growth == null) return false;
        // growth[0] is the cell that gets the ice, growth[1] the one where its ice maker is looked
        // up.
        var berg = map.GetElement(growth[1], QElementLayer.OBJECT, QCellShape.CENTER);
        if (berg != null) flow.prefinedAnim.Iceberg(berg, growth[0]);
        flow.PlayRsp(new QEraseMsgResponse().Gen(growth[0], QElementName.JELLY_L1, SpreadSeconds));
        return true;
    }

    // Ice in the ring of cells around an ice maker, corners included.
    static bool IsIceBeside(QEraseMap map, QCoordinate co, List<QCoordinate> bergs)
    {
        if (map.GetCell(co)?.GetTopElement(QElementLayer.SAND)?.group != QElementGroup.JELLY) return false;
        var size = QTableManager.Instance.GetM3ElementByID(QElementName.ICEBERG)!;
        // The coordinate of an ice maker is its lowest x and y, and the size comes from the table.
        // One of 2 by 2 at (3, 4) would cover x 3 to 4 and y 4 to 5, so the test accepts x 2 to 5
        // and y 3 to 6.
        foreach (var berg in bergs)
            if (co.x >= berg.x - 1 && co.x <= berg.x + size.Width && co.y >= berg.y - 1 && co.y <= berg.y + size.Height) return true;
        return false;
    }

    /// <summary>
    /// Each case is judged by itself, unlike sand and ice: one that was hit stays as it is while
    /// the others close.
    /// </summary>
    static bool CheckJewelryBoxs(List<QEraseMsg> moveMsgs, QEraseFlow flow)
    {
        if (!flow.eraseMap.HasMet(QElementGroup.JEWELRY_BOX)) return false;
        var boxes = QMapPickeUtil.GetLayerOneJewelryBoxs(flow.eraseMap);
        if (boxes.Count == 0) return false;

        bool hasClosed = false;
        var rsp = new QEraseMsgResponse();
        foreach (var co in boxes)
        {
            if (WasHit(co, moveMsgs)) continue;
            hasClosed = true;
            var box = flow.eraseMap.GetElement(co, QElementLayer.OBJECT, QCellShape.CENTER)!;
            // Relies on the order of QElementName: the closed state must directly follow the open
            // one.
            rsp.Modify(box, box.name + 1, 0, static (a, from, to, delay) => a.JewelryBoxModify(from, to, delay));
        }
        flow.PlayRsp(rsp);
        return hasClosed;
    }

    /// <summary>
    /// Any message on the case's own cell counts, but one on a connected cell only if its kind is
    /// passed on to neighbours, the same test that DealOnePattern uses.
    /// </summary>
    static bool WasHit(QCoordinate box, List<QEraseMsg> moveMsgs)
    {
        foreach (var msg in moveMsgs)
        {
            bool isHeardAround = QMsgUtil.ShouldNotifyNeighbor(msg.msg);
            foreach (var co in msg.elements) if (co == box || isHeardAround && co.IsConnect(box)) return true;
        }
        return false;
    }
}

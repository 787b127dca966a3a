/*
 * Chooses cells by goal, weight or chance. GetCellsAffectedByItemSpade gathers candidates for the
 * open goals, takes the best by weight and fills up from obstacles and then from other pieces; it
 * works in scratch lists kept per thread. HasElementOfTarget tells it what counts for a goal. The
 * methods that place something new collect or draw cells that pass their tests and let chance
 * decide, while Anchors serves the lookups of elements already on the board. A search that finds
 * nothing answers with null, an empty collection or QCoordinate.invalid, depending on the method.
 */
using static QMatch3.QEraseElement;

namespace QMatch3;

// Cells chosen by what they are worth, or by chance.
public static partial class QMapPickeUtil
{
    /// <summary>The ring around an iceberg, which covers two by two cells.</summary>
    public static readonly QCoordinate[] ICEBREG_OFFSETS =
    [
        new(-1, -1), new(-1, 0), new(-1, 1), new(-1, 2), new(0, -1), new(0, 2),
        new(1, -1), new(1, 2), new(2, -1), new(2, 0), new(2, 1), new(2, 2),
    ];

    // Scratch lists, reused by every search.
    [ThreadStatic] static List<ItemSpadeTarget>? _picks, _obstacles, _plain, _chosen;

    const int MaxBubbles = 4;
    /// <summary>
    /// Counts only draws that hit an allowed place whose top is not a plain piece; the search gives
    /// up at the 201st.
    /// </summary>
    const int MaxGiftBoxMisses = 200;
    /// <summary>
    /// Bounds the loop when nearly every draw hits an excluded place, as those do not count as
    /// misses.
    /// </summary>
    const int MaxGiftBoxDraws = 2000;

    /// <summary>
    /// The cells that flying effects hit: first those that serve an open goal, then obstacles, then any piece. The best
    /// one of the goals comes last. Valid until the next call.
    /// </summary>
    public static List<ItemSpadeTarget> GetCellsAffectedByItemSpade(
        QEraseRuntimeData runtime, QEraseMap eraseMap, int cellNum, QEraseFlow? bundle, HashSet<QCoordinate>? ignore, bool hasJam)
    {
        List<ItemSpadeTarget> picks = Reused.Emptied(ref _picks), obstacles = Reused.Emptied(ref _obstacles);
        List<ItemSpadeTarget> plain = Reused.Emptied(ref _plain);
        // Goals are taken in order, and a cell already picked is not eligible again, so a cell
        // that serves two goals is listed under the first.
        foreach (QLevelTargetData goal in runtime.goal.targets)
            if (!goal.isFinished) PickForGoal(goal.target);

        List<ItemSpadeTarget> result = Reused.Emptied(ref _chosen);
        // Must be read before TakeBest, which removes what it takes from picks.
        bool isEnough = picks.Count >= cellNum;
        TakeBest(picks, sparesSpecials: true);
        // TakeBest puts the best first, so the order is turned here. For three cells and weights
        // 5, 9, 7 and 2 it takes 9, 7, 5, and the result reads 5, 7, 9. Obstacles and plain pieces
        // added later follow behind these.
        result.Reverse();
        if (isEnough) return result;

        for (int x = 0; x < eraseMap.width; x++)
            for (int y = 0; y < eraseMap.height; y++)
            {
                var co = new QCoordinate(x, y);
                // IsEligible also proves that the cell exists, which the next line relies on. By
                // now every goal pick is in the result, so none can enter twice.
                if (WeightOf(co) <= 0 || !IsEligible(co, result)) continue;
                if (eraseMap.GetCell(co)!.GetTopElement(QElementLayer.OBJECT) is not { } top
                    || top.GetCommonValue(CommonIntKey.MATCHING) != 0) continue;
                if (top.group == QElementGroup.NORMAL || QEraseDefine.IsSpecialElement(top.group)) plain.Add(new(QLvTarget.NULL, co));
                else if (QEraseDefine.IsObstacleElement(top.group)) obstacles.Add(new(QLvTarget.NULL, co));
            }
        // Obstacles use up the open places before any plain piece is looked at, whatever the
        // weights. The result stays shorter than cellNum when the board has too few candidates.
        TakeBest(obstacles, sparesSpecials: false);
        TakeBest(plain, sparesSpecials: false);
        return result;

        int WeightOf(QCoordinate co) => eraseMap.GetAutoSelectWeight(co.x, co.y);

        bool IsSpecial(QCoordinate co) =>
            QEraseDefine.IsSpecialElement(eraseMap.GetElementOrEmpty(co, QElementLayer.OBJECT, QCellShape.CENTER)!.group);

        bool IsEligible(QCoordinate co, List<ItemSpadeTarget> picked)
        {
            if (eraseMap.GetCell(co) is not { IsBlocked: false }) return false;
            // Cells that the flow already has as spade targets are passed over, so that another
            // effect does not go for the same one.
            if (ignore?.Contains(co) == true || bundle?.spadeTarget.Contains(co) == true) return false;
            foreach (ItemSpadeTarget pick in picked) if (pick.co == co) return false;
            return true;
        }

        // Moves the best targets to the result until there are enough; of equal ones the first wins.
        void TakeBest(List<ItemSpadeTarget> from, bool sparesSpecials)
        {
            while (result.Count < cellNum && from.Count > 0)
            {
                int best = 0;
                for (int i = 1; i < from.Count; i++) if (IsBetter(from[i].co, from[best].co)) best = i;
                result.Add(from[best]);
                from.RemoveAt(best);
            }

            // With sparesSpecials, a special piece loses to any other cell: weight 5 without one
            // beats weight 9 with one. Weight decides only between two of the same kind.
            bool IsBetter(QCoordinate a, QCoordinate b) => sparesSpecials && IsSpecial(a) != IsSpecial(b)
                ? IsSpecial(b)
                : WeightOf(a) > WeightOf(b);
        }

        void PickForGoal(QLvTarget goal)
        {
            for (int x = 0; x < eraseMap.width; x++)
            {
                if (goal == QLvTarget.COLLECTION)
                {
                    // This goal is handled per column, because the cells worth hitting lie below
                    // the piece and not on it.
                    PickBelowCollection(x);
                    continue;
                }
                for (int y = 0; y < eraseMap.height; y++)
                {
                    var co = new QCoordinate(x, y);
                    if (WeightOf(co) <= 0 || !IsEligible(co, picks)) continue;
                    // For jam, a clean cell that can take jam counts only if the effect brings jam
                    // along; without it, only elements that serve the goal remain.
                    if (goal == QLvTarget.JAM && hasJam && eraseMap.GetCell(co) is { hasJam: false, canGenJam: true }
                        || HasElementOfTarget(eraseMap, co, goal, out _) && !IsBoarded(co, goal))
                        picks.Add(new ItemSpadeTarget(goal, co));
                }
            }
        }

        // Boards must go before what lies on them; sand lies deeper and is reached all the same.
        bool IsBoarded(QCoordinate co, QLvTarget goal) => goal is not (QLvTarget.SAND or QLvTarget.SPREAD_SAND or QLvTarget.JAM)
            && eraseMap.GetElement(co, QElementLayer.WOOD, QCellShape.CENTER) != null;

        // A piece that must be brought down is helped by erasing what lies below it.
        void PickBelowCollection(int x)
        {
            // Goes from the top down, so that the highest piece to be brought down is met first.
            for (int y = eraseMap.height - 1; y >= 0; y--)
            {
                var co = new QCoordinate(x, y);
                if (WeightOf(co) <= 0 || !HasElementOfTarget(eraseMap, co, QLvTarget.COLLECTION, out QEraseElement? thing)) continue;
                // Something that counts for the goal without being the piece itself, such as a
                // COLLECTION_GEN element, is hit directly, and the search goes on below it.
                if (thing!.group != QElementGroup.COLLECTION)
                {
                    if (IsEligible(co, picks)) picks.Add(new ItemSpadeTarget(QLvTarget.COLLECTION, co));
                    continue;
                }
                for (QCoordinate below = co + QDirection.BOTTOM; below.y >= 0; below += QDirection.BOTTOM)
                {
                    // Air cells are passed over; any other place that is not inside ends the
                    // column, as does a blocked cell.
                    if (!eraseMap.IsInside(below, out QEraseCell? cell))
                    {
                        if (eraseMap.IsAirCell(below)) continue;
                        return;
                    }
                    if (cell.IsBlocked) return;
                    // The weight of these cells is not tested here; it only ranks them later in
                    // TakeBest.
                    if (IsEligible(below, picks) && cell.GetTopElement(QElementLayer.SAND) is { } top
                        && (top.group == QElementGroup.NORMAL || QEraseDefine.IsObstacleElement(top.group)))
                        picks.Add(new ItemSpadeTarget(QLvTarget.COLLECTION, below));
                }
                // One piece is enough per column: the walk below it has already gone past any
                // lower piece, as far as the column is open.
                return;
            }
        }
    }

    /// <summary>Whether a cell holds something that counts for this goal, and what.</summary>
    public static bool HasElementOfTarget(QEraseMapBase eraseMap, QCoordinate co, QLvTarget t, out QEraseElement? e)
    {
        // Jam itself is a flag of the cell and not an element, so for this goal the object layer
        // is searched, where a JAM_BAG can lie.
        QElementLayer layer = t == QLvTarget.JAM ? QElementLayer.OBJECT : QTargetHelper.GetTargetLayer(t);
        e = eraseMap.GetElement(co, layer, QCellShape.CENTER);
        if (e == null)
        {
            // A bubble goal is also served by a machine on the object layer when the cell has no
            // bubble. Here e can be set although the answer is false, so callers must go by the
            // return value.
            if (t != QLvTarget.BUBBLE) return false;
            e = eraseMap.GetElement(co, QElementLayer.OBJECT, QCellShape.CENTER);
            return e?.group == QElementGroup.BUBBLE_MACHINE;
        }
        if (e.GetCommonValue(CommonIntKey.MATCHING) != 0) return false;
        // An element counts by its name or by a group that serves the goal, such as RAINBOW_CAKE
        // for TOWEL.
        return QTargetHelper.GetTarget(e.name) == t || e.group == t switch
        {
            QLvTarget.COLLECTION => QElementGroup.COLLECTION_GEN,
            QLvTarget.TOWEL => QElementGroup.RAINBOW_CAKE,
            QLvTarget.PLANT => QElementGroup.DISH,
            QLvTarget.JAM => QElementGroup.JAM_BAG,
            _ => QElementGroup.COUNT,
        };
    }

    /// <summary>The energy bomb that an erased piece charges: one of its colour that is already in use, else the oldest.</summary>
    public static QEraseElement? EneryBobm(QEraseMapBase map, QEraseElement e)
    {
        int capacity = QTableManager.Instance.GetGameConfigByID(1)!.M3EnergyBombCapacity;
        QEraseElement? oldest = null;
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
            {
                if (map.GetCell(x, y) is not { } cell) continue;
                if (cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is not { group: QElementGroup.ENERGY_BOMB, energy: >= 1 } bomb)
                    continue;
                // The bomb must have the colour of the piece and also be the element that the cell
                // names as receiver of the energy message.
                if (bomb.color != e.color || cell.MsgTarget(QEraseDefine.MSG_ENERGY_BOMB, QCellShape.CENTER) != bomb) continue;
                // The first bomb with room ends the search; full ones are only remembered, the
                // lowest id winning. With a capacity of 10, a bomb with id 9 and energy 3 goes
                // before one with id 4 and energy 10. Bombs at energy 0 were skipped above, so the
                // result can be null.
                if (bomb.energy < capacity) return bomb;
                if (oldest == null || bomb.id < oldest.id) oldest = bomb;
            }
        return oldest;
    }

    /// <summary>Where a crate throws its collectable: one of the best places above the lowest row.</summary>
    public static QCoordinate CollectionGen(QEraseMap map, QCoordinate center, List<QCoordinate>? except)
    {
        var best = new List<QCoordinate>();
        int bestWeight = int.MinValue;
        for (int x = 0; x < map.width; x++)
            for (int y = 1; y < map.height; y++)
            {
                var co = new QCoordinate(x, y);
                if (co == center || map.collectPoints.Contains(co) || except?.Contains(co) == true || !IsPlainOnTop(map, co)) continue;
                int weight = map.GetCollectionGenWeight(x, y);
                // Keeps all places of the highest weight so far. Weights 3, 5, 5, 4 leave the two
                // fives: the first five clears the list, the second joins it, and the four is
                // skipped. Chance then picks one of them.
                if (weight < bestWeight) continue;
                if (weight > bestWeight) best.Clear();
                bestWeight = weight;
                best.Add(co);
            }
        return best.Count == 0 ? QCoordinate.invalid : best[QEraseRandom.Range(0, best.Count - 1)];
    }

    /// <summary>Where a gift box throws what it holds.</summary>
    public static QCoordinate GiftBoxDrop(QEraseMap map, QCoordinate center, List<QCoordinate>? except)
    {
        int misses = 0;
        // Draws places instead of listing them, so it can end with QCoordinate.invalid although a
        // fitting place exists. Weights play no part, and the lowest row is allowed.
        for (int draws = 0; draws < MaxGiftBoxDraws && misses <= MaxGiftBoxMisses; draws++)
        {
            int x = QEraseRandom.Range(0, map.width - 1);
            var co = new QCoordinate(x, QEraseRandom.Range(0, map.height - 1));
            if (co == center || map.collectPoints.Contains(co) || except?.Contains(co) == true) continue;
            if (IsPlainOnTop(map, co)) return co;
            misses++;
        }
        return QCoordinate.invalid;
    }

    /// <summary>
    /// Asks for the top element from the sand layer on, so a normal piece with something over it
    /// fails. A place without a cell fails too.
    /// </summary>
    static bool IsPlainOnTop(QEraseMapBase map, QCoordinate co) =>
        map.GetCell(co) is { isFrozen: false } cell && cell.GetTopElement(QElementLayer.SAND) is { group: QElementGroup.NORMAL } top
        && top.GetCommonValue(CommonIntKey.MATCHING) == 0;

    public static List<QCoordinate> GetIceBergs(QEraseMapBase map) =>
        Anchors(map, QElementLayer.OBJECT, static e => e.group == QElementGroup.ICEBERG);

    public static List<QCoordinate> GetSpreadSands(QEraseMapBase map) =>
        Anchors(map, QElementLayer.SAND, static e => e.group == QElementGroup.SPREAD_SAND);

    /// <summary>The jewelry boxes that stand open.</summary>
    public static List<QCoordinate> GetLayerOneJewelryBoxs(QEraseMapBase map) =>
        Anchors(map, QElementLayer.OBJECT, static e => e is { group: QElementGroup.JEWELRY_BOX, name: QElementName.JEWELRY_BOX1 });

    /// <summary>
    /// An element that covers several cells turns up in each of them with the same coordinate, so
    /// it is listed once. The list is new on every call and may be kept.
    /// </summary>
    static List<QCoordinate> Anchors(QEraseMapBase map, QElementLayer layer, Func<QEraseElement, bool> isWanted)
    {
        List<QCoordinate>? anchors = null;
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetCell(x, y)?.Get(layer, QCellShape.CENTER) is { } e && isWanted(e) && anchors?.Contains(e.coordinate) != true)
                    (anchors ??= []).Add(e.coordinate);
        return anchors ?? [];
    }

    /// <summary>The cell that ice grows over, and the iceberg that it comes from.</summary>
    public static QCoordinate[]? GenIce(QEraseMapBase map, List<QCoordinate> cos, List<QCoordinate> except)
    {
        var candidates = new List<QCoordinate[]>();
        foreach (QCoordinate iceberg in cos)
            foreach (QCoordinate offset in ICEBREG_OFFSETS)
            {
                // The offsets count from the lower left cell of the iceberg: one at (3, 3) covers
                // columns and rows 3 to 4, and its ring runs from 2 to 5.
                QCoordinate co = iceberg + offset;
                if (map.GetElement(co, QElementLayer.JELLY, QCellShape.CENTER) == null && !except.Contains(co)
                    && map.GetElement(co, QElementLayer.OBJECT, QCellShape.CENTER) is { group: QElementGroup.NORMAL })
                    candidates.Add([co, iceberg]);
            }
        return candidates.Count == 0 ? null : candidates[QEraseRandom.Range(0, candidates.Count - 1)];
    }

    /// <summary>The cell that sand grows into. One between two sands is twice as likely.</summary>
    public static QCoordinate GenSpreadSand(QEraseMapBase map, List<QCoordinate> cos, List<QCoordinate> except)
    {
        var candidates = new List<QCoordinate>();
        foreach (QCoordinate sand in cos)
            foreach (QDirection direction in QEraseDefine.ALL_DIRS)
            {
                // Duplicates are kept on purpose of the odds: sands at (4, 4) and (6, 4) in open
                // ground give eight entries, two of them (5, 4).
                QCoordinate co = sand + direction;
                if (map.IsInside(co, out QEraseCell? cell) && cell.Get(QElementLayer.SAND, QCellShape.CENTER) == null
                    && !cell.HasSpreadBlcokElement() && !except.Contains(co))
                    candidates.Add(co);
            }
        return candidates.Count == 0 ? QCoordinate.invalid : candidates[QEraseRandom.Range(0, candidates.Count - 1)];
    }

    /// <summary>The cells that a bubble machine covers: four, or all when there are no more.</summary>
    public static QCoordinate[] GenBubble(QEraseMapBase map)
    {
        var candidates = new List<QCoordinate>();
        // A cell qualifies if it has no bubble yet and its object can be erased.
        for (int x = 0; x < map.width; x++)
            for (int y = 0; y < map.height; y++)
                if (map.GetCell(x, y) is { } cell && cell.Get(QElementLayer.BUBBLE, QCellShape.CENTER) == null
                    && cell.Get(QElementLayer.OBJECT, QCellShape.CENTER) is { canErase: true })
                    candidates.Add(new QCoordinate(x, y));
        if (candidates.Count <= MaxBubbles) return [.. candidates];
        var chosen = new QCoordinate[MaxBubbles];
        for (int i = 0; i < MaxBubbles; i++)
        {
            int index = QEraseRandom.Range(0, candidates.Count - 1);
            chosen[i] = candidates[index];
            // Taking the drawn cell out keeps the four different. More than four candidates are
            // certain here, so the list cannot run empty.
            candidates.RemoveAt(index);
        }
        return chosen;
    }
}

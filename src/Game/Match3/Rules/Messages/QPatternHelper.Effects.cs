/*
 * Works out which cells the blasts and combinations of special pieces reach, and at what delay
 * each cell is hit or gets jam. The cells come from QMapPickeUtil, the delay from distance or
 * order, and Hit builds each message. The methods that return a list fill the same one per thread,
 * and the colour pieces also share three arrays for their rays, so a caller must use up one result
 * before it starts another. Several effects return null when there is nothing to do.
 */
using static QMatch3.QEraseDefine;

namespace QMatch3;

// The effects of special pieces: one message for each cell, the later the farther away, so that they spread as a wave.
// The list of an effect, and what it tells of its rays, are valid until the next effect.
public static partial class QPatternHelper
{
    const uint FirstRay = 60;                   // ticks until the first ray of a colour piece leaves
    const uint TriggerStep = 3;                 // ticks between two turned pieces that go off

    /// <summary>
    /// EraseFullScreen and CreateJamFullScreen, for example, both fill this list, so the first
    /// result has to be handed on before the second call.
    /// </summary>
    [ThreadStatic] static List<QEraseMsg>? _effect;
    /// <summary>
    /// The three ray arrays run in parallel: index k is the same ray in each. Their length is
    /// exactly the number of targets, since users loop up to Length.
    /// </summary>
    [ThreadStatic] static QCoordinate[]? _rayTargets;
    [ThreadStatic] static uint[]? _rayDelays, _rayFlyTimes;

    /// <summary>A rocket along a row. <paramref name="left"/> and <paramref name="right"/> tell where its two halves fly to.</summary>
    public static List<QEraseMsg> EraseH(
        QEraseMapBase map, QCoordinate co, out QCoordinate left, out QCoordinate right, bool hasJam, bool ignoreCenter, bool isBooster)
    {
        // Must come first: it empties the shared list and draws the group that both halves carry.
        List<QEraseMsg> msgs = StartLine(co, hasJam, ignoreCenter, out uint group);
        left = FillInLineMsgByDirection(map, co, QDirection.LEFT, group, hasJam, msgs, isBooster);
        right = FillInLineMsgByDirection(map, co, QDirection.RIGHT, group, hasJam, msgs, isBooster);
        // Without a wall the half flies off the board. With a width of 9 and LINE_ERASE_EFFECT_OUT
        // of 3 the ends are x = -3 and x = 11, three columns beyond either edge.
        if (left == QCoordinate.invalid) left = new QCoordinate(-Config.LINE_ERASE_EFFECT_OUT, co.y);
        if (right == QCoordinate.invalid) right = new QCoordinate(map.width + Config.LINE_ERASE_EFFECT_OUT - 1, co.y);
        return msgs;
    }

    /// <summary>A rocket along a column.</summary>
    public static List<QEraseMsg> EraseV(
        QEraseMapBase map, QCoordinate co, out QCoordinate up, out QCoordinate down, bool hasJam, bool ignoreCenter, bool isBooster)
    {
        List<QEraseMsg> msgs = StartLine(co, hasJam, ignoreCenter, out uint group);
        up = FillInLineMsgByDirection(map, co, QDirection.TOP, group, hasJam, msgs, isBooster);
        down = FillInLineMsgByDirection(map, co, QDirection.BOTTOM, group, hasJam, msgs, isBooster);
        // Rows count upwards, so the top end lies beyond height - 1 and the bottom end below 0.
        if (up == QCoordinate.invalid) up = new QCoordinate(co.x, map.height + Config.LINE_ERASE_EFFECT_OUT - 1);
        if (down == QCoordinate.invalid) down = new QCoordinate(co.x, -Config.LINE_ERASE_EFFECT_OUT);
        return msgs;
    }

    /// <summary>
    /// The centre is hit at delay 0, ahead of both halves. ignoreCenter drops only that hit; jam is
    /// still laid there.
    /// </summary>
    static List<QEraseMsg> StartLine(QCoordinate co, bool hasJam, bool ignoreCenter, out uint group)
    {
        group = GetUniqueId();
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        if (!ignoreCenter) msgs.Add(Hit(MSG_LINE_ERASE, co, 0, Config.LINE_ERASE_MIN_BLOCK_SEG, group));
        if (hasJam) msgs.Add(Hit(MSG_CREATE_JAM, co, 0, 0, 0));
        return msgs;
    }

    /// <summary>One half of a rocket. Jam travels along until a cell does not take it; that of a booster goes on behind it.</summary>
    /// <returns>The wall that stops the rocket, or the invalid coordinate when it leaves the board.</returns>
    public static QCoordinate FillInLineMsgByDirection(
        QEraseMapBase map, QCoordinate co, QDirection dir, uint msgGroup, bool hasJam, List<QEraseMsg> eraseMsgs, bool isBooster)
    {
        // Jam starts out with the rocket if the caller says so or if the starting cell has it.
        bool carriesJam = hasJam || HasJam(map, co);
        List<QCoordinate> line = QMapPickeUtil.SameLineWithDirection(map, co, dir);
        for (int k = 0; k < line.Count; k++)
        {
            // A coordinate without a cell still uses up its k, so the hits behind it do not move
            // forward in time.
            if (map.GetCell(line[k]) is not { } cell) continue;
            // With a wait of 4 and a gap of 2 the delays are 4, 6, 8. The hit adds JAM_GEN_PRE_SEG
            // on top, so the jam of a cell comes before its hit.
            uint delay = Config.LINE_ERASE_WAIT_SEG + (uint)k * Config.LINE_ERASE_GAP_SEG;
            eraseMsgs.Add(Hit(MSG_LINE_ERASE, line[k], delay + Config.JAM_GEN_PRE_SEG, Config.LINE_ERASE_MIN_BLOCK_SEG, msgGroup));
            // A clean rocket picks up jam from a jammed cell, which needs no new jam itself;
            // spreading begins with the next cell.
            if (!carriesJam)
            {
                carriesJam = cell is { hasJam: true, canGenJam: true };
                continue;
            }
            // Take a clean start and the cells clean, jammed, clean, one that takes no jam, clean.
            // Only the third gets jam, as the fourth ends it; with a booster the fifth gets it
            // too. Jam that has ended can be picked up again from a later jammed cell.
            carriesJam = isBooster || cell.canGenJam;
            if (cell is { canGenJam: true, hasJam: false })
                eraseMsgs.Add(Hit(MSG_CREATE_JAM, line[k], delay, Config.LINE_ERASE_MIN_BLOCK_SEG, 0));
        }
        // Needs at least one entry in the line, or the index throws. The last entry is the end
        // that the callers test against the invalid coordinate.
        return line[^1];
    }

    public static List<QEraseMsg>? EraseBomb(QEraseMapBase map, QCoordinate co, bool hasJam, bool ignoreCenter)
    {
        List<QCoordinate> cells = QMapPickeUtil.Bomb(map, co, ignoreCenter);
        // Returns before the shared list is emptied, so a blast without cells leaves the previous
        // effect intact.
        if (cells.Count == 0) return null;
        uint group = GetUniqueId();
        bool jam = hasJam || HasJam(map, co);
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        if (jam) msgs.Add(Hit(MSG_CREATE_JAM, co, 0, Config.BOMB_ERASE_MIN_BLOCK_SEG, 0));
        foreach (QCoordinate c in cells)
        {
            // Square rings: a cell at offset (2,1) belongs to ring 2, and a diagonal neighbour is
            // hit together with a straight one.
            uint delay = (uint)Math.Max(Math.Abs(c.x - co.x), Math.Abs(c.y - co.y)) * Config.BOMB_ERASE_GAP_SEG;
            msgs.Add(Hit(MSG_BOMB_ERASE, c, Config.JAM_GEN_PRE_SEG + delay, Config.BOMB_ERASE_MIN_BLOCK_SEG, group));
            if (jam) msgs.Add(Hit(MSG_CREATE_JAM, c, delay, 0, 0));
        }
        return msgs;
    }

    /// <summary>The rays of a colour piece: to every piece of the target's colour, or of the most frequent one.</summary>
    public static bool EraseColorBase(
        QEraseMapBase map, QEraseElement e, QEraseElement target,
        out QCoordinate[]? targets, out uint[]? delays, out uint[]? flyTimes, out uint rayFinishTime)
    {
        // Colours count from 1; a target without one falls back to the most frequent colour on the
        // board.
        List<QCoordinate> cells = target.color < 1 ? QMapPickeUtil.MaxColor(map) : QMapPickeUtil.SameColor(map, target.color);
        targets = null;
        delays = flyTimes = null;
        rayFinishTime = 0;
        if (cells.Count == 0) return false;

        targets = OfLength(ref _rayTargets, cells.Count);
        delays = OfLength(ref _rayDelays, cells.Count);
        flyTimes = OfLength(ref _rayFlyTimes, cells.Count);
        cells.CopyTo(targets);
        Vector2 from = e.coordinate.ToMapPosition();
        for (int k = 0; k < targets.Length; k++)
        {
            float distance = Vector2.Distance(from, targets[k].ToMapPosition());
            // The cast cuts off the fraction and the cap limits long flights: distance 6.2 at
            // speed 0.5 gives 12, or 10 if the maximum is 10.
            flyTimes[k] = Math.Min(Config.MAGIC_ERASE_RAY_MAX_SEG, (uint)(distance / Config.MAGIC_ERASE_RAY_SPEED));
            delays[k] = FirstRay + (uint)k * Config.MAGIC_ERASE_RAY_INTERVAL;
            // The last ray to leave need not land last. With delays 60 and 62 and flights of 10
            // and 3 they land at 70 and 65, so 70 counts.
            rayFinishTime = Math.Max(rayFinishTime, delays[k] + flyTimes[k]);
        }
        rayFinishTime += Config.MAGIC_ERASE_FINISH_DELAY_SEG;
        return true;
    }

    /// <summary>A colour piece: all its targets vanish together when the last ray has landed.</summary>
    public static List<QEraseMsg>? EraseColor(
        QEraseMapBase map, QEraseElement e, QEraseElement target, bool hasJam,
        out QCoordinate[]? targets, out uint[]? delays, out uint[]? flyTimes, out uint rayFinishTime)
    {
        if (!EraseColorBase(map, e, target, out targets, out delays, out flyTimes, out rayFinishTime)) return null;
        uint group = GetUniqueId();
        bool jam = hasJam || HasJam(map, e.coordinate);
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        // The colour piece gets its own hit at the same moment and in the same group as its
        // targets.
        msgs.Add(Hit(MSG_SAME_COLOR_ERASE, e.coordinate, rayFinishTime, Config.MAGIC_ERASE_MIN_BLOCK_SEG, group));
        if (jam) msgs.Add(Hit(MSG_CREATE_JAM, e.coordinate, Config.MAGIC_ERASE_RAY_DELAY, 0, 0));
        for (int k = 0; k < targets!.Length; k++)
        {
            msgs.Add(Hit(MSG_SAME_COLOR_ERASE, targets[k], rayFinishTime, Config.MAGIC_ERASE_MIN_BLOCK_SEG, group));
            // Jam does not wait for the common end: it appears as each ray lands.
            if (jam) msgs.Add(Hit(MSG_CREATE_JAM, targets[k], delays![k] + flyTimes![k], 0, 0));
        }
        return msgs;
    }

    /// <summary>A colour piece with another special one: each ray turns its target, and then they go off one by one.</summary>
    public static List<QEraseMsg>? MagicTurnSpecial(
        string turnMsg, QEraseMapBase map, QEraseElement e, QEraseElement target, bool hasJam,
        out QCoordinate[]? targets, out uint[]? delays, out uint[]? flyTimes, out uint rayFinishTime, out uint triggerFinishTime)
    {
        // Set before the early return, so a combination without targets reports 0.
        triggerFinishTime = 0;
        if (!EraseColorBase(map, e, target, out targets, out delays, out flyTimes, out rayFinishTime)) return null;
        bool jam = hasJam || HasJam(map, e.coordinate);
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        if (jam) msgs.Add(Hit(MSG_CREATE_JAM, e.coordinate, Config.MAGIC_ERASE_RAY_DELAY, 0, 0));
        for (int k = 0; k < targets!.Length; k++)
        {
            uint landing = delays![k] + flyTimes![k];
            msgs.Add(Hit(turnMsg, targets[k], landing, 0, 0));
            // With rays finished at 100 and four targets the triggers come at 100, 103, 106 and
            // 109, and triggerFinishTime is 112, one step after the last. Each target has been
            // turned by then, because rayFinishTime is not earlier than any landing.
            msgs.Add(Hit(MSG_TRIGGER, targets[k], rayFinishTime + TriggerStep * (uint)k, 0, 0));
            if (jam) msgs.Add(Hit(MSG_CREATE_JAM, targets[k], landing, 0, 0));
        }
        triggerFinishTime = rayFinishTime + TriggerStep * (uint)targets.Length;
        return msgs;
    }

    /// <summary>What a square piece clears around itself.</summary>
    public static List<QEraseMsg>? EraseSquare(
        QEraseMapBase map, QEraseElement e, out List<QCoordinate>? cos, uint baseDelay, QEraseElement? from) =>
        EraseEach(cos = QMapPickeUtil.SquareArea(map, e.coordinate, false), e.coordinate, baseDelay);

    /// <summary>What two square pieces clear around themselves.</summary>
    public static List<QEraseMsg>? EraseSquareSquare(QEraseMapBase map, QEraseElement e, out List<QCoordinate>? cos, uint delay) =>
        EraseEach(cos = QMapPickeUtil.SquareSquareArea(map, e.coordinate), e.coordinate, delay);

    static List<QEraseMsg>? EraseEach(List<QCoordinate> cells, QCoordinate center, uint delay)
    {
        if (cells.Count == 0) return null;
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        foreach (QCoordinate c in cells)
        {
            // Each cell gets a group of its own here, unlike the line and bomb effects, where one
            // group covers the whole blast. All cells share one delay, so there is no wave.
            QEraseMsg msg = Hit(MSG_SQUARE_ERASE, c, delay, 0, GetUniqueId());
            msg.center = center;
            msgs.Add(msg);
        }
        return msgs;
    }

    /// <summary>Two bombs.</summary>
    public static List<QEraseMsg> EraseSuperBomb(QEraseMapBase map, QCoordinate co, bool hasJam)
    {
        uint group = GetUniqueId();
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        foreach (QCoordinate c in QMapPickeUtil.SuperBomb(map, co))
        {
            int dx = c.x - co.x, dy = c.y - co.y;
            // Straight-line distance makes the wave round. With a gap of 3, offset (2,0) gives 6
            // and (1,1) gives 4.24, rounded to 4; an exact half goes to the even number. The fixed
            // delays are added after rounding.
            uint delay = (uint)MathF.Round(Config.BOMB_ERASE_GAP_SEG * MathF.Sqrt(dx * dx + dy * dy), MidpointRounding.ToEven)
                + Config.BOMB_ERASE_SUPER_BOMB_DELAY + Config.JAM_GEN_PRE_SEG;
            msgs.Add(Hit(MSG_LINE_ERASE, c, delay, 0, group));
            // Only the caller's flag counts here; the centre cell is not checked for jam as in
            // EraseBomb.
            if (hasJam) msgs.Add(Hit(MSG_CREATE_JAM, c, delay, 0, 0));
        }
        return msgs;
    }

    /// <summary>Two colour pieces.</summary>
    public static List<QEraseMsg> EraseFullScreen(List<QCoordinate> cos, QCoordinate co) =>
        FullScreenWave(MSG_LINE_ERASE, cos, co, Config.JAM_GEN_PRE_SEG);

    /// <summary>
    /// Passes no extra delay, so the jam reaches each cell JAM_GEN_PRE_SEG before the hit of
    /// EraseFullScreen does.
    /// </summary>
    public static List<QEraseMsg>? CreateJamFullScreen(List<QCoordinate> cos, QCoordinate co, bool hasJam) =>
        hasJam ? FullScreenWave(MSG_CREATE_JAM, cos, co, 0) : null;

    static List<QEraseMsg> FullScreenWave(string msg, List<QCoordinate> cos, QCoordinate co, uint extraDelay)
    {
        uint group = GetUniqueId();
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        foreach (QCoordinate c in cos)
        {
            // Counts steps along rows and columns, so the wave is a diamond: offset (2,1) is three
            // steps away.
            uint steps = (uint)(Math.Abs(c.x - co.x) + Math.Abs(c.y - co.y));
            uint delay = Config.FULLSCREEN_DELAY + extraDelay + Config.FULLSCREEN_ERASE_INTERVAL * steps;
            msgs.Add(Hit(msg, c, delay, Config.FULLSCREEN_ERASE_BLOCK, group));
        }
        return msgs;
    }

    /// <summary>A rocket with a bomb.</summary>
    public static List<QEraseMsg> EraseThreeLine(QEraseMapBase map, QCoordinate co, out List<QCoordinate> coodinates) =>
        ThreeLineWave(MSG_LINE_ERASE, coodinates = QMapPickeUtil.ThreeLine(map, co), co, Config.JAM_GEN_PRE_SEG);

    /// <summary>
    /// The cells are looked up only if the map has met jam; no jam and no cells both give null.
    /// </summary>
    public static List<QEraseMsg>? CreateJamThreeLine(QEraseMapBase map, QCoordinate co) =>
        map.HasMet(QElementGroup.JAM) && QMapPickeUtil.JamThreeLine(map, co) is { Count: > 0 } cells
            ? ThreeLineWave(MSG_CREATE_JAM, cells, co, 0)
            : null;

    static List<QEraseMsg> ThreeLineWave(string msg, List<QCoordinate> cells, QCoordinate co, uint extraDelay)
    {
        uint group = GetUniqueId();
        List<QEraseMsg> msgs = Reused.Emptied(ref _effect);
        foreach (QCoordinate c in cells)
        {
            int rows = Math.Abs(c.y - co.y);
            uint ring = (uint)Math.Max(Math.Abs(c.x - co.x), rows);
            uint delay = extraDelay + Config.LINE_ERASE_THREE_WAIT_SEG + ring * Config.LINE_ERASE_GAP_SEG;
            // Cells two or more rows away belong to the columns alone. With a wait of 5, a gap of
            // 2 and an interval of 4, offset (3,1) is hit at 11 but (1,3) at 20, although both are
            // in ring 3.
            if (rows >= 2) delay += Config.LINE_ERASE_THREE_WAIT_SEG + Config.LINE_ERASE_THERR_INTERVAL;    // the rows go first
            msgs.Add(Hit(msg, c, delay, Config.LINE_ERASE_MIN_BLOCK_SEG, group));
        }
        return msgs;
    }

    /// <summary>
    /// Gives an array of exactly this length and stores it back in the field. The empty array
    /// stands in on first use, so Exchange does not get null.
    /// </summary>
    static T[] OfLength<T>(ref T[]? array, int length)
    {
        array ??= [];
        SpareArrays<T>.Exchange(ref array, length);
        return array;
    }

    /// <summary>
    /// One message for one cell, taken from the pool. The centre stays at its default unless the
    /// caller sets it, as EraseEach does. A group of 0 differs from drawn ones, as GetUniqueId
    /// counts up from 1.
    /// </summary>
    static QEraseMsg Hit(string msg, QCoordinate co, uint delay, uint count, uint group)
    {
        QEraseMsg made = New(msg, CellLists.Only(co), default, delay);
        made.segCount = count;
        made.group_id = group;
        return made;
    }
}

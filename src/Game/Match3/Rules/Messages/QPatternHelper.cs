using static QMatch3.QEraseDefine;

namespace QMatch3;

/// <summary>Makes the messages of matches, of the player's actions and of boosters.</summary>
public static partial class QPatternHelper
{
    [ThreadStatic] static uint G_id;
    [ThreadStatic] static List<QEraseMsg>? _patternMsgs;

    static QSegmentConfig Config => QEraseConfig.segConfig;

    /// <summary>A new number for the messages of one match or effect.</summary>
    public static uint GetUniqueId() => ++G_id;

    /// <summary>Restarts the numbering of messages. Call it only while no board is running.</summary>
    public static void Reset() => G_id = 0;

    /// <summary>The messages of the matches that were found, with the jam that they spread. Valid until the next call.</summary>
    public static List<QEraseMsg> PatternMsgs(QEraseMapBase map, List<QErasePattern>? patterns)
    {
        List<QEraseMsg> msgs = _patternMsgs ??= [];
        msgs.Clear();
        if (patterns == null) return msgs;
        foreach (QErasePattern pattern in patterns)
        {
            if (pattern.name == PatternName.THREE) DelayErasePattern(pattern, msgs);
            else CombieErasePattern(pattern, msgs);
            AddMatchJamPattern(map, pattern, msgs);
        }
        return msgs;
    }

    /// <summary>A plain match: its pieces go one after another.</summary>
    public static void DelayErasePattern(QErasePattern pt, List<QEraseMsg> msgs)
    {
        uint group = GetUniqueId();
        for (int i = 0; i < pt.elements.Length; i++)
        {
            QEraseMsg msg = New(MsgFromPattern(pt.name), CellLists.Only(pt.elements[i]), pt.center, 2 * (uint)i);
            msg.group_id = group;
            msg.name = pt.name;
            msg.segCount = Config.Normal_Element_Erase_Seg;
            msgs.Add(msg);
        }
    }

    /// <summary>A match that leaves a special piece: all its pieces go at once.</summary>
    public static void CombieErasePattern(QErasePattern pt, List<QEraseMsg> msgs)
    {
        QEraseMsg msg = New(MsgFromPattern(pt.name), [], pt.center);
        msg.CopyElements(pt.elements);
        msg.group_id = GetUniqueId();
        msg.name = pt.name;
        msg.segCount = Config.Combie_Special_Seg;
        msgs.Add(msg);
    }

    /// <summary>A match over jam spreads it to all its cells, unless a cover keeps the first jammed piece from it.</summary>
    public static void AddMatchJamPattern(QEraseMapBase map, QErasePattern pt, List<QEraseMsg> msgs)
    {
        if (pt.name == PatternName.NONE) return;
        foreach (QCoordinate co in pt.elements)
        {
            if (map.GetCell(co) is not { hasJam: true } cell) continue;
            if (cell.MsgTarget(MsgFromPattern(pt.name), QCellShape.CENTER)?.group != QElementGroup.NORMAL) return;
            msgs.Add(CreateJamPattern(Array.FindAll(pt.elements, map.IsInside), pt.center, 0));
            return;
        }
    }

    public static QEraseMsg CreateEraseMsg(string msg, QCoordinate[] elements, uint segDelay, uint segCount)
    {
        QEraseMsg made = New(msg, elements, default, segDelay);
        made.segCount = segCount;
        return made;
    }

    /// <summary>Sets off the special piece of a swap.</summary>
    public static QEraseMsg SwapPattern(QEraseMapBase map, QEraseElement from, QEraseElement to)
    {
        QEraseMsg msg = New(MSG_SWAP, CellLists.Only((IsSpecialElement(from.group) ? from : to).coordinate));
        msg.hasJam = HasJam(map, from.coordinate) || HasJam(map, to.coordinate);
        return msg;
    }

    public static QEraseMsg SwapPattern(QEraseElement ef, QEraseElement et) =>
        new() { msg = MSG_SWAP, elements = [ef.coordinate, et.coordinate], center = ef.coordinate };

    public static QEraseMsg DoubleTapPattern(QCoordinate c) => At(MSG_DOUBLE_TAP, c, 0);
    public static QEraseMsg SpadeTapPattern(QCoordinate c, uint delay) => At(MSG_SPADE_TAP, c, delay);
    public static QEraseMsg BoomSetTapPattern(QCoordinate c) => At(MSG_BOOMSET_TAP, c, 0);

    public static QEraseMsg SpadeItemNormalPattern(QCoordinate c, uint delay) =>
        CreateEraseMsg(MSG_SPADE_ITEM_NORMAL, CellLists.Only(c), delay, 0);

    public static QEraseMsg CreateJamPattern(QCoordinate[] cos, QCoordinate center, uint delay) =>
        New(MSG_CREATE_JAM, cos, center, delay);

    /// <summary>Tells the other pieces of a cell that one of them was hit.</summary>
    public static QEraseMsg SameLevelPattern(QCoordinate co, uint msgGroupId)
    {
        QEraseMsg msg = New(MSG_OTHER_LEVEL_NOTIFY, CellLists.Only(co), co);
        msg.group_id = msgGroupId;
        return msg;
    }

    /// <summary>Tells the cells around a hit which colour went there.</summary>
    public static QEraseMsg NeighborPattern(QCoordinate[] cos, uint msgGroupId, int color)
    {
        QEraseMsg msg = New(MSG_NEIGHBOR_NOTIFY, cos);
        msg.group_id = msgGroupId;
        msg.color = color;
        return msg;
    }

    public static QEraseMsg NotifyOtherLevel(QCoordinate[] cos, QCoordinate center, uint delay) =>
        new() { msg = MSG_OTHER_LEVEL_NOTIFY, elements = cos, center = center };

    public static QEraseMsg SquareCombPattern(QCoordinate[]? cos, QCoordinate center, string msg, uint delay) =>
        New(msg, cos ?? CellLists.Only(center), center, delay);

    public static QEraseMsg BonusTime(QCoordinate[] cos) => new() { msg = MSG_BONUS_TIME, elements = cos };

    /// <summary>The landing of a plane.</summary>
    public static QEraseMsg EraseSquareSquare_SingleCell(QEraseMapBase map, QCoordinate e, uint delay) => At(MSG_ROCKET_ERASE, e, delay);

    public static QEraseMsg EraseBombColor(QCoordinate[] list, QCoordinate center) =>
        new() { msg = MSG_BOMB_ERASE, elements = list, center = center };

    public static QEraseMsg GenIce(QEraseMapBase map, QCoordinate[] cos) => new() { elements = cos };

    /// <summary>An erased piece charges the energy bomb of its colour, if there is one.</summary>
    public static QEraseMsg? EnergyBomb(QEraseMapBase map, QEraseElement e)
    {
        if (!map.HasMet(QElementGroup.ENERGY_BOMB) || QMapPickeUtil.EneryBobm(map, e) is not { } bomb) return null;
        bomb.energy--;
        return CreateEraseMsg(MSG_ENERGY_BOMB, CellLists.Only(bomb.coordinate), 0, 0);
    }

    public static QEraseMsg? CreateJamH(QEraseMapBase map, QCoordinate co, float delay) =>
        JamOver(QMapPickeUtil.JamH(map, co), co, (uint)delay);

    public static QEraseMsg? CreateJamV(QEraseMapBase map, QCoordinate co, float delay) =>
        JamOver(QMapPickeUtil.JamV(map, co), co, (uint)delay);

    public static QEraseMsg? CreateJamArea(
        QEraseMapBase map, QCoordinate center, uint delay, List<QCoordinate>? area, bool hasJam, QEraseElement? src) =>
        hasJam || HasJam(map, center) ? JamOver(area, center, delay) : null;

    public static QEraseMsg? CreateJamBombColor(List<QCoordinate>? list, QEraseMapBase map, QCoordinate co) =>
        map.GetCell(co) is { canGenJam: true, hasJam: true } ? JamOver(list, co, 0) : null;

    /// <summary>Erases the cells of a list, three at a time.</summary>
    public static void EraseLineColor(List<QCoordinate> list, QCoordinate center, QEraseMsgResponse rsp)
    {
        for (int i = 0; i < list.Count; i += 3)
            rsp.Pattern(new QEraseMsg { msg = MSG_LINE_ERASE, elements = [.. list.Skip(i).Take(3)], center = center });
    }

    public static bool HasJamsInElements(QEraseMapBase map, params ReadOnlySpan<QEraseElement> elements)
    {
        foreach (QEraseElement e in elements)
            if (HasJam(map, e.coordinate)) return true;
        return false;
    }

    static bool HasJam(QEraseMapBase map, QCoordinate co) => map.GetCell(co) is { hasJam: true };

    static QEraseMsg At(string msg, QCoordinate co, uint delay) => New(msg, CellLists.Only(co), co, delay);

    // A message goes back to the pool when its segment on the timeline has ended.
    static QEraseMsg New(string msg, QCoordinate[] elements, QCoordinate center = default, uint delay = 0)
    {
        var made = QErasePool.Instance.Get<QEraseMsg>();
        made.msg = msg;
        made.elements = elements;
        made.center = center;
        made.segDelay = delay;
        return made;
    }

    static QEraseMsg? JamOver(List<QCoordinate>? cells, QCoordinate center, uint delay) =>
        cells is { Count: > 0 } ? CreateJamPattern([.. cells], center, delay) : null;
}

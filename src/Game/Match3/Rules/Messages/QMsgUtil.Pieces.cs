/*
 * Holds the reactions of single pieces to a message, each writing its result into the response it
 * is given. Pieces with levels go down one name at a time through LevelDown, and a hit on the
 * lowest level erases them. Dishes, bubble machines and rainbow cakes instead keep their count on
 * the piece and change it at once, so the next message already sees it. Energy bombs and jam bags
 * spread further through EraseCross, which adds follow-up messages for a row and a column.
 * Collection generators and gift boxes send a new piece to another cell and fall back to changing
 * in place when there is none.
 */
using System.Globalization;

namespace QMatch3;

// Reactions of ordinary pieces, obstacles, machines and things to collect.
public static partial class QMsgUtil
{
    /// <summary>
    /// Values whose names end in Seg are ticks, as BlockCell expects; SecPerSeg turns ticks into
    /// the seconds that Gen and Modify expect.
    /// </summary>
    static QSegmentConfig Config => QEraseConfig.segConfig;

    /// <summary>
    /// Writes nothing to the response, so the piece stays as it is.
    /// </summary>
    static void Empty(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) { }
    static void Ignore(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) { }

    /// <summary>
    /// A message that carries a pattern name is shown as a match, one without as a plain erase; the
    /// combo round is passed on in both cases.
    /// </summary>
    static void Normal(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .BlockCell(e.coordinate, Config.Normal_Element_Erase_Seg)
        .Animate(flow.prefinedAnim.NormalErase(e, 0, msg.name != PatternName.NONE, flow.comboEraseRound))
        .AddScore("normal");

    /// <summary>
    /// Goes by the level number, not by the name: level 2 becomes level 1 at the first hit and is
    /// erased at the second. The cell is not held in either case.
    /// </summary>
    static void Sand(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.level >= 2) LevelDown(e, rsp, static (a, from, to, delay) => a.SandLevelDown(from, to, delay));
        else rsp.Erase(e).Animate(flow.prefinedAnim.SandErase(e));
    }

    static void Spread_Sand(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .Animate(flow.prefinedAnim.SpreadSandErase(e));

    static void Balloon(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
        .Animate(flow.prefinedAnim.EraseWithFx(e, "FX_balloon", 0, "m_sandbag"))
        .AddScore("normal");

    static void Coin(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
        .Animate(flow.prefinedAnim.CoinErase(e, flow.isInBonusMode))
        .AddScore("normal");

    static void Tire(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .BlockCell(e.coordinate, Config.Normal_Element_Erase_Seg)
        .Animate(flow.prefinedAnim.EraseWithFx(e, "FX_TIRE", 0, "m_tire"));

    /// <summary>
    /// Shown as no match and with combo 1, whatever the message says.
    /// </summary>
    static void Diamond(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .BlockCell(e.coordinate, Config.DIAMOND_ERASE_MIN_BLOCK_SEG)
        .Animate(flow.prefinedAnim.NormalErase(e, 0, false, 1));

    static void Bubble(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .Animate(flow.prefinedAnim.BubbleErase(e));

    /// <summary>
    /// The comparison relies on the order of the enum: the names of higher levels must follow
    /// CIRRUS_L2 directly, and the lowest level must stand just before it. The same holds for the
    /// other pieces below that compare names.
    /// </summary>
    static void Cirrus(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.CIRRUS_L2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyCirrus(from, to, delay));
        else EraseCirrus(e, flow, rsp);
    }

    /// <summary>
    /// Stands apart from Cirrus so that EnergyBomb can remove a cirrus outright, whatever its
    /// level.
    /// </summary>
    static void EraseCirrus(QEraseElement e, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Erase(e)
        .BlockCell(e.coordinate, Config.Normal_Element_Erase_Seg)
        .Animate(flow.prefinedAnim.EraseWithFx(e, "FX_CIRRUS1", 0, "m_window"));

    static void Jelly(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.JELLY_L2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyJelly(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Normal_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.EraseWithFx(e, "Fx_ice_A", 0, "m_ice"));
    }

    static void Hanoi(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.HANOI_L2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyHanoi(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Normal_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.EraseWithFx(e, "FX_HANOI1", 0, "m_hanno"));
    }

    static void Stone(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.STONE_L2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyStone(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.EraseWithFx(e, "fx_obj_stone1", 0.2f, "m_stone"));
    }

    static void Statue(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.STATUE_2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyStatue(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.StatueErase(e));
    }

    static void Ice(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.ICE_2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyIce(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.EraseWithFx(e, "FX_fengmi_A", 0, "m_honey"));
    }

    static void Bulb(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.BULB_2) LevelDown(e, rsp, static (a, from, to, delay) => a.ModifyBulb(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.NormalErase(e, 0, false, 1));
    }

    static void Wood(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.WOOD_2)
        {
            // No animation goes with the change, because the effect is chosen by level below. The
            // change is only written down here, so e.level is still the old one: a hit on level 3
            // plays fx_wood_3.
            LevelDown(e, rsp, null);
            rsp.Animate(flow.prefinedAnim.EraseWithFx(e, WoodEffects[e.level], 0, "m_wood"));
        }
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.EraseWithFx(e, WoodEffects[1], 0.2f, "m_wood"));
    }

    /// <summary>
    /// Entry 0 only fills the gap, since levels start at 1. A wood piece above level 3 would run
    /// past the end, so a new level needs a new entry.
    /// </summary>
    static readonly string[] WoodEffects = ["", "fx_wood_1", "fx_wood_2", "fx_wood_3"];   // by level

    static void JewelryBox(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.JEWELRY_BOX2) LevelDown(e, rsp, static (a, from, to, delay) => a.JewelryBoxModify(from, to, delay));
        else rsp
            .Erase(e)
            .BlockCell(e.coordinate, Config.Common_Element_Erase_Seg)
            .Animate(flow.prefinedAnim.NormalErase(e, 0, false, 1));
    }

    /// <summary>
    /// The machine stays on the board, and each message that reaches it counts one more BREAD.
    /// </summary>
    static void BreadMachine(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp) => rsp
        .Target(QElementName.BREAD)
        .Animate(flow.prefinedAnim.BreadCollect(e));

    // The plants left are counted on the piece itself, at once.
    static void Dish(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // With 3 plants, two hits leave 2 and then 1, and the third erases the dish; each of the
        // three counts one PLANT. The value is read before anything changes, and a value of 0
        // erases the dish too.
        int level = e.GetCommonValue(QEraseElement.CommonIntKey.LEVEL);
        if (level < 2) rsp.Erase(e);
        rsp.Target(QElementName.PLANT).Animate(flow.prefinedAnim.DishErase(e, 0));
        // Comes after DishErase, so the animation is built while the piece still holds the old
        // number.
        if (level >= 2) e.SetCommonValue(QEraseElement.CommonIntKey.LEVEL, level - 1);
    }

    static void BubbleMachine(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // LEVEL counts the hits left. Starting at 3, two hits bring it to 1 and the third releases
        // the bubbles.
        int level = e.GetCommonValue(QEraseElement.CommonIntKey.LEVEL);
        if (level > 1)
        {
            e.SetCommonValue(QEraseElement.CommonIntKey.LEVEL, level - 1);
            // Null targets mean that no bubbles fly, so the flight time is of no use here.
            flow.prefinedAnim.BubbleMachineErase(e, null, out _);
            return;
        }

        // Winds the counter back to the level of the piece before cells are sought, so the charge
        // is spent even if no cell can take a bubble.
        e.SetCommonValue(QEraseElement.CommonIntKey.LEVEL, e.level);
        var targets = QMapPickeUtil.GenBubble(flow.eraseMap);
        if (targets.Length == 0) return;
        flow.prefinedAnim.BubbleMachineErase(e, targets, out float delay);
        // The delay is the flight time in seconds, so each bubble comes into being as it lands.
        foreach (var co in targets) rsp.Gen(co, QElementName.BUBBLE, delay);
    }

    static void GenJam(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // Sand on the cell keeps the jam from appearing. The map is asked, not the response, so
        // sand that this same response is about to erase still counts.
        if (flow.eraseMap.GetElement(e.coordinate, QElementLayer.SAND, QCellShape.CENTER) != null) return;
        rsp.Gen(e.coordinate, QElementName.JAM, 0, static (a, jam, delay) => a.GenJam(jam, delay));
    }

    static void EnergyBomb(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // Energy is only read here: above 0 the hit shows the charging and ends, and at exactly 0
        // the bomb goes off.
        if (e.energy > 0)
        {
            flow.prefinedAnim.IncreaseEnergy(e, 0);
            return;
        }
        // Logs the error and leaves the piece and the response untouched.
        if (e.energy < 0)
        {
            RuleLog.Error("能量值小于0！出问题了");
            return;
        }

        var map = flow.eraseMap;
        var co = e.coordinate;
        // Taken from the cell under the bomb and passed to both lines of the cross; without a cell
        // it is false.
        bool hasJam = map.GetCell(co)?.hasJam ?? false;
        // A cirrus on the same cell goes together with the bomb, all its levels at once.
        if (map.GetElement(co, QElementLayer.CIRRUS, QCellShape.CENTER) is { } cirrus) EraseCirrus(cirrus, flow, rsp);
        rsp.Erase(e);
        flow.prefinedAnim.IncreaseEnergy(e, 0);
        rsp.Animate(flow.prefinedAnim.NormalErase(e, 0, false, 1));
        EraseCross(e, hasJam, removeView: true, flow, rsp);
    }

    static void JamBag(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.JAM_BAG2)
        {
            LevelDown(e, rsp, static (a, from, to, delay) => a.JamBagModify(from, to, delay));
            return;
        }
        rsp.Erase(e).Animate(flow.prefinedAnim.EraseWithFx(e, "FX_jam_bag1", 0, "m_gift_box"));
        // The cross carries jam whether or not the bag's own cell has any; that is the difference
        // from EnergyBomb, which asks the cell.
        EraseCross(e, hasJam: true, removeView: false, flow, rsp);
    }

    /// <summary>
    /// Adds the messages for the row and the column through the piece, then the two rays. The
    /// caller erases the piece itself.
    /// </summary>
    static void EraseCross(QEraseElement e, bool hasJam, bool removeView, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        const string Effect = "fx_dj_daodan_b";
        var map = flow.eraseMap;
        // EraseH and EraseV must run before the animations, since they find the end cells between
        // which the rays are drawn.
        rsp.Pattern(QPatternHelper.EraseH(map, e.coordinate, out var left, out var right, hasJam, false, false));
        rsp.Pattern(QPatternHelper.EraseV(map, e.coordinate, out var up, out var down, hasJam, true, false));
        rsp.Animate(flow.prefinedAnim.LineHErase(e, left, right, e.color, removeView, true, Effect));
        rsp.Animate(flow.prefinedAnim.LineVErase(e, up, down, e.color, removeView, true, Effect));
    }

    // A neighbour of one colour takes the towel of that colour.
    static void RainBowCake(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // Colours run from 1 to 6. A message that names no colour has 0 and takes nothing.
        if (msg.color is < 1 or > 6) return;
        TakeTowel(e, msg.color, flow, rsp);
    }

    static void RainBowCakeWithoutColor(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // Tries the colours from the end of the list to its start and stops at the first towel
        // that is still there, so one message takes at most one.
        var order = QEraseDefine.GetTowelColors();
        for (int i = order.Count - 1; i >= 0; i--)
            if (TakeTowel(e, order[i], flow, rsp)) return;
    }

    /// <summary>
    /// Returns true only if a towel of this colour was there and has been taken; otherwise neither
    /// the piece nor the response changes.
    /// </summary>
    static bool TakeTowel(QEraseElement e, int color, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        // The towels are a set of bits. As long as COLOR is 0 the set is read from the piece's
        // parameter, which must be a whole number; otherwise the stored rest is used.
        int towels = e.GetCommonValue(QEraseElement.CommonIntKey.COLOR);
        if (towels == 0 && !int.TryParse(e.param, NumberStyles.Integer, CultureInfo.InvariantCulture, out towels))
        {
            RuleLog.Error($"{e.name} at {e.coordinate} needs its colours as a number, not '{e.param}'");
            return false;
        }

        // Colour n is bit n. A parameter of 14 (2 + 4 + 8) means colours 1, 2 and 3; taking colour
        // 2 clears 4 and leaves 10, which is colours 1 and 3.
        int bit = 1 << color;                       // the colours stand in the order of RainBowColor
        if ((towels & bit) == 0) return false;
        towels &= ~bit;
        // Stored on the piece right away, so a second message before the response is carried out
        // cannot take the same towel again.
        e.SetCommonValue(QEraseElement.CommonIntKey.COLOR, towels);
        bool isEmpty = towels == (int)RainBowColor.None;
        // The cake goes with its last towel, while each towel taken counts towards the goal.
        if (isEmpty) rsp.Erase(e);
        rsp.Target(QElementName.TOWEL).Animate(flow.prefinedAnim.RainBowErase(e, color, isEmpty));
        return true;
    }

    static void CollectionGen(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.level > 1)
        {
            LevelDown(e, rsp, static (a, from, to, delay) => a.CollectionGenModify(from, to, delay));
            return;
        }

        // Only level 1 gets this far, so the first name of each generator is enough to tell what
        // it yields.
        var kind = e.name switch
        {
            QElementName.COLLECTION1_GEN1 => QElementName.COLLECTION1,
            QElementName.COLLECTION2_GEN1 => QElementName.COLLECTION2,
            QElementName.COLLECTION3_GEN1 => QElementName.COLLECTION3,
            _ => QElementName.NULL,
        };
        var map = flow.eraseMap;
        var target = TakeFixedTarget(flow);
        // A target set on the flow comes first. Otherwise one is sought, with the cells this
        // response already fills or changes handed over.
        if (target == QCoordinate.invalid) target = QMapPickeUtil.CollectionGen(map, e.coordinate, rsp.GetUnstableCoodinats());
        // With nowhere to fly, the generator itself becomes the thing to collect, without delay.
        if (target == QCoordinate.invalid)
        {
            rsp.Modify(e, kind, 0, static (a, from, to, delay) => a.CollectionGenModify(from, to, delay));
            return;
        }

        // What lies in the object layer of the target decides below between creating a piece and
        // changing the one there.
        var old = map.GetElement(target, QElementLayer.OBJECT, QCellShape.CENTER);
        rsp.Erase(e)
            .BlockCell(e.coordinate, Config.Collection_Min_Block_Seg)
            .Animate(flow.prefinedAnim.CollectionGen(e, target, kind, out int ticks));
        // The flight comes back in ticks, but Gen and Modify take seconds: 30 ticks at 0.02 s each
        // are 0.6 s.
        float seconds = ticks * Config.SecPerSeg;
        // An empty target gets a new piece on landing. An occupied one has its piece changed at
        // that moment, and its cell is held for the ticks of the flight.
        if (old == null) rsp.Gen(target, kind, seconds);
        else rsp.Modify(old, kind, seconds).BlockCell(old.coordinate, (uint)ticks);
    }

    static void GiftBox(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        if (e.name >= QElementName.GIFT_BOX2)
        {
            LevelDown(e, rsp, static (a, from, to, delay) => a.GiftBoxModify(from, to, delay));
            return;
        }

        var map = flow.eraseMap;
        var target = TakeFixedTarget(flow);
        if (target == QCoordinate.invalid) target = QMapPickeUtil.GiftBoxDrop(map, e.coordinate, rsp.GetUnstableCoodinats());
        // Drawn once and used for both outcomes, so the box yields the same piece whether it flies
        // or takes the place of the box.
        var drop = map.creator.GiftBoxDrop();
        if (target == QCoordinate.invalid)
        {
            rsp.Modify(e, drop, 0, static (a, from, to, delay) => a.GiftBoxModify(from, to, delay));
            return;
        }

        // The drop may belong to any layer, so its row in the element table says where to look for
        // a piece to replace. A drop without a row would fail here.
        var old = map.GetElement(target, QTableManager.Instance.GetM3ElementByID(drop)!.Layer, QCellShape.CENTER);
        // Two cells are held: that of the box for a fixed minimum and the target for the whole
        // flight, even if it is empty.
        rsp.Erase(e)
            .BlockCell(e.coordinate, Config.Collection_Min_Block_Seg)
            .Animate(flow.prefinedAnim.GiftBox(e, target, drop, out int ticks))
            .BlockCell(target, (uint)ticks);
        float seconds = ticks * Config.SecPerSeg;

        // The blast that opened the box must not hit what came out of it.
        void Remember(QEraseElement dropped) => dropped.HandleMsg(msg);
        // Remember is handed on with either entry and gets the dropped piece, so that this piece
        // takes the message as already met.
        if (old == null) rsp.Gen(target, drop, seconds, null, Remember);
        else rsp.Modify(old, drop, seconds, null, Remember);
    }

    /// <summary>
    /// Reading the target clears it, so it serves a single reaction. Both callers come here only at
    /// the lowest level; a hit that just lowers the level leaves it in place.
    /// </summary>
    static QCoordinate TakeFixedTarget(QEraseFlow flow)
    {
        var target = flow.collectionGen;
        flow.collectionGen = QCoordinate.invalid;
        return target;
    }

    // The names of the levels of a piece follow one another, the lowest one first.
    static void LevelDown(QEraseElement e, QEraseMsgResponse rsp, QEraseMsgResponse.ModifyElement? onModify) =>
        rsp.Modify(e, e.name - 1, 0, onModify);
}

/*
 * Supplies the fixed lists that the editor offers: palettes as pairs of caption and id, drop lists
 * with a starting weight for each piece, and goals with their starting ticks and counts. Nothing
 * is kept between calls: each call builds new lists and items, so a caller may change ticks,
 * counts and weights without touching another list. The drop lists pass their pieces through
 * Weighted, which asks a rule for the starting weight, and they share the runs EnergyBombs and
 * StonesAndTowers.
 */
using QMatch3;
using static QMatch3.QElementName;
using Group = QMatch3Editor.Editor_Element_Group;

namespace QMatch3Editor;

/// <summary>
/// The editor's vocabulary: palettes, drop lists and goals. A piece may have another caption in each list; its id decides.
/// </summary>
public static class QEditorUIBuilder
{
    // ---- palettes

    public static GuiList<Group> BuildObjectMenu() => new(
        ("格子", Group.Cell), ("普通元素", Group.Normal), ("合成元素", Group.Booster), ("能量炸弹", Group.EnergyBomb),
        ("收集品", Group.Collection), ("石头", Group.Stone), ("钻石", Group.Statue),
        ("灯泡", Group.Bulb), ("汉诺塔", Group.Hanoi), ("彩虹蛋糕", Group.RainBowCake), ("道具礼盒", Group.GiftBox),
        ("地毯包", Group.JamBag), ("珠宝盒", Group.JewelryBox), ("其他", Group.Other));

    /// <summary>
    /// PiecePictures gives null for NULL and EMPTY, so these two have only their captions to show.
    /// </summary>
    public static GuiList<QElementName> BuildObjectCellMenu() => new(("挖空", NULL), ("穿透", AIR), ("没元素", EMPTY), ("随机", RANDOM));

    public static GuiList<QElementName> BuildObjectNormalMenu() => new(
        ("蓝色A", NORMAL_A), ("黄色B", NORMAL_B), ("白色C", NORMAL_C), ("绿色D", NORMAL_D), ("红色E", NORMAL_E), ("紫色F", NORMAL_F));

    /// <summary>
    /// LINE_V is captioned 纵消 here and 竖消 in the drop lists; both mean the same piece.
    /// </summary>
    public static GuiList<QElementName> BuildObjectBoosterMenu() => new(
        ("横消", LINE_H), ("纵消", LINE_V), ("炸弹", BOMB), ("同色消", COLOR_ERASE), ("田字消", SQUARE_ERASE));

    public static GuiList<QElementName> BuildObjectEnergyBombMenu() => new(
        ("蓝色炸弹", ENERGYBOMB_A), ("黄色炸弹", ENERGYBOMB_B), ("白色炸弹", ENERGYBOMB_C),
        ("绿色炸弹", ENERGYBOMB_D), ("红色炸弹", ENERGYBOMB_E), ("紫色炸弹", ENERGYBOMB_F));

    /// <summary>
    /// The digits in a generator's caption are the collection and then the generator, so 生成2-1 is
    /// COLLECTION2_GEN1.
    /// </summary>
    public static GuiList<QElementName> BuildObjectCollectionMenu() => new(
        ("收集品1", COLLECTION1), ("收集品2", COLLECTION2), ("收集品3", COLLECTION3),
        ("生成1-1", COLLECTION1_GEN1), ("生成1-2", COLLECTION1_GEN2),
        ("生成2-1", COLLECTION2_GEN1), ("生成2-2", COLLECTION2_GEN2),
        ("生成3-1", COLLECTION3_GEN1), ("生成3-2", COLLECTION3_GEN2));

    public static GuiList<QElementName> BuildObjectStoneMenu() => new(("石头1", STONE_L1), ("石头2", STONE_L2));
    /// <summary>
    /// The caption 钻石 (diamond) belongs to the STATUE ids, while the id DIAMOND is captioned 勺子
    /// (spoon) in BuildObjectOtherMenu. Follow the id, not the caption, when tracing a piece.
    /// </summary>
    public static GuiList<QElementName> BuildObjectStatueMenu() => new(("钻石1", STATUE_1), ("钻石2", STATUE_2), ("钻石3", STATUE_3));
    public static GuiList<QElementName> BuildObjectBulbMenu() => new(("灯泡1", BULB_1), ("灯泡2", BULB_2));
    public static GuiList<QElementName> BuildObjectHanoiMenu() => new(("汉诺塔1", HANOI_L1), ("汉诺塔2", HANOI_L2), ("汉诺塔3", HANOI_L3));

    /// <summary>Ticks for the colours of a rainbow cake, in the order of their bits.</summary>
    public static GuiList<QElementName> BuildObjectRainbowCakeMenu() => new(
        ("蓝色", NORMAL_A), ("黄色", NORMAL_B), ("白色", NORMAL_C), ("绿色", NORMAL_D), ("红色", NORMAL_E), ("紫色", NORMAL_F));

    public static GuiList<QElementName> BuildObjectGiftBoxMenu() => new(("礼盒1", GIFT_BOX1), ("礼盒2", GIFT_BOX2), ("礼盒3", GIFT_BOX3));
    public static GuiList<QElementName> BuildObjectJamBagMenu() => new(("地毯包1", JAM_BAG1), ("地毯包2", JAM_BAG2), ("地毯包3", JAM_BAG3));
    public static GuiList<QElementName> BuildObjectJewelryBoxMenu() => new(("珠宝盒1", JEWELRY_BOX1), ("珠宝盒2", JEWELRY_BOX2));

    public static GuiList<QElementName> BuildObjectOtherMenu() => new(
        ("勺子", DIAMOND), ("轮胎", TIRE), ("气球", BALLOON), ("金币", COIN),
        ("面包机", BREAD_MACHINE), ("蛋糕盘", DISH), ("制冰机", ICEBERG), ("泡泡机", BUBBLE_MACHINE));

    /// <summary>
    /// EMPTY is captioned as deletion here and in the ice and bubble palettes, but as "no element"
    /// in BuildObjectCellMenu. The id alone doesn't tell which palette it was picked from.
    /// </summary>
    public static GuiList<QElementName> BuildCirrusMenu() =>
        new(("藤蔓1", CIRRUS_L1), ("藤蔓2", CIRRUS_L2), ("藤蔓3", CIRRUS_L3), ("删除", EMPTY));

    /// <summary>
    /// ICE_1 is honey (蜂蜜) here and in the magic box list, but an ice block (冰块) in the list made
    /// by Drops.
    /// </summary>
    public static GuiList<QElementName> BuildIceMenu() => new(("蜂蜜1层", ICE_1), ("蜂蜜2层", ICE_2), ("删除", EMPTY));
    public static GuiList<QElementName> BuildBubbleMenu() => new(("泡泡", BUBBLE), ("删除", EMPTY));

    // ---- what falls in

    public static List<DropCfgItem> BuildDropCfg() => Drops(lastColor: NORMAL_F);
    /// <summary>
    /// Lists the same pieces as BuildDropCfg, but of the colours only A, B and C start at 1. Drops
    /// compares enum values, so this holds only while the colours run from A to F in value and the
    /// other listed pieces come after them.
    /// </summary>
    public static List<DropCfgItem> BuildSpecialDropCfg() => Drops(lastColor: NORMAL_C);

    /// <param name="lastColor">The colours up to this one have the weight 1, all else 0.</param>
    static List<DropCfgItem> Drops(QElementName lastColor) => Weighted(piece => piece <= lastColor ? "1" : "0",
    [
        ("蓝色", NORMAL_A), ("黄色", NORMAL_B), ("白色", NORMAL_C), ("绿色", NORMAL_D), ("红色", NORMAL_E), ("紫色", NORMAL_F),
        .. EnergyBombs,
        ("横消", LINE_H), ("竖消", LINE_V), ("炸弹", BOMB), ("同色消", COLOR_ERASE), ("田字消", SQUARE_ERASE),
        ("金币", COIN), ("冰块", ICE_1),
        .. StonesAndTowers,
        ("果冻1(概率)", JELLY_L1), ("果冻2(概率)", JELLY_L2),
        ("地毯包1", JAM_BAG1), ("地毯包2", JAM_BAG2), ("地毯包3", JAM_BAG3),
    ]);

    /// <summary>
    /// Four boosters start at 10, which makes a sum of 40; COLOR_ERASE stands beside them in the
    /// list but starts at 0, like the rest.
    /// </summary>
    public static List<DropCfgItem> BuildMagicBoxDropCfg() =>
        Weighted(piece => piece is LINE_H or LINE_V or BOMB or SQUARE_ERASE ? "10" : "0",
    [
        ("横消", LINE_H), ("竖消", LINE_V), ("炸弹", BOMB), ("田字消", SQUARE_ERASE), ("同色消", COLOR_ERASE),
        .. EnergyBombs,
        ("蜂蜜1", ICE_1), ("蜂蜜2", ICE_2), ("木板1", WOOD_1), ("木板2", WOOD_2), ("木板3", WOOD_3),
        .. StonesAndTowers,
    ]);

    /// <summary>
    /// Spread into both drop lists, so a change here shows in each. The palette in
    /// BuildObjectEnergyBombMenu has its own, longer captions and must be changed separately.
    /// </summary>
    static (string, QElementName)[] EnergyBombs =>
    [
        ("蓝炸弹", ENERGYBOMB_A), ("黄炸弹", ENERGYBOMB_B), ("白炸弹", ENERGYBOMB_C),
        ("绿炸弹", ENERGYBOMB_D), ("红炸弹", ENERGYBOMB_E), ("紫炸弹", ENERGYBOMB_F),
    ];

    static (string, QElementName)[] StonesAndTowers =>
        [("石头1", STONE_L1), ("石头2", STONE_L2), ("汉诺塔1", HANOI_L1), ("汉诺塔2", HANOI_L2), ("汉诺塔3", HANOI_L3)];

    /// <summary>
    /// The rule sees the piece and not its caption, so a piece gets the same weight wherever it
    /// stands in the list. Weights are text because they are edited as typed.
    /// </summary>
    static List<DropCfgItem> Weighted(Func<QElementName, string> weightOf, (string Name, QElementName Piece)[] entries) =>
        [.. entries.Select(entry => new DropCfgItem(entry.Name, entry.Piece, weightOf(entry.Piece)))];

    // ---- goals

    public static GuiList<QLvTarget> BuildNormalTarget()
    {
        // A and B start ticked with a count of 10. Together they use up the dialog's MaxTarget of
        // 2, so a goal drawn below them can't stay ticked until one of them is cleared.
        var goals = new GuiList<QLvTarget>();
        goals.Add("蓝色", QLvTarget.NORMAL_A, true, "10");
        goals.Add("黄色", QLvTarget.NORMAL_B, true, "10");
        goals.Add("白色", QLvTarget.NORMAL_C, false, "");
        goals.Add("绿色", QLvTarget.NORMAL_D, false, "");
        goals.Add("红色", QLvTarget.NORMAL_E, false, "");
        goals.Add("紫色", QLvTarget.NORMAL_F, false, "");
        return goals;
    }

    /// <summary>The goals that are counted on the board.</summary>
    public static GuiList<QLvTarget> BuildSpecialTarget() => new(
        ("沙地", QLvTarget.SAND), ("扩散沙地", QLvTarget.SPREAD_SAND), ("勺子", QLvTarget.DIAMOND), ("地毯", QLvTarget.JAM),
        ("气球", QLvTarget.BALLOON), ("金币", QLvTarget.COIN), ("轮胎", QLvTarget.TIRE), ("灯泡", QLvTarget.BULB),
        ("盆栽", QLvTarget.PLANT), ("毛巾", QLvTarget.TOWEL), ("钻石", QLvTarget.STATUE), ("珠宝盒", QLvTarget.JEWELRY_BOX));
}

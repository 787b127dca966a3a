/*
 * Decides how a piece reacts to a message and runs that reaction. SendMsg looks up the rule for
 * the piece's group and the message in MsgRules.Current, asks the piece whether it accepts, and
 * then calls the reaction, which writes into the response. Reaction translates the action name of
 * a rule into a method: "default" goes by the group, other names go by NamedReactions. The
 * remaining queries tell from the same rules how far a message is passed on.
 */
namespace QMatch3;

/// <summary>Finds the piece's reaction to a message in the table m3_msg, and holds the reactions themselves.</summary>
public static partial class QMsgUtil
{
    /// <summary>
    /// A reaction reports only through rsp, which the caller owns and may pass on to further
    /// pieces.
    /// </summary>
    public delegate void QMsgAction(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp);

    internal const string IgnoreAction = "ignore";
    /// <summary>
    /// Not a key of NamedReactions: Reaction tests for it first and then chooses by group.
    /// </summary>
    const string DefaultAction = "default";

    // Declared before the reactions are first used; never changed.
    static readonly Dictionary<QElementGroup, QMsgAction> DefaultReactions = new()
    {
        [QElementGroup.EMPTY] = Empty,
        [QElementGroup.NORMAL] = Normal,
        [QElementGroup.SAND] = Sand,
        [QElementGroup.SPREAD_SAND] = Spread_Sand,
        [QElementGroup.LINE_H] = Line_H,
        [QElementGroup.LINE_V] = Line_V,
        [QElementGroup.BOMB] = Bomb,
        [QElementGroup.COLOR_ERASE] = Color_Erase,
        [QElementGroup.SQUARE_ERASE] = Square_Erase,
        [QElementGroup.BALLOON] = Balloon,
        [QElementGroup.COIN] = Coin,
        [QElementGroup.BREAD_MACHINE] = BreadMachine,
        [QElementGroup.CIRRUS] = Cirrus,
        [QElementGroup.JELLY] = Jelly,
        [QElementGroup.TIRE] = Tire,
        [QElementGroup.HANOI] = Hanoi,
        [QElementGroup.STONE] = Stone,
        [QElementGroup.STATUE] = Statue,
        [QElementGroup.ICE] = Ice,
        [QElementGroup.BULB] = Bulb,
        [QElementGroup.WOOD] = Wood,
        [QElementGroup.DIAMOND] = Diamond,
        [QElementGroup.COLLECTION_GEN] = CollectionGen,
        [QElementGroup.DISH] = Dish,
        [QElementGroup.ENERGY_BOMB] = EnergyBomb,
        [QElementGroup.RAINBOW_CAKE] = RainBowCake,
        [QElementGroup.GIFT_BOX] = GiftBox,
        [QElementGroup.JAM_BAG] = JamBag,
        [QElementGroup.BUBBLE] = Bubble,
        [QElementGroup.BUBBLE_MACHINE] = BubbleMachine,
        [QElementGroup.JEWELRY_BOX] = JewelryBox,
    };

    /// <summary>
    /// The keys are matched exactly, including case, so "genbomb" finds nothing. Methods can be
    /// renamed freely, but a changed key cuts off the rules that use it.
    /// </summary>
    static readonly Dictionary<string, QMsgAction> NamedReactions = new()
    {
        [IgnoreAction] = Ignore,
        ["genBomb"] = GenBomb,
        ["genBombWithoutScore"] = GenBombWithoutScore,
        ["genLineH"] = GenLineH,
        ["genLineV"] = GenLineV,
        ["genColorErase"] = GenColorErase,
        ["genSquareErase"] = GenSquareErase,
        ["genJam"] = GenJam,
        ["turnSpecial"] = TurnSpecial,
        ["squareLineH"] = SquareLineH,
        ["squareLineV"] = SquareLineV,
        ["squareBomb"] = SquareBomb,
        ["magicTurnLineErase"] = MagicTurnLineErase,
        ["magicTurnBombErase"] = MagicTurnBombErase,
        ["magicTurnSquareErase"] = MagicTurnSquareErase,
        ["rainBowCakeWithoutColor"] = RainBowCakeWithoutColor,
    };

    /// <summary>Delivers a message to one piece, which writes down what it does.</summary>
    public static QEraseMsgResponse SendMsg(QEraseElement e, QEraseMsg msg, QEraseFlow flow, QEraseMsgResponse rsp)
    {
        var rule = MsgRules.Current.Find(e.group, msg.msg);
        // The piece is asked last, so HandleMsg does not run for messages without an action or
        // with the type IGNORE.
        if (rule.Action.Length == 0 || rule.HandleType == QEraseMsgHandleType.IGNORE || !e.HandleMsg(msg)) return rsp;
        // A rule whose action has no method is logged, and the response goes back unchanged
        // instead of stopping the game.
        if (rule.Reaction != null) rule.Reaction(e, msg, flow, rsp);
        else RuleLog.Error($"No msg action: {rule.Action}, group: {e.group}");
        return rsp;
    }

    /// <summary>
    /// A piece with a nonzero PASS_MSG passes messages on whatever its rule says, even IGNORE.
    /// SendMsg does not use this override; it reads the type of the rule.
    /// </summary>
    public static QEraseMsgHandleType MsgHandleType(QEraseElement e, string msg)
    {
        var type = MsgRules.Current.Find(e.group, msg).HandleType;
        return e.GetCommonValue(QEraseElement.CommonIntKey.PASS_MSG) != 0 ? QEraseMsgHandleType.PASS : type;
    }

    /// <summary>The message also reaches the other pieces of a cell.</summary>
    public static bool ShouldNotifyOtherLv(string msg) => MsgRules.Current.NotifiesOtherLevel(msg);

    /// <summary>The message is also heard in the four cells around.</summary>
    public static bool ShouldNotifyNeighbor(string msg) => MsgRules.Current.NotifiesNeighbor(msg);

    /// <summary>What a special piece does when it goes off.</summary>
    internal static QMsgAction GoingOff(QElementGroup special) => DefaultReactions[special];

    /// <summary>
    /// Null when nothing fits. For the group BOMB, "default" gives Bomb, while "genBomb" gives
    /// GenBomb for any group.
    /// </summary>
    internal static QMsgAction? Reaction(QElementGroup group, string action) =>
        action == DefaultAction ? DefaultReactions.GetValueOrDefault(group) : NamedReactions.GetValueOrDefault(action);
}

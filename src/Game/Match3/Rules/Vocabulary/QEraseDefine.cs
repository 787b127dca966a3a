namespace QMatch3;

/// <summary>The constants of the board rules, and the small questions that need nothing but them.</summary>
public static partial class QEraseDefine
{
    public const int CELL_SIZE = 128;           // board units
    public const int DEFAULT_MAP_W = 11;
    public const int DEFAULT_MAP_H = 9;
    public const int GRID_MAP_GAP = 600;
    public const int COIN_PER_ELEMENT = 10;
    public const int _elementLayerStep = 50;
    public const int Default_Drop_COUNT = 10;
    public const int Spectial_DropCfg_Count = 3;

    public const string ORDER_LAYER_GROUND = "Ground";
    public const string ORDER_LAYER_ELEMENT = "Element";
    public const string ORDER_LAYER_EFFECT = "Effect";
    public const string ORDER_LAYER_GAME_UI = "GameUI";
    public const string ORDER_LAYER_UPON_GAME_UI = "UponGameUI";
    public const string ORDER_LAYER_UI = "UI";

    /// <summary>The place of "UI" among the drawing layers.</summary>
    public const int M3_Layer = 6;

    public const string fx_dj_daodan_boom = "fx_dj_daodan_boom";
    public const string fx_dj_daodan = "fx_dj_daodan";
    public const string fx_dj_daodan_b = "fx_dj_daodan_b";
    public const string fx_dj_dingshi = "fx_dj_dingshi";

    public const string MSG_DEFAULT = "default";
    public const string MSG_THREE = "three";
    public const string MSG_DOUBLE_TAP = "double_tap";
    public const string MSG_SWAP = "swap";
    public const string MSG_OBJECT_LEVEL_ERASE = "object_level_erase";
    public const string MSG_OTHER_LEVEL_NOTIFY = "other_level_notify";
    public const string MSG_LINE_ERASE = "line_erase";
    public const string MSG_BOMB_ERASE = "bomb_erase";
    public const string MSG_SAME_COLOR_ERASE = "same_color_erase";
    public const string MSG_SQUARE_ERASE = "square_erase";
    public const string MSG_NEIGHBOR_NOTIFY = "neighbor_notify";
    public const string MSG_CREATE_JAM = "create_jam";
    public const string MSG_SPADE_TAP = "spade_tap";
    public const string MSG_BOOMSET_TAP = "boomset_tap";
    public const string MSG_SPADE_ITEM_NORMAL = "spade_item_normal";
    public const string MSG_BONUS_TIME = "bonus_time";
    public const string MSG_TRIGGER = "trigger";
    public const string MSG_ENERGY_BOMB = "energy_bomb";
    public const string MSG_SQUARE_LINE_H = "square_line_h";
    public const string MSG_SQUARE_LINE_V = "square_line_v";
    public const string MSG_SQUARE_BOMB = "square_bomb";
    public const string MSG_MAGIC_TURN_LINE = "magic_turn_line";
    public const string MSG_MAGIC_TURN_BOMB = "magic_turn_bomb";
    public const string MSG_MAGIC_TURN_SQUARE = "magic_turn_square";
    public const string MSG_ROCKET_ERASE = "rocket_erase";

    public const string BOOSTER_PRE_DOUBLE_BOMB = "pre_double_bomb";
    public const string BOOSTER_PRE_LINE_ERASE = "pre_line_erase";
    public const string BOOSTER_PRE_COLOR_ERASE = "pre_color_erase";
    public const string BOOSTER_IN_ONE_ERASE = "in_one_erase";
    public const string BOOSTER_IN_LINE_ERASE = "in_line_erase";
    public const string BOOSTER_IN_BOMB_SET = "in_bomb_set";
    public const string BOOSTER_IN_SHUFFLE = "in_shuffle";
    public const string BOOSTER_AFTER_LINE_R = "line_r";
    public const string BOOSTER_AFTER_LINE_V = "line_v";
    public const string BOOSTER_AFTER_LINE_H = "line_h";
    public const string BOOSTER_AFTER_BOMB = "bomb";
    public const string BOOSTER_AFTER_COLOR_ERASE = "color_erase";
    public const string BOOSTER_AFTER_SQUARE_ERASE = "square_erase";

    public static readonly QDirection[] ALL_DIRS = [QDirection.LEFT, QDirection.RIGHT, QDirection.TOP, QDirection.BOTTOM];

    /// <summary>The cell itself, then its eight neighbours clockwise from the left one.</summary>
    public static readonly QDirection[] ALL_DIRS_BOX =
    [
        QDirection.NONE, QDirection.LEFT, QDirection.LEFT_TOP, QDirection.TOP, QDirection.RIGHT_TOP,
        QDirection.RIGHT, QDirection.RIGHT_BOTTOM, QDirection.BOTTOM, QDirection.LEFT_BOTTOM,
    ];

    // Places in the order of RainBowColor.
    static readonly int[] towelColors = [5, 2, 3, 4, 1, 6];
    static readonly string[] groupToString = KeysOf<QElementGroup>((int)QElementGroup.COUNT);
    static readonly string[] patternToString = KeysOf<PatternName>((int)PatternName.COUNT);

    public static int mapWidthInPixel => DEFAULT_MAP_W * CELL_SIZE;
    public static int mapHeightInPixel => DEFAULT_MAP_H * CELL_SIZE;

    public static int GetElementTopOrder() => 400;

    public static int ElementLayerToOrder(QElementLayer layer, bool isGround) =>
        isGround && layer != QElementLayer.SAND ? 100 - (int)layer : GetElementTopOrder() - _elementLayerStep * (int)layer;

    public static IReadOnlyList<int> GetTowelColors() => towelColors;

    public static string GetRocketFxByColor(int color) => color < 0 ? fx_dj_daodan : fx_dj_dingshi;

    /// <summary>The key of a group in the rule tables.</summary>
    public static string GetGroupString(QElementGroup group) => groupToString[(int)group];

    public static string MsgFromPattern(PatternName pattern) => patternToString[(int)pattern];

    public static bool HasCell(QElementName name) => name > QElementName.AIR;
    public static bool IsFixedElement(QElementName name) => name >= QElementName.NORMAL_A;
    public static bool IsNormalElement(QElementName name) => name is >= QElementName.NORMAL_A and <= QElementName.NORMAL_F;
    public static bool IsSpecialElement(QElementGroup group) => group is >= QElementGroup.LINE_H and <= QElementGroup.SQUARE_ERASE;

    public static bool IsObstacleElement(QElementGroup group) => group is QElementGroup.COIN or QElementGroup.JELLY
        or QElementGroup.ICE or QElementGroup.WOOD or QElementGroup.HANOI or QElementGroup.STONE;

    /// <summary>The direction of a drag: its longer axis, the vertical one when both are equal.</summary>
    public static QDirection MakeDirection(Vector2 from, Vector2 to)
    {
        Vector2 way = to - from;
        if (MathF.Abs(way.X) > MathF.Abs(way.Y)) return way.X < 0 ? QDirection.LEFT : QDirection.RIGHT;
        return way.Y < 0 ? QDirection.BOTTOM : QDirection.TOP;
    }

    public static Vector2 DirectionToVec(QDirection dir) => new(
        (dir & QDirection.LEFT) != 0 ? -1 : (dir & QDirection.RIGHT) != 0 ? 1 : 0,
        (dir & QDirection.TOP) != 0 ? 1 : (dir & QDirection.BOTTOM) != 0 ? -1 : 0);

    static string[] KeysOf<T>(int count) where T : struct, Enum
    {
        var keys = new string[count];
        for (int i = 0; i < count; i++) keys[i] = Enum.GetNames<T>()[i].ToLowerInvariant();
        return keys;
    }
}

namespace QMatch3;

/// <summary>The timing of the board. Where no unit is told, a value counts ticks.</summary>
public sealed class QSegmentConfig
{
    /// <summary>Seconds that one tick lasts: the fixed step of the game.</summary>
    public const float TickSeconds = 0.02f;

    public readonly uint Normal_Element_Erase_Seg = 20;
    public readonly uint Common_Element_Erase_Seg = 10;
    public readonly uint Hammer_Animation_Seg = 70;
    public readonly uint Shuff_Animation_Waite_Seg = 40;
    public readonly uint Shuff_Animation_Seg = 100;
    public readonly uint Square_Plane_Seg = 100;
    public readonly uint Combie_Special_Seg = 15;
    public readonly uint JAM_GEN_PRE_SEG = 2;
    public readonly uint JAM_GEN_SEG = 36;
    public readonly uint Collection_Fly_Seg = 8;             // for each cell of the distance
    public readonly uint Collection_Min_Block_Seg = 15;

    // Falls: 1/128 of a cell for each drop step. A drop step comes every FALL_INTERVAL ticks.
    public readonly int FALL_INIT_SPEED = 30;
    public readonly int FALL_MAX_SPEED = 110;
    public readonly int FALL_ACCELERATION = 30;
    public readonly uint FALL_INTERVAL = 2;

    public readonly uint LINE_ERASE_GAP_SEG = 3;
    public readonly uint LINE_ERASE_WAIT_SEG = 12;
    public readonly uint LINE_ERASE_MIN_BLOCK_SEG = 20;
    public readonly float LINE_ERASE_EFFECT_REMOVE_DELAY = 0.1f; // seconds
    public readonly int LINE_ERASE_EFFECT_OUT = 30;          // cells beyond the edge
    public readonly uint LINE_ERASE_THREE_WAIT_SEG = 5;
    public readonly uint LINE_ERASE_THERR_INTERVAL = 20;

    public readonly uint BOMB_ERASE_MIN_BLOCK_SEG = 30;
    public readonly uint BOMB_ERASE_GAP_SEG = 5;
    public readonly uint BOMB_ERASE_SUPER_BOMB_DELAY = 20;

    public readonly uint MAGIC_ERASE_RAY_DELAY = 30;
    public readonly uint MAGIC_ERASE_RAY_INTERVAL = 5;
    public readonly uint MAGIC_ERASE_RAY_SPEED = 30;         // board units for each tick
    public readonly uint MAGIC_ERASE_RAY_MAX_SEG = 12;
    public readonly uint MAGIC_ERASE_MIN_BLOCK_SEG = 30;
    public readonly uint MAGIC_ERASE_FINISH_DELAY_SEG = 20;

    public readonly uint FULLSCREEN_DELAY = 0;
    public readonly uint FULLSCREEN_ERASE_INTERVAL = 2;
    public readonly uint FULLSCREEN_ERASE_BLOCK = 15;

    public readonly uint DIAMOND_ERASE_MIN_BLOCK_SEG = 12;
    public readonly uint BONUS_MODE_EXPLORE_INTERVAL = 15;

    /// <summary>Length of the swap as it is shown. The rules always take ten ticks for it: leave it at ten.</summary>
    public readonly uint SWAP_SEG = 10;

    // How blasts push the pieces around them; only the view reads these.
    public readonly int PUSH_ELA_RATIO = 70;
    public readonly int PUSH_FRC_RATIO = 600;
    public readonly int PUSH_MAX_SPEED = 400;
    public readonly int PUSH_BOMB_AREA = 5;
    public readonly int PUSH_BOMB_FORCE = 80;
    public readonly float PUSH_BOMB_SPEED = 0.5f;
    public readonly int PUSH_DOUBLE_BOMB_AREA = 7;
    public readonly float PUSH_DOUBLE_BOMB_WAIT = 0.3f;
    public readonly float PUSH_LINE_SPEED = 0.07f;
    public readonly int PUSH_LINE_AREA = 1;
    public readonly int PUSH_LINE_FORCE = 300;
    public readonly float PUSH_LINE_DELAY = 0.3f;
    public readonly int PUSH_3x3SQUARE_AREA = 4;
    public readonly int PUSH_3x3SQUARE_FORCE = 130;

    public float SecPerSeg => TickSeconds;
}

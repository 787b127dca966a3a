namespace QMatch3;

/// <summary>What a level asks for.</summary>
public enum QLvTarget
{
    NULL = 0, NORMAL_A = 1, NORMAL_B = 2, NORMAL_C = 3, NORMAL_D = 4, NORMAL_E = 5, NORMAL_F = 6, SAND = 7, SPREAD_SAND = 8,
    JAM = 9, COLLECTION = 10, BALLOON = 11, COIN = 12, BREAD = 13, TIRE = 14, DIAMOND = 15, BULB = 16, PLANT = 17, TOWEL = 18,
    STATUE = 19, BUBBLE = 20, JEWELRY_BOX = 21,
}

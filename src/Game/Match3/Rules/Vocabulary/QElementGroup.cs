namespace QMatch3;

/// <summary>The family of kinds that behave alike.</summary>
public enum QElementGroup : uint
{
    NULL = 0, EMPTY = 1, NORMAL = 2, LINE_H = 3, LINE_V = 4, BOMB = 5, COLOR_ERASE = 6, SQUARE_ERASE = 7, BALLOON = 8, COIN = 9,
    BREAD_MACHINE = 10, SAND = 11, SPREAD_SAND = 12, CIRRUS = 13, JELLY = 14, ICE = 15, BULB = 16, WOOD = 17, TIRE = 18,
    HANOI = 19, TREASURE_ICE = 20, DIAMOND = 21, STONE = 22, JAM = 23, COLLECTION = 24, COLLECTION_GEN = 25, DISH = 26,
    ENERGY_BOMB = 27, RAINBOW_CAKE = 28, GIFT_BOX = 29, STATUE = 30, JAM_BAG = 31, BUBBLE = 32, ICEBERG = 33, BUBBLE_MACHINE = 34,
    JEWELRY_BOX = 35, COUNT = 36,
}

namespace QMatch3;

/// <summary>The layers of a cell, from the top down.</summary>
public enum QElementLayer : uint
{
    NULL = 0,
    CIRRUS = 1,
    WOOD = 2,
    ICE = 3,
    JELLY = 4,
    BUBBLE = 5,
    OBJECT = 6,
    SAND = 7,
    COUNT = 8,
}

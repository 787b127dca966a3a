namespace QMatch3;

/// <summary>The slot of a piece within one layer of a cell.</summary>
public enum QCellShape : uint
{
    CENTER = 0,
    WEST = 1,
    SOUTH = 2,
    COUNT = 3,
}

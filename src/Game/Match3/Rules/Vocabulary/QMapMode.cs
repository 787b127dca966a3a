namespace QMatch3;

/// <summary>What the limit of a page counts: moves or seconds.</summary>
public enum QMapMode : ushort
{
    MOVE = 0,
    TIME = 1,
}

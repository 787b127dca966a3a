namespace QMatch3;

/// <summary>What the player may do.</summary>
[Flags]
public enum QEraseActionType : uint
{
    NONE = 0,
    DRAG = 1,
    TAP = 2,
    DOUBLE_TAP = 4,
    SLIDE = 8,
    ALL = 15,
}

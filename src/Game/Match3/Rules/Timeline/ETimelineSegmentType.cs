namespace QMatch3;

/// <summary>The kinds of segments, in the order in which those of one tick are dealt with.</summary>
public enum ETimelineSegmentType : uint
{
    None = 0, Swap = 1, DoubleTap = 2, Match = 3, MagicTurn = 4, MagicExplore = 5, CellBlock = 6, Drop = 7, Anims = 8,
    BlockOperation = 9, NextTick = 10,
}

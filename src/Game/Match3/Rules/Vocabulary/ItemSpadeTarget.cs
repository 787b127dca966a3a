namespace QMatch3;

/// <summary>A cell that a flying effect will hit, and the goal it serves there.</summary>
public readonly record struct ItemSpadeTarget(QLvTarget tt, QCoordinate co);

namespace FernWick.Game;

/// <summary>The curve on which a resource flies to its label.</summary>
public enum FlyCurveType { Bezier, Line }

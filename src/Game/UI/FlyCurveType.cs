namespace FernWick.Game;

/// <summary>The way on which a resource flies to its label.</summary>
public enum FlyCurveType { Bezier, Line }

namespace QMatch3Editor;

/// <summary>The tabs above the board: what a click on a cell changes.</summary>
public enum Editor_Layer { Object, Sand, Cirrus, Jelly, Ice, Wood, Bubble, WormHole, Weight, Other }

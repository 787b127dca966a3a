namespace QMatch3Editor;

/// <summary>The weights of the three classes of cells in one weight map, as they were typed.</summary>
public sealed class EditorItemBooster
{
    public string normalWeight = "1", special1Weight = "10", special2Weight = "0";

    /// <summary>The class that a click paints: 0 normal, 1 and 2 special.</summary>
    public int selectedIndex;
}

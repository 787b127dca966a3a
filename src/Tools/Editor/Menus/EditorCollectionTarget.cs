namespace QMatch3Editor;

/// <summary>The goal of things to bring down, as it was typed and ticked.</summary>
public sealed class EditorCollectionTarget
{
    public string total = "0";

    /// <summary>How many the board holds at a time.</summary>
    public string min = "0";
    public bool collection1, collection2, collection3;
}

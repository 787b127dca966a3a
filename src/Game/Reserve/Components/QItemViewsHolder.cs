namespace FernWick.Game;

/// <summary>One row of a <see cref="QScrollRectLoop"/>. Derive from it to keep the row's labels and pictures at hand.</summary>
public class QItemViewsHolder(Node root)
{
    public Node Root => root;

    /// <summary>The item that the row shows now; rows are used again while the list scrolls.</summary>
    public int ItemIndex { get; internal set; }
}

namespace FernWick.Game;

/// <summary>What a <see cref="QScrollRectLoop"/> shows.</summary>
public sealed class QParams
{
    public Node? itemTemplate;
    public int NumberOfItems;
}

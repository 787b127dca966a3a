namespace FernWick.Game;

/// <summary>What a <see cref="QMinHeap{T}"/> holds.</summary>
public interface IMinHeapElement
{
    /// <summary>Negative when this one leaves the heap first.</summary>
    int Compare(IMinHeapElement other);
}

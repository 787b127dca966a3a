namespace FernWick.Game;

/// <summary>A set of items. In spite of its name it keeps them alive.</summary>
public sealed class WeakHashSet<T>
{
    readonly HashSet<T> set = [];

    public bool Add(T item) => set.Add(item);
    public void Clear() => set.Clear();
}

namespace FernWick.Game;

/// <summary>Gives out items that all come back at once.</summary>
public sealed class ObjPoolUniform<T>(int initSize, Action<T>? resetAction = null, Action<T>? initAction = null) where T : new()
{
    readonly List<T> objects = new(initSize);
    int nextIndex;

    public T New()
    {
        T item;
        if (nextIndex < objects.Count)
        {
            item = objects[nextIndex];
            resetAction?.Invoke(item);
        }
        else
        {
            objects.Add(item = new T());
            initAction?.Invoke(item);
        }
        nextIndex++;
        return item;
    }

    /// <summary>All items will be given out again, in the same order.</summary>
    public void ResetAll() => nextIndex = 0;

    public void Clear() => objects.Clear();
}

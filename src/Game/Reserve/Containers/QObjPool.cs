namespace FernWick.Game;

/// <summary>An object that can be reset for reuse.</summary>
public interface IResetable
{
    void Reset();
}

/// <summary>An object pool that gives out the item that was returned last.</summary>
public sealed class QObjPool<T>(int initSize, Action<T>? resetAction = null, Action<T>? initAction = null) where T : IResetable, new()
{
    readonly Stack<T> objects = new(initSize);

    public void Init(int preCreateCount)
    {
        for (int i = 0; i < preCreateCount; i++) Store(Create());
    }

    public T New()
    {
        if (!objects.TryPop(out var item)) return Create();
        resetAction?.Invoke(item);
        return item;
    }

    public T Create()
    {
        var item = new T();
        initAction?.Invoke(item);
        return item;
    }

    public void Store(T obj)
    {
        obj.Reset();
        objects.Push(obj);
    }

    public void Clear() => objects.Clear();
}

namespace FernWick.Game;

/// <summary>What can be made as good as new.</summary>
public interface IResetable
{
    void Reset();
}

/// <summary>Keeps items that were handed back and gives out the latest.</summary>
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

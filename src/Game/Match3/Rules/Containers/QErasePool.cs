namespace QMatch3;

/// <summary>Pools rule objects by type, so that a running board allocates none. Every thread has its own pool.</summary>
public sealed class QErasePool
{
    public const int MAX_CATCH = 200;           // objects kept of each type

    [ThreadStatic] static QErasePool? _instance;

    Dictionary<Type, Stack<IEraseReusableItem>> _dict = [];

    public static QErasePool Instance => _instance ??= new QErasePool();

    public T Get<T>() where T : class, IEraseReusableItem, new()
    {
        if (!_dict.TryGetValue(typeof(T), out var kept) || kept.Count == 0) return new T();
        var item = (T)kept.Pop();
        item.Reuse();
        return item;
    }

    public void Put(IEraseReusableItem item)
    {
        if (!_dict.TryGetValue(item.GetType(), out var kept)) _dict[item.GetType()] = kept = new Stack<IEraseReusableItem>();
        if (kept.Count < MAX_CATCH) kept.Push(item);
    }

    public void Clear() => _dict = [];
}

namespace DevCore;

/// <summary>An object pool of limited size that gives out the oldest item. A size below 1 means no limit.</summary>
public sealed class EasyPool<T>(int poolSize, Func<T> creator, Action<T> cleanner, Action<T> destoryer)
{
    readonly Queue<T> m_pool = new(8);
    readonly int m_size = poolSize < 1 ? int.MaxValue : poolSize;

    public T Pop() => m_pool.TryDequeue(out var spare) ? spare : creator();

    public void Push(T inst)
    {
        cleanner(inst);
        if (m_pool.Count < m_size) m_pool.Enqueue(inst);
        else destoryer(inst);
    }

    public void Push(IEnumerable<T> insts)
    {
        foreach (var inst in insts) Push(inst);
    }
}

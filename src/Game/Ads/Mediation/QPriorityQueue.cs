namespace KeshSDK.Ad;

/// <summary>
/// A heap that can take out any element and be rebuilt after ranks have changed. The parent of position i is i / 2, so the top has one
/// child only; the order of equal elements follows from that shape. For the main thread.
/// </summary>
public sealed class QPriorityQueue<T>(IComparer<T> m_comparer) where T : class
{
    readonly List<T> m_data = [];

    public int size() => m_data.Count;
    public bool empty() => m_data.Count == 0;
    public T? top() => empty() ? null : m_data[0];
    public bool isExist(T element) => m_data.Contains(element);
    public void clear() => m_data.Clear();

    public void push(T? element)
    {
        if (element is null) return;
        m_data.Add(element);
        for (int at = m_data.Count - 1; at > 0 && RanksBefore(at, at / 2); at /= 2) swap(at, at / 2);
    }

    public T? pop()
    {
        if (top() is not { } first) return null;
        m_data[0] = m_data[^1];
        m_data.RemoveAt(m_data.Count - 1);
        for (int at = 0; 2 * at < m_data.Count;)
        {
            int child = 2 * at;
            if (child + 1 < m_data.Count && RanksBefore(child + 1, child)) child++;
            if (!RanksBefore(child, at)) break;
            swap(at, child);
            at = child;
        }
        return first;
    }

    public void remove(T element)
    {
        m_data.Remove(element);
        remake();
    }

    /// <summary>Puts the elements in the order of their present ranks.</summary>
    public void remake()
    {
        T[] elements = [.. m_data];
        clear();
        foreach (T element in elements) push(element);
    }

    /// <summary>Visits the top first. Those already visited are outside the queue until the end.</summary>
    public void forEach(Action<T> visitor)
    {
        var visited = new List<T>(size());
        while (pop() is { } element)
        {
            visited.Add(element);
            visitor(element);
        }
        visited.ForEach(push);
    }

    public T[] toArray()
    {
        var ranked = new List<T>(size());
        forEach(ranked.Add);
        return [.. ranked];
    }

    bool RanksBefore(int i, int j) => m_comparer.Compare(m_data[i], m_data[j]) < 0;
    void swap(int i, int j) => (m_data[i], m_data[j]) = (m_data[j], m_data[i]);
}

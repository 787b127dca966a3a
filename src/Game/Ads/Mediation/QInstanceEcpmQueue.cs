namespace KeshSDK.Ad;

/// <summary>Ads in the order of what they earn, the best on top. After an eCPM has changed, <see cref="remake"/> restores it.</summary>
public sealed class QInstanceEcpmQueue<T> where T : QAdInstance
{
    public sealed class EcpmComparer : IComparer<T>
    {
        public int Compare(T? l, T? r) => l!.GetEcpm() < r!.GetEcpm() ? 1 : l.GetEcpm() > r.GetEcpm() ? -1 : 0;
    }

    readonly QPriorityQueue<T> m_data = new(new EcpmComparer());

    public bool empty() => m_data.empty();
    public T? top() => m_data.top();
    public bool isExist(T instance) => m_data.isExist(instance);
    public void push(T instance) => m_data.push(instance);
    public void remove(T instance) => m_data.remove(instance);
    public void remake() => m_data.remake();
    public void clear() => m_data.clear();
    public T[] ToArray() => m_data.toArray();
    public void ForEach(Action<T> visitor) => m_data.forEach(visitor);
}

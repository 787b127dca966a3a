namespace FernWick.Game;

/// <summary>Gives out the greatest item first. Equal ones come in any order.</summary>
public sealed class PriorityQueue<T>(int capacity, IComparer<T>? comparer)
{
    readonly IComparer<T> comparer = comparer ?? Comparer<T>.Default;

    // The children of n are 2n and 2n + 1, so the first item has one child only.
    T[] heap = new T[Math.Max(capacity, 1)];

    public PriorityQueue() : this(16, null) { }
    public PriorityQueue(int capacity) : this(capacity, null) { }
    public PriorityQueue(IComparer<T> comparer) : this(16, comparer) { }

    public int Count { get; private set; }

    public void Push(T v)
    {
        if (Count == heap.Length) Array.Resize(ref heap, Count * 2);
        int n = Count++;
        for (; n > 0 && comparer.Compare(v, heap[n / 2]) > 0; n /= 2) heap[n] = heap[n / 2];
        heap[n] = v;
    }

    public T Pop()
    {
        var top = Top();
        var sinking = heap[0] = heap[--Count];
        heap[Count] = default!;

        int n = 0;
        for (int child = 0; child < Count; child = 2 * n)
        {
            if (child + 1 < Count && comparer.Compare(heap[child + 1], heap[child]) > 0) child++;
            if (comparer.Compare(sinking, heap[child]) >= 0) break;
            heap[n] = heap[child];
            n = child;
        }
        if (Count > 0) heap[n] = sinking;
        return top;
    }

    public T Top() => Count > 0 ? heap[0] : throw new InvalidOperationException("优先队列为空");

    public void Clear()
    {
        Array.Clear(heap);
        Count = 0;
    }
}

namespace FernWick.Game;

/// <summary>A binary heap whose elements know their own order.</summary>
public sealed class QMinHeap<T> where T : class, IMinHeapElement
{
    readonly List<T> _list = [];

    public void Push(T t)
    {
        _list.Add(t);
        HeapifyUp(_list.Count - 1);
    }

    public T? Pop()
    {
        if (_list.Count == 0) return null;
        T first = _list[0];
        _list[0] = _list[^1];
        _list.RemoveAt(_list.Count - 1);
        HeapifyDown(0);
        return first;
    }

    public T? GetMin() => _list.Count == 0 ? null : _list[0];

    public int Count() => _list.Count;

    /// <summary>Visits all elements in array order, not sorted.</summary>
    public void Traverse(Action<T> action)
    {
        foreach (T element in _list) action(element);
    }

    /// <summary>The elements in array order, for loops that may not allocate.</summary>
    public ReadOnlySpan<T> AsSpan() => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_list);

    public int GetParent(int i) => i > 0 ? (i - 1) / 2 : -1;
    public int GetLeft(int i) => 2 * i + 1;
    public int GetRight(int i) => 2 * i + 2;

    public void HeapifyUp(int i)
    {
        for (int parent = GetParent(i); parent >= 0 && _list[i].Compare(_list[parent]) < 0; parent = GetParent(i))
        {
            (_list[i], _list[parent]) = (_list[parent], _list[i]);
            i = parent;
        }
    }

    public void HeapifyDown(int i)
    {
        while (true)
        {
            int smallest = i, left = GetLeft(i), right = GetRight(i);
            if (left < _list.Count && _list[left].Compare(_list[smallest]) < 0) smallest = left;
            if (right < _list.Count && _list[right].Compare(_list[smallest]) < 0) smallest = right;
            if (smallest == i) return;
            (_list[i], _list[smallest]) = (_list[smallest], _list[i]);
            i = smallest;
        }
    }
}

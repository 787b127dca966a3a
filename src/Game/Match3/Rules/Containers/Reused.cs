namespace QMatch3;

/// <summary>Helpers for scratch lists and sets, which each use clears and refills.</summary>
static class Reused
{
    public static List<T> Emptied<T>(ref List<T>? list)
    {
        list ??= [];
        list.Clear();
        return list;
    }

    public static HashSet<T> SetOf<T>(ref HashSet<T>? set, List<T> items)
    {
        set ??= [];
        set.Clear();
        foreach (T item in items) set.Add(item);
        return set;
    }
}

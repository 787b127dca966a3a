namespace QMatch3;

/// <summary>A pool of arrays by length, so that a running board allocates none. Every thread has its own.</summary>
static class SpareArrays<T>
{
    [ThreadStatic] static List<Stack<T[]>>? _byLength;

    /// <summary>An array from the pool. It isn't cleared.</summary>
    public static T[] Take(int length) => OfLength(length).TryPop(out T[]? spare) ? spare : new T[length];

    /// <summary>Returns the array to the pool; it must not be used afterwards.</summary>
    public static void GiveBack(T[] array) => OfLength(array.Length).Push(array);

    /// <summary>Exchanges an array for one of another length. The contents are lost.</summary>
    public static void Exchange(ref T[] array, int length)
    {
        if (array.Length == length) return;
        if (array.Length > 0) GiveBack(array);
        array = Take(length);
    }

    static Stack<T[]> OfLength(int length)
    {
        List<Stack<T[]>> byLength = _byLength ??= [];
        while (byLength.Count <= length) byLength.Add(new Stack<T[]>());
        return byLength[length];
    }
}

namespace QMatch3;

/// <summary>
/// Keeps arrays that are no longer needed by their length, so that a running board allocates none. Every thread has its own.
/// </summary>
static class SpareArrays<T>
{
    [ThreadStatic] static List<Stack<T[]>>? _byLength;

    /// <summary>An array with whatever its last use has left in it.</summary>
    public static T[] Take(int length) => OfLength(length).TryPop(out T[]? spare) ? spare : new T[length];

    /// <summary>Nobody may look at the array from now on.</summary>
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

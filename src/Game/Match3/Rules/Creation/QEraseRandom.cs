namespace QMatch3;

/// <summary>
/// The random generator of the rules: one stream for each thread, drawn from in the order of the calls. The same seed plays the same board
/// on every machine.
/// </summary>
public static class QEraseRandom
{
    [ThreadStatic] static QConsistentRandom? _randomGen;
    [ThreadStatic] static Random? _other;

    static QConsistentRandom Stream => _randomGen ??= new QConsistentRandom(DateTime.Now.Millisecond);

    /// <summary>A second generator for placing boosters, which must not advance the main stream.</summary>
    internal static Random Other => _other ??= new Random();

    public static void SetSeed(int seed)
    {
        (_randomGen ??= new QConsistentRandom(seed)).SetSeed(seed);
        _other = new Random(seed);
    }

    /// <summary>A number from <paramref name="min"/> to <paramref name="max"/>, both included.</summary>
    public static int Range(int min, int max) => Stream.Range(min, max);

    public static T RandomElement<T>(ReadOnlySpan<T> list) => list[Range(0, list.Length - 1)];

    public static T RandomElementByWeight<T>(ReadOnlySpan<T> list, ReadOnlySpan<int> weights)
    {
        int total = 0;
        foreach (int weight in weights) total += weight;
        float x = (float)(Stream.Random() * total);
        for (int i = 0; i < weights.Length; i++)
        {
            if (x < weights[i]) return list[i];
            x -= weights[i];
        }
        return list[^1];
    }

    /// <summary>Shuffles the list in place and uses up one number for each element.</summary>
    public static T[] ArrayShuffle<T>(T[] list)
    {
        ArrayShuffle(list.AsSpan());
        return list;
    }

    public static void ArrayShuffle<T>(Span<T> list)
    {
        for (int k = list.Length - 1; k >= 0; k--)
        {
            int j = Range(0, k);
            (list[k], list[j]) = (list[j], list[k]);
        }
    }
}

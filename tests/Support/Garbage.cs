namespace FernWick.Support;

/// <summary>Measures what code leaves to the garbage collector.</summary>
public static class Garbage
{
    const int Rounds = 5;

    /// <summary>The bytes of the quietest round: now and then the runtime allocates something of its own on any thread.</summary>
    public static long Of(Action round)
    {
        long least = long.MaxValue;
        for (int i = 0; i < Rounds; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            round();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}

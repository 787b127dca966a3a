/*
 * Plays one random game for each seed from first to first + count - 1 on half of the processors,
 * and adds up turns and faults with Interlocked, since the games share both sums. A single seed
 * can be repeated alone: the arguments "1 4711" play just seed 4711.
 */
using System.Globalization;
using System.Diagnostics;

namespace FernWick.Bench;

/// <summary>The long check of the rules: many random games on random pages. None may hang, throw or leave a board unsound.</summary>
static class RandomGames
{
    public static int Run(string[] args)
    {
        GameContent.LoadTables();
        int count = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 100_000;
        int first = args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 1;
        int faults = 0;
        long turns = 0;
        var watch = Stopwatch.StartNew();
        Parallel.For(first, first + count,
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, seed =>
        {
            try
            {
                Interlocked.Add(ref turns, RandomGame.Play(seed));
            }
            catch (InvalidOperationException e)
            {
                // Faults beyond the twentieth are counted but not printed. Exceptions of other
                // types aren't caught here and end the run.
                if (Interlocked.Increment(ref faults) <= 20)
                    Console.WriteLine(e is { InnerException: { } inner } ? $"{e.Message}\n{inner.StackTrace}" : e.Message);
            }
        });
        Console.WriteLine($"{count} games, {turns} turns in {watch.Elapsed.TotalSeconds:0} s: {faults} faults");
        return faults == 0 ? 0 : 1;
    }
}

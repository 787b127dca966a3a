/*
 * Plays one page per seed, twice: first with a calm player, then with an eager one. The seeds are
 * shared out over half of the processors, and each thread keeps a WatchedGame of its own. A game
 * reports a mismatch by throwing InvalidOperationException, which is counted as a fault, and the
 * run goes on. Any fault makes the exit code 1.
 */
using System.Globalization;
using System.Diagnostics;
using FernWick.Game;
using QMatch3;

namespace FernWick.Bench;

/// <summary>Lets a bot play all levels, and random pages between them, and compares what is shown with what the rules hold.</summary>
static class WatchedGames
{
    public static int Run(string[] args)
    {
        GameContent.LoadTables();
        int count = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 500,
            first = args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 0;
        int faults = 0, moves = 0;
        var content = GameContent.Files;
        // The ordinal order ties a seed to the same level on every machine, so a fault can be
        // repeated by giving its seed as the first one and a count of 1.
        string[] files = [.. Directory.GetFiles(Path.Combine(GameContent.Files.Root, "Levels"), "*.json")
            .Select(Path.GetFileNameWithoutExtension).Order(StringComparer.Ordinal)!];
        // Tracking all values lets the loop at the end reach and dispose the games of every
        // thread.
        using var games = new ThreadLocal<WatchedGame>(() => new WatchedGame(), trackAllValues: true);
        var watch = Stopwatch.StartNew();
        Parallel.For(first, first + count,
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, seed =>
        {
            bool isRandom = seed % 4 == 3;
            // Leaving out each fourth seed closes the gaps: seeds 0, 1, 2 take files 0, 1, 2, seed
            // 3 is random, and seed 4 takes file 4 - 1 = 3.
            string name = isRandom ? "random" : files[(seed - seed / 4) % files.Length];    // all of them, one after the other
            QEraseMapData page = isRandom
                ? new RandomPages(new Random(seed)).Next()
                : LevelPages.Read(content.ReadText($"Levels/{name}.json")!, name);
            foreach (bool isEager in (ReadOnlySpan<bool>)[false, true])
            {
                games.Value!.IsEager = isEager;
                try { Interlocked.Add(ref moves, games.Value.Play(name, [page], seed)); }
                catch (InvalidOperationException e)
                {
                    // Only the first 40 faults are printed, but all are counted.
                    if (Interlocked.Increment(ref faults) <= 40) Console.WriteLine($"{(isEager ? "Eager" : "Calm")} player, {e.Message}");
                }
            }
        });
        foreach (WatchedGame game in games.Values) game.Dispose();
        Console.WriteLine($"{count} levels, {moves} moves in {watch.Elapsed.TotalSeconds:0} s: {faults} faults");
        return faults == 0 ? 0 : 1;
    }
}

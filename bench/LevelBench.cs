using FernWick.Engine;
using FernWick.Game;
using QMatch3;

namespace FernWick.Bench;

/// <summary>
/// What a frame costs while a bot plays: all that the processor does, up to the lists that the graphics device gets. The busiest half
/// second counts, with the largest cascade in it.
/// </summary>
static class LevelBench
{
    const int Busy = 30;                            // frames
    const double MostMilliseconds = 4;
    const int MostDrawCalls = 60;

    public static int Run(string[] args)
    {
        GameContent.LoadTables();
        var content = GameContent.Files;
        var frames = new List<(double Milliseconds, int Calls, long Bytes)>();
        DrawOrder? order = null;
        DrawList list = null!;
        TimeSpan before = default;
        long bytesBefore = 0;
        int mostCalls = 0;
        string drawn = "";
        using var game = new WatchedGame
        {
            Frame = 1 / 60.0,
            Framed = world =>
            {
                order ??= world.Get<DrawOrder>();
                list ??= new DrawList(new TextPages());
                list.Begin(1, new(0, 0, world.Root.Size.X, world.Root.Size.Y));
                order.Draw(list, new(0, 0, world.Root.Size.X, world.Root.Size.Y));
                list.End();
                if (list.Calls.Count > mostCalls)
                {
                    mostCalls = list.Calls.Count;
                    drawn = string.Join(", ",
                        list.Calls.CountBy(c => c.Sheet.Name).OrderByDescending(c => c.Value).Select(c => $"{c.Value} from {c.Key}"));
                }
                TimeSpan now = Environment.CpuUsage.TotalTime;
                long bytes = GC.GetAllocatedBytesForCurrentThread();
                frames.Add(((now - before).TotalMilliseconds, list.Calls.Count, bytes - bytesBefore));
                (before, bytesBefore) = (now, bytes);
            },
        };
        string[] names = args.Length > 0 ? args : ["1", "24", "43", "60"];
        Play(names[0]);                             // compiles what is used
        frames.Clear();
        int[] collections = [.. Enumerable.Range(0, 3).Select(GC.CollectionCount)];
        foreach (string name in names) Play(name);

        double busiest = 0;
        long mostBytes = 0;
        for (int i = 1; i + Busy < frames.Count; i++)
        {
            var span = frames.Skip(i).Take(Busy).ToList();
            busiest = Math.Max(busiest, span.Average(f => f.Milliseconds));
            mostBytes = Math.Max(mostBytes, span.Sum(f => f.Bytes));
        }
        Console.WriteLine(
            $"{frames.Count} frames, {frames.Average(f => f.Milliseconds):0.00} ms each, {frames.Average(f => f.Bytes):0} bytes");
        Console.WriteLine(
            $"busiest half second: {busiest:0.00} ms a frame, at most {mostCalls} draw calls ({drawn}), {mostBytes / 1024} KB allocated");
        var first = LevelPages.Read(content.ReadText($"Levels/{names[0]}.json")!, names[0]);
        double quiet = QuietBytes(first);
        Console.WriteLine($"{quiet:0} bytes allocated in a frame while the player thinks");
        Console.WriteLine(
            $"garbage collections: {string.Join(", ", collections.Select((n, i) => GC.CollectionCount(i) - n))} of the three generations");
        return busiest <= MostMilliseconds && mostCalls <= MostDrawCalls ? 0 : 1;

        static double QuietBytes(QEraseMapData page)
        {
            const int Seconds = 2;
            using var thinking = new WatchedGame { Frame = 1 / 60.0 };
            thinking.Open([page], 1);
            thinking.Settle();
            thinking.Pass(1);
            long before = GC.GetAllocatedBytesForCurrentThread();
            thinking.Pass(Seconds);
            return (GC.GetAllocatedBytesForCurrentThread() - before) / (Seconds * 60.0);
        }

        void Play(string name) => game.Play(name, [LevelPages.Read(content.ReadText($"Levels/{name}.json")!, name)], 1);
    }
}

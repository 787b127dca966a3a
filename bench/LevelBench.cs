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
        BenchContent.LoadTables();
        var content = new ContentFiles(BenchContent.Folder);
        var frames = new List<(double Milliseconds, int Calls, long Bytes)>();
        DrawOrder? order = null;
        DrawList list = null!;
        TimeSpan before = default;
        long bytesBefore = 0;
        var game = new WatchedGame(content)
        {
            Frame = 1 / 60.0,
            Framed = world =>
            {
                order ??= world.Get<DrawOrder>();
                list ??= new DrawList(new TextPages());
                list.Begin(1);
                order.Draw(list, new(0, 0, world.Root.Size.X, world.Root.Size.Y));
                list.End();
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
        int calls = frames.Max(f => f.Calls);
        Console.WriteLine($"{frames.Count} frames, {frames.Average(f => f.Milliseconds):0.00} ms each, {frames.Average(f => f.Bytes):0} bytes");
        Console.WriteLine($"busiest half second: {busiest:0.00} ms a frame, at most {calls} draw calls, {mostBytes / 1024} KB allocated");
        Console.WriteLine($"garbage collections: {string.Join(", ", collections.Select((n, i) => GC.CollectionCount(i) - n))} of the three generations");
        return busiest <= MostMilliseconds && calls <= MostDrawCalls ? 0 : 1;

        void Play(string name) => game.Play(name, [LevelPages.Read(content.ReadText($"Levels/{name}.json")!, name)], 1);
    }
}

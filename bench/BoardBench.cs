using System.Globalization;
using System.Diagnostics;
using FernWick.Engine;
using QMatch3;

/// <summary>
/// How fast a board plays: random legal swaps on a full 9 × 9 page of six colours, each resolved with all cascades and
/// refills until the board has settled and was searched for a next move.
/// </summary>
static class BoardBench
{
    const int Size = 9;

    public static int Run(string[] args)
    {
        ContentFiles content = GameContent.Files;
        GameContent.LoadTables();
        double seconds = args.Length > 0 ? double.Parse(args[0], CultureInfo.InvariantCulture) : 3;

        var player = new Player(seed: 1);
        player.Play(TimeSpan.FromSeconds(2));       // lets the pools fill and the compiler finish
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        var cpu = Environment.CpuUsage.TotalTime;       // other programs may share the core
        var (moves, ticks) = player.Play(TimeSpan.FromSeconds(seconds));
        double elapsed = (Environment.CpuUsage.TotalTime - cpu).TotalSeconds;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Console.WriteLine($"one core:  {moves / elapsed,9:0} moves/s, {ticks / elapsed,10:0} ticks/s, {(double)ticks / moves:0} ticks and "
            + $"{(double)allocated / moves:0} bytes a move");

        long total = 0;
        watch.Restart();
        Parallel.For(0, Environment.ProcessorCount, i =>
            Interlocked.Add(ref total, new Player(seed: 1000 * i).Play(TimeSpan.FromSeconds(seconds)).Moves));
        Console.WriteLine($"{Environment.ProcessorCount} cores:   {total / watch.Elapsed.TotalSeconds,9:0} moves/s");
        return 0;
    }

    sealed class Player : IEraseFlowListener
    {
        readonly Random _random;
        readonly QEraseMap _map;
        readonly QEraseFlow _flow;
        bool _isWaiting;

        public Player(int seed)
        {
            QEraseRandom.SetSeed(seed);
            _random = new Random(seed);
            var page = Page();
            _map = new QEraseMap(page, null);
            _flow = new QEraseFlow(new QEraseRuntimeData(0, [page], null, null, QGameMode.NORMAL), null, null, this) { isAi = true };
            _flow.Start(_map, true);
        }

        public (long Moves, long Ticks) Play(TimeSpan time)
        {
            long moves = 0, ticks = 0;
            for (var watch = Stopwatch.StartNew(); watch.Elapsed < time; moves++)
            {
                while (!_isWaiting)
                {
                    _flow.timeline.Tick();
                    ticks++;
                }
                _isWaiting = false;
                while (!TryRandomSwap()) { }
            }
            return (moves, ticks);
        }

        public void WaitForInput() => _isWaiting = true;
        public void EraseEnd(EraseEndType type) => throw new InvalidOperationException($"The board ended: {type}");

        bool TryRandomSwap()
        {
            var co = new QCoordinate(_random.Next(Size), _random.Next(Size));
            var other = co + (_random.Next(2) == 0 ? QDirection.RIGHT : QDirection.TOP);
            return _map.CanSwap(co, other) && _map.IsMove(co, other) && _flow.Swap(co, other);
        }

        static QEraseMapData Page()
        {
            var page = new QEraseMapData { width = Size, height = Size, limit = int.MaxValue };
            page.layers.Add(new QEraseMapData.LayerData { layer = "OBJECT", elements = [.. Enumerable.Repeat("RANDOM", Size * Size)] });
            page.creators.Add(new QEraseMapData.CreatorData
            {
                elements = [.. Enumerable.Range(0, 6)
                    .Select(i => new QEraseMapData.KeyValue((QElementName.NORMAL_A + (uint)i).ToString(), 10))],
            });
            for (int x = 0; x < Size; x++) page.genPositions.Add(new QEraseMapData.GenPos(x, Size - 1, 0));
            page.targets.Add(new QEraseMapData.Target { name = "BALLOON", count = 1 });
            return page;
        }
    }
}

using System.Diagnostics;
using FernWick.Engine;
using FernWick.Game;
using GameEvents;

namespace FernWick.Bench;

/// <summary>How long one event takes to ten listeners, and what it leaves for the garbage collector.</summary>
static class EventBench
{
    const int Sends = 2_000_000;

    public static int Run()
    {
        _ = new World(new SetClock());
        long sum = 0;
        for (int i = 0; i < 10; i++) QGameEventComponent.Create(new Node("listener")).Listen<FinishM3Level>(e => sum += e.level);
        QGameEventComponent sender = QGameEventComponent.Create(new Node("sender"));
        for (int i = 0; i < Sends; i++) sender.Send(FinishM3Level.Create(1)); // until the compiler has done its best

        long before = GC.GetAllocatedBytesForCurrentThread();
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Sends; i++) sender.Send(FinishM3Level.Create(1));
        double nanoseconds = Stopwatch.GetElapsedTime(start).TotalNanoseconds / Sends;
        Console.WriteLine(
            $"{nanoseconds:0} ns for one event to ten listeners, {(GC.GetAllocatedBytesForCurrentThread() - before) / Sends} bytes each");
        return 0;
    }
}

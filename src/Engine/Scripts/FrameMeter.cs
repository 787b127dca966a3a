using System.Collections;

namespace FernWick.Engine;

/// <summary>The script's step "measure": watches some frames and logs what the screen costs.</summary>
static class FrameMeter
{
    const int Frames = 12;

    /// <summary>Yields to let a frame pass. Bytes are those of the quietest frame: a countdown makes a new text each second.</summary>
    public static IEnumerator Measure(World world, string name)
    {
        GameWindow? window = world.Find<GameWindow>();
        while (window is { IsLoading: true }) yield return null;

        long bytes = long.MaxValue;
        int drawCalls = 0;
        for (int frame = 0; frame < Frames; frame++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            long? drawn = window?.FramesDrawn;
            do yield return null;
            while (window is not null && window.FramesDrawn == drawn); // faster time takes several steps for a frame
            bytes = Math.Min(bytes, GC.GetAllocatedBytesForCurrentThread() - before);
            drawCalls = Math.Max(drawCalls, window?.DrawCalls ?? 0);
        }
        Log.Info($"Measured {name}: {Environment.WorkingSet >> 20} MB in memory, {window?.TextureBytes >> 20 ?? 0} MB of textures, "
            + $"{drawCalls} draw calls, {bytes} bytes a frame");
    }
}

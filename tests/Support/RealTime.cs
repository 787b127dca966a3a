namespace FernWick.Support;

/// <summary>Waits for other threads, which the stepped clock of a world doesn't drive.</summary>
public static class RealTime
{
    /// <summary>Generous, because a busy machine must not fail a test.</summary>
    static readonly TimeSpan Deadline = TimeSpan.FromSeconds(60);

    public static void WaitUntil(Func<bool> condition)
    {
        if (!SpinWait.SpinUntil(condition, Deadline)) throw new TimeoutException($"Still waiting after {Deadline.TotalSeconds} s.");
    }

    public static void WaitForBackgroundWork(this World world)
    {
        if (world.Find<BackgroundWork>() is { IsBusy: true } work) WaitUntilIdle(work);
    }

    // A method of its own, so that frames without background work allocate no closure.
    static void WaitUntilIdle(BackgroundWork work) => WaitUntil(() => !work.IsBusy);
}

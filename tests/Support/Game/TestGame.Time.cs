using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace FernWick.Support;

// Letting time pass. All seconds are the game's; none of them is waited for in real time.
public sealed partial class TestGame
{
    const double FrameSeconds = 1 / 30.0, PatienceSeconds = 15;

    /// <summary>
    /// How long a frame holds still for a server on the network, and how often a wait does so without counting the frame.
    /// </summary>
    static readonly TimeSpan RequestPause = TimeSpan.FromMilliseconds(50);
    const int MostPausedFrames = 600;

    /// <summary>Plays so many seconds, frame by frame.</summary>
    public TestGame Wait(double seconds)
    {
        for (double time = 0; time < seconds; time += FrameSeconds) Step();
        return this;
    }

    /// <summary>Plays until the condition holds; fails when it doesn't within the seconds.</summary>
    public TestGame Until(
        Func<bool> condition, double seconds = PatienceSeconds, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        if (!ComesTrue(condition, seconds)) throw Failure($"Not after {seconds} s: {what}");
        return this;
    }

    /// <summary>Plays until the condition holds, and tells whether it came to that within the seconds.</summary>
    public bool ComesTrue(Func<bool> condition, double seconds)
    {
        int pausedFrames = 0;
        for (double time = 0; !Current(condition);)
        {
            if (time >= seconds) return false;
            Step();
            if (!IsWaitingForNetwork || ++pausedFrames > MostPausedFrames) time += FrameSeconds;
        }
        return true;
    }

    /// <summary>Plays until the server has all changes of the record.</summary>
    public TestGame UntilSynced()
    {
        long posted = Record.processId;
        ComesTrue(() => Record.processId > posted, 1.5); // a change waits a second for others
        return Until(() => Record.syncId == Record.processId, 90);
    }

    /// <summary>The clock jumps while the game stays open; then two seconds are played, in which the game notices.</summary>
    public TestGame Pass(TimeSpan time)
    {
        Clock.Pass(time.TotalSeconds);
        return Wait(2);
    }

    public TestGame PassHours(double hours) => Pass(TimeSpan.FromHours(hours));
    public TestGame PassDays(double days) => Pass(TimeSpan.FromDays(days));

    /// <summary>Plays one frame.</summary>
    public void Step() => Step(FrameSeconds);

    public void Step(double seconds)
    {
        long start = Stopwatch.GetTimestamp();
        while (IsWaitingForNetwork && Stopwatch.GetElapsedTime(start) < RequestPause) Thread.Sleep(1);
        World.WaitForBackgroundWork();
        World.Step(seconds);
        _errors.ThrowIfAny();
    }

    bool IsWaitingForNetwork => World.Find<Requests>() is { IsBusy: true };

    GameFailedException Failure(string what) => new($"{what}\nDialogs from the top:\n{Ui.DumpUIStack()}");
}

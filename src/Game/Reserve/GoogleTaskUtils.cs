using System.Collections;
using System.Runtime.CompilerServices;

namespace CGU;

/// <summary>Runs waits that end in a callback, for callers that have no component of their own.</summary>
public sealed class GoogleTaskUtils : SingletonComponent<GoogleTaskUtils>
{
    static readonly Wait EndOfFrame = Wait.Seconds(0);

    readonly Dictionary<float, Wait> WaitForSecondsYields = new(100);
    readonly ConditionalWeakTable<IEnumerator, Routine> _routines = [];
    Thread? _mainThread;

    /// <summary>Makes the calling thread the main thread.</summary>
    public static void DoInit(Action<bool>? callback)
    {
        Instance._mainThread = Thread.CurrentThread;
        QMainThreadRunner.Instance.Init();
        callback?.Invoke(true);
    }

    /// <summary>A wait in game time; the same object for the same length.</summary>
    public static Wait GetWaitForSeconds(float seconds)
    {
        Dictionary<float, Wait> known = Instance.WaitForSecondsYields;
        return known.TryGetValue(seconds, out Wait? wait) ? wait : known[seconds] = Wait.Seconds(seconds);
    }

    public static Routine? TaskStartCoroutine(IEnumerator steps)
    {
        Routine? routine = Instance.StartRoutine(steps);
        if (routine is { IsRunning: true }) Instance._routines.AddOrUpdate(steps, routine);
        return routine;
    }

    public static void TaskStopCoroutine(Routine? routine) => routine?.Stop();

    public static void TaskStopCoroutine(IEnumerator steps)
    {
        if (Instance._routines.TryGetValue(steps, out Routine? routine)) routine.Stop();
    }

    public static void WaitUntil(Func<bool> predicate, Action? callback) => TaskStartCoroutine(WaitUntilEnumerator(predicate, callback));

    /// <summary>Calls back after each wait, that many times; without end for 0 or less.</summary>
    public static Routine? WaitForSeconds(float delay, Action? callback, int iterations = 1) =>
        TaskStartCoroutine(WaitForSecondsEnumerator(delay, callback, iterations));

    /// <summary>Calls back after that many frames; at once for 0 or less.</summary>
    public static void WaitForFrames(int delayFrame, Action? callback) => TaskStartCoroutine(WaitForFramesEnumerator(delayFrame, callback));

    public static void WaitForEndOfFrame(Action? callback) => TaskStartCoroutine(WaitForEndOfFrameEnumerator(callback));

    public static IEnumerator WaitUntilEnumerator(Func<bool> predicate, Action? callback)
    {
        yield return Wait.Until(predicate);
        callback?.Invoke();
    }

    public static IEnumerator WaitForSecondsEnumerator(float delay, Action? callback, int iterations)
    {
        for (int i = 0; iterations <= 0 || i < iterations; i++)
        {
            yield return GetWaitForSeconds(delay);
            callback?.Invoke();
        }
    }

    public static IEnumerator WaitForFramesEnumerator(int delayFrame, Action? callback)
    {
        for (int i = 0; i < delayFrame; i++) yield return null;
        callback?.Invoke();
    }

    public static IEnumerator WaitForEndOfFrameEnumerator(Action? callback)
    {
        yield return EndOfFrame;
        callback?.Invoke();
    }

    /// <summary>Runs the action at the beginning of the next frame. Any thread may call it.</summary>
    public static void ExecuteInMainThread(Action action) => QMainThreadRunner.Instance.CallNextFrame(action);

    public static bool IsInMainThread() => World.IsRunning && Thread.CurrentThread == Instance._mainThread;

    public static void CheckMainThread()
    {
        if (!IsInMainThread()) Log.Warning("A HiTaskUtils.SafeInvoke Call Not in MainThread");
    }

    /// <summary>Calls the action; what it throws is logged.</summary>
    public static void SafeInvoke(Action? action)
    {
        CheckMainThread();
        try { action?.Invoke(); }
        catch (Exception e) { Log.Exception(e); }
    }

    public static void SafeInvoke<T>(Action<T>? action, T argument)
    {
        if (action is null) CheckMainThread();
        else SafeInvoke(() => action(argument));
    }

    public static void SafeInvoke<T1, T2>(Action<T1, T2>? action, T1 first, T2 second)
    {
        if (action is null) CheckMainThread();
        else SafeInvoke(() => action(first, second));
    }

    public static void SafeInvoke<T1, T2, T3>(Action<T1, T2, T3>? action, T1 first, T2 second, T3 third)
    {
        if (action is null) CheckMainThread();
        else SafeInvoke(() => action(first, second, third));
    }
}

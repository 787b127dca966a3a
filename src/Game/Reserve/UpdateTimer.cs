/*
 * Keeps a start time and a duration for each key, and compares their sum with the game time
 * whenever OnUpdateTime is asked. Nothing fires by itself: a finished wait answers true at each
 * call until it is started anew or cleared, and a key without a wait answers false. A pause is
 * made up for on resuming, by moving the start times.
 */
using System.Diagnostics.CodeAnalysis;

namespace FernWick.Game;

/// <summary>
/// Max is no wait but the bound of the loop in TimePause, so new kinds go before it, numbered
/// without gaps.
/// </summary>
public enum WaitType { Delay, SyncRate, ParticleDelay, DelayToContinue, HeartBeat, ReconnectTimeOut, Max }

public sealed class WaitTypeCompare : IEqualityComparer<WaitType>
{
    public bool Equals(WaitType x, WaitType y) => x == y;
    public int GetHashCode([DisallowNull] WaitType key) => (int)key;
}

/// <summary>Named waits in game time that can be paused together.</summary>
public sealed class UpdateTimer
{
    readonly Dictionary<WaitType, float> waitDurations = new(new WaitTypeCompare());
    readonly Dictionary<WaitType, float> startTimestamps = new(new WaitTypeCompare());
    float pauseTimestamp;

    public bool IsPause { get; private set; }

    static float Now => (float)World.Current.Time.Total;

    /// <summary>Begins the wait of that key anew; a random one lasts something between the two limits.</summary>
    public void SetStartTime(WaitType key, float waitTime, bool isRandom = false, float randomWaitMin = 0, float randomWaitMax = 0)
    {
        IsPause = false;
        SetTimeValue(startTimestamps, key, Now);
        SetTimeValue(waitDurations, key, isRandom ? float.Lerp(randomWaitMin, randomWaitMax, QRandom.Source.NextSingle()) : waitTime);
    }

    /// <summary>Tells whether the wait of that key is over.</summary>
    public bool OnUpdateTime(WaitType key) =>
        !IsPause
        && startTimestamps.TryGetValue(key, out float start)
        && waitDurations.TryGetValue(key, out float duration)
        && start + duration < Now;

    /// <summary>The time of a pause doesn't count.</summary>
    public void TimePause(bool isPause)
    {
        // Example: a wait of 5 begun at 10 and paused from 12 to 20 gets its start moved by 8 to
        // 18, so it ends after 23. Resuming without a pause moves nothing.
        if (isPause) pauseTimestamp = Now;
        else if (IsPause)
            for (WaitType key = 0; key < WaitType.Max; key++) AddTimeValue(startTimestamps, key, Now - pauseTimestamp);
        IsPause = isPause;
    }

    public void ClearTimeValue(WaitType key)
    {
        waitDurations.Remove(key);
        startTimestamps.Remove(key);
    }

    public void Clear()
    {
        waitDurations.Clear();
        startTimestamps.Clear();
    }

    public static void SetTimeValue(Dictionary<WaitType, float> values, WaitType key, float value) => values[key] = value;

    public static void AddTimeValue(Dictionary<WaitType, float> values, WaitType key, float value)
    {
        // Keys that were never started are skipped, so resuming doesn't create start times.
        if (values.TryGetValue(key, out float old)) values[key] = old + value;
    }
}

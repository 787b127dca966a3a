using System.Collections;

namespace KeshSDK;

/// <summary>
/// Calls a function every so many seconds of real time until it returns true or the timer is stopped. It ends with its object, and
/// for good when the object is deactivated.
/// </summary>
public sealed class LoopedCallback : Component
{
    float mTimeInterval;
    Func<bool> mAction = static () => true;
    bool mStop;

    /// <summary>Arms the timer. A wait in progress keeps its length.</summary>
    public void ScheduleTimedCallback(float seconds, Func<bool> action)
    {
        mStop = false;
        mTimeInterval = seconds;
        mAction = action;
    }

    public void Stop() => mStop = true;

    protected override void OnStarted() => StartRoutine(Handler());

    public IEnumerator Handler()
    {
        float interval = mTimeInterval;
        Wait wait = Wait.RealSeconds(interval);
        while (!mStop)
        {
            if (interval != mTimeInterval) wait = Wait.RealSeconds(interval = mTimeInterval);
            yield return wait;
            if (mStop || IsDone()) break;
        }
        Destroy();
    }

    /// <summary>A call that fails is logged and doesn't end the timer.</summary>
    bool IsDone()
    {
        try { return mAction(); }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
    }
}

namespace KeshSDK;

/// <summary>Starts repeat timers: on its own object, where they run as long as the game, or on a given one.</summary>
public sealed class QTimerManager : Singleton<QTimerManager>
{
    public LoopedCallback ScheduleTimedCallback(float seconds, Func<bool> action) => ScheduleTimedCallback(Node, seconds, action);

    public static LoopedCallback ScheduleTimedCallback(Node node, float seconds, Func<bool> action)
    {
        LoopedCallback timer = node.Add<LoopedCallback>();
        timer.ScheduleTimedCallback(seconds, action);
        return timer;
    }
}

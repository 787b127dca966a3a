namespace FernWick.Game;

/// <summary>What loads and downloads have in common.</summary>
public abstract class PooledTask(int serialId, int priority, object? userData) : ITask
{
    readonly IClock _clock = World.Current.Clock;

    public int SerialId => serialId;
    public int Priority => priority;
    public bool Done { get; set; }
    public object? UserData => userData;

    /// <summary>In seconds of the machine's up time, which nobody can set back.</summary>
    public double StartTime { get; private set; } = World.Current.Clock.UpTime;

    public float ElapseSeconds => (float)(_clock.UpTime - StartTime);

    /// <summary>The time counts from now, instead of from when the task was made.</summary>
    public void StartTiming() => StartTime = _clock.UpTime;
}

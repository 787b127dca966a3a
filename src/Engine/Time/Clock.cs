using System.Diagnostics;

namespace FernWick.Engine;

/// <summary>Where all time comes from. Tests hand in a <see cref="SetClock"/>.</summary>
public interface IClock
{
    /// <summary>Date and time, which the user can change at any moment.</summary>
    DateTime UtcNow { get; }

    /// <summary>Seconds since the machine was started; never goes back.</summary>
    double UpTime { get; }

    TimeZoneInfo Zone { get; }

    /// <summary>Jumps ahead, as the clock of a machine that has slept so long.</summary>
    void Pass(double seconds);
}

public sealed class SystemClock : IClock
{
    TimeSpan _shift;
    double _passed;

    /// <summary>Runs on from that date, to see the game at another time of the year.</summary>
    public static SystemClock From(DateTime utc) => new() { _shift = utc - DateTime.UtcNow };

    public DateTime UtcNow => DateTime.UtcNow + _shift;
    public double UpTime => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency + _passed;
    public TimeZoneInfo Zone => TimeZoneInfo.Local;

    public void Pass(double seconds)
    {
        _shift += TimeSpan.FromSeconds(seconds);
        _passed += seconds;
    }
}

public sealed class SetClock : IClock
{
    public DateTime UtcNow { get; set; } = new(2026, 6, 1, 12, 0, 0, DateTimeKind.Utc);
    public double UpTime { get; set; } = 1000;
    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    /// <summary>Advances both the date and the up time; <see cref="World.Step"/> calls this when the world runs on this clock.</summary>
    public void Pass(double seconds)
    {
        UtcNow = UtcNow.AddSeconds(seconds);
        UpTime += seconds;
    }
}

namespace FernWick.Engine;

/// <summary>The time of the frames.</summary>
public sealed class GameTime
{
    public const float FixedStep = 0.02f;
    public const float LongestFrame = 0.1f;

    /// <summary>How fast game time passes; 0 stands still.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Game seconds since the last frame, and since the start.</summary>
    public float Delta { get; private set; }
    public double Total { get; private set; }

    /// <summary>The same in real seconds. The delta is capped, the total isn't.</summary>
    public float RealDelta { get; private set; }
    public double RealTotal { get; private set; }

    /// <summary>By how much the real total has grown in this frame.</summary>
    internal double RealStep { get; private set; }

    public float SmoothDelta { get; private set; } = 1 / 60f;
    public long Frame { get; private set; }

    internal void Advance(double seconds)
    {
        Frame++;
        RealStep = seconds;
        RealTotal += seconds;
        RealDelta = (float)Math.Clamp(seconds, 0, LongestFrame);
        Delta = RealDelta * Scale;
        Total += Delta;
        SmoothDelta += (Delta - SmoothDelta) * 0.1f;
    }
}

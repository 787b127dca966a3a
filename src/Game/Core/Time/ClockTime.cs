namespace FernWick.Game;

/// <summary>The game's clock, in the form in which servers ask for the time.</summary>
public sealed class ClockTime(IClock clock) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => new(clock.UtcNow.Ticks, TimeSpan.Zero);
}

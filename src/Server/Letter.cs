namespace FernWick.Server;

/// <summary>A letter to all players; each gets it once, as soon as everything that it waits for has come.</summary>
/// <param name="Id">By this id a player's record knows that the letter was collected, so it must never change.</param>
/// <param name="Content">The mail's content, as the games read it.</param>
/// <param name="From">Seconds since 1970.</param>
/// <param name="Day">A day of the player: the one of the first login is 1.</param>
public sealed record Letter(string Id, string Content, long From, int Day, int Level)
{
    public bool IsDue(long now, long day, int level) => now >= From && day >= Day && level >= Level;
}

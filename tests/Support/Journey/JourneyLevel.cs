namespace FernWick.Support;

/// <summary>How a player of <see cref="Journey"/> fared with one level, and stood at home after it.</summary>
/// <param name="Tries">With the one that was won.</param>
/// <param name="Left">The moves, or the seconds, that were left at the end.</param>
/// <param name="Moves">All that were made, in all tries.</param>
/// <param name="Won">The coins of the level.</param>
/// <param name="Seconds">Of the game's time, from home to home; a player thinks on top.</param>
/// <param name="SlowestFrame">On the way home, in milliseconds of work.</param>
public sealed record JourneyLevel(int Level, int Tries, int Left, int Moves, int Won, long Coins, long Gems, int Furniture, int Beauty,
    int Rooms, double Seconds, double SlowestFrame);

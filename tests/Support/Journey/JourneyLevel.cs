namespace FernWick.Support;

/// <summary>How a player of <see cref="Journey"/> fared with one level, and stood at home after it.</summary>
/// <param name="Tries">With the one that was won.</param>
/// <param name="Moves">All that were made, in all tries.</param>
/// <param name="Seconds">Of the game's time, from home to home; a player thinks on top.</param>
public sealed record JourneyLevel(int Level, int Tries, int Moves, int Furniture, int Beauty, double Seconds);

namespace FernWick.Game;

/// <summary>Random numbers that differ from run to run, unless the world is given a source that repeats.</summary>
public static class QRandom
{
    /// <summary>The source of all randomness outside the rules of the board.</summary>
    public static Random Source => World.IsRunning ? World.Current.Find<Random>() ?? Random.Shared : Random.Shared;

    public static int NextRandom() => Source.Next();

    /// <summary>From 0 up to, not including, max.</summary>
    public static int NextRandom(int max) => Source.Next(max);

    /// <summary>From min up to, not including, max.</summary>
    public static int NextRandom(int min, int max) => Source.Next(min, max);

    public static double NextDouble() => Source.NextDouble();
}

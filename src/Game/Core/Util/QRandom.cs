namespace FernWick.Game;

/// <summary>Random numbers that differ from run to run.</summary>
public static class QRandom
{
    public static int NextRandom() => System.Random.Shared.Next();

    /// <summary>From 0 up to, not including, max.</summary>
    public static int NextRandom(int max) => System.Random.Shared.Next(max);

    /// <summary>From min up to, not including, max.</summary>
    public static int NextRandom(int min, int max) => System.Random.Shared.Next(min, max);

    public static double NextDouble() => System.Random.Shared.NextDouble();
}

namespace FernWick.Game;

/// <summary>Deterministic random numbers: one seed gives the same sequence on every machine. Each draw advances it by one step.</summary>
public sealed class QConsistentRandom(int seed)
{
    int _seed = seed;

    public void SetSeed(int seed) => _seed = seed;

    /// <summary>A number from 0 up to, not including, 1.</summary>
    public double Random()
    {
        double x = ExactSine.Of(_seed) * 10000.0;
        _seed = unchecked(_seed + 1);
        return Math.Abs(x - Math.Truncate(x));
    }

    /// <summary>A whole number from min to max, both included.</summary>
    public int Range(int min, int max) => unchecked(min + (int)(Random() * (max - min + 1)));
}

namespace FernWick.Game;

/// <summary>
/// The sine of a whole number of radians, equal to the last bit on every machine. Boards and weekly levels are
/// drawn from it, and the sine of the system's library differs from one system to the next.
/// </summary>
/// <remarks>Whole numbers only, down to the last rounding: the error stays below 0.51 units in the last place.</remarks>
public static class ExactSine
{
    // Pi with 94 binary places, and the 64 places that follow.
    static readonly UInt128 Pi = new(0xc90fdaa2, 0x2168c234c4c6628b);
    const ulong PiTail = 0x80dc1cd129024e08;

    // sin x / x = 1 - x²/3! + x⁴/5! - x⁶/7! …, in powers of x²/4, which is below 1. 62 binary places.
    static readonly ulong[] Series = MakeSeries();

    public static double Of(int radians)
    {
        // Take off half turns until at most a quarter turn is left, in either direction.
        ulong angle = (ulong)Math.Abs((long)radians);
        ulong halfTurns = (ulong)(angle * (1 / Math.PI) + 0.5);
        var rest = (Int128)((UInt128)angle << 94) - (Int128)(halfTurns * Pi) - (Int128)((halfTurns * (UInt128)PiTail) >> 64);
        if (rest == 0) return 0;

        bool negative = rest < 0 ^ radians < 0 ^ (halfTurns & 1) == 1;
        var size = (UInt128)Int128.Abs(rest);

        ulong x = (ulong)(size >> 32);
        ulong quarterSquare = Math.BigMul(x, x, out _);
        ulong ratio = 0;
        for (int i = Series.Length - 1; i >= 0; i--) ratio = Series[i] - Product(quarterSquare, ratio);

        int zeros = (int)UInt128.LeadingZeroCount(size);
        double sine = Math.ScaleB(Product((ulong)(size << zeros >> 64), ratio), -30 - zeros);
        return negative ? -sine : sine;
    }

    static ulong[] MakeSeries()
    {
        var series = new ulong[14];
        series[0] = 1UL << 62;
        for (uint i = 1; i < series.Length; i++) series[i] = series[i - 1] * 2 / (i * (2 * i + 1));
        return series;
    }

    static ulong Product(ulong a, ulong b)
    {
        ulong high = Math.BigMul(a, b, out ulong low);
        return high << 2 | low >> 62;
    }
}

/*
 * Holds a colour in four bytes and blends, multiplies, parses and prints it, treating each channel
 * by itself, opacity included.
 */
using System.Globalization;

namespace FernWick.Engine;

/// <summary>Red, green, blue and opacity from 0 to 255, not premultiplied.</summary>
public readonly record struct Color(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Color White = new(255, 255, 255);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(255, 255, 255, 0);

    public float Alpha => A / 255f;
    public Color WithAlpha(float alpha) => this with { A = (byte)MathF.Round(Math.Clamp(alpha, 0, 1) * 255) };

    public static Color Lerp(Color a, Color b, float t) => new(Mix(a.R, b.R, t), Mix(a.G, b.G, t), Mix(a.B, b.B, t), Mix(a.A, b.A, t));

    /// <summary>
    /// A factor of 255 leaves a channel as it is; the division drops the fraction, so 128 times 128
    /// gives 64.
    /// </summary>
    public static Color operator *(Color a, Color b) =>
        new((byte)(a.R * b.R / 255), (byte)(a.G * b.G / 255), (byte)(a.B * b.B / 255), (byte)(a.A * b.A / 255));

    /// <summary>Reads #RGB, #RRGGBB or #RRGGBBAA.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // Set before the checks, so a failed parse hands back white.
        color = White;
        if (text.Length is not (4 or 7 or 9) || text[0] != '#') return false;
        if (!uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint n)) return false;
        // The length includes the '#'. Times 17 doubles a short form's digit: 8 becomes 0x88,
        // which is 136.
        color = text.Length switch
        {
            4 => new((byte)((n >> 8 & 15) * 17), (byte)((n >> 4 & 15) * 17), (byte)((n & 15) * 17)),
            7 => new((byte)(n >> 16), (byte)(n >> 8), (byte)n),
            _ => new((byte)(n >> 24), (byte)(n >> 16), (byte)(n >> 8), (byte)n),
        };
        return true;
    }

    public override string ToString() => A == 255 ? $"#{R:X2}{G:X2}{B:X2}" : $"#{R:X2}{G:X2}{B:X2}{A:X2}";

    /// <summary>
    /// An overshooting ease can take t outside 0 to 1: from 200 to 255 at 1.1 the sum rounds to
    /// 260, which the clamp holds at 255.
    /// </summary>
    static byte Mix(byte a, byte b, float t) => (byte)Math.Clamp(MathF.Round(a + (b - a) * t), 0, 255);
}

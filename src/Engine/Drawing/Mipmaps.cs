using System.Runtime.InteropServices;
using SkiaSharp;

namespace FernWick.Engine;

/// <summary>
/// A decoded sheet with its mipmaps. They lie outside the managed heap, which would keep their memory long after the upload.
/// </summary>
sealed class Mipmaps : IDisposable
{
    readonly List<SKBitmap> _levels;

    /// <param name="isHalved">The picture itself is left out: the first level is half as wide and high.</param>
    public Mipmaps(SKBitmap picture, bool isHalved)
    {
        _levels = [picture];
        while (_levels[^1] is { Width: > 1 } or { Height: > 1 }) _levels.Add(Half(_levels[^1]));
        if (!isHalved) return;
        picture.Dispose();
        _levels.RemoveAt(0);
    }

    public IReadOnlyList<SKBitmap> Levels => _levels;

    public static Span<uint> PixelsOf(SKBitmap picture) => MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());

    /// <summary>The next mipmap level: half as large, each pixel the mean of four.</summary>
    static SKBitmap Half(SKBitmap picture)
    {
        int fullWidth = picture.Width, fullHeight = picture.Height;
        int width = Math.Max(fullWidth / 2, 1), height = Math.Max(fullHeight / 2, 1);
        var half = new SKBitmap(Pixels.Info(width, height));
        Span<uint> from = PixelsOf(picture), to = PixelsOf(half);
        for (int y = 0; y < height; y++)
        {
            ReadOnlySpan<uint> upper = from.Slice(Math.Min(y * 2, fullHeight - 1) * fullWidth, fullWidth);
            ReadOnlySpan<uint> lower = from.Slice(Math.Min(y * 2 + 1, fullHeight - 1) * fullWidth, fullWidth);
            Span<uint> target = to.Slice(y * width, width);
            for (int x = 0; x < width; x++)
            {
                int left = Math.Min(x * 2, fullWidth - 1), right = Math.Min(left + 1, fullWidth - 1);
                target[x] = Mean(upper[left], upper[right], lower[left], lower[right]);
            }
        }
        return half;
    }

    /// <summary>Two channels at a time, each with room above it for the sum.</summary>
    static uint Mean(uint a, uint b, uint c, uint d)
    {
        const uint Odd = 0x00FF00FF, Rounding = 0x00020002;
        uint low = (a & Odd) + (b & Odd) + (c & Odd) + (d & Odd) + Rounding;
        uint high = (a >> 8 & Odd) + (b >> 8 & Odd) + (c >> 8 & Odd) + (d >> 8 & Odd) + Rounding;
        return low >> 2 & Odd | (high >> 2 & Odd) << 8;
    }

    public void Dispose() => _levels.ForEach(level => level.Dispose());
}

using System.Runtime.InteropServices;
using SkiaSharp;

namespace FernWick.Engine;

/// <summary>A picture in memory: rows from top to bottom, each pixel as ABGR, with premultiplied alpha.</summary>
public sealed class Pixels(int width, int height, uint[] data)
{
    public Pixels(int width, int height) : this(width, height, new uint[width * height]) { }

    public int Width { get; } = width;
    public int Height { get; } = height;
    public uint[] Data { get; } = data;

    internal static SKImageInfo Info(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Reads PNG, JPEG or WebP.</summary>
    internal static Pixels Decode(SKData file)
    {
        using SKBitmap bitmap = DecodeBitmap(file);
        return new Pixels(bitmap.Width, bitmap.Height, Mipmaps.PixelsOf(bitmap).ToArray());
    }

    /// <summary>The same outside the managed heap.</summary>
    internal static SKBitmap DecodeBitmap(SKData file)
    {
        using (file)
        {
            using SKCodec codec = SKCodec.Create(file) ?? throw new InvalidDataException("This is no picture that can be read.");
            var bitmap = new SKBitmap(Info(codec.Info.Width, codec.Info.Height));
            SKCodecResult result = codec.GetPixels(bitmap.Info, bitmap.GetPixels());
            if (result is SKCodecResult.Success) return bitmap;
            bitmap.Dispose();
            throw new InvalidDataException($"The picture is damaged: {result}.");
        }
    }

    internal SKBitmap ToBitmap()
    {
        var bitmap = new SKBitmap(Info(Width, Height));
        Data.CopyTo(Mipmaps.PixelsOf(bitmap));
        return bitmap;
    }

    /// <summary>Magenta and yellow squares: nobody overlooks them.</summary>
    internal static Pixels Placeholder(int width, int height)
    {
        var pixels = new Pixels(width, height);
        for (int i = 0; i < pixels.Data.Length; i++) pixels.Data[i] = (i % width / 16 + i / width / 16) % 2 == 0 ? 0xFFFF00FF : 0xFF00FFFF;
        return pixels;
    }

    public byte[] ToJpeg(int quality = 90) => Encode(SKEncodedImageFormat.Jpeg, quality);
    public byte[] ToPng() => Encode(SKEncodedImageFormat.Png, 100);

    byte[] Encode(SKEncodedImageFormat format, int quality) => Use(at =>
    {
        using var map = new SKPixmap(Info(Width, Height), at);
        using SKData data = map.Encode(format, quality)
            ?? throw new InvalidOperationException($"A picture of {Width} x {Height} pixels can't be written as {format}.");
        return data.ToArray();
    });

    internal T Use<T>(Func<nint, T> action)
    {
        var handle = GCHandle.Alloc(Data, GCHandleType.Pinned);
        try { return action(handle.AddrOfPinnedObject()); }
        finally { handle.Free(); }
    }

    internal static Pixels PartOf(ReadOnlySpan<uint> whole, int wholeWidth, int x, int y, int width, int height)
    {
        var part = new Pixels(width, height);
        for (int row = 0; row < height; row++) whole.Slice((y + row) * wholeWidth + x, width).CopyTo(part.Data.AsSpan(row * width));
        return part;
    }

    /// <summary>Changes these pixels to shades of grey.</summary>
    internal Pixels ToGrey()
    {
        foreach (ref uint pixel in Data.AsSpan())
        {
            uint grey = ((pixel & 255) * 77 + (pixel >> 8 & 255) * 151 + (pixel >> 16 & 255) * 28) >> 8;
            pixel = pixel & 0xFF000000 | grey << 16 | grey << 8 | grey;
        }
        return this;
    }

    /// <summary>A white outline round what is solid, on a picture that is larger by <paramref name="rim"/> on each side.</summary>
    internal Pixels ToOutline(int rim)
    {
        var outline = new Pixels(Width + rim * 2, Height + rim * 2);
        using SKImage shape = Use(at => SKImage.FromPixelCopy(Info(Width, Height), at));
        outline.Use(at =>
        {
            using var surface = SKSurface.Create(Info(outline.Width, outline.Height), at, outline.Width * 4);
            // Shadows and glow are too faint to count as the thing itself.
            using var solid = SKColorFilter.CreateTable(Solid, White, White, White);
            using var filter = SKImageFilter.CreateColorFilter(solid);
            using var grown = SKImageFilter.CreateDilate(rim / 2, rim / 2, filter);
            using var soft = SKImageFilter.CreateBlur(rim / 6f, rim / 6f, grown);
            using var rimPaint = new SKPaint { ImageFilter = soft };
            using var holePaint = new SKPaint { ImageFilter = filter, BlendMode = SKBlendMode.DstOut };
            surface.Canvas.DrawImage(shape, rim, rim, SKSamplingOptions.Default, rimPaint);
            surface.Canvas.DrawImage(shape, rim, rim, SKSamplingOptions.Default, holePaint);
            surface.Flush();
            return 0;
        });
        return outline;
    }

    static readonly byte[] White = [.. Enumerable.Repeat((byte)255, 256)];
    static readonly byte[] Solid = [.. Enumerable.Range(0, 256).Select(a => (byte)Math.Clamp((a - 100) * 4, 0, 255))];
}

using SkiaSharp;

namespace FernWick.Engine;

/// <summary>
/// The source of one GPU texture: an atlas page, a large picture, or pixels made while the game runs. It can decode itself on any thread.
/// </summary>
sealed class Sheet(string name, int width, int height, Func<Pixels> decode)
{
    /// <summary>The smallest alpha that counts in a hit test, from 0 to 255.</summary>
    const int Solid = 26;
    const int MaskStep = 4;
    static readonly TimeSpan Lingering = TimeSpan.FromSeconds(2);

    readonly WeakReference<Pixels> _recent = new(null!);
    SKBitmap? _lingering;
    byte[]? _mask;

    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>An atlas page: many pictures share it.</summary>
    public bool IsPage { get; init; }

    /// <summary>It has two pixels for each unit at which its pictures are drawn: half its size will do in a small window.</summary>
    public bool IsDense { get; init; }

    /// <summary>Its upper left four by four pixels are white: plain rectangles can be drawn with it.</summary>
    public bool HasWhite { get; init; }

    string? FilePath { get; init; }

    /// <summary>The sheet's GPU texture and its loading state; null until the window asks for it.</summary>
    internal SheetTexture? Texture;

    /// <summary>Its pixels, which nobody may change. They are kept until the next garbage collection.</summary>
    public Pixels Decode()
    {
        lock (_recent)
        {
            if (_recent.TryGetTarget(out Pixels? pixels)) return pixels;
            pixels = decode();
            _mask ??= MaskOf(pixels.Data, pixels.Width, pixels.Height);
            _recent.SetTarget(pixels);
            return pixels;
        }
    }

    /// <summary>Its pixels outside the managed heap. The caller disposes of them.</summary>
    public SKBitmap DecodeBitmap()
    {
        if (FilePath is null) return Decode().ToBitmap();
        SKBitmap bitmap = Pixels.DecodeBitmap(Read(FilePath));
        _mask ??= MaskOf(Mipmaps.PixelsOf(bitmap), bitmap.Width, bitmap.Height);
        return bitmap;
    }

    /// <summary>A copy of some of its pixels. A page stays decoded for a moment: grey copies are often made one after the other.</summary>
    public Pixels Part(int x, int y, int width, int height)
    {
        lock (_recent)
        {
            if (FilePath is null) return Pixels.PartOf(Decode().Data, Width, x, y, width, height);
            if (_lingering is null) Task.Delay(Lingering).ContinueWith(_ => EndLingering(), TaskScheduler.Default);
            _lingering ??= DecodeBitmap();
            return Pixels.PartOf(Mipmaps.PixelsOf(_lingering), Width, x, y, width, height);
        }
    }

    void EndLingering()
    {
        lock (_recent)
        {
            _lingering?.Dispose();
            _lingering = null;
        }
    }

    public static Sheet OfFile(string name, string path, int width, int height, bool isPage, bool isDense) =>
        new(name, width, height, () => Pixels.Decode(Read(path)))
        {
            FilePath = path,
            IsPage = isPage,
            IsDense = isDense,
            HasWhite = isPage,
        };

    static SKData Read(string path) => SKData.Create(path) ?? throw new IOException($"{path} can't be read.");

    public static Sheet Of(string name, Pixels pixels, bool hasWhite = false) =>
        new(name, pixels.Width, pixels.Height, () => pixels) { HasWhite = hasWhite };

    public Sheet GreyPart(int x, int y, int width, int height) =>
        new(Name + " (grey)", width, height, () => Part(x, y, width, height).ToGrey());

    /// <summary>Whether the picture is opaque there, to within four pixels.</summary>
    public bool IsSolidAt(int x, int y)
    {
        if (_mask is null) Decode();
        return _mask![y / MaskStep * Columns(Width) + x / MaskStep] >= Solid;
    }

    static int Columns(int width) => (width + MaskStep - 1) / MaskStep;

    static byte[] MaskOf(ReadOnlySpan<uint> pixels, int width, int height)
    {
        int columns = Columns(width), rows = Columns(height);
        byte[] mask = new byte[columns * rows];
        for (int row = 0; row < rows; row++)
        {
            int y = Math.Min(row * MaskStep + MaskStep / 2, height - 1);
            for (int column = 0; column < columns; column++)
            {
                int x = Math.Min(column * MaskStep + MaskStep / 2, width - 1);
                mask[row * columns + column] = (byte)(pixels[y * width + x] >> 24);
            }
        }
        return mask;
    }
}

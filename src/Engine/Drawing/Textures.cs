using System.Collections.Concurrent;
using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;
using XnaRectangle = Microsoft.Xna.Framework.Rectangle;

namespace FernWick.Engine;

/// <summary>
/// Holds the sheets that the scene uses on the graphics device. They are decoded on other threads and uploaded in strips, a few
/// milliseconds in each frame, so that no frame waits for a large picture. A sheet goes some seconds after the last image that had it.
/// </summary>
sealed class Textures(GraphicsDevice device, World world) : IDisposable
{
    static readonly int MostDecoders = Math.Clamp(Environment.ProcessorCount / 2, 1, 3);
    const int StripPixels = 512 * 1024;
    const int MillisecondsInFrame = 4;
    const double SecondsKept = 4;

    /// <summary>
    /// Most atlas pages have two pixels for each unit. Up to this many on the screen, a window 768 pixels high, only their mipmaps are
    /// sampled, so the pages are uploaded from the first mipmap on: a quarter of the memory.
    /// </summary>
    const float LargestScaleOfHalvedPages = 0.72f;

    /// <summary>A decoded sheet, as far as it was uploaded.</summary>
    sealed class Upload(SheetTexture target, Mipmaps mipmaps)
    {
        public readonly SheetTexture Target = target;
        public readonly Mipmaps Mipmaps = mipmaps;
        public Texture2D? Texture;
        public int Level, Row;
    }

    readonly List<SheetTexture> _loaded = [], _waiting = [];
    readonly ConcurrentQueue<Upload> _decoded = new();
    readonly List<Image> _images = [];
    uint[] _strip = new uint[StripPixels];
    Upload? _underWay;
    int _decoders, _pixelsInFrame;
    double _nextSweep;

    /// <summary>Pixels for each unit of what is being drawn.</summary>
    public float Scale { get; set; } = 1;

    public bool IsBusy => _waiting.Count > 0 || _decoders > 0 || _underWay is not null || !_decoded.IsEmpty;

    /// <summary>What all textures take, with their mipmaps.</summary>
    public long Bytes => _loaded.Select(loaded => loaded.Texture!).Sum(t => t.Width * t.Height * (t.LevelCount > 1 ? 16L : 12L) / 3);

    double Now => world.Time.RealTotal;

    /// <summary>Loads the sheet in the background, unless it is there in the size that is needed.</summary>
    public void Request(Sheet sheet, Node? keeper = null)
    {
        SheetTexture texture = sheet.Texture ??= new SheetTexture(sheet);
        texture.LastUsed = Now;
        texture.Keeper = keeper ?? texture.Keeper;
        if (texture.IsLoading || IsFineEnough(texture)) return;
        texture.IsLoading = true;
        _waiting.Add(texture);
    }

    /// <summary>Loads the sheet inside this call.</summary>
    public void LoadNow(Sheet sheet)
    {
        SheetTexture texture = sheet.Texture ??= new SheetTexture(sheet);
        if (IsFineEnough(texture)) return;
        _waiting.Remove(texture);
        var upload = new Upload(texture, Decode(sheet, IsHalved(sheet)));
        while (!Continue(upload)) { }
    }

    bool IsHalved(Sheet sheet) => sheet.IsDense && Scale <= LargestScaleOfHalvedPages;

    bool IsFineEnough(SheetTexture loaded) =>
        loaded.Texture is { } texture && (texture.Width == loaded.Sheet.Width || IsHalved(loaded.Sheet));

    /// <summary>Once in each frame, before it is drawn.</summary>
    public void Update(TextPages texts, DrawList list)
    {
        foreach (DrawList.Call call in list.Calls)
        {
            if (call.Sheet is { Texture: null, HasWhite: true, IsPage: false }) Create(call.Sheet);
            Request(call.Sheet);
        }
        for (int i = 0; i < list.Wanted.Count; i++) Request(list.Wanted[i]);
        for (int i = 0; i < texts.Pages.Count; i++) UploadChanges(texts.Pages[i]);
        if (IsBusy) Work();
        if (Now >= _nextSweep) DropUnused();
    }

    /// <summary>
    /// Uploads a strip's worth of pixels even when the time is up: a slow device may spend all of it in the first call, and a small
    /// picture would then take a frame for each of its mipmaps.
    /// </summary>
    void Work()
    {
        _pixelsInFrame = 0;
        while (_decoders < MostDecoders && _waiting.Count > 0) BeginDecoding(TakeMostUrgent());
        long end = Stopwatch.GetTimestamp() + Stopwatch.Frequency * MillisecondsInFrame / 1000;
        do
        {
            if (_underWay is null && !_decoded.TryDequeue(out _underWay)) break;
            if (Continue(_underWay)) _underWay = null;
        }
        while (_pixelsInFrame < StripPixels || Stopwatch.GetTimestamp() < end);
    }

    /// <summary>What was drawn last is looked at now; of equal ones the first asked for.</summary>
    SheetTexture TakeMostUrgent()
    {
        int best = 0;
        for (int i = 1; i < _waiting.Count; i++)
            if (_waiting[i].LastUsed > _waiting[best].LastUsed) best = i;
        SheetTexture texture = _waiting[best];
        _waiting.RemoveAt(best);
        return texture;
    }

    void BeginDecoding(SheetTexture target)
    {
        bool isHalved = IsHalved(target.Sheet);
        Interlocked.Increment(ref _decoders);
        Task.Run(() =>
        {
            _decoded.Enqueue(new Upload(target, Decode(target.Sheet, isHalved)));
            Interlocked.Decrement(ref _decoders);
        });
    }

    static Mipmaps Decode(Sheet sheet, bool isHalved)
    {
        try { return new Mipmaps(sheet.DecodeBitmap(), isHalved); }
        catch (Exception e)
        {
            Log.Error($"The picture {sheet.Name} can't be read: {e.Message}");
            return new Mipmaps(Pixels.Placeholder(sheet.Width, sheet.Height).ToBitmap(), isHalved: false);
        }
    }

    /// <summary>One step: makes the texture, then strip by strip. True when it was the last.</summary>
    bool Continue(Upload upload)
    {
        SKBitmap level = upload.Mipmaps.Levels[upload.Level];
        if (upload.Texture is null)
        {
            upload.Texture = new Texture2D(device, level.Width, level.Height, true, SurfaceFormat.Color);
            return false;
        }
        int width = level.Width, rows = Math.Min(StripPixels / width, level.Height - upload.Row);
        Mipmaps.PixelsOf(level).Slice(upload.Row * width, rows * width).CopyTo(_strip);
        upload.Texture.SetData(upload.Level, new XnaRectangle(0, upload.Row, width, rows), _strip, 0, rows * width);
        _pixelsInFrame += rows * width;
        upload.Row += rows;
        if (upload.Row < level.Height) return false;
        upload.Row = 0;
        if (++upload.Level < upload.Mipmaps.Levels.Count) return false;

        upload.Mipmaps.Dispose();
        if (upload.Target.Sheet.Texture == upload.Target) Show(upload.Target, upload.Texture);
        else upload.Texture.Dispose(); // it was loaded at once meanwhile, and has gone again
        return true;
    }

    void Show(SheetTexture target, Texture2D texture)
    {
        if (target.Texture is null) _loaded.Add(target);
        else target.Texture.Dispose();
        target.Texture = texture;
        target.IsReady = true;
        target.IsLoading = false;
        target.LastUsed = Now;
    }

    /// <summary>A texture without mipmaps, for texts and plain colour.</summary>
    void Create(Sheet sheet)
    {
        var texture = new Texture2D(device, sheet.Width, sheet.Height, false, SurfaceFormat.Color);
        texture.SetData(sheet.Decode().Data);
        Show(sheet.Texture = new SheetTexture(sheet) { Keeper = world.Root }, texture);
    }

    void UploadChanges(TextPage page)
    {
        if (page.Changed.Count == 0) return;
        if (page.Sheet.Texture is null) Create(page.Sheet);
        else
        {
            Pixels pixels = page.Sheet.Decode();
            foreach (Rect part in page.Changed)
            {
                int x = (int)part.X, y = (int)part.Y, width = (int)part.Width, height = (int)part.Height;
                if (_strip.Length < width * height) _strip = new uint[width * height];
                for (int row = 0; row < height; row++)
                    pixels.Data.AsSpan((y + row) * pixels.Width + x, width).CopyTo(_strip.AsSpan(row * width));
                page.Sheet.Texture.Texture!.SetData(0, new XnaRectangle(x, y, width, height), _strip, 0, width * height);
            }
        }
        page.Changed.Clear();
    }

    /// <summary>Hidden images keep their textures too: the room below a story must be there at once when the story ends.</summary>
    void DropUnused()
    {
        _nextSweep = Now + 1;
        world.Root.GetAllBelow(_images, inactiveToo: true);
        foreach (Image image in _images) image.Picture?.Sheet.Texture?.LastUsed = Now;
        _images.Clear();

        for (int i = _loaded.Count - 1; i >= 0; i--)
        {
            SheetTexture loaded = _loaded[i];
            if (loaded.Keeper is { IsAlive: true }) loaded.LastUsed = Now;
            else loaded.Keeper = null;
            if (loaded.IsLoading || Now - loaded.LastUsed < SecondsKept) continue;
            Drop(loaded);
            _loaded.RemoveAt(i);
        }
    }

    static void Drop(SheetTexture loaded)
    {
        loaded.Texture!.Dispose();
        loaded.Sheet.Texture = null;
    }

    public void Dispose()
    {
        _loaded.ForEach(Drop);
        _loaded.Clear();
    }
}

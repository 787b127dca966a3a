using System.Collections.Concurrent;
using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;
using XnaRectangle = Microsoft.Xna.Framework.Rectangle;

namespace FernWick.Engine;

/// <summary>
/// Brings sheets to the graphics device. They are decoded on other threads and handed over in strips, a few milliseconds in each
/// frame, so that no frame waits for a large picture.
/// </summary>
sealed class Textures(GraphicsDevice device) : IDisposable
{
    static readonly int MostDecoders = Math.Clamp(Environment.ProcessorCount / 2, 1, 3);
    const int StripPixels = 512 * 1024;
    const int MillisecondsInFrame = 4;

    /// <summary>Above that many pixels, pictures go that haven't been drawn for a while.</summary>
    const long MostPixels = 96 * 1024 * 1024;
    const int FramesKept = 900, FramesKeptWhenReleased = 120;

    /// <summary>A decoded sheet with its smaller copies, as far as it was handed over.</summary>
    sealed class Delivery(SheetTexture target, List<Pixels> levels)
    {
        public readonly SheetTexture Target = target;
        public readonly List<Pixels> Levels = levels;
        public int Level, Row;
    }

    readonly List<SheetTexture> _loaded = [], _waiting = [];
    readonly ConcurrentQueue<Delivery> _decoded = new();
    Delivery? _underWay;
    int _decoders;
    long _frame, _pixels;

    public bool IsBusy => _waiting.Count > 0 || _decoders > 0 || _underWay is not null || !_decoded.IsEmpty;

    /// <summary>Loads the sheet in the background.</summary>
    public void Request(Sheet sheet)
    {
        if (sheet.Texture is not null) return;
        sheet.Texture = new SheetTexture(sheet) { LastFrame = _frame };
        _waiting.Add(sheet.Texture);
    }

    /// <summary>Loads the sheet inside this call.</summary>
    public void LoadNow(Sheet sheet)
    {
        if (sheet.Texture is { IsReady: true }) return;
        if (sheet.Texture is { } texture) _waiting.Remove(texture);
        var delivery = new Delivery(sheet.Texture = new SheetTexture(sheet) { LastFrame = _frame }, LevelsOf(sheet));
        while (!HandOver(delivery)) { }
    }

    /// <summary>Once in each frame, before it is drawn.</summary>
    public void Update(TextPages texts, DrawList list)
    {
        _frame++;
        foreach (DrawList.Call call in list.Calls)
        {
            if (call.Sheet.Texture is null)
            {
                if (call.Sheet.HasWhite && !call.Sheet.IsPage) Create(call.Sheet);
                else Request(call.Sheet);
            }
            call.Sheet.Texture!.LastFrame = _frame;
        }
        for (int i = 0; i < list.Wanted.Count; i++)
        {
            Request(list.Wanted[i]);
            list.Wanted[i].Texture!.LastFrame = _frame;
        }
        for (int i = 0; i < texts.Pages.Count; i++) HandOverChanges(texts.Pages[i]);
        if (IsBusy) Work();
        if (_frame % 60 == 0) DropUnused();
    }

    void Work()
    {
        while (_decoders < MostDecoders && _waiting.Count > 0) Decode(TakeMostUrgent());
        long end = Stopwatch.GetTimestamp() + Stopwatch.Frequency * MillisecondsInFrame / 1000;
        do
        {
            if (_underWay is null && !_decoded.TryDequeue(out _underWay)) break;
            if (HandOver(_underWay)) _underWay = null;
        }
        while (Stopwatch.GetTimestamp() < end);

        // Decoded pictures are large: their memory is given back as soon as all are there, beside the running game.
        if (!IsBusy) GC.Collect(2, GCCollectionMode.Optimized, blocking: false);
    }

    /// <summary>What was drawn last is looked at now; of equal ones the first asked for.</summary>
    SheetTexture TakeMostUrgent()
    {
        int best = 0;
        for (int i = 1; i < _waiting.Count; i++)
            if (_waiting[i].LastFrame > _waiting[best].LastFrame) best = i;
        SheetTexture texture = _waiting[best];
        _waiting.RemoveAt(best);
        return texture;
    }

    void Decode(SheetTexture target)
    {
        Interlocked.Increment(ref _decoders);
        Task.Run(() =>
        {
            _decoded.Enqueue(new Delivery(target, LevelsOf(target.Sheet)));
            Interlocked.Decrement(ref _decoders);
        });
    }

    static List<Pixels> LevelsOf(Sheet sheet)
    {
        List<Pixels> levels = [];
        try { levels.Add(sheet.Decode()); }
        catch (Exception e)
        {
            Log.Error($"The picture {sheet.Name} can't be read: {e.Message}");
            levels.Add(Pixels.Placeholder(sheet.Width, sheet.Height));
        }
        while (levels[^1] is { Width: > 1 } or { Height: > 1 }) levels.Add(levels[^1].Half());
        return levels;
    }

    /// <summary>One step: makes the texture, then strip by strip. True when it was the last.</summary>
    bool HandOver(Delivery delivery)
    {
        SheetTexture target = delivery.Target;
        if (target.Sheet.Texture != target)
        {
            Drop(target); // it was needed at once, and loaded anew
            return true;
        }
        if (target.Texture is null)
        {
            target.Texture = new Texture2D(device, target.Sheet.Width, target.Sheet.Height, true, SurfaceFormat.Color);
            _loaded.Add(target);
            _pixels += (long)target.Sheet.Width * target.Sheet.Height;
            return false;
        }
        Pixels pixels = delivery.Levels[delivery.Level];
        int rows = Math.Min(Math.Max(StripPixels / pixels.Width, 1), pixels.Height - delivery.Row);
        target.Texture.SetData(delivery.Level, new XnaRectangle(0, delivery.Row, pixels.Width, rows),
            pixels.Data, delivery.Row * pixels.Width, rows * pixels.Width);
        delivery.Row += rows;
        if (delivery.Row < pixels.Height) return false;
        delivery.Row = 0;
        target.IsReady = ++delivery.Level == delivery.Levels.Count;
        return target.IsReady;
    }

    /// <summary>A texture without smaller copies, for texts and plain colour.</summary>
    SheetTexture Create(Sheet sheet)
    {
        var texture = new SheetTexture(sheet)
        {
            Texture = new Texture2D(device, sheet.Width, sheet.Height, false, SurfaceFormat.Color),
            IsReady = true,
            IsLasting = true
        };
        texture.Texture.SetData(sheet.Decode().Data);
        _loaded.Add(texture);
        return sheet.Texture = texture;
    }

    uint[] _strip = new uint[64 * 1024];

    void HandOverChanges(TextPage page)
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

    void DropUnused()
    {
        bool isFull = _pixels > MostPixels;
        for (int i = _loaded.Count - 1; i >= 0; i--)
        {
            SheetTexture texture = _loaded[i];
            if (texture.IsLasting || texture.Sheet.IsPage || !texture.IsReady) continue;
            long unusedFrames = _frame - texture.LastFrame;
            if (texture.IsReleased ? unusedFrames < FramesKeptWhenReleased : !isFull || unusedFrames < FramesKept) continue;
            texture.Sheet.Texture = null;
            Drop(texture);
        }
    }

    void Drop(SheetTexture texture)
    {
        if (!_loaded.Remove(texture)) return;
        _pixels -= (long)texture.Sheet.Width * texture.Sheet.Height;
        texture.Texture!.Dispose();
    }

    public void Dispose()
    {
        foreach (SheetTexture texture in _loaded)
        {
            texture.Texture?.Dispose();
            texture.Sheet.Texture = null;
        }
        _loaded.Clear();
    }
}

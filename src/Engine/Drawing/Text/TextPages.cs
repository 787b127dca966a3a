using System.Runtime.InteropServices;
using SkiaSharp;

namespace FernWick.Engine;

/// <summary>The place of a painted text in a text atlas.</summary>
sealed class TextSpot
{
    public required TextBlock Block;
    public required TextPage Page;
    public required int X, Y, Width, Height;

    /// <summary>Pixels for each unit of the text.</summary>
    public required float Scale;
    public long LastFrame;

    /// <summary>The bounds of the non-empty pixels; only those are drawn.</summary>
    public int InkX, InkY, InkWidth, InkHeight;
}

/// <summary>The text atlas: keeps all texts on the screen painted in a few textures, and evicts the least recently used.</summary>
sealed class TextPages
{
    const int Gap = 1;

    /// <summary>
    /// The largest text stays this far below a page's size: with its gap, and rounded up to a row's height, it must still fit.
    /// </summary>
    const int Margin = 16;

    readonly List<TextPage> _pages = [];

    public IReadOnlyList<TextPage> Pages => _pages;
    public long Frame { get; private set; }

    public void BeginFrame() => Frame++;

    /// <summary>Makes the first page before there is a text.</summary>
    public void Prepare()
    {
        if (_pages.Count == 0) _pages.Add(new TextPage());
    }

    /// <summary>
    /// The text, painted for that scale. While the scale changes, the painted one is stretched; it is painted anew when the scale has
    /// come to rest.
    /// </summary>
    public TextSpot Find(TextBlock block, float scale, float restScale)
    {
        TextSpot? spot = block.Spot;
        bool isAtRest = block.LastScale == scale;
        block.LastScale = scale;
        if (spot is null || (isAtRest && MathF.Abs(scale / spot.Scale - 1) > 0.004f))
        {
            // A text that is scaling up is painted at its final scale right away.
            if (spot is null && !isAtRest && scale < restScale && scale > restScale * 0.5f) scale = restScale;
            block.Release();
            spot = block.Spot = Paint(block, scale);
        }
        spot.LastFrame = Frame;
        return spot;
    }

    TextSpot Paint(TextBlock block, float scale)
    {
        Vector2 units = block.Size + new Vector2(block.Overhang * 2);
        scale = MathF.Min(scale, MathF.Min((TextPage.Width - Margin) / units.X, (TextPage.Height - Margin) / units.Y));
        int width = (int)MathF.Ceiling(units.X * scale) + 1, height = (int)MathF.Ceiling(units.Y * scale) + 1;
        TextSpot spot = MakeRoom(block, width, height, scale);
        spot.Page.Paint(spot);
        return spot;
    }

    TextSpot MakeRoom(TextBlock block, int width, int height, float scale)
    {
        for (int attempt = 0; ; attempt++)
        {
            foreach (TextPage page in _pages)
                if (page.TryTake(width + Gap, height + Gap, out int x, out int y))
                {
                    var spot = new TextSpot { Block = block, Page = page, X = x, Y = y, Width = width, Height = height, Scale = scale };
                    page.Spots.Add(spot);
                    return spot;
                }
            if (attempt == 0) foreach (TextPage page in _pages) page.DropOlderThan(Frame - 120);
            else if (attempt == 1 && _pages.Count >= 3) foreach (TextPage page in _pages) page.DropOlderThan(Frame - 1);
            else _pages.Add(new TextPage());
        }
    }
}

/// <summary>One texture of texts, filled in rows.</summary>
sealed class TextPage
{
    public const int Width = 2048, Height = 1024;

    /// <summary>The upper left pixels are white, for plain rectangles between texts.</summary>
    const int White = 4;

    readonly record struct Gap(int X, int Width);

    sealed record Row(int Y, int Height)
    {
        public readonly List<Gap> Gaps = [new(0, TextPage.Width)];
        public bool IsEmpty => Gaps.Count == 1 && Gaps[0].Width == TextPage.Width;
    }

    readonly List<Row> _rows = [new(White, TextPage.Height - White)];
    readonly uint[] _data = GC.AllocateArray<uint>(Width * Height, pinned: true);

    public TextPage()
    {
        for (int y = 0; y < White; y++) _data.AsSpan(y * Width, White).Fill(uint.MaxValue);
        Changed.Add(new(0, 0, White, White));
        Sheet = Sheet.Of("texts", new Pixels(Width, Height, _data), hasWhite: true);
    }

    public Sheet Sheet { get; }
    public List<TextSpot> Spots { get; } = [];

    /// <summary>The dirty rectangles, which are still to be uploaded, in pixels.</summary>
    public List<Rect> Changed { get; } = [];

    public void Paint(TextSpot spot)
    {
        nint place = Marshal.UnsafeAddrOfPinnedArrayElement(_data, spot.Y * Width + spot.X);
        using SKSurface surface = SKSurface.Create(Pixels.Info(spot.Width, spot.Height), place, Width * 4);
        SKCanvas canvas = surface.Canvas;
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(spot.Scale);
        canvas.Translate(spot.Block.Overhang, spot.Block.Overhang);
        spot.Block.Paint(canvas);
        surface.Flush();
        FindInk(spot);
        Changed.Add(new(spot.X, spot.Y, spot.Width, spot.Height));
    }

    void FindInk(TextSpot spot)
    {
        int left = spot.Width, right = 0, top = spot.Height, bottom = 0;
        for (int y = 0; y < spot.Height; y++)
        {
            ReadOnlySpan<uint> row = _data.AsSpan((spot.Y + y) * Width + spot.X, spot.Width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            (top, bottom) = (Math.Min(top, y), y + 1);
        }
        (spot.InkX, spot.InkY, spot.InkWidth, spot.InkHeight) = (left, top, Math.Max(right - left, 0), Math.Max(bottom - top, 0));
    }

    /// <summary>Takes the place from the lowest row that is high enough, or cuts a new row from an empty one.</summary>
    public bool TryTake(int width, int height, out int x, out int y)
    {
        height = (height + 7) / 8 * 8;
        Row? best = null;
        foreach (Row row in _rows)
        {
            if (row.Height < height || (best is not null && row.Height >= best.Height)) continue;
            if (!row.IsEmpty && row.Height > height * 1.5f) continue;
            foreach (Gap gap in row.Gaps)
                if (gap.Width >= width) { best = row; break; }
        }
        (x, y) = (0, 0);
        if (best is null) return false;

        if (best.IsEmpty && best.Height > height)
        {
            int index = _rows.IndexOf(best);
            _rows[index] = new Row(best.Y, height);
            _rows.Insert(index + 1, new Row(best.Y + height, best.Height - height));
            best = _rows[index];
        }
        int place = best.Gaps.FindIndex(g => g.Width >= width);
        Gap taken = best.Gaps[place];
        if (taken.Width == width) best.Gaps.RemoveAt(place);
        else best.Gaps[place] = new(taken.X + width, taken.Width - width);
        (x, y) = (taken.X, best.Y);
        return true;
    }

    public void DropOlderThan(long frame)
    {
        for (int i = Spots.Count - 1; i >= 0; i--)
        {
            TextSpot spot = Spots[i];
            if (spot.LastFrame >= frame) continue;
            if (spot.Block.Spot == spot) spot.Block.Spot = null;
            Spots.RemoveAt(i);
            GiveBack(spot);
        }
        for (int i = _rows.Count - 1; i > 0; i--)
        {
            if (!_rows[i].IsEmpty || !_rows[i - 1].IsEmpty) continue;
            _rows[i - 1] = new Row(_rows[i - 1].Y, _rows[i - 1].Height + _rows[i].Height);
            _rows.RemoveAt(i);
        }
    }

    void GiveBack(TextSpot spot)
    {
        List<Gap> gaps = _rows.Find(r => r.Y == spot.Y)!.Gaps;
        var gap = new Gap(spot.X, spot.Width + 1);
        int at = gaps.FindIndex(g => g.X > gap.X);
        if (at < 0) at = gaps.Count;
        gaps.Insert(at, gap);
        if (at + 1 < gaps.Count && gap.X + gap.Width == gaps[at + 1].X)
        {
            gaps[at] = gap = gap with { Width = gap.Width + gaps[at + 1].Width };
            gaps.RemoveAt(at + 1);
        }
        if (at > 0 && gaps[at - 1].X + gaps[at - 1].Width == gap.X)
        {
            gaps[at - 1] = gaps[at - 1] with { Width = gaps[at - 1].Width + gap.Width };
            gaps.RemoveAt(at);
        }
    }
}

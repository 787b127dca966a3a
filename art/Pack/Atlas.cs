using SkiaSharp;

namespace FernWick.Pack;

/// <summary>Lays small pictures on shared pages, so that the game draws many of them at once.</summary>
public static class Atlas
{
    /// <summary>The most that every graphics device takes: each change of page costs a draw call.</summary>
    const int PageWidth = 4096, PageHeight = 4096;

    /// <summary>
    /// Each picture's border pixels go on for four pixels, and pictures begin at multiples of four: so no neighbour shines through, even
    /// when the page is drawn at a quarter of its size.
    /// </summary>
    const int Border = 4;

    readonly record struct Place(Source Source, SKBitmap Picture, int Page, int X, int Y);

    public static void Pack(string name, List<Source> sources, Output output)
    {
        List<(Source Source, SKBitmap Picture)> pictures = [.. sources.AsParallel().AsOrdered().Select(s => (s, Read(s)))];
        List<Place> places = Lay(pictures);
        var pages = places.GroupBy(p => p.Page).OrderBy(g => g.Key).ToList();
        List<(string File, List<Place> Places, int Height)> work = [];
        foreach (var page in pages)
        {
            int height = page.Max(p => p.Y + Padded(p.Picture.Height)) + 3 & ~3;
            string file = $"{name}_{page.Key}.png";
            int sheet = output.AddSheet(file, PageWidth, height, name);
            foreach (Place p in page)
                output.AddPicture(p.Source, sheet, SKRectI.Create(p.X + Border, p.Y + Border, p.Picture.Width, p.Picture.Height));
            work.Add((file, [.. page], height));
        }
        Parallel.ForEach(work, w => Paint(output.PathOf(w.File), w.Places, w.Height));
        foreach (var (_, picture) in pictures) picture.Dispose();
    }

    static SKBitmap Read(Source source)
    {
        SKBitmap picture = Read(source.File);
        if (!source.IsShadow) return picture;
        using (picture) return SoftShadow.Draw(picture);
    }

    static SKBitmap Read(string file)
    {
        using SKCodec codec = SKCodec.Create(file) ?? throw new InvalidDataException($"{file} can't be read.");
        var picture = new SKBitmap(new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        if (codec.GetPixels(picture.Info, picture.GetPixels()) != SKCodecResult.Success)
            throw new InvalidDataException($"{file} is damaged.");
        return picture;
    }

    static int Padded(int length) => (length + 3 & ~3) + Border * 2;

    /// <summary>The highest first, in rows: on each page there is room in the first row that is wide enough.</summary>
    static List<Place> Lay(List<(Source Source, SKBitmap Picture)> pictures)
    {
        List<Place> places = [];
        List<(int Page, int Y, int Height, int Used)> rows = [];
        List<int> used = [];
        foreach (var (source, picture) in pictures.OrderByDescending(p => p.Picture.Height).ThenByDescending(p => p.Picture.Width))
        {
            int width = Padded(picture.Width), height = Padded(picture.Height);
            int row = rows.FindIndex(r => r.Height >= height && r.Used + width <= PageWidth);
            if (row < 0)
            {
                int page = used.FindIndex(u => u + height <= PageHeight);
                if (page < 0)
                {
                    page = used.Count;
                    used.Add(0);
                }
                // The first row of a page leaves its corner free for white.
                rows.Add((page, used[page], height, used[page] == 0 ? Border * 2 : 0));
                used[page] += height;
                row = rows.Count - 1;
            }
            var (on, y, full, from) = rows[row];
            places.Add(new(source, picture, on, from, y));
            rows[row] = (on, y, full, from + width);
        }
        return places;
    }

    static void Paint(string file, List<Place> places, int height)
    {
        using var page = new SKBitmap(new SKImageInfo(PageWidth, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        page.Erase(SKColors.Transparent);
        Span<uint> pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(page.GetPixelSpan());
        for (int y = 0; y < Border; y++) pixels.Slice(y * PageWidth, Border).Fill(uint.MaxValue);
        foreach (Place place in places) Copy(place, pixels);
        using var data = page.Encode(SKEncodedImageFormat.Png, 100);
        using FileStream stream = File.Create(file);
        data.SaveTo(stream);
    }

    static void Copy(Place place, Span<uint> pixels)
    {
        SKBitmap picture = place.Picture;
        ReadOnlySpan<uint> source = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
        for (int y = -Border; y < picture.Height + Border; y++)
        {
            ReadOnlySpan<uint> from = source.Slice(Math.Clamp(y, 0, picture.Height - 1) * picture.Width, picture.Width);
            Span<uint> to = pixels.Slice((place.Y + Border + y) * PageWidth + place.X, picture.Width + Border * 2);
            to[..Border].Fill(from[0]);
            from.CopyTo(to[Border..]);
            to[^Border..].Fill(from[^1]);
        }
    }
}

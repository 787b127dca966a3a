using System.Runtime.InteropServices;

namespace FernWick.Engine;

/// <summary>A vertex as the GPU takes it, with premultiplied colour.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Vertex
{
    public float X, Y, Z;
    public uint Color;
    public float U, V;
}

/// <summary>
/// Gathers what is drawn in a frame in batches of one texture each. A quad joins an earlier batch when nothing drawn since then lies
/// below it, so that a list of rows with pictures and texts takes two or three batches and not two for each row.
/// </summary>
sealed class DrawList : IDrawList
{
    public const int MostQuads = 8192;

    /// <summary>Leaves room for the batches of single pictures between two others.</summary>
    const int DepthStep = 32;

    struct Batch
    {
        public Sheet Sheet;
        public bool HasScissor;
        public Rect Scissor;
        public Vector2 Min, Max;
        public int First, Last, Count;

        /// <summary>The key by which batches are sorted and drawn.</summary>
        public ushort Depth;
    }

    /// <summary>One draw call.</summary>
    public readonly record struct Call(Sheet Sheet, Rect? Scissor, int FirstQuad, int Quads);

    readonly Sheet _white = Sheet.Of("white", WhitePixels(), hasWhite: true);

    readonly TextPages _texts;
    readonly Coverage _coverage = new();
    Vertex[] _vertices = new Vertex[4096], _sorted = new Vertex[4096];
    int[] _next = new int[1024];
    Batch[] _batches = new Batch[64];
    int _quads, _count;

    Matrix3x2 _place;
    bool _isUpright;
    float _alpha;
    Rect _clip, _view;
    float _scale;

    public DrawList(TextPages texts) => _texts = texts;

    public bool Additive { get; set; }
    public List<Call> Calls { get; } = [];
    public int QuadCount => _quads;

    /// <summary>True: pictures that aren't loaded get no stand-ins, because the caller loads them before it draws.</summary>
    public bool ShowsAll { get; set; }

    /// <summary>Sheets that must be loaded although a stand-in is drawn in their place.</summary>
    public List<Sheet> Wanted { get; } = [];

    /// <summary>The vertices in the order of the draw calls, four for each quad.</summary>
    public Vertex[] Vertices => _sorted;

    /// <summary>Begins a new picture with that many pixels for each unit.</summary>
    /// <param name="view">What lies outside of it can't be seen anyway.</param>
    public void Begin(float scale, Rect view = default)
    {
        (_scale, _view) = (scale, view);
        _quads = _count = 0;
        _coverage.Clear(view == default ? new(0, 0, World.ReferenceHeight * 16 / 9, World.ReferenceHeight) : view);
        Wanted.Clear();
        _texts.BeginFrame();
    }

    public void Add(Graphic graphic, in Matrix3x2 place, float alpha, Rect clip)
    {
        _place = place;
        _isUpright = place.M12 == 0 && place.M21 == 0;
        _alpha = alpha;
        _clip = clip;
        Additive = false;
        graphic.Draw(this);
    }

    /// <summary>Adds a picture of a part of the world, which is drawn over that part.</summary>
    public void Add(Picture picture, Rect part, float alpha, Rect clip)
    {
        _place = Matrix3x2.Identity;
        _isUpright = true;
        _alpha = alpha;
        _clip = clip;
        Additive = false;
        Picture(picture, new(0, 0, picture.Width, picture.Height), part, Color.White);
    }

    public void Picture(Picture picture, Rect source, Rect target, Color color)
    {
        if (color.A == 0) return;
        picture = Ready(picture);
        Sheet sheet = picture.Sheet;
        float u = 1f / sheet.Width, v = 1f / sheet.Height;
        float left = (picture.X + source.X) * u, right = left + source.Width * u;
        float top = (picture.Y + source.Y) * v, bottom = top + source.Height * v;
        Rectangle(sheet, target, left, top, right, bottom, Multiplied(color));
    }

    /// <summary>The picture, or what is shown in its place until it is loaded.</summary>
    Picture Ready(Picture picture)
    {
        if (picture.StandIn is null || ShowsAll || picture.Sheet.Texture is { IsReady: true }) return picture;
        Wanted.Add(picture.Sheet);
        return picture.StandIn;
    }

    public void Plain(Rect target, Color color)
    {
        if (color.A == 0) return;
        Sheet sheet = SheetWithWhite();
        float u = 2f / sheet.Width, v = 2f / sheet.Height;
        Rectangle(sheet, target, u, v, u, v, Multiplied(color));
    }

    /// <summary>A sheet with white pixels for plain colour. It must be loaded already, or the colour would be missing too.</summary>
    Sheet SheetWithWhite() =>
        _count > 0 && _batches[_count - 1].Sheet is { HasWhite: true } last && (ShowsAll || last.Texture is { IsReady: true })
            ? last : _white;

    void Rectangle(Sheet sheet, Rect target, float left, float top, float right, float bottom, uint color)
    {
        float x0 = target.X, y0 = target.Y, x1 = x0 + target.Width, y1 = y0 + target.Height;
        if (!_isUpright)
        {
            Shape(sheet,
                Corner(x0, y1, left, top, color), Corner(x1, y1, right, top, color),
                Corner(x1, y0, right, bottom, color), Corner(x0, y0, left, bottom, color));
            return;
        }

        x0 = x0 * _place.M11 + _place.M31;
        x1 = x1 * _place.M11 + _place.M31;
        y0 = y0 * _place.M22 + _place.M32;
        y1 = y1 * _place.M22 + _place.M32;
        if (x0 > x1) (x0, x1, left, right) = (x1, x0, right, left);
        if (y0 > y1) (y0, y1, top, bottom) = (y1, y0, bottom, top);
        float clipX = _clip.X + _clip.Width, clipY = _clip.Y + _clip.Height;
        if (x1 <= _clip.X || y1 <= _clip.Y || x0 >= clipX || y0 >= clipY || x1 <= x0 || y1 <= y0) return;

        // Clipped on the CPU, so that the quad needs no scissor rectangle and no batch of its own.
        if (x0 < _clip.X) { left += (right - left) * (_clip.X - x0) / (x1 - x0); x0 = _clip.X; }
        if (x1 > clipX) { right -= (right - left) * (x1 - clipX) / (x1 - x0); x1 = clipX; }
        if (y0 < _clip.Y) { bottom -= (bottom - top) * (_clip.Y - y0) / (y1 - y0); y0 = _clip.Y; }
        if (y1 > clipY) { top += (bottom - top) * (y1 - clipY) / (y1 - y0); y1 = clipY; }

        Span<Vertex> quad = Take(sheet, false, x0, y0, x1, y1);
        quad[0] = new Vertex { X = x0, Y = y1, Color = color, U = left, V = top };
        quad[1] = new Vertex { X = x1, Y = y1, Color = color, U = right, V = top };
        quad[2] = new Vertex { X = x1, Y = y0, Color = color, U = right, V = bottom };
        quad[3] = new Vertex { X = x0, Y = y0, Color = color, U = left, V = bottom };
    }

    public void Quad(Picture? picture, in DrawPoint a, in DrawPoint b, in DrawPoint c, in DrawPoint d)
    {
        picture = picture is null ? null : Ready(picture);
        Sheet sheet = picture?.Sheet ?? SheetWithWhite();
        Vector2 origin = picture is null ? new(2, 2) : new(picture.X, picture.Y);
        Vector2 pixel = new(1f / sheet.Width, 1f / sheet.Height);
        Shape(sheet, Corner(a, origin, pixel), Corner(b, origin, pixel), Corner(c, origin, pixel), Corner(d, origin, pixel));
    }

    Vertex Corner(in DrawPoint point, Vector2 origin, Vector2 pixel)
    {
        Vector2 source = (origin + point.Source) * pixel;
        return Corner(point.At.X, point.At.Y, source.X, source.Y, Multiplied(point.Color));
    }

    Vertex Corner(float x, float y, float u, float v, uint color) => new()
    {
        X = x * _place.M11 + y * _place.M21 + _place.M31,
        Y = x * _place.M12 + y * _place.M22 + _place.M32,
        Color = color,
        U = u,
        V = v,
    };

    /// <summary>A rotated quad, which only a scissor rectangle can clip.</summary>
    void Shape(Sheet sheet, in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        float minX = MathF.Min(MathF.Min(a.X, b.X), MathF.Min(c.X, d.X)), maxX = MathF.Max(MathF.Max(a.X, b.X), MathF.Max(c.X, d.X));
        float minY = MathF.Min(MathF.Min(a.Y, b.Y), MathF.Min(c.Y, d.Y)), maxY = MathF.Max(MathF.Max(a.Y, b.Y), MathF.Max(c.Y, d.Y));
        float clipX = _clip.X + _clip.Width, clipY = _clip.Y + _clip.Height;
        if (maxX <= _clip.X || maxY <= _clip.Y || minX >= clipX || minY >= clipY) return;

        bool hasScissor = (minX < _clip.X || minY < _clip.Y || maxX > clipX || maxY > clipY) && _clip != _view;
        Span<Vertex> quad = Take(sheet, hasScissor, minX, minY, maxX, maxY);
        quad[0] = a;
        quad[1] = b;
        quad[2] = c;
        quad[3] = d;
    }

    public void Text(TextBlock text, Vector2 upperLeft, Color color)
    {
        if (color.A == 0) return;
        float overhang = text.Overhang;
        float scale = _scale * (_isUpright ? MathF.Abs(_place.M22) : MathF.Sqrt(MathF.Abs(_place.GetDeterminant())));
        Rect reach = new(upperLeft.X - overhang, upperLeft.Y - text.Size.Y - overhang,
            text.Size.X + overhang * 2, text.Size.Y + overhang * 2);
        if (scale <= 0 || IsOutside(reach)) return;

        TextSpot spot = _texts.Find(text, scale, _scale);
        Vector2 corner = upperLeft + new Vector2(-overhang, overhang);
        if (_isUpright && MathF.Abs(scale / spot.Scale - 1) < 0.001f) corner = OnPixels(text, corner);
        uint tint = text.IsTinted ? Multiplied(color) : Multiplied(Color.White with { A = color.A });
        Sheet sheet = spot.Page.Sheet;
        float u = 1f / sheet.Width, v = 1f / sheet.Height, unit = 1 / spot.Scale;
        int x = spot.X + spot.InkX, y = spot.Y + spot.InkY;
        Rectangle(sheet,
            new(corner.X + spot.InkX * unit, corner.Y - (spot.InkY + spot.InkHeight) * unit, spot.InkWidth * unit, spot.InkHeight * unit),
            x * u, y * v, (x + spot.InkWidth) * u, (y + spot.InkHeight) * v, tint);
    }

    /// <summary>Snaps a text at rest to whole pixels, so that its letters are sharp. A moving text isn't snapped.</summary>
    Vector2 OnPixels(TextBlock text, Vector2 corner)
    {
        Vector2 place = Vector2.Transform(corner, _place) * _scale;
        bool isAtRest = text.LastPlace == place;
        text.LastPlace = place;
        if (!isAtRest) return corner;
        Vector2 rounded = new Vector2(MathF.Round(place.X), MathF.Round(place.Y)) / _scale;
        return new((rounded.X - _place.M31) / _place.M11, (rounded.Y - _place.M32) / _place.M22);
    }

    bool IsOutside(Rect rect)
    {
        Vector2 center = Vector2.Transform(rect.Center, _place);
        Vector2 reach = rect.Size / 2;
        float x = reach.X * MathF.Abs(_place.M11) + reach.Y * MathF.Abs(_place.M21),
            y = reach.X * MathF.Abs(_place.M12) + reach.Y * MathF.Abs(_place.M22);
        return center.X + x <= _clip.X || center.Y + y <= _clip.Y || center.X - x >= _clip.X + _clip.Width
            || center.Y - y >= _clip.Y + _clip.Height;
    }

    /// <summary>The premultiplied colour. An alpha of 0 makes it additive, so that no second blend state is needed.</summary>
    uint Multiplied(Color color)
    {
        float alpha = color.A * _alpha, factor = alpha / 255;
        uint opacity = Additive ? 0 : (uint)(alpha + 0.5f);
        return (uint)(color.R * factor + 0.5f) | (uint)(color.G * factor + 0.5f) << 8
            | (uint)(color.B * factor + 0.5f) << 16 | opacity << 24;
    }

    Span<Vertex> Take(Sheet sheet, bool hasScissor, float minX, float minY, float maxX, float maxY)
    {
        int quad = _quads++;
        if (quad == _next.Length)
        {
            Array.Resize(ref _next, quad * 2);
            Array.Resize(ref _vertices, quad * 8);
        }
        _next[quad] = -1;
        Vector2 min = new(minX, minY), max = new(maxX, maxY);
        Coverage.Area area = _coverage.AreaOf(min, max);
        int coarseDepth = _coverage.DepthOf(area);
        ref Batch batch = ref BatchFor(sheet, hasScissor, DepthBelow(coarseDepth, min, max));
        if (batch.Depth >= coarseDepth) _coverage.Cover(area, batch.Depth);
        else _coverage.Raise(area, batch.Depth);
        (batch.Min, batch.Max) = batch.Count == 0 ? (min, max) : (Vector2.Min(batch.Min, min), Vector2.Max(batch.Max, max));
        if (batch.Count++ == 0) batch.First = quad; else _next[batch.Last] = quad;
        batch.Last = quad;
        return _vertices.AsSpan(quad * 4, 4);
    }

    /// <summary>Rows that only touch share a cell of the coverage; the bounds of their batches tell them apart.</summary>
    int DepthBelow(int coarseDepth, Vector2 min, Vector2 max)
    {
        for (int i = FirstAbove(coarseDepth) - 1; i >= 0; i--)
            if (Vector2.LessThanAll(min, _batches[i].Max) && Vector2.LessThanAll(_batches[i].Min, max)) return _batches[i].Depth;
        return 0;
    }

    /// <summary>The earliest batch that the quad fits, so that later quads above it have the most batches to choose from.</summary>
    ref Batch BatchFor(Sheet sheet, bool hasScissor, int depthBelow)
    {
        // Of several batches at that depth any may lie below the quad.
        for (int i = Math.Max(FirstAbove(depthBelow) - 1, 0); i < _count; i++)
        {
            ref Batch batch = ref _batches[i];
            if (batch.Sheet == sheet && batch.HasScissor == hasScissor && (!hasScissor || batch.Scissor == _clip)
                && batch.Count < MostQuads) return ref batch;
        }

        // A batch of an atlas page goes on top, where more quads can join it; that of a single picture as low as possible, where it splits
        // no other batches.
        int depth = Math.Min(sheet.HasWhite && _count > 0 ? _batches[_count - 1].Depth + DepthStep : depthBelow + 1, ushort.MaxValue);
        int place = FirstAbove(depth);
        if (_count == _batches.Length) Array.Resize(ref _batches, _count * 2);
        Array.Copy(_batches, place, _batches, place + 1, _count++ - place);
        _batches[place] = new Batch { Sheet = sheet, HasScissor = hasScissor, Scissor = _clip, Depth = (ushort)depth };
        return ref _batches[place];
    }

    int FirstAbove(int depth)
    {
        int place = _count;
        while (place > 0 && _batches[place - 1].Depth > depth) place--;
        return place;
    }

    /// <summary>Puts the quads in the order of their batches.</summary>
    public void End()
    {
        if (_sorted.Length < _vertices.Length) _sorted = new Vertex[_vertices.Length];
        Calls.Clear();
        int at = 0;
        for (int i = 0; i < _count; i++)
        {
            ref Batch batch = ref _batches[i];
            int first = at;
            if (batch.Last - batch.First == batch.Count - 1)
            {
                _vertices.AsSpan(batch.First * 4, batch.Count * 4).CopyTo(_sorted.AsSpan(at * 4));
                at += batch.Count;
            }
            else
            {
                for (int quad = batch.First; quad >= 0; quad = _next[quad], at++)
                    _vertices.AsSpan(quad * 4, 4).CopyTo(_sorted.AsSpan(at * 4));
            }
            Calls.Add(new Call(batch.Sheet, batch.HasScissor ? batch.Scissor : null, first, batch.Count));
        }
    }

    static Pixels WhitePixels()
    {
        var pixels = new Pixels(4, 4);
        Array.Fill(pixels.Data, uint.MaxValue);
        return pixels;
    }
}

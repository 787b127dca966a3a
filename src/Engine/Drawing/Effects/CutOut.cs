namespace FernWick.Engine;

/// <summary>Covers its node's rectangle with one colour, except for holes with soft edges: the spotlight of a tutorial.</summary>
public class CutOut : Graphic
{
    public const int MostHoles = 10;

    /// <summary>A soft edge is made of that many strips.</summary>
    const int Strips = 6;
    const int MostLines = MostHoles * (Strips + 1) * 2 + 2;

    /// <summary>Relative to the node's pivot. Only the first ten count; they may overlap.</summary>
    public List<Rect> Holes { get; } = [];

    /// <summary>How far the colour takes to thicken round the clear part of a hole.</summary>
    public float Softness { get; set; } = 24;

    public float CornerRadius { get; set; } = 28;

    /// <summary>The pointer passes through the holes.</summary>
    public override bool Hits(Vector2 point)
    {
        for (int i = 0; i < Count; i++)
            if (Holes[i].Contains(point)) return false;
        return base.Hits(point);
    }

    int Count => Math.Min(Holes.Count, MostHoles);

    /// <summary>The part of a hole that is clear; the soft edge lies round it.</summary>
    protected virtual Rect ClearPart(int hole) => Holes[hole];

    protected internal override void Draw(IDrawList list)
    {
        Rect whole = Node.Rect;
        Span<Rect> clear = stackalloc Rect[MostHoles];
        int count = 0;
        for (int i = 0; i < Count; i++)
            if (Holes[i] is { Width: > 0, Height: > 0 }) clear[count++] = ClearPart(i);
        clear = clear[..count];

        Span<float> rows = stackalloc float[MostLines], columns = stackalloc float[MostLines];
        rows = rows[..FindLines(clear, rows, whole, isRow: true)];
        for (int i = 1; i < rows.Length; i++)
        {
            if (rows[i] <= rows[i - 1]) continue;
            Rect band = whole with { Y = rows[i - 1], Height = rows[i] - rows[i - 1] };
            DrawBand(list, band, clear, columns[..FindLines(clear, columns, band, isRow: false)]);
        }
    }

    /// <summary>The lines at which the colour changes its thickness within the area, in order; the rows or the columns.</summary>
    int FindLines(ReadOnlySpan<Rect> clear, Span<float> lines, Rect area, bool isRow)
    {
        (float from, float to) = isRow ? (area.Y, area.Max.Y) : (area.X, area.Max.X);
        (lines[0], lines[1]) = (from, to);
        int count = 2;
        foreach (Rect hole in clear)
        {
            if (!area.Overlaps(new Insets(Softness, Softness, Softness, Softness).Around(hole))) continue;
            (float low, float high) = isRow ? (hole.Y, hole.Max.Y) : (hole.X, hole.Max.X);
            float inward = MathF.Min(CornerRadius, high - low) / 2;
            for (int strip = 0; strip <= Strips; strip++)
            {
                float outward = float.Lerp(-inward, Softness, (float)strip / Strips);
                lines[count++] = Math.Clamp(low - outward, from, to);
                lines[count++] = Math.Clamp(high + outward, from, to);
            }
        }
        lines[..count].Sort();
        return count;
    }

    /// <summary>Draws a horizontal band, column by column. Columns of full colour become one rectangle.</summary>
    void DrawBand(IDrawList list, Rect band, ReadOnlySpan<Rect> clear, ReadOnlySpan<float> columns)
    {
        float bottom = band.Y, top = band.Max.Y, fullFrom = band.X;
        DrawPoint lower = PointAt(new(band.X, bottom), clear), upper = PointAt(new(band.X, top), clear);
        for (int i = 1; i < columns.Length; i++)
        {
            if (columns[i] <= columns[i - 1]) continue;
            DrawPoint nextLower = PointAt(new(columns[i], bottom), clear), nextUpper = PointAt(new(columns[i], top), clear);
            if (lower.Color != Color || upper.Color != Color || nextLower.Color != Color || nextUpper.Color != Color)
            {
                DrawFull(list, band, fullFrom, columns[i - 1]);
                fullFrom = columns[i];
                if ((lower.Color.A | upper.Color.A | nextLower.Color.A | nextUpper.Color.A) != 0)
                    list.Quad(null, upper, nextUpper, nextLower, lower);
            }
            (lower, upper) = (nextLower, nextUpper);
        }
        DrawFull(list, band, fullFrom, band.Max.X);
    }

    void DrawFull(IDrawList list, Rect band, float from, float to)
    {
        if (to > from) list.Plain(band with { X = from, Width = to - from }, Color);
    }

    /// <summary>The colour thickens with the distance from the nearest hole.</summary>
    DrawPoint PointAt(Vector2 place, ReadOnlySpan<Rect> clear)
    {
        float nearest = Softness;
        foreach (Rect hole in clear)
        {
            float radius = MathF.Min(CornerRadius, MathF.Min(hole.Width, hole.Height) / 2);
            Vector2 outside = Vector2.Max(Vector2.Max(hole.Min - place, place - hole.Max) + new Vector2(radius), Vector2.Zero);
            nearest = MathF.Min(nearest, outside.Length() - radius);
        }
        float part = MathF.Max(nearest, 0) / Softness;
        return new(place, Vector2.Zero, part < 1 ? Color.WithAlpha(Color.Alpha * part * part * (3 - 2 * part)) : Color);
    }
}

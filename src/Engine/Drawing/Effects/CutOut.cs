namespace FernWick.Engine;

/// <summary>Covers its node's rectangle with one colour, except for rounded holes: the spotlight of a tutorial.</summary>
public class CutOut : Graphic
{
    public const int MostHoles = 10;
    const int Steps = 6;

    /// <summary>Relative to the node's pivot. Only the first ten count; they may overlap.</summary>
    public List<Rect> Holes { get; } = [];

    /// <summary>Corners that touch another hole stay square, so that holes side by side make one.</summary>
    public float CornerRadius { get; set; } = 18;

    /// <summary>The pointer passes through the holes.</summary>
    public override bool Hits(Vector2 point)
    {
        for (int i = 0; i < Count; i++)
            if (Holes[i].Contains(point)) return false;
        return base.Hits(point);
    }

    int Count => Math.Min(Holes.Count, MostHoles);

    protected internal override void Draw(IDrawList list)
    {
        Rect whole = Node.Rect;
        Span<float> edges = stackalloc float[MostHoles * 2 + 2];
        int count = 0;
        edges[count++] = whole.Y;
        edges[count++] = whole.Max.Y;
        for (int i = 0; i < Count; i++)
        {
            edges[count++] = Math.Clamp(Holes[i].Y, whole.Y, whole.Max.Y);
            edges[count++] = Math.Clamp(Holes[i].Max.Y, whole.Y, whole.Max.Y);
        }
        edges = edges[..count];
        edges.Sort();
        for (int i = 1; i < count; i++)
            if (edges[i] > edges[i - 1]) DrawBand(list, whole, edges[i - 1], edges[i]);
        for (int i = 0; i < Count; i++) RoundCorners(list, i);
    }

    /// <summary>Draws one horizontal band. No hole begins or ends inside a band.</summary>
    void DrawBand(IDrawList list, Rect whole, float bottom, float top)
    {
        float x = whole.X, middle = (bottom + top) / 2;
        while (x < whole.Max.X)
        {
            float next = whole.Max.X, end = x;
            for (int i = 0; i < Count; i++)
            {
                Rect hole = Holes[i];
                if (middle < hole.Y || middle > hole.Max.Y || hole.Max.X <= x) continue;
                if (hole.X <= x) end = MathF.Max(end, hole.Max.X);
                else next = MathF.Min(next, hole.X);
            }
            if (end > x) { x = end; continue; }
            list.Plain(new(x, bottom, next - x, top - bottom), Color);
            x = next;
        }
    }

    void RoundCorners(IDrawList list, int index)
    {
        Rect hole = Holes[index];
        float radius = MathF.Min(CornerRadius, MathF.Min(hole.Width, hole.Height) / 2);
        if (radius <= 0) return;
        for (int corner = 0; corner < 4; corner++)
        {
            var outward = new Vector2(corner is 0 or 3 ? -1 : 1, corner < 2 ? -1 : 1);
            Vector2 tip = hole.Center + outward * hole.Size / 2, center = tip - outward * radius;
            if (TouchesOther(index, tip)) continue;
            Vector2 from = center + new Vector2(outward.X * radius, 0);
            for (int i = 1; i <= Steps; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.PI / 2 * i / Steps);
                Vector2 to = center + outward * new Vector2(cos, sin) * radius;
                DrawPoint last = new(to, Vector2.Zero, Color);
                list.Quad(null, new(tip, Vector2.Zero, Color), new(from, Vector2.Zero, Color), last, last);
                from = to;
            }
        }
    }

    bool TouchesOther(int index, Vector2 point)
    {
        for (int i = 0; i < Count; i++)
            if (i != index && new Insets(1, 1, 1, 1).Around(Holes[i]).Contains(point)) return true;
        return false;
    }
}

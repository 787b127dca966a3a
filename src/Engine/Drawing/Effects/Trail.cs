namespace FernWick.Engine;

/// <summary>A ribbon of light along the path that its node has travelled; it fades from its tail.</summary>
public sealed class Trail : Graphic
{
    const int Most = 64;
    const float LeastStep = 6;

    readonly record struct Point(Vector2 Place, double Time);

    /// <summary>The newest first, so that it can be drawn from the node backward.</summary>
    readonly List<Point> _points = new(Most);

    /// <summary>The texture that is stretched along the ribbon, with its right end at the node; null draws a plain colour.</summary>
    public Picture? Picture { get; set; }

    /// <summary>How long a point of the path stays visible.</summary>
    public float Seconds { get; set; } = 0.4f;

    /// <summary>The width at the node in units, and at the tail as a share of that.</summary>
    public float Width { get; set; } = 30;
    public float EndWidth { get; set; }
    public bool Additive { get; set; } = true;

    /// <summary>Forgets the path: for a node that jumps or is reused.</summary>
    public void Clear() => _points.Clear();

    protected internal override void OnEnabled() => Clear();

    public override void LateUpdate(float dt)
    {
        double now = World.Time.Total;
        while (_points.Count > 0 && now - _points[^1].Time > Seconds) _points.RemoveAt(_points.Count - 1);
        Vector2 place = Node.WorldPosition;
        if (_points.Count > 0 && Vector2.DistanceSquared(place, _points[0].Place) < LeastStep * LeastStep) return;
        if (_points.Count == Most) _points.RemoveAt(Most - 1);
        _points.Insert(0, new(place, now));
    }

    protected internal override Picture? ShownPicture => Picture;

    protected internal override void Draw(IDrawList list)
    {
        if (_points.Count < 2 || !Matrix3x2.Invert(Node.ToWorld, out Matrix3x2 toOwn)) return;
        list.Additive = Additive || Picture is { Additive: true };
        double now = World.Time.Total;
        Vector2 size = Picture is null ? Vector2.Zero : new(Picture.Width, Picture.Height);
        (DrawPoint Left, DrawPoint Right) last = default;
        for (int i = 0; i < _points.Count; i++)
        {
            Vector2 place = i == 0 ? Node.WorldPosition : _points[i].Place;
            Vector2 along = i == 0 ? place - _points[1].Place : _points[i - 1].Place - _points[Math.Min(i + 1, _points.Count - 1)].Place;
            if (along.LengthSquared() < 0.01f) continue;
            float left = i == 0 ? 1 : Math.Clamp(1 - (float)(now - _points[i].Time) / Seconds, 0, 1);
            Vector2 aside = Vector2.Normalize(new(-along.Y, along.X)) * (Width * (EndWidth + (1 - EndWidth) * left) / 2);
            Color color = Color.WithAlpha(Color.Alpha * left);
            (DrawPoint Left, DrawPoint Right) next =
                (new(Vector2.Transform(place + aside, toOwn), new(size.X * left, 0), color),
                    new(Vector2.Transform(place - aside, toOwn), size with { X = size.X * left }, color));
            if (last != default) list.Quad(Picture, last.Left, next.Left, next.Right, last.Right);
            last = next;
        }
    }

    public override bool Hits(Vector2 point) => false;
}

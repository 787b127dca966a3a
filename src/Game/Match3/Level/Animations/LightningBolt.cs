namespace QMatch3;

/// <summary>
/// Lightning from where its node appeared to where it is now. It flickers into ever new shapes, and fades after a moment.
/// </summary>
public sealed class LightningBolt : Graphic
{
    const int MostBends = 24;
    const float BendDistance = 48, Swing = 30;      // board units
    const float StrikesInSecond = 22;
    const float CoreWidth = 0.42f, Overlap = 0.3f;  // parts of the width, and of a piece's length

    Vector2? _from;
    float _age;

    /// <summary>Stretched along each straight piece.</summary>
    public Picture? Picture { get; set; }
    public float Width { get; set; } = 100;

    /// <summary>How long the bolt stays; it fades in the second half.</summary>
    public float Seconds { get; set; } = 0.6f;

    protected override void OnEnabled() => (_from, _age) = (null, 0);

    public override void LateUpdate(float dt)
    {
        _from ??= Node.WorldPosition;
        _age += dt;
    }

    protected override void Draw(IDrawList list)
    {
        float strength = Math.Clamp(2 - 2 * _age / Seconds, 0, 1);
        if (_from is not { } world || strength <= 0 || !Matrix3x2.Invert(Node.ToWorld, out Matrix3x2 toOwn)) return;
        Vector2 from = Vector2.Transform(world, toOwn), way = -from;
        float length = way.Length();
        if (length < 1) return;
        int bends = Math.Clamp((int)(length / BendDistance), 2, MostBends);
        DrawLine(list, from, way, length, bends, Width, Color.WithAlpha(strength));
        DrawLine(list, from, way, length, bends, Width * CoreWidth, Color.White.WithAlpha(strength));
    }

    void DrawLine(IDrawList list, Vector2 from, Vector2 way, float length, int bends, float width, Color color)
    {
        Vector2 aside = new Vector2(-way.Y, way.X) / length, source = Picture is null ? Vector2.Zero : new(Picture.Width, Picture.Height);
        int strike = (int)(_age * StrikesInSecond);
        Vector2 last = from;
        for (int i = 1; i <= bends; i++)
        {
            Vector2 next = from + way * ((float)i / bends);
            if (i < bends) next += aside * (Swing * Chance(strike, i));
            Vector2 along = next - last, half = Vector2.Normalize(new(-along.Y, along.X)) * (width / 2);
            Vector2 a = last - along * Overlap, b = next + along * Overlap;     // the picture's ends are soft
            list.Quad(Picture, new(a + half, Vector2.Zero, color), new(b + half, source with { Y = 0 }, color),
                new(b - half, source, color), new(a - half, source with { X = 0 }, color));
            last = next;
        }
    }

    /// <summary>A pseudo-random number from -1 to 1, the same for both lines of one strike.</summary>
    static float Chance(int strike, int bend)
    {
        uint mixed = (uint)(strike * 73856093 ^ bend * 19349663) * 2654435761u;
        return (mixed >> 16) / 32767.5f - 1;
    }

    public override bool Hits(Vector2 point) => false;
}

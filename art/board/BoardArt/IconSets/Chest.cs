using System.Numerics;

namespace BoardArt.IconSets;

/// <summary>
/// A treasure chest seen from the front right. It is built in space (x to the right, y up, z away from the viewer), so that the lid can
/// stand at any angle; each flat side is then drawn like any other part.
/// </summary>
/// <param name="Jewel">The stone in the lock; without one the lock has a keyhole.</param>
public sealed record Chest(Tint Wood, Tint Metal, Tint Lining, Tint? Jewel = null, bool IsRoyal = false)
{
    private const float Half = 78, Depth = 96, Height = 76, Dome = 44, Skirt = 12, Band = 19;

    /// <summary>Beyond this angle of its arc, in degrees, the closed lid faces away from the viewer.</summary>
    private const float Horizon = 110;

    private static readonly Vector3 Down = -Vector3.UnitY;

    /// <summary>Where a point of the opening is drawn; both parts run from 0 to 1, from the front left.</summary>
    public static SKPoint Opening(float across, float back) => Project(new((across * 2 - 1) * Half, Height, back * Depth));

    /// <param name="lidAngle">Degrees: up to 20 the lid is seen from outside, from 90 on from inside.</param>
    /// <param name="contents">Drawn between the chest's back and its front.</param>
    public void Draw(SKCanvas c, float lidAngle = 0, Action<SKCanvas>? contents = null)
    {
        var isOpen = lidAngle > 45;
        if (isOpen)
            LidFromInside(c, lidAngle);
        Face(c, new(0, Height, Depth), Vector3.UnitX, -Vector3.UnitZ, Mouth);
        contents?.Invoke(c);
        Face(c, new(Half, Height, 0), Vector3.UnitZ, Down, side => Wall(side, 0, Depth, Wood.Darker(), Metal.Darker(0.14f)));
        Face(c, new(Half, Height, 0), Vector3.UnitZ, Down, Handle);
        Face(c, new(0, Height, 0), Vector3.UnitX, Down, front => Wall(front, -Half, Half * 2, Wood, Metal));
        if (!isOpen)
            LidFromOutside(c, lidAngle);
        Face(c, new(0, Height, -4), Vector3.UnitX, Down, Lock);
    }

    private static SKPoint Project(Vector3 p) => new(104 + p.X * 0.96f + p.Z * 0.46f, 216 + p.X * 0.13f - p.Y - p.Z * 0.3f);

    /// <summary>Draws flat on the plane through <paramref name="origin"/> that the two directions span.</summary>
    private static void Face(SKCanvas c, Vector3 origin, Vector3 right, Vector3 down, Action<SKCanvas> draw)
    {
        SKPoint at = Project(origin), x = Project(origin + right) - at, y = Project(origin + down) - at;
        c.Save();
        c.Concat(new SKMatrix(x.X, y.X, at.X, x.Y, y.Y, at.Y, 0, 0, 1));
        draw(c);
        c.Restore();
    }

    /// <summary>A point of the lid, given as if it were closed: how far behind its front edge, and how high above its rim.</summary>
    private static Vector3 OnLid(float angle, float x, float back, float up)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var fromHinge = Depth - back;
        return new(x, Height + fromHinge * sin + up * cos, Depth - fromHinge * cos + up * sin);
    }

    private static void LidFace(SKCanvas c, float angle, Vector3 origin, Vector3 right, Vector3 down, Action<SKCanvas> draw)
    {
        Vector3 Turned(Vector3 p) => OnLid(angle, p.X, p.Z, p.Y);
        Face(c, Turned(origin), Turned(origin + right) - Turned(origin), Turned(origin + down) - Turned(origin), draw);
    }

    private static SKPoint OnDome(float angle, float x, float arc, float lift = 0)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(arc));
        return Project(OnLid(angle, x, Depth / 2 - (Depth / 2 + lift) * cos, Skirt + (Dome + lift) * sin));
    }

    private static SKPath DomeStrip(float angle, float left, float right, float from, float to, float lift = 0)
    {
        var arcs = Enumerable.Range(0, 25).Select(i => float.Lerp(from, to, i / 24f)).ToList();
        var up = arcs.Select(arc => OnDome(angle, left, arc, lift));
        var back = arcs.Select(arc => OnDome(angle, right, arc, lift)).Reverse();
        return Shapes.Polygon(0, [.. up, .. back]);
    }

    private void Mouth(SKCanvas c)
    {
        c.Part(Box(-Half - 2, 0, Half * 2 + 4, Depth, 5), Metal, 6);
        c.Fill(Box(-Half + 8, 12, Half * 2 - 16, Depth - 24, 4), Lining.Bottom.Mix(Dusk, 0.35f), Lining.Bottom.Mix(Dusk, 0.9f));
        c.Fill(Polygon(0, -Half + 8, 12, -Half + 8, Depth - 12, -Half + 42, 12), Dusk.At(0.35f));
    }

    private void Wall(SKCanvas c, float left, float width, Tint wood, Tint metal)
    {
        for (var row = 2; row >= 0; row--)
        {
            var plank = SKRect.Create(left, 8 + row * 20, width, 21);
            c.Part(Shapes.Soft(plank, 3), wood, coat => Grain(coat, plank, wood.Top, wood.Bottom, row), 5, 0.2f);
        }
        var field = Box(left + Band - 2, 12, width - 2 * Band + 4, Height - 24, IsRoyal ? 16 : 4);
        c.Part(Box(left - 2, -1, width + 4, Height + 1, 5).Without(field), metal, 7, 0.9f);
        foreach (var x in new[] { left - 4, left + width - 23 })
        {
            c.Part(Box(x, Height - 20, 27, 27, 7), metal, 8, 0.9f);
            Stud(c, x + 13.5f, Height - 7, metal);
            c.Part(Disc(x + 13, 28, 3.4f), metal, 8, 1);
        }
    }

    private void Stud(SKCanvas c, float x, float y, Tint metal) =>
        c.Part(Disc(x, y, IsRoyal ? 6 : 4.4f), IsRoyal ? Tint.Teal : metal, 12, 1);

    private void Handle(SKCanvas c)
    {
        c.Part(Shapes.Thick(Oval(Depth / 2, 41, 17, 13), 7), Metal, 6, 0.9f);
        c.Part(Oval(Depth / 2, 27, 10, 7), Metal, 10, 0.9f);
    }

    private void LidFromOutside(SKCanvas c, float angle)
    {
        var end = Horizon - angle;
        LidEnd(c, angle);
        for (var row = 3; row >= 0; row--)
        {
            var light = new[] { 0.15f, 0.6f, 1, 0.8f }[row];
            var top = Wood.Bottom.Mix(Wood.Top, Math.Min(1, light + 0.3f)).Mix(SKColors.White, light * 0.18f);
            var plank = Wood with { Top = top, Bottom = Wood.Bottom.Mix(Wood.Top, light) };
            float[] arcs = [0, 24, 48, 74, end];
            c.Part(DomeStrip(angle, -Half, Half, arcs[row], arcs[row + 1]), plank, 5, 0.3f);
        }
        c.Blurred(DomeStrip(angle, -Half + 22, Half - 40, 53, 60), SKColors.White.At(0.5f), 1.5f);
        List<float> bands = [-Half - 2, Half - Band + 2];
        if (Jewel is not null)
            bands.Add(-Band / 2);
        foreach (var left in bands)
        {
            c.Part(DomeStrip(angle, left, left + Band, 0, end, 2.5f), Metal, 7, 0.9f);
            foreach (var arc in new[] { 22, 54 })
            {
                var at = OnDome(angle, left + Band / 2, arc, 3);
                c.Part(Disc(at.X, at.Y, IsRoyal ? 4.6f : 3.4f), IsRoyal ? Tint.Teal : Metal, 8, 1);
            }
        }
        LidFace(c, angle, new(0, Skirt, -2), Vector3.UnitX, Down, lip =>
            lip.Part(Box(-Half - 4, -2, Half * 2 + 8, Skirt + 2, 5), Metal, 7, 0.9f));
    }

    private void LidFromInside(SKCanvas c, float angle)
    {
        LidEnd(c, angle);
        LidFace(c, angle, new(0, Skirt + 8, 0), Vector3.UnitX, Down, lip => lip.Part(Box(-Half, 0, Half * 2, Skirt + 8, 4), Metal, 5));
        LidFace(c, angle, Vector3.Zero, Vector3.UnitX, Vector3.UnitZ, inside =>
        {
            inside.Part(Box(-Half - 2, 0, Half * 2 + 4, Depth, 6), Metal, 7, 0.9f);
            var lining = Box(-Half + 11, 12, Half * 2 - 22, Depth - 20, 7);
            inside.Fill(lining, Lining.Bottom.Mix(Dusk, 0.3f), Lining.Top);
            inside.Save();
            inside.ClipPath(lining, antialias: true);
            for (var x = -180; x < 180; x += 30)
                inside.Line(Shape($"M{x} 0l96 96M{x} 0l-96 96"), Lining.Edge.At(0.4f), 1.8f);
            inside.Restore();
            inside.InnerEdge(lining, 5, 9, 6, Dusk.At(0.6f));
            inside.Part(Box(-12, -5, 24, 24, 8), Metal, 8, 0.9f);
        });
    }

    private void LidEnd(SKCanvas c, float angle) => LidFace(c, angle, new(Half, 0, 0), Vector3.UnitZ, Down, end =>
    {
        var arch = Oval(Depth / 2, -Skirt, Depth / 2 + 2, Dome + 2).Within(Box(-9, -99, 140, 99 - Skirt, 0))
            .With(Box(-2, -Skirt - 1, Depth + 4, Skirt + 1, 1));
        end.Part(arch, Metal.Darker(0.14f), 7, 0.9f);
        end.Inlay(Oval(Depth / 2, -Skirt, Depth / 2 - 15, Dome - 11).Within(Box(0, -99, 140, 99 - Skirt, 0)), Wood.Darker());
    });

    private void Lock(SKCanvas c)
    {
        if (IsRoyal)
        {
            foreach (var turn in new[] { -108, 108, -72, 72 })
                c.Part(LeafShape(0, 20, 50, turn, 0.75f), Metal, 9, 0.9f);
        }
        c.Part(Shape("M0 -12Q12 -5 23 -6Q26 30 0 46Q-26 30 -23 -6Q-12 -5 0 -12Z"), Jewel is null ? Tint.Gold : Metal, 10, 1);
        if (Jewel is null)
            c.Inlay(Disc(0, 10, 7.5f).With(Polygon(2, -3, 10, 3, 10, 6, 29, -6, 29)), Tint.Plum.Darker());
        else
            c.Part(IsRoyal ? HeartShape(0, 15, 16) : Polygon(4, 0, -3, 14, 14, 0, 34, -14, 14), Jewel, 20, 1);
    }
}

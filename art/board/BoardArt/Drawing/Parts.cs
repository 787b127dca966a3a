namespace BoardArt.Drawing;

/// <summary>The strokes that icons are made of. A drawing lies in a square of 256, and is built from the back to the front.</summary>
public static class Parts
{
    private static readonly Lazy<SKTypeface> Face = new(() => SKTypeface.FromFile("../../ui/fonts/Baloo2_800ExtraBold.ttf"));

    /// <summary>A glossy body with a fine contour, which throws a shadow on all that was drawn before.</summary>
    /// <param name="round">How far from its rim the surface bends: 6 for a plate, 100 for a ball.</param>
    public static void Part(this SKCanvas c, SKPath shape, Tint tint, float round = 18, float gloss = 0.6f) =>
        c.Part(shape, tint, _ => { }, round, gloss);

    /// <summary>A part with a pattern painted on it, which the light bends with the body.</summary>
    public static void Part(this SKCanvas c, SKPath shape, Tint tint, Action<SKCanvas> pattern, float round = 18, float gloss = 0.6f)
    {
        c.Shadow(shape);
        c.Line(shape, tint.Edge, 3.4f);
        var clay = new Clay { Round = round, Gloss = gloss, Sharp = 40, Shade = 0.95f, Bounce = 0.3f, Deep = tint.Deep };
        c.Body(shape, coat =>
        {
            using var sheet = Shapes.Soft(SKRect.Inflate(shape.TightBounds, 2, 2), 0);
            coat.Fill(sheet, tint.Top, tint.Bottom);
            pattern(coat);
        }, clay);
    }

    /// <summary>The shadow that a shape throws on what has been drawn, and nowhere else.</summary>
    public static void Shadow(this SKCanvas c, SKPath shape, float strength = 0.34f)
    {
        using var paint = new SKPaint { Color = Workshop.Dusk.At(strength), BlendMode = SKBlendMode.SrcATop, IsAntialias = true };
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3.5f);
        paint.MaskFilter = blur;
        using var fallen = shape.Moved(1.5f, 4.5f);
        c.DrawPath(fallen, paint);
    }

    /// <summary>A field that is sunk into the part below.</summary>
    public static void Inlay(this SKCanvas c, SKPath shape, Tint tint)
    {
        c.Fill(shape.Moved(0.8f, 1.8f), SKColors.White.At(0.55f));
        c.Fill(shape, tint.Top, tint.Bottom);
        c.InnerEdge(shape, 1.5f, 4, 2.5f, tint.Edge.At(0.6f));
    }

    /// <summary>A stroke of reflected light, along a line in the notation of SVG.</summary>
    public static void Gleam(this SKCanvas c, string line, float width = 8, float strength = 0.8f) =>
        c.Line(Workshop.Shape(line), SKColors.White.At(strength), width);

    /// <summary>Puts a whole drawing into another one, with its middle at (x, y), turned clockwise by degrees.</summary>
    public static void Put(this SKCanvas c, Action<SKCanvas> drawing, float x, float y, float scale = 1, float turn = 0)
    {
        c.Save();
        c.Translate(x, y);
        c.RotateDegrees(turn);
        c.Scale(scale);
        c.Translate(-128, -128);
        drawing(c);
        c.Restore();
    }

    /// <summary>Puts a drawing that fills its square so that its longer side is about <paramref name="length"/>.</summary>
    public static void Fit(this SKCanvas c, Action<SKCanvas> drawing, SKPoint centre, float length, float turn = 0) =>
        c.Put(drawing, centre.X, centre.Y, length / 228, turn);

    /// <summary>Draws the left half of something, and the same mirrored as its right half.</summary>
    public static void BothSides(this SKCanvas c, Action<SKCanvas> left)
    {
        left(c);
        c.Save();
        c.Scale(-1, 1, 128, 0);
        left(c);
        c.Restore();
    }

    public static SKPath Disc(float x, float y, float radius) => Shapes.Disc(new(x, y), radius);

    /// <summary>A polygon with rounded corners, from x, y, x, y …</summary>
    public static SKPath Polygon(float rounding, params float[] corners) =>
        Shapes.Polygon(rounding, [.. corners.Chunk(2).Select(corner => new SKPoint(corner[0], corner[1]))]);

    public static SKPath With(this SKPath shape, params SKPath[] others) =>
        others.Aggregate(shape, (all, other) => all.Op(other, SKPathOp.Union));

    /// <summary>The outline of a text in the game's headline type, centred on (x, y).</summary>
    public static SKPath Text(string text, float x, float y, float size)
    {
        using var font = new SKFont(Face.Value, size);
        using var letters = font.GetTextPath(text, SKPoint.Empty);
        using var merged = letters.Simplify();
        return merged.Moved(x - merged.TightBounds.MidX, y - merged.TightBounds.MidY);
    }

    /// <summary>A heart that reaches so far to either side of (x, y).</summary>
    public static SKPath HeartShape(float x, float y, float reach)
    {
        var heart = Workshop.Shape("M0 -54C14 -80 34 -90 54 -88C86 -84 102 -58 100 -28C96 20 48 60 10 86Q0 92 -10 86"
            + "C-48 60 -96 20 -100 -28C-102 -58 -86 -84 -54 -88C-34 -90 -14 -80 0 -54Z");
        heart.Transform(SKMatrix.CreateScaleTranslation(reach / 100, reach / 100, x, y));
        return heart;
    }

    /// <summary>A leaf whose stalk is at (x, y); it points up, then is turned clockwise by degrees.</summary>
    public static SKPath LeafShape(float x, float y, float length, float turn, float plump = 1)
    {
        var leaf = Workshop.Shape("M0 0C-38 -18 -36 -68 0 -100C36 -68 38 -18 0 0Z");
        leaf.Transform(SKMatrix.CreateScale(length * plump / 100, length / 100));
        leaf.Transform(SKMatrix.CreateRotationDegrees(turn).PostConcat(SKMatrix.CreateTranslation(x, y)));
        return leaf;
    }
}

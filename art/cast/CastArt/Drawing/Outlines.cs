namespace CastArt.Drawing;

/// <summary>The shapes that figures are made of. Curves are written as SVG path data.</summary>
public static class Outlines
{
    public static readonly int[] Sides = [-1, 1];

    public static SKColor Hex(string color) => SKColor.Parse(color);

    public static SKPath Svg(string data) => SKPath.ParseSvgPathData(data) ?? throw new FormatException($"'{data}' is no SVG path data.");

    public static SKPath Oval(float x, float y, float across, float down, float degrees = 0)
    {
        using var builder = new SKPathBuilder();
        builder.AddOval(new SKRect(x - across, y - down, x + across, y + down), SKPathDirection.Clockwise);
        SKPath oval = builder.Detach();
        oval.Transform(SKMatrix.CreateRotationDegrees(degrees, x, y));
        return oval;
    }

    public static SKPath Disc(float x, float y, float radius) => Oval(x, y, radius, radius);

    public static SKPath Box(float left, float top, float right, float bottom, float radius) =>
        Shapes.Soft(new(left, top, right, bottom), radius);

    public static SKPath Flower(float x, float y, float radius, int petals = 5) => Union(Enumerable.Range(0, petals)
        .Select(petal => MathF.SinCos(petal * MathF.Tau / petals))
        .Select(turn => Disc(x + turn.Sin * radius * 0.58f, y - turn.Cos * radius * 0.58f, radius * 2.1f / petals))
        .Append(Disc(x, y, radius * 0.6f)));

    /// <summary>A line of even width with round ends.</summary>
    public static SKPath Rope(string line, float width) => Shapes.Thick(Svg(line), width);

    public static SKPath Union(params IEnumerable<SKPath> parts) => parts.Aggregate((a, b) => a.Op(b, SKPathOp.Union));

    /// <summary>A brush stroke: pointed at both ends, and widest after the share <paramref name="peak"/> of its length.</summary>
    public static SKPath Stroke(string line, float width, float peak = 0.5f)
    {
        const int Steps = 48;
        using var measure = new SKPathMeasure(Svg(line));
        var rim = new SKPoint[2 * (Steps + 1)];
        for (int step = 0; step <= Steps; step++)
        {
            float done = (1 - MathF.Cos(MathF.PI * step / Steps)) / 2;
            float swell = done < peak ? done / peak : (1 - done) / (1 - peak);
            float half = width / 2 * MathF.Pow(MathF.Sin(Math.Max(swell, 0) * MathF.PI / 2), 0.6f);
            measure.GetPositionAndTangent(done * measure.Length, out SKPoint at, out SKPoint along);
            rim[step] = new(at.X - along.Y * half, at.Y + along.X * half);
            rim[^(step + 1)] = new(at.X + along.Y * half, at.Y - along.X * half);
        }
        using var builder = new SKPathBuilder();
        builder.AddPoly(rim, true);
        return builder.Detach();
    }

    /// <summary>Points at even distances along a line, both ends included.</summary>
    public static IEnumerable<SKPoint> Along(string line, int count)
    {
        using var measure = new SKPathMeasure(Svg(line));
        for (int i = 0; i < count; i++) yield return measure.GetPosition(measure.Length * i / (count - 1));
    }
}

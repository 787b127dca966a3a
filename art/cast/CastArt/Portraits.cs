namespace CastArt;

/// <summary>Makes the three kinds of picture of a figure.</summary>
public static class Portraits
{
    public const int Width = 600, Height = 660;
    const int AvatarSize = 192;

    /// <summary>Pictures are drawn larger and then reduced, which keeps thin lines calm.</summary>
    const int Detail = 2;

    /// <summary>The part of a portrait that a blink replaces. content/Kit/Portrait.xml lays it in the same place.</summary>
    static readonly SKRectI EyeBand = SKRectI.Create(120, 220, 360, 165);

    static readonly SKPoint Origin = new(300, 280);

    public static SKBitmap Portrait(Figure figure, Mood mood) => Render(Width, Height, canvas =>
    {
        canvas.Translate(Origin);
        figure.Draw(canvas, mood);
        figure.DrawGesture(canvas, mood);
    });

    /// <summary>The closed eyes, clear wherever the portrait stays as it is.</summary>
    public static SKBitmap Blink(Figure figure, Mood mood, SKBitmap open)
    {
        using SKBitmap closed = Portrait(figure, mood with { Lid = 1 });
        SKColor[] before = open.Pixels, after = closed.Pixels;
        var blink = new SKBitmap(EyeBand.Width, EyeBand.Height);
        blink.Erase(SKColors.Transparent);
        for (int y = EyeBand.Top; y < EyeBand.Bottom; y++)
            for (int x = EyeBand.Left; x < EyeBand.Right; x++)
                if (DiffersNear(x, y)) blink.SetPixel(x - EyeBand.Left, y - EyeBand.Top, after[y * Width + x]);
        return blink;

        // The margin hides the open eye's rim when the picture is drawn smaller.
        bool DiffersNear(int x, int y) => Sides.Any(dx => Sides.Any(dy => Differs(x + 3 * dx, y + 3 * dy))) || Differs(x, y);
        bool Differs(int x, int y) => before[y * Width + x] != after[y * Width + x];
    }

    public static SKBitmap Avatar(Figure figure) => Render(AvatarSize, AvatarSize, canvas =>
    {
        const float Half = AvatarSize / 2f;
        SKPath disc = Disc(Half, Half, Half - 1);
        canvas.SaveLayer();
        canvas.At(Half - 2, Half - 2, () => figure.Draw(canvas, figure.Moods[0]), scale: 0.41f);
        using var behind = new SKPaint { BlendMode = SKBlendMode.DstOver };
        canvas.SaveLayer(behind);
        canvas.Fill(disc, figure.Ground.Pale(0.45f), figure.Ground);
        canvas.Restore();
        canvas.Restore();
        using var outside = new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true };
        disc.FillType = SKPathFillType.InverseWinding;
        canvas.DrawPath(disc, outside);
    });

    public static SKBitmap Render(int width, int height, Action<SKCanvas> draw)
    {
        using var large = new SKBitmap(new SKImageInfo(width * Detail, height * Detail, SKColorType.Rgba8888, SKAlphaType.Premul));
        large.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(large);
        canvas.Scale(Detail);
        draw(canvas);
        return large.Resize(large.Info.WithSize(width, height), new SKSamplingOptions(SKFilterMode.Linear));
    }
}

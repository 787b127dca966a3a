/*
 * Draws scaled pictures over a ground colour straight into the memory of a new Pixels, in the
 * order given, so later layers cover earlier ones.
 */
using SkiaSharp;

namespace FernWick.Engine;

/// <summary>Composites pictures on the CPU, so any thread may do it.</summary>
public static class Collage
{
    /// <param name="Centre">In pixels from the upper left corner.</param>
    public readonly record struct Layer(Picture Picture, Vector2 Centre, float Scale);

    public static Pixels Draw(int width, int height, Color ground, IEnumerable<Layer> layers)
    {
        var pixels = new Pixels(width, height);
        return pixels.Use(at =>
        {
            // The surface borrows this memory, four bytes a pixel, so it is flushed and disposed
            // before Use returns.
            using var surface = SKSurface.Create(Pixels.Info(width, height), at, width * 4);
            surface.Canvas.Clear(new SKColor(ground.R, ground.G, ground.B, ground.A));
            foreach (Layer layer in layers) Draw(surface.Canvas, layer);
            surface.Flush();
            return pixels;
        });
    }

    static void Draw(SKCanvas canvas, Layer layer)
    {
        Pixels source = layer.Picture.ToPixels();
        using SKImage image = source.Use(at => SKImage.FromPixelCopy(Pixels.Info(source.Width, source.Height), at));
        Vector2 size = new Vector2(source.Width, source.Height) * layer.Scale;
        // A 200 x 100 picture at scale 0.5 centred on (100, 100) becomes 100 x 50 with its corner
        // at (50, 75).
        Vector2 corner = layer.Centre - size / 2;
        var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        canvas.DrawImage(image, SKRect.Create(corner.X, corner.Y, size.X, size.Y), smooth);
    }
}

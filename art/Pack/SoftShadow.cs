using SkiaSharp;

namespace FernWick.Pack;

/// <summary>The shadow that an icon drops on what it lies on: a blurred outline, a quarter as fine as the icon itself.</summary>
public static class SoftShadow
{
    const int Coarser = 4, Margin = 32;
    const float Drop = 0.035f, Blur = 0.03f; // parts of the icon's width

    static readonly SKColor Brown = new(90, 44, 30, 97);

    public static Source Of(Source icon)
    {
        float bleed = Margin / icon.Scale;
        return icon with
        {
            Name = icon.Name + "_shadow",
            Scale = icon.Scale / Coarser,
            Bleed = new(bleed, bleed, bleed, bleed),
            IsShadow = true
        };
    }

    public static SKBitmap Draw(SKBitmap icon)
    {
        var shadow = new SKBitmap(new SKImageInfo((icon.Width + 2 * Margin) / Coarser,
            (icon.Height + 2 * Margin) / Coarser, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(shadow);
        using var outline = SKColorFilter.CreateBlendMode(Brown, SKBlendMode.SrcIn);
        float blur = icon.Width * Blur;
        using var paint = new SKPaint { ImageFilter = SKImageFilter.CreateBlur(blur, blur, SKImageFilter.CreateColorFilter(outline)) };
        using SKImage image = SKImage.FromBitmap(icon);
        canvas.Clear();
        canvas.Scale(1f / Coarser);
        canvas.DrawImage(image, Margin, Margin + icon.Width * Drop, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        return shadow;
    }
}

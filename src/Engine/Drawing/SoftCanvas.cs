using SkiaSharp;

namespace FernWick.Engine;

/// <summary>A software renderer for worlds that have no window: slower, but with the same result.</summary>
static class SoftCanvas
{
    public static Pixels Draw(Node node, Rect view, int width, int height, Color ground)
    {
        List<FadeGroup> groups = [];
        node.GetAllBelow(groups);
        groups.RemoveAll(group => group.Node == node);
        foreach (FadeGroup group in groups)
            group.Picture = group.IsTranslucent ? PictureOf(Draw(group.Node, view, width, height, Color.Clear)) : null;

        var list = new DrawList(new TextPages()) { ShowsAll = true };
        list.Begin(height / view.Height, view);
        node.World.Get<DrawOrder>().DrawOnly(list, node, view);
        list.End();

        var pixels = new Pixels(width, height);
        pixels.Use(at =>
        {
            using var surface = SKSurface.Create(Pixels.Info(width, height), at, width * 4);
            SKCanvas canvas = surface.Canvas;
            canvas.Clear(new SKColor(ground.R, ground.G, ground.B, ground.A));
            canvas.Scale(width / view.Width, -height / view.Height);
            canvas.Translate(-view.X, -view.Y - view.Height);
            foreach (DrawList.Call call in list.Calls) Draw(canvas, call, list.Vertices);
            surface.Flush();
            return 0;
        });
        return pixels;
    }

    static Picture PictureOf(Pixels pixels) => new("group", Sheet.Of("group", pixels), 0, 0, pixels.Width, pixels.Height);

    static void Draw(SKCanvas canvas, DrawList.Call call, Vertex[] vertices)
    {
        Pixels sheet = call.Sheet.Decode();
        using SKImage image = sheet.Use(at => SKImage.FromPixelCopy(Pixels.Info(sheet.Width, sheet.Height), at));
        using SKShader shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.Save();
        if (call.Scissor is { } scissor) canvas.ClipRect(new SKRect(scissor.X, scissor.Y, scissor.Max.X, scissor.Max.Y));
        for (int quad = call.FirstQuad; quad < call.FirstQuad + call.Quads; quad++)
            Draw(canvas, vertices.AsSpan(quad * 4, 4), sheet, shader);
        canvas.Restore();
    }

    static void Draw(SKCanvas canvas, ReadOnlySpan<Vertex> corners, Pixels sheet, SKShader shader)
    {
        var places = new SKPoint[4];
        var sources = new SKPoint[4];
        var colors = new SKColor[4];
        bool isAdditive = true;
        for (int i = 0; i < 4; i++)
        {
            places[i] = new(corners[i].X, corners[i].Y);
            sources[i] = new(corners[i].U * sheet.Width, corners[i].V * sheet.Height);
            isAdditive &= corners[i].Color >> 24 == 0;
        }
        for (int i = 0; i < 4; i++) colors[i] = Divided(corners[i].Color, isAdditive);
        using var paint = new SKPaint
        {
            Shader = shader,
            BlendMode = isAdditive ? SKBlendMode.Plus : SKBlendMode.SrcOver,
            IsAntialias = false
        };
        canvas.DrawVertices(SKVertexMode.Triangles, places, sources, colors, SKBlendMode.Modulate, [0, 1, 2, 0, 2, 3], paint);
    }

    /// <summary>Undoes premultiplied alpha. An additive colour has no alpha, and counts as opaque.</summary>
    static SKColor Divided(uint color, bool isAdditive)
    {
        uint alpha = isAdditive ? 255 : color >> 24;
        if (alpha == 0) return SKColors.Transparent;
        return new((byte)Math.Min((color & 255) * 255 / alpha, 255), (byte)Math.Min((color >> 8 & 255) * 255 / alpha, 255),
            (byte)Math.Min((color >> 16 & 255) * 255 / alpha, 255), (byte)alpha);
    }
}

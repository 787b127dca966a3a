namespace FernWick.Engine;

/// <summary>From which side a picture fills up.</summary>
public enum FillKind { LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise, CounterClockwise }

/// <summary>
/// Shows a picture: its body covers the node's rectangle, shadow and glow hang out of it. Without a picture it is a plain rectangle.
/// </summary>
public sealed class Image : Graphic
{
    /// <summary>The angles of a square's corners, seen from its centre and counted from the top.</summary>
    static readonly float[] Corners = [45, 135, 225, 315, 360];

    Picture? _shadowed, _shadow;
    Color _drawn;

    public Picture? Picture { get; set; }

    /// <summary>The share of the picture that is drawn, from 0 to 1.</summary>
    public float Fill { get; set; } = 1;
    public FillKind FillKind { get; set; }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Draws the picture in greyscale, for what is locked or used up.</summary>
    public bool Grey { get; set; }

    /// <summary>Draws only a white outline round the picture's shape.</summary>
    public bool IsOutline { get; set; }

    /// <summary>Additive blending; pictures that are marked as additive get it anyway.</summary>
    public bool Additive { get; set; }

    /// <summary>How much lighter it is drawn, from 0 to 1, as what lies under the mouse.</summary>
    public float Light { get; set; }

    /// <summary>Adds a soft drop shadow, as icons have.</summary>
    public bool Shadow { get; set; }

    /// <summary>Keeps the picture's aspect ratio, and fits it into the rectangle.</summary>
    public bool KeepShape { get; set; }

    /// <summary>Hit tests use the picture's alpha instead of the rectangle.</summary>
    public bool HitsShape { get; set; }

    /// <summary>Shows the picture of that path; an empty path shows none.</summary>
    public Image SetPicture(string path)
    {
        Picture = path.Length == 0 ? null : (Node?.World ?? World.Current).Get<Pictures>().Get(path);
        return this;
    }

    /// <summary>Gives the node the picture's own size.</summary>
    public void SetNativeSize()
    {
        if (Picture is not null) Node.Size = Picture.Size;
    }

    /// <summary>The rectangle of the picture's body, relative to the node's pivot.</summary>
    Rect Body
    {
        get
        {
            Rect rect = Node.Rect;
            if (!KeepShape || Picture is not { Size: { X: > 0, Y: > 0 } natural }) return rect;
            Vector2 size = natural * MathF.Min(rect.Width / natural.X, rect.Height / natural.Y);
            Vector2 min = rect.Center - size / 2;
            return new(min.X, min.Y, size.X, size.Y);
        }
    }

    public override bool Hits(Vector2 point)
    {
        if (!HitsShape || Picture is null) return base.Hits(point);
        Rect body = Body;
        if (body.Width <= 0 || body.Height <= 0) return false;
        float x = (point.X - body.X) / body.Width, y = (body.Max.Y - point.Y) / body.Height;
        if (FlipX) x = 1 - x;
        if (FlipY) y = 1 - y;
        Vector2 size = Picture.Size;
        return Picture.IsSolidAt((x * size.X + Picture.Bleed.Left) * Picture.Scale, (y * size.Y + Picture.Bleed.Top) * Picture.Scale);
    }

    protected internal override Picture? ShownPicture => IsOutline ? Picture?.Outline : Grey ? Picture?.Grey : Picture;

    protected internal override void Draw(IDrawList list)
    {
        if (Fill <= 0 || Color.A == 0) return;
        Rect body = Body;
        if (body.Width <= 0 || body.Height <= 0) return;

        Picture? picture = ShownPicture;
        _drawn = Color;
        bool isLoading = Picture?.Sheet.Texture is { IsReady: false };
        if (Shadow && !isLoading && picture is not null && ShadowOf(picture) is { } shadow) DrawWhole(list, shadow, body);
        list.Additive = Additive || picture is { Additive: true };
        DrawBody(list, picture, body);
        if (Light == 0) return;
        list.Additive = true;
        _drawn = Color.WithAlpha(Color.A / 255f * Light);
        DrawBody(list, picture, body);
    }

    void DrawBody(IDrawList list, Picture? picture, Rect body)
    {
        if (Fill < 1 && FillKind >= FillKind.Clockwise) DrawSector(list, picture, body);
        else if (picture is null) list.Plain(Shown(body, body), _drawn);
        else if (picture.Slice.IsZero || body.Size == picture.Size) DrawWhole(list, picture, body);
        else DrawSliced(list, picture, body);
    }

    Picture? ShadowOf(Picture picture)
    {
        if (_shadowed != picture) (_shadowed, _shadow) = (picture, World.Get<Pictures>().Find(picture.Path + "_shadow"));
        return _shadow;
    }

    void DrawWhole(IDrawList list, Picture picture, Rect body)
    {
        Vector2 stretch = body.Size / picture.Size;
        Insets bleed = picture.Bleed;
        bleed = new(bleed.Left * stretch.X, bleed.Top * stretch.Y, bleed.Right * stretch.X, bleed.Bottom * stretch.Y);
        Part(list, picture, body, new(0, 0, picture.Width, picture.Height), bleed.Around(body));
    }

    /// <summary>Nine-slice drawing: the corners keep their size, the sides stretch one way, the middle both.</summary>
    void DrawSliced(IDrawList list, Picture picture, Rect body)
    {
        Insets slice = picture.Slice;
        float narrow = MathF.Min(1, MathF.Min(body.Width / MathF.Max(slice.Horizontal, 1), body.Height / MathF.Max(slice.Vertical, 1)));
        Insets insets = picture.Bleed + slice, shown = insets * narrow;
        Rect outer = (picture.Bleed * narrow).Around(body);
        float scale = picture.Scale;

        ReadOnlySpan<float> sourceX = [0, insets.Left * scale, picture.Width - insets.Right * scale, picture.Width];
        ReadOnlySpan<float> sourceY = [0, insets.Top * scale, picture.Height - insets.Bottom * scale, picture.Height];
        ReadOnlySpan<float> x = [outer.X, outer.X + shown.Left, outer.Max.X - shown.Right, outer.Max.X];
        ReadOnlySpan<float> y = [outer.Max.Y, outer.Max.Y - shown.Top, outer.Y + shown.Bottom, outer.Y];
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
            {
                Rect target = Rect.Between(new(x[column], y[row + 1]), new(x[column + 1], y[row]));
                if (target.Width <= 0 || target.Height <= 0) continue;
                Vector2 from = new(sourceX[column], sourceY[row]), to = new(sourceX[column + 1], sourceY[row + 1]);
                Part(list, picture, body, Rect.Between(from, to), target);
            }
    }

    /// <summary>Draws one slice of the picture, mirrored and cropped to the fill.</summary>
    void Part(IDrawList list, Picture picture, Rect body, Rect source, Rect target)
    {
        if (FlipX)
        {
            target = target with { X = 2 * body.X + body.Width - target.X - target.Width };
            source = source with { X = source.X + source.Width, Width = -source.Width };
        }
        if (FlipY)
        {
            target = target with { Y = 2 * body.Y + body.Height - target.Y - target.Height };
            source = source with { Y = source.Y + source.Height, Height = -source.Height };
        }
        Rect shown = Shown(body, target);
        if (shown.Width <= 0 || shown.Height <= 0) return;
        if (shown != target)
        {
            Vector2 ratio = source.Size / target.Size;
            source = new(source.X + (shown.X - target.X) * ratio.X, source.Y + (target.Max.Y - shown.Max.Y) * ratio.Y,
                shown.Width * ratio.X, shown.Height * ratio.Y);
        }
        list.Picture(picture, source, shown, _drawn);
    }

    /// <summary>What is left of the target when only a part of the body is filled.</summary>
    Rect Shown(Rect body, Rect target)
    {
        if (Fill >= 1) return target;
        Vector2 min = target.Min, max = target.Max;
        switch (FillKind)
        {
            case FillKind.LeftToRight: max.X = MathF.Min(max.X, body.X + body.Width * Fill); break;
            case FillKind.RightToLeft: min.X = MathF.Max(min.X, body.Max.X - body.Width * Fill); break;
            case FillKind.BottomToTop: max.Y = MathF.Min(max.Y, body.Y + body.Height * Fill); break;
            case FillKind.TopToBottom: min.Y = MathF.Max(min.Y, body.Max.Y - body.Height * Fill); break;
        }
        return Rect.Between(min, max);
    }

    /// <summary>Draws a radial fill as a fan of triangles, beginning at the top.</summary>
    void DrawSector(IDrawList list, Picture? picture, Rect body)
    {
        float end = Fill * 360, angle = 0;
        foreach (float corner in Corners)
        {
            if (angle >= end) break;
            float next = MathF.Min(corner, end);
            list.Quad(picture, Point(picture, body, Vector2.Zero), Point(picture, body, OnEdge(angle)),
                Point(picture, body, OnEdge(next)), Point(picture, body, OnEdge(next)));
            angle = next;
        }
    }

    /// <summary>Where a ray from the middle leaves the square from (-1, -1) to (1, 1).</summary>
    Vector2 OnEdge(float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle * (MathF.PI / 180));
        Vector2 point = new Vector2(sin, cos) / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        return FillKind == FillKind.CounterClockwise ? point with { X = -point.X } : point;
    }

    DrawPoint Point(Picture? picture, Rect body, Vector2 at)
    {
        Vector2 place = body.Center + at * body.Size / 2;
        if (picture is null) return new(place, Vector2.Zero, _drawn);
        if (FlipX) at.X = -at.X;
        if (FlipY) at.Y = -at.Y;
        Vector2 fromCorner = new Vector2(1 + at.X, 1 - at.Y) / 2 * picture.Size + new Vector2(picture.Bleed.Left, picture.Bleed.Top);
        return new(place, fromCorner * picture.Scale, _drawn);
    }
}

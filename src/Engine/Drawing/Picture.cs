namespace FernWick.Engine;

/// <summary>
/// Something to draw, by its path without extension: a part of an atlas page, a file of its own, or one made while the game runs. Its size
/// is known without a window. Its body is what counts as the thing itself; the bleed round it is shadow and glow.
/// </summary>
public sealed class Picture
{
    internal Picture(string path, Sheet sheet, int x, int y, int width, int height)
    {
        Path = path;
        Sheet = sheet;
        X = x;
        Y = y;
        Width = width;
        Height = height;
    }

    public string Path { get; }

    /// <summary>Pixels, with the bleed.</summary>
    public int Width { get; }
    public int Height { get; }

    /// <summary>Pixels for each unit.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>The body's natural size in units.</summary>
    public Vector2 Size => new(Width / Scale - Bleed.Horizontal, Height / Scale - Bleed.Vertical);

    /// <summary>How far shadow and glow reach beyond the body.</summary>
    public Insets Bleed { get; init; }

    /// <summary>The nine-slice borders of the body, which keep their width when it is stretched.</summary>
    public Insets Slice { get; init; }

    /// <summary>The insets between the body's edge and its content.</summary>
    public Insets Padding { get; init; }

    /// <summary>How far the content moves down while this picture, a pressed button, is shown.</summary>
    public float Sink { get; init; }

    /// <summary>The picture is light, and is drawn with additive blending.</summary>
    public bool Additive { get; init; }

    /// <summary>True for the placeholder of a path that doesn't exist.</summary>
    public bool IsMissing { get; init; }

    internal Sheet Sheet { get; }

    /// <summary>Its upper left corner in the sheet.</summary>
    internal int X { get; }
    internal int Y { get; }

    /// <summary>The picture that is drawn until this one is loaded.</summary>
    internal Picture? StandIn { get; init; }

    Picture? _grey;

    /// <summary>A greyscale copy; made on first use.</summary>
    public Picture Grey => _grey ??= new Picture(Path, Sheet.GreyPart(X, Y, Width, Height), 0, 0, Width, Height)
    {
        Scale = Scale,
        Bleed = Bleed,
        Slice = Slice,
        Padding = Padding,
        Sink = Sink,
        Additive = Additive,
        StandIn = this,
    };

    Picture? _outline;

    /// <summary>
    /// A soft white outline that marks the picture as chosen. Its body is as large as the picture's, so both fit the same node.
    /// </summary>
    public Picture Outline => _outline ??= MakeOutline();

    Picture MakeOutline()
    {
        int rim = (int)MathF.Ceiling(Scale * 10);
        var sheet = new Sheet(Path + " (outline)", Width + rim * 2, Height + rim * 2,
            () => Sheet.Part(X, Y, Width, Height).ToOutline(rim));
        float room = rim / Scale;
        return new Picture(Path, sheet, 0, 0, sheet.Width, sheet.Height)
        {
            Scale = Scale,
            Bleed = Bleed + new Insets(room, room, room, room)
        };
    }

    /// <summary>Whether the alpha at a point, in pixels from the upper left corner, is a tenth at least.</summary>
    public bool IsSolidAt(float x, float y) =>
        x >= 0 && y >= 0 && x < Width && y < Height && Sheet.IsSolidAt(X + (int)x, Y + (int)y);

    /// <summary>Decodes it, which takes long for a file. Any thread may call it.</summary>
    public Pixels ToPixels() => Sheet.Part(X, Y, Width, Height);

    public override string ToString() => Path;
}

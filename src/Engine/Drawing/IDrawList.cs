namespace FernWick.Engine;

/// <summary>
/// A vertex: its position in the graphic's own space, and its texture coordinate in pixels from the picture's upper left.
/// </summary>
public readonly record struct DrawPoint(Vector2 At, Vector2 Source, Color Color);

/// <summary>
/// Takes what graphics draw in one frame, in their own space; the opacity and clipping of the nodes above come by themselves. The
/// window turns it into few GPU batches; without a window it is never filled.
/// </summary>
public interface IDrawList
{
    /// <summary>Additive blending. Reset to false before each graphic draws.</summary>
    bool Additive { get; set; }

    /// <summary>
    /// A picture, or a part of it, over a rectangle of the graphic's own space. <paramref name="source"/> is in pixels of the picture
    /// from its upper left corner; a negative size mirrors it.
    /// </summary>
    void Picture(Picture picture, Rect source, Rect target, Color color);

    /// <summary>A rectangle of one colour.</summary>
    void Plain(Rect target, Color color);

    /// <summary>
    /// Any four corners, one after the other round the shape; two in one place make a triangle. No picture: plain colour.
    /// </summary>
    void Quad(Picture? picture, in DrawPoint a, in DrawPoint b, in DrawPoint c, in DrawPoint d);

    /// <summary>A text with its upper left corner at the given place.</summary>
    void Text(TextBlock text, Vector2 upperLeft, Color color);
}

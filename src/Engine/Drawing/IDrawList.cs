namespace FernWick.Engine;

/// <summary>Takes what graphics draw in one frame. The window turns it into few GPU batches; without a window it is never filled.</summary>
public interface IDrawList
{
    /// <summary>
    /// A picture, or a part of it, over a rectangle of the graphic's own space. <paramref name="source"/> is in pixels of the picture
    /// from its upper left corner.
    /// </summary>
    void Picture(Picture picture, Rect source, Rect target, Color color);
}

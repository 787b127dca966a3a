namespace FernWick.Engine;

/// <summary>Four widths along the sides of a rectangle, in units.</summary>
public readonly record struct Insets(float Left, float Top, float Right, float Bottom)
{
    public bool IsZero => this == default;
    public float Horizontal => Left + Right;
    public float Vertical => Top + Bottom;

    public static Insets operator +(Insets a, Insets b) => new(a.Left + b.Left, a.Top + b.Top, a.Right + b.Right, a.Bottom + b.Bottom);
    public static Insets operator *(Insets a, float factor) => new(a.Left * factor, a.Top * factor, a.Right * factor, a.Bottom * factor);

    /// <summary>The rectangle with these insets around it.</summary>
    public Rect Around(Rect rect) => new(rect.X - Left, rect.Y - Bottom, rect.Width + Horizontal, rect.Height + Vertical);
}

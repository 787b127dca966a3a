namespace FernWick.Engine;

/// <summary>Four widths along the sides of a rectangle, in units.</summary>
public readonly record struct Rims(float Left, float Top, float Right, float Bottom)
{
    public bool IsZero => this == default;
    public float Across => Left + Right;
    public float Upright => Top + Bottom;

    public static Rims operator +(Rims a, Rims b) => new(a.Left + b.Left, a.Top + b.Top, a.Right + b.Right, a.Bottom + b.Bottom);
    public static Rims operator *(Rims a, float factor) => new(a.Left * factor, a.Top * factor, a.Right * factor, a.Bottom * factor);

    /// <summary>The rectangle with these rims around it.</summary>
    public Rect Around(Rect rect) => new(rect.X - Left, rect.Y - Bottom, rect.Width + Across, rect.Height + Upright);
}

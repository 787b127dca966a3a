namespace BoardArt.Drawing;

/// <summary>
/// A paint of the family's palette: its colour at the top, at the bottom, and what both are multiplied with in the shade.
/// </summary>
public sealed record Tint(SKColor Top, SKColor Bottom, SKColor Deep)
{
    public static readonly Tint Gold = Of("#FFEB70", "#FFAE22", "#E0762A");
    public static readonly Tint Amber = Of("#FFBE3C", "#F08416", "#CC5F30");
    public static readonly Tint Bronze = Of("#FFC08A", "#D0722F", "#B05A48");
    public static readonly Tint Silver = Of("#FAFDFF", "#AEBFE2", "#7482C0");
    public static readonly Tint Red = Of("#FF6D6A", "#E01E4C", "#A83068");
    public static readonly Tint Rose = Of("#FFA6C8", "#F4549A", "#C04890");
    public static readonly Tint Violet = Of("#BE8CFF", "#7238DA", "#7050B8");
    public static readonly Tint Plum = Of("#74569E", "#38225F", "#7050B8");
    public static readonly Tint Blue = Of("#68CEFF", "#2A76F0", "#5060C8");
    public static readonly Tint Sky = Of("#DDF7FF", "#86D2FF", "#7098E0");
    public static readonly Tint Teal = Of("#58E4D0", "#139CAC", "#3878A8");
    public static readonly Tint Green = Of("#A6EA5A", "#26AC58", "#388878");
    public static readonly Tint Cream = Of("#FFFFFF", "#FFE9C6", "#D8A088");
    public static readonly Tint White = Of("#FFFFFF", "#EEE9FB", "#A094D4");
    public static readonly Tint Oak = Of("#F2BB74", "#CE843E", "#B06448");
    public static readonly Tint Walnut = Of("#C97A3E", "#8A4422", "#985050");
    public static readonly Tint Peach = Of("#FFE0C0", "#FFB88C", "#E08070");

    /// <summary>The thin line that parts one part from the next.</summary>
    public SKColor Edge => Bottom.Mix(Deep, 0.4f).Mix(Workshop.Dusk, 0.5f);

    public static Tint Of(string top, string bottom, string deep = "#7A4A86") =>
        new(SKColor.Parse(top), SKColor.Parse(bottom), SKColor.Parse(deep));

    /// <summary>The same paint on a side that is turned away from the light.</summary>
    public Tint Darker(float by = 0.25f) => this with { Top = Top.Mix(Bottom, by * 2).Mix(Edge, by), Bottom = Bottom.Mix(Edge, by * 1.4f) };
}

namespace QMatch3;

/// <summary>What a piece is made of, as it shows when it bursts.</summary>
/// <param name="Glow">Its light, which has to show on pale cells.</param>
/// <param name="BitsPath">The picture of its bits: white, to be coloured.</param>
public sealed record PieceLook(Color Color, Color Glow, string BitsPath)
{
    static readonly PieceLook
        Drop = new(new(0x3E, 0x97, 0xFF), "Particles/drop"),
        Lemon = new(new(0xFF, 0xC8, 0x1E), "Particles/drop"),
        Daisy = new(new(0xFF, 0xFF, 0xFF), new(0xC9, 0x9C, 0xFF), "Particles/petal"),
        Clover = new(new(0x2F, 0xC8, 0x76), "Particles/petal"),
        Berry = new(new(0xFF, 0x3B, 0x62), "Particles/petal"),
        Grape = new(new(0x8E, 0x52, 0xF0), "Particles/drop"),
        Coin = new(new(0xFF, 0xB5, 0x2E), "Particles/star"),
        Other = new(new(0xFF, 0xD2, 0x5A), "Particles/star");

    PieceLook(Color color, string bitsPath) : this(color, color, bitsPath) { }

    /// <summary>In the order of the colours of the rules, which begin with 1.</summary>
    static readonly PieceLook[] Colored = [Drop, Lemon, Daisy, Clover, Berry, Grape];

    public static PieceLook Of(QEraseElement? e) => e switch
    {
        null => Other,
        { name: QElementName.COIN } => Coin,
        _ => OfColor(e.color),
    };

    public static PieceLook OfColor(int color) => color > 0 && color <= Colored.Length ? Colored[color - 1] : Other;
}

namespace BoardArt.IconSets;

/// <summary>Things that stand for a room, or for decorating as such. A real piece of furniture is shown by its own render.</summary>
public sealed class Furnishings : IIconSet
{
    public IEnumerable<Icon> All() =>
    [
        new("room_sofa", Sofa),
    ];

    public static void Sofa(SKCanvas c)
    {
        c.BothSides(side => side.Part(Stroke("M52 190L46 212", 16), Tint.Walnut, 9));
        c.BothSides(side => side.Part(Box(34, 52, 95, 104, 32), Tint.Red, 40, 0.3f));
        c.Part(Box(30, 160, 196, 38, 14), Tint.Red.Darker(0.15f), 14, 0.3f);
        c.BothSides(side => side.Part(Box(48, 134, 80, 38, 16), Tint.Red, 22, 0.4f));
        c.Put(cushion => cushion.Part(Box(100, 100, 56, 56, 14), Tint.Gold, 30, 0.3f), 82, 114, 1, -14);
        c.BothSides(side => side.Part(Box(18, 120, 38, 78, 14).With(Disc(33, 126, 25)), Tint.Red, 24, 0.4f));
    }
}

namespace BoardArt.IconSets;

/// <summary>What the player earns and spends.</summary>
public sealed class Currencies : IIconSet
{
    public static readonly Tint Ruby = Tint.Of("#FF7CA8", "#D8125A", "#A02060");

    public IEnumerable<Icon> All() =>
    [
        new("coin", Coin),
        new("gem", Gem),
        new("energy", Heart),
        new("heart", Heart),
        new("heart_broken", BrokenHeart),
        new("energy_unlimited", UnlimitedEnergy),
        new("ticket", c => c.Put(Ticket, 128, 128, 1, -18)),
        new("star", Star),
    ];

    public static void Coin(SKCanvas c)
    {
        c.Part(Disc(133, 136, 108), Tint.Amber.Darker(0.12f), 10);
        c.Part(Disc(126, 124, 108), Tint.Gold, 14, 0.9f);
        c.Inlay(Disc(126, 124, 82), Tint.Amber);
        var house = Polygon(7, 88, 110, 126, 74, 164, 110, 164, 172, 88, 172).With(Stroke("M76 118L126 72L176 118", 19))
            .Without(HeartShape(126, 134, 20));
        c.Part(house, Tint.Gold with { Top = SKColor.Parse("#FFF6A8"), Bottom = SKColor.Parse("#FFD84A") }, 9);
        c.Gleam("M37 92Q50 52 90 36", 8, 0.9f);
    }

    public static void Gem(SKCanvas c) => Gem(c, Tint.Of("#4FD2FF", "#1657E6", "#3040C0"));

    /// <summary>A cut stone. Each facet has a brightness of its own: below 0 towards the shade, above 1 towards white.</summary>
    public static void Gem(SKCanvas c, Tint tint)
    {
        (float Light, float[] Corners)[] facets =
        [
            (1.45f, [10, 106, 66, 36, 82, 106]),
            (1.80f, [66, 36, 128, 36, 82, 106]),
            (1.30f, [128, 36, 174, 106, 82, 106]),
            (1.55f, [128, 36, 190, 36, 174, 106]),
            (0.75f, [190, 36, 246, 106, 174, 106]),
            (0.60f, [10, 106, 82, 106, 128, 236]),
            (1.05f, [82, 106, 174, 106, 128, 236]),
            (0.10f, [174, 106, 246, 106, 128, 236]),
        ];
        SKColor Lit(float light) =>
            light > 1 ? tint.Top.Mix(SKColors.White, light - 1) : light > 0 ? tint.Bottom.Mix(tint.Top, light)
                : tint.Bottom.Mix(tint.Edge, -light);

        c.Part(Polygon(16, 66, 36, 190, 36, 246, 106, 128, 236, 10, 106), tint, coat =>
        {
            foreach (var (light, corners) in facets)
                coat.Fill(Polygon(0, corners), Lit(light), Lit(light - 0.4f));
            foreach (var (_, corners) in facets)
                coat.Line(Polygon(0, corners), SKColors.White.At(0.45f), 2.4f);
        }, 5);
        c.Sparkle(82, 102, 30);
    }

    public static void Heart(SKCanvas c)
    {
        c.Part(HeartShape(128, 128, 114), Tint.Red, 110, 0.35f);
        c.Gleam("M38 92Q38 58 68 50", 14, 0.85f);
        c.Fill(Disc(43, 117, 6.5f), SKColors.White.At(0.75f));
    }

    public static void Star(SKCanvas c)
    {
        c.Part(Shapes.Star(new(128, 134), 132, 0.55f, 0.22f), Tint.Gold, 70, 0.5f);
        c.Gleam("M122 46L104 88L54 100", 8, 0.75f);
    }

    public static void Ticket(SKCanvas c)
    {
        var paper = Box(8, 58, 240, 140, 16).Without(Disc(6, 128, 24)).Without(Disc(250, 128, 24));
        c.Part(paper.Moved(3, 9), Tint.Violet.Darker(), 6);
        c.Part(paper, Tint.Violet, 9);
        c.Line(Box(42, 74, 132, 108, 12), Tint.Gold.Top, 5);
        for (var y = 74; y < 190; y += 22)
            c.Inlay(Disc(194, y, 5.5f), Tint.Plum);
        c.Part(Shapes.Star(new(108, 131), 52, 0.52f, 0.2f), Tint.Gold, 26);
    }

    private static void BrokenHeart(SKCanvas c)
    {
        var heart = HeartShape(128, 128, 110);
        var left = Polygon(0, 0, 0, 128, 0, 128, 68, 106, 106, 146, 136, 114, 172, 130, 240, 0, 240);
        c.Put(half => half.Part(heart.Within(left), Tint.Red, 50, 0.4f), 114, 128, 1, -8);
        c.Put(half => half.Part(heart.Without(left), Tint.Red, 50, 0.4f), 142, 130, 1, 8);
        c.Gleam("M26 108Q22 76 48 64", 12);
    }

    private static void UnlimitedEnergy(SKCanvas c)
    {
        Heart(c);
        c.Part(Stroke("M128 122C104 84 62 92 62 122C62 152 104 160 128 122C152 84 194 92 194 122C194 152 152 160 128 122Z", 21),
            Tint.Cream, 12);
    }
}

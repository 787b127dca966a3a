namespace BoardArt.IconSets;

/// <summary>What marks an achievement, or a thing that is still to be won.</summary>
public sealed class Honours : IIconSet
{
    public IEnumerable<Icon> All() =>
    [
        new("trophy", Trophy),
        new("crown", Crown),
        new("medal_gold", c => Medal(c, Tint.Gold, Tint.Red, "1")),
        new("medal_silver", c => Medal(c, Tint.Silver, Tint.Blue, "2")),
        new("medal_bronze", c => Medal(c, Tint.Bronze, Tint.Green, "3")),
        new("ribbon", Rosette),
        new("lock", c => Lock(c, "M80 120V78C80 14 176 14 176 78V120")),
        new("lock_open", c => Lock(c, "M176 120V56C176 -6 80 -6 80 56V64")),
        new("key", c => c.Put(Key, 128, 128, 1, 42)),
        new("target", Target),
        new("sparkles", Sparkles),
        new("party", Popper),
    ];

    public static void Crown(SKCanvas c)
    {
        c.Part(Oval(128, 140, 80, 66), Tint.Red, 50, 0.2f);
        c.Part(Polygon(9, 42, 204, 18, 78, 82, 134, 128, 48, 174, 134, 238, 78, 214, 204), Tint.Gold, 24, 0.8f);
        foreach (var (x, y) in new[] { (22, 80), (128, 48), (234, 80) })
            c.Part(Disc(x, y, 17), Tint.Cream, 24);
        c.Part(Box(32, 186, 192, 36, 16), Tint.Amber, 14, 0.9f);
        c.Part(Polygon(5, 128, 114, 150, 146, 128, 178, 106, 146), Tint.Red, 20, 1);
        c.BothSides(side => side.Part(Disc(68, 160, 12), Tint.Teal, 20, 1));
    }

    public static void Popper(SKCanvas c)
    {
        c.Part(Stroke("M126 126C160 110 130 74 166 66C190 60 184 34 204 26", 14), Tint.Red, 9);
        c.Part(Stroke("M136 144C170 126 180 160 206 140Q220 130 234 136", 14), Tint.Teal, 9);
        c.Part(Stroke("M108 112C120 80 86 70 102 36", 14), Tint.Blue, 9);
        c.Part(Shape("M84 94L18 226Q14 242 30 238L162 172Q102 154 84 94Z"), Tint.Violet, coat =>
            coat.Line(Shape("M52 122Q72 184 134 204M30 172Q46 212 86 228"), Tint.Gold.Top, 17), 40);
        c.Part(Stroke("M84 94Q102 154 162 172", 15), Tint.Gold, 9);
        c.Put(Currencies.Star, 214, 88, 0.24f, 15);
        c.Part(Disc(146, 26, 12), Tint.Green, 16);
        c.Part(Disc(206, 192, 13), Tint.Rose, 16);
        c.Part(Disc(54, 56, 12), Tint.Amber, 16);
    }

    private static void Trophy(SKCanvas c)
    {
        c.BothSides(side => side.Part(Stroke("M66 52C4 36 10 122 88 132", 17), Tint.Amber, 10, 0.9f));
        c.Part(Shape("M114 146H142Q140 186 166 200H90Q116 186 114 146Z"), Tint.Amber, 16, 0.9f);
        c.Part(Shape("M58 30H198C200 112 174 160 128 160C82 160 56 112 58 30Z"), Tint.Gold, 60, 0.8f);
        c.Part(Box(48, 16, 160, 24, 12), Tint.Gold, 12, 0.9f);
        c.Part(Box(66, 196, 124, 46, 12), Tint.Violet, 10);
        c.Part(Box(98, 210, 60, 18, 6), Tint.Gold, 5);
        c.Part(Shapes.Star(new(128, 94), 42, 0.52f, 0.2f), Tint.Cream, 16);
        c.Gleam("M76 54Q77 88 86 108", 8);
    }

    private static void Medal(SKCanvas c, Tint metal, Tint band, string place)
    {
        c.BothSides(side => side.Part(Polygon(6, 44, 14, 104, 14, 156, 100, 96, 110), band, coat =>
            coat.Line(Shape("M70 6L130 110"), SKColors.White, 14), 8));
        c.Part(Disc(128, 160, 86), metal, 12, 0.9f);
        c.Inlay(Disc(128, 160, 65), metal.Darker(0.3f));
        c.Part(Text(place, 128, 160, 144), Tint.White with { Bottom = metal.Top, Deep = metal.Deep }, 8);
    }

    private static void Rosette(SKCanvas c)
    {
        c.BothSides(side => side.Part(Polygon(5, 84, 140, 132, 156, 102, 248, 84, 218, 48, 228), Tint.Red.Darker(0.1f), 9));
        var pleats = Enumerable.Range(0, 12).Select(i =>
            Disc(128 + 72 * MathF.Cos(i * MathF.Tau / 12), 102 + 72 * MathF.Sin(i * MathF.Tau / 12), 22));
        c.Part(Disc(128, 102, 76).With([.. pleats]), Tint.Red, 16);
        c.Part(Disc(128, 102, 58), Tint.Gold, 10, 0.9f);
        c.Part(Shapes.Star(new(128, 105), 44, 0.52f, 0.2f), Tint.Cream, 16);
    }

    private static void Lock(SKCanvas c, string shackle)
    {
        c.Part(Stroke(shackle, 30), Tint.Silver, 18, 0.9f);
        c.Part(Box(40, 104, 176, 136, 36), Tint.Gold, 28, 0.8f);
        c.Inlay(Disc(128, 158, 21).With(Polygon(5, 120, 160, 136, 160, 144, 210, 112, 210)), Tint.Plum);
        c.Gleam("M58 152Q56 122 84 120", 8);
    }

    private static void Key(SKCanvas c)
    {
        c.Part(Box(114, 90, 28, 170, 13).With(Box(120, 196, 62, 22, 7), Box(120, 230, 62, 22, 7)), Tint.Gold, 13, 0.9f);
        c.Part(HeartShape(128, 52, 70).Without(HeartShape(128, 54, 32)), Tint.Gold, 16, 0.9f);
        c.Part(Box(104, 112, 48, 20, 10), Tint.Amber, 10);
    }

    private static void Target(SKCanvas c)
    {
        for (var ring = 0; ring < 4; ring++)
            c.Part(Disc(118, 138, 106 - ring * 26), ring % 2 == 0 ? Tint.Red : Tint.Cream, 10, 0.4f);
        c.Part(Disc(118, 138, 16), Tint.Gold);
        c.Part(Polygon(5, 176, 80, 180, 44, 212, 12, 216, 40, 244, 44, 212, 76), Tint.Teal, 9);
        c.Part(Stroke("M120 136L212 44", 13), Tint.Oak, 8);
    }

    private static void Sparkles(SKCanvas c)
    {
        c.Part(Glint(150, 132, 104, 0.26f).Grown(5), Tint.Gold, 30);
        c.Part(Glint(52, 60, 42, 0.26f).Grown(4), Tint.Rose, 14);
        c.Part(Glint(56, 200, 34, 0.26f).Grown(4), Tint.Teal, 12);
    }
}

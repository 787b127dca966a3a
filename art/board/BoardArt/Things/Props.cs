namespace BoardArt.Things;

/// <summary>Small things of the household, which stand on the board alone or as parts of others.</summary>
public static class Props
{
    private static readonly Tint Granite = Tint.Of("#C9C6DE", "#77729F", "#6860A0");

    public static void TeddyBear(SKCanvas c)
    {
        var fur = Tint.Of("#F0A85A", "#C8722E", "#B06048");
        c.BothSides(side => side.Part(Stroke("M88 144L50 168", 42), fur, 26, 0.15f));
        c.Part(Oval(128, 178, 58, 54), fur, belly => belly.Fill(Oval(128, 186, 32, 32), Tint.Peach.Top), 60, 0.15f);
        c.BothSides(side =>
        {
            side.Part(Oval(70, 210, 32, 30), fur, sole => sole.Fill(Oval(68, 212, 17, 16), Tint.Peach.Top), 30, 0.15f);
            side.Part(Disc(72, 42, 28), fur, ear => ear.Fill(Disc(74, 44, 15), Tint.Peach.Bottom), 26, 0.15f);
        });
        c.Part(Oval(128, 84, 70, 60), fur, 80, 0.15f);
        c.Part(Oval(128, 104, 29, 23), Tint.Peach, 20, 0.1f);
        c.Fill(Oval(128, 96, 11, 8), Dusk);
        c.BothSides(side =>
        {
            side.Line(Shape("M128 102V109Q122 117 114 110"), Dusk, 3.5f);
            side.Fill(Disc(98, 78, 9), Dusk);
            side.Fill(Disc(96, 75, 3), SKColors.White);
            side.Part(Polygon(7, 130, 148, 92, 130, 92, 168), Tint.Red, 12);
        });
        c.Part(Disc(128, 148, 10), Tint.Red, 12);
    }

    public static void Clock(SKCanvas c)
    {
        c.Part(Shape("M18 208C46 200 42 160 42 112C42 -4 214 -4 214 112C214 160 210 200 238 208Z"), Tint.Walnut, 18);
        c.Part(Box(12, 202, 232, 30, 12), Tint.Gold, 12);
        c.Part(Disc(128, 114, 72), Tint.Gold, 8, 0.9f);
        c.Inlay(Disc(128, 114, 59), Tint.Cream);
        foreach (var (x, y) in new[] { (128, 68), (174, 114), (128, 160), (82, 114) })
            c.Fill(Disc(x, y, 5.5f), Tint.Red.Bottom);
        c.Line(Shape("M106 98L128 114L156 86"), Dusk, 10);
    }

    public static void Plant(SKCanvas c)
    {
        foreach (var (turn, length) in new[] { (-68, 106), (68, 106), (-34, 124), (34, 124), (0, 132) })
            c.Part(LeafShape(128, 146, length, turn, 0.72f), Tint.Green, 18, 0.4f);
        var clay = Tint.Of("#FFA070", "#DE5A36", "#B05058");
        c.Part(Polygon(14, 70, 156, 186, 156, 170, 240, 86, 240), clay, 30, 0.3f);
        c.Part(Box(60, 136, 136, 36, 12), clay, 14, 0.3f);
    }

    public static void Bulb(SKCanvas c, bool isLit)
    {
        c.Part(Box(110, 214, 36, 26, 12), Tint.Plum, 10);
        c.Part(Box(92, 176, 72, 50, 14), isLit ? Tint.Silver : Tint.Gold, thread =>
            thread.Line(Shape("M86 196h84M86 211h84"), Dusk.At(0.4f), 4), 14);
        var glass = Shape("M128 14C180 14 212 50 212 92C212 134 172 146 168 174Q166 186 154 186H102Q90 186 88 174C84 146 44 134 44 92"
            + "C44 50 76 14 128 14Z");
        c.Part(glass, isLit ? Tint.Of("#FFFCC0", "#FFCE26", "#F0A030") : Tint.Of("#56629E", "#272A5C"), 90);
        c.Line(Shape("M116 178L102 104Q114 124 128 100Q142 124 154 104L140 178"), isLit ? Tint.Amber.Bottom : SKColor.Parse("#A9B4EA"), 8);
        c.Gleam("M66 88Q70 50 104 38", 12);
    }

    public static void Rock(SKCanvas c) =>
        c.Part(Polygon(16, 12, 150, 48, 56, 132, 20, 208, 52, 244, 140, 216, 226, 50, 230), Granite, facets =>
        {
            facets.Fill(Polygon(6, 40, 56, 132, 10, 214, 50, 168, 108, 80, 116), SKColors.White.At(0.55f));
            facets.Fill(Polygon(6, 168, 108, 214, 50, 256, 140, 220, 240, 180, 190), Dusk.At(0.26f));
            facets.Fill(Polygon(6, 40, 56, 80, 116, 66, 186, 40, 240, 0, 150), SKColors.White.At(0.16f));
            facets.Fill(Polygon(6, 66, 186, 180, 190, 220, 240, 40, 240), Dusk.At(0.2f));
            foreach (var (x, y, size) in new[] { (104, 148, 10), (134, 164, 6), (204, 142, 8) })
                facets.Inlay(Oval(x, y, size, size * 0.8f), Granite.Darker(0.2f));
        }, 9, 0.2f);

    public static void IceCube(SKCanvas c) => Cube(c, Tint.Of("#C4F2FF", "#58B8F8", "#6088E0"));

    public static void Die(SKCanvas c)
    {
        Cube(c, Tint.White);
        c.Inlay(Oval(128, 72, 22, 13), Tint.Red);
        foreach (var (x, y) in new[] { (54, 120), (100, 192), (154, 146), (178, 156), (202, 166) })
            c.Inlay(Oval(x, y, 10, 13), Tint.Plum);
    }

    private static void Cube(SKCanvas c, Tint tint) =>
        c.Part(Polygon(18, 128, 12, 232, 68, 232, 186, 128, 244, 24, 186, 24, 68), tint, sides =>
        {
            sides.Fill(Polygon(10, 128, 6, 238, 68, 128, 128, 18, 68), SKColors.White.At(0.6f));
            sides.Fill(Polygon(10, 128, 128, 240, 66, 240, 190, 128, 250), tint.Edge.At(0.28f));
        }, 10);
}

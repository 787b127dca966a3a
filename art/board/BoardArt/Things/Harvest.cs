namespace BoardArt.Things;

/// <summary>The six match pieces. Each has an outline of its own, so that they can be told apart without their colours.</summary>
public static class Harvest
{
    public static void Droplet(SKCanvas c)
    {
        var drop = Shape("M128 18C138 18 143 27 149 37C172 74 214 108 214 154C214 202 176 232 128 232C80 232 42 202 42 154"
            + "C42 108 84 74 107 37C113 27 118 18 128 18Z");
        c.Part(drop, Tint.Of("#62D6FF", "#1F7BFA", "#6080E8"), coat =>
            coat.Blurred(Oval(136, 196, 50, 20), SKColor.Parse("#8FEBFF").At(0.8f), 10), 130, 0.4f);
        c.Gleam("M68 150Q70 120 98 88", 14);
        c.Fill(Disc(72, 177, 7), SKColors.White.At(0.8f));
    }

    public static void Lemon(SKCanvas c)
    {
        var fruit = Shape("M128 44C178 44 210 74 224 106C246 112 246 144 224 150C210 184 178 212 128 212C78 212 46 184 32 150"
            + "C10 144 10 112 32 106C46 74 78 44 128 44Z");
        c.Put(lemon => lemon.Part(fruit, Tint.Of("#FFF45C", "#FFC414", "#F09A30"), peel =>
        {
            foreach (var (x, y) in new[] { (150, 172), (174, 158), (126, 184), (176, 180), (196, 144) })
                peel.Fill(Disc(x, y, 4), Tint.Amber.Bottom.At(0.45f));
        }, 120, 0.4f), 128, 128, 1.04f, -38);
        c.Part(LeafShape(186, 54, 84, -78, 0.95f), Tint.Green, 14);
        c.Gleam("M58 136Q62 100 92 78", 13);
    }

    public static void Daisy(SKCanvas c)
    {
        var petal = Shape("M128 122C104 98 84 62 100 32C112 12 144 12 156 32C172 62 152 98 128 122Z");
        for (var i = 0; i < 7; i++)
            c.Put(turned => turned.Part(petal, Tint.White with { Bottom = SKColors.White }, 22, 0.2f), 128, 127, 0.98f, i * 360f / 7);
        c.Part(Disc(128, 127, 38), Tint.Amber with { Top = Tint.Gold.Top }, 50);
    }

    public static void Clover(SKCanvas c)
    {
        var green = Tint.Of("#7EE84E", "#1FB04A", "#2F9070");
        c.Part(Stroke("M128 128Q126 200 140 230", 17), green.Darker(), 10);
        var leaf = HeartShape(128, 68, 51).With(Polygon(4, 128, 130, 98, 90, 158, 90));
        foreach (var turn in new[] { 135, 225, 45, 315 })
        {
            c.Put(turned =>
                turned.Part(leaf, green, vein =>
                    vein.Line(Shape("M128 116V66"), SKColor.Parse("#D6FFA0").At(0.7f), 6), 40, 0.5f), 128, 120, 1.02f, turn);
        }
    }

    public static void Strawberry(SKCanvas c)
    {
        var berry = Shape("M128 56C176 40 222 62 220 114C218 166 166 232 128 232C90 232 38 166 36 114C34 62 80 40 128 56Z");
        c.Part(berry, Tint.Of("#FF5A58", "#EC1640", "#C03870"), skin =>
        {
            foreach (var (x, y) in new[] { (100, 126), (146, 126), (190, 120), (80, 160), (124, 164), (168, 160), (106, 198), (146, 198) })
                skin.Fill(LeafShape(x, y - 10, 21, 180, 1.05f), SKColor.Parse("#FFE98A"));
        }, 120, 0.4f);
        c.Part(Stroke("M128 56Q126 34 138 24", 15), Tint.Green.Darker(0.15f), 9);
        foreach (var (turn, length) in new[] { (-88, 74), (88, 74), (-130, 64), (130, 64), (180, 54) })
            c.Part(LeafShape(128, 52, length, turn, 0.85f), Tint.Green, 12, 0.4f);
        c.Gleam("M56 126Q52 104 62 88", 11);
    }

    public static void Grapes(SKCanvas c)
    {
        var purple = Tint.Of("#CB7CFF", "#8228E0", "#8050C0");
        c.Part(Stroke("M126 70Q124 40 108 26", 15), Tint.Walnut, 9);
        foreach (var (x, y) in new[] { (128, 196), (92, 152), (166, 152), (66, 96), (190, 98), (128, 104) })
        {
            c.Part(Disc(x, y, 39), purple, 60, 0.4f);
            c.Fill(Oval(x - 13, y - 16, 9, 7), SKColors.White.At(0.8f));
        }
        c.Part(LeafShape(124, 56, 82, 72), Tint.Green, 14);
    }
}

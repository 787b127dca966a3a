namespace BoardArt.Things;

/// <summary>
/// The market stalls of the practice advertisements. The game adds the keeper, who stands behind the left end of the counter, and the
/// words above the wares.
/// </summary>
public static class Posters
{
    private const float Width = 1152, Height = 680, Counter = 596, Density = 1.5f;

    /// <summary>Where the wares stand: a little in front of the counter's far edge.</summary>
    private const float Shelf = Counter + 18;

    public static IEnumerable<Picture> All() =>
    [
        Stall("poster_carpentry", Tint.Of("#FFF3D0", "#FFD08A"), Tint.Blue, Carpentry),
        Stall("poster_plants", Tint.Of("#F1FCD8", "#B4E6A8"), Tint.Green, Plants),
        Stall("poster_paintings", Tint.Of("#FFEEF2", "#E2C6F8"), Tint.Red, Paintings),
    ];

    private static Picture Stall(string name, Tint wall, Tint awning, Action<SKCanvas> wares) =>
        new(name, (int)(Width * Density), (int)(Height * Density), c =>
        {
            c.Scale(Density);
            var sheet = Box(0, 0, Width, Height, 28);
            c.Fill(sheet, wall.Top, wall.Bottom);
            for (var ray = 0; ray < 16; ray++)
                c.Put(r => r.Fill(Shape("M128 128L28 -900H228Z"), SKColors.White.At(0.3f)), 250, 380, 1, ray * 22.5f);
            c.Plank(SKRect.Create(-20, Counter + 30, Width + 40, 70), Tint.Walnut.Top, Tint.Walnut.Bottom, seed: 3);
            c.Plank(SKRect.Create(-20, Counter, Width + 40, 42), Tint.Oak.Top, Tint.Oak.Bottom, seed: 5);
            wares(c);
            for (var stripe = 0; stripe < 12; stripe++)
                c.Part(Box(stripe * 96, -60, 96, 142, 44), stripe % 2 == 0 ? awning : Tint.Cream, 26, 0.25f);
            c.Line(sheet, Tint.Oak.Edge, 6);
            using var eraser = new SKPaint { BlendMode = SKBlendMode.DstOut, IsAntialias = true };
            c.DrawPath(Box(-9, -9, Width + 18, Height + 18, 0).Without(sheet), eraser);
        })
        { Shadow = 0, RimWidth = 0 };

    /// <summary>Stands a drawing whose foot is at y = 240 on the counter.</summary>
    private static void Stand(SKCanvas c, Action<SKCanvas> drawing, float x, float scale)
    {
        c.Blurred(Oval(x + 4, Shelf, 72 * scale, 8), Dusk.At(0.35f), 5);
        c.Put(drawing, x, Shelf - 112 * scale, scale);
    }

    private static void Carpentry(SKCanvas c)
    {
        Stand(c, Toolbox, 610, 0.95f);
        Stand(c, Birdhouse, 830, 1.2f);
        Stand(c, Chair, 1026, 1.08f);
    }

    private static void Toolbox(SKCanvas c)
    {
        c.Part(Stroke("M46 170V84H210V170", 16), Tint.Walnut, 9);
        c.Part(Stroke("M104 170L88 52", 17), Tint.Oak, 9);
        c.Put(head => head.Part(Box(90, 110, 76, 36, 10), Tint.Silver, 12), 87, 46, 1, -8);
        c.Put(rule => rule.Part(Box(113, 60, 30, 136, 5), Tint.Gold, coat =>
        {
            for (var y = 74; y < 190; y += 15)
                coat.Line(Shape($"M113 {y}h13"), Tint.Walnut.Bottom, 3);
        }, 6), 172, 116, 1, 14);
        c.Part(Polygon(12, 22, 146, 234, 146, 222, 240, 34, 240), Tint.Red, 16, 0.35f);
        c.Inlay(Box(92, 178, 72, 28, 12), Tint.Cream);
        c.BothSides(side => side.Nail(48, 168));
    }

    private static void Birdhouse(SKCanvas c)
    {
        c.Part(Polygon(8, 128, 36, 200, 108, 188, 230, 68, 230, 56, 108), Tint.Teal, coat =>
        {
            for (var x = 84; x < 200; x += 29)
                coat.Line(Shape($"M{x} 30V240"), Tint.Teal.Edge.At(0.3f), 2.5f);
        }, 12, 0.3f);
        c.Inlay(HeartShape(128, 134, 29), Tint.Plum);
        c.Part(Disc(128, 188, 9), Tint.Gold, 9);
        c.Part(Box(52, 222, 152, 18, 8), Tint.Walnut, 8);
        c.Part(Stroke("M40 116L128 28L216 116", 26), Tint.Red, 13, 0.4f);
    }

    private static void Chair(SKCanvas c)
    {
        c.BothSides(side => side.Part(Stroke("M80 36L84 220", 15), Tint.Walnut, 8));
        foreach (var x in new[] { 110, 146 })
            c.Part(Stroke($"M{x} 60V140", 14), Tint.Oak, 8);
        c.Part(Shape("M66 40Q128 6 190 40V74Q128 58 66 74Z"), Tint.Oak, 10, 0.3f);
        c.Inlay(HeartShape(128, 44, 12), Tint.Walnut);
        c.Part(Stroke("M70 202H186", 11), Tint.Walnut, 6);
        c.BothSides(side => side.Part(Stroke("M70 160L62 231", 18), Tint.Oak, 9));
        c.Part(Box(48, 146, 160, 24, 11), Tint.Oak, 10, 0.3f);
        c.Part(Box(60, 124, 136, 30, 15), Tint.Blue, 18, 0.3f);
    }

    private static void Plants(SKCanvas c)
    {
        Stand(c, Cactus, 590, 0.92f);
        Stand(c, Fern, 800, 1.2f);
        Stand(c, Sunflower, 1020, 1.14f);
    }

    /// <summary>Otto's plants are listened to, so their pots have faces.</summary>
    private static void HappyPot(SKCanvas c, Tint tint)
    {
        c.Part(Polygon(12, 76, 166, 180, 166, 166, 240, 90, 240), tint, 22, 0.35f);
        c.Part(Box(66, 152, 124, 28, 11), tint, 12, 0.4f);
        c.BothSides(side =>
        {
            side.Line(Shape("M103 204Q110 195 117 204"), Dusk, 4);
            side.Fill(Oval(100, 214, 7, 4.5f), Tint.Red.Top.At(0.6f));
        });
        c.Line(Shape("M119 212Q128 224 137 212"), Dusk, 4);
    }

    private static void Cactus(SKCanvas c)
    {
        c.Part(Stroke("M120 122H92Q76 122 76 104V84M136 106H166Q182 106 182 88V66", 28), Tint.Green, 14, 0.3f);
        c.Part(Stroke("M128 150V56", 52), Tint.Green, coat =>
            coat.Line(Shape("M118 44V160M138 44V160"), Tint.Green.Edge.At(0.3f), 3), 26, 0.3f);
        Blossom(c, 140, 32, 22, 5, Tint.Rose, Tint.Gold);
        HappyPot(c, Tint.Sky);
    }

    private static void Fern(SKCanvas c)
    {
        foreach (var (turn, length) in new[] { (-70, 104), (70, 104), (-22, 140), (22, 140), (-46, 122), (46, 122), (0, 128) })
        {
            var tint = Math.Abs(turn) is 70 or 22 ? Tint.Green.Darker(0.2f) : Tint.Green;
            c.Part(LeafShape(128, 164, length, turn, 0.62f), tint, coat =>
                coat.Put(rib => rib.Line(Shape($"M128 128v-{length - 22}"), Tint.Cream.Top.At(0.5f), 3), 128, 164, 1, turn), 16, 0.3f);
        }
        HappyPot(c, Tint.Bronze);
    }

    private static void Sunflower(SKCanvas c)
    {
        c.Part(Stroke("M128 160Q120 110 128 70", 10), Tint.Green, 6);
        c.BothSides(side => side.Part(LeafShape(124, 150, 62, -62), Tint.Green, 14, 0.3f));
        Blossom(c, 128, 62, 58, 12, Tint.Gold, Tint.Walnut);
        HappyPot(c, Tint.Cream);
    }

    private static void Blossom(SKCanvas c, float x, float y, float reach, int petals, Tint petal, Tint heart)
    {
        for (var i = 0; i < petals; i++)
            c.Part(LeafShape(x, y, reach, i * 360f / petals, 1.5f - petals * 0.055f), petal, 9, 0.3f);
        c.Part(Disc(x, y, reach * 0.38f), heart, 20, 0.3f);
    }

    private static void Paintings(SKCanvas c)
    {
        Stand(c, easel => Easel(easel, 1, Tint.Of("#D5DAE6", "#9AA3BC"), Rain), 596, 0.98f);
        Stand(c, easel => Easel(easel, 7, Tint.Sky, Sunshine), 1030, 0.98f);
        Stand(c, easel => Easel(easel, 4, Tint.Of("#FFEFB8", "#FFC46E"), Cat), 812, 1.22f);
    }

    private static void Easel(SKCanvas c, int day, Tint ground, Action<SKCanvas> motif)
    {
        c.BothSides(side => side.Part(Stroke("M122 18L70 233", 13), Tint.Walnut, 7));
        c.Part(Box(42, 40, 172, 146, 10), Tint.Gold, 8);
        var canvas = Box(55, 53, 146, 120, 4);
        c.Inlay(canvas, ground);
        c.Save();
        c.ClipPath(canvas, antialias: true);
        motif(c);
        c.Restore();
        c.Part(Box(36, 182, 184, 14, 6), Tint.Oak, 7);
        c.Part(Box(90, 180, 76, 32, 9), Tint.Cream, 6, 0.2f);
        for (var dot = 1; dot <= 7; dot++) // the day of the week
            c.Fill(Disc(88 + dot * 10, 198, dot == day ? 6 : 2.6f), dot == day ? Tint.Red.Bottom : Tint.Walnut.Bottom);
    }

    private static void Rain(SKCanvas c)
    {
        c.Line(Shape("M98 134l-6 18M122 140l-6 18M146 134l-6 18M168 140l-6 18"), Tint.Blue.Bottom, 5);
        c.Part(Box(80, 94, 98, 32, 16).With(Disc(114, 92, 21), Disc(144, 94, 17)), Tint.White, 16, 0.1f);
    }

    private static void Sunshine(SKCanvas c)
    {
        c.Part(Disc(158, 92, 22), Tint.Gold, 20, 0.2f);
        c.Part(Oval(190, 176, 84, 46), Tint.Teal, 10, 0.1f);
        c.Part(Oval(80, 182, 86, 54), Tint.Green, 10, 0.1f);
    }

    private static void Cat(SKCanvas c)
    {
        c.Part(Oval(128, 184, 40, 40), Tint.Amber, 20, 0.1f);
        c.BothSides(side => side.Part(Polygon(6, 90, 108, 92, 64, 124, 88), Tint.Amber, 8, 0.1f));
        c.Part(Oval(128, 118, 45, 37), Tint.Amber, coat =>
            coat.Line(Shape("M116 80v14M128 78v19M140 80v14"), Tint.Walnut.Top, 5), 24, 0.1f);
        c.BothSides(side =>
        {
            side.Line(Shape("M102 114Q110 122 118 114"), Dusk, 3.5f);
            side.Line(Shape("M128 130Q123 141 115 135M98 128L74 124M99 136L78 142"), Dusk, 2.4f);
        });
        c.Fill(Oval(128, 127, 5, 3.5f), Tint.Red.Bottom);
    }
}

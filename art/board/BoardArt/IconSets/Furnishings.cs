namespace BoardArt.IconSets;

/// <summary>Things that stand for a room or a story. A real piece of furniture is shown by its own render.</summary>
public sealed class Furnishings : IIconSet
{
    public IEnumerable<Icon> All() =>
    [
        new("room_sofa", Sofa),
        new("room_bed", Bed),
        new("room_pan", Pot),
        new("room_parasol", c => c.Put(Parasol, 128, 128, 1, 10)),
        new("menu_garden", WateringCan),
        new("block_cake", Cake),
        new("block_bread", Bread),
        new("block_cheese", Cheese),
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

    public static void Cake(SKCanvas c)
    {
        c.Part(Oval(128, 212, 120, 30), Tint.Sky, 9);
        c.Part(Box(34, 110, 188, 92, 0).With(Oval(128, 200, 94, 26)), Tint.Oak, coat =>
            coat.Line(Shape("M20 172Q128 218 236 172"), Tint.Cream.Top, 12), 22, 0.2f);
        var icing = Oval(128, 112, 98, 34)
            .With([.. new[] { 10, 36, 24, 46, 26, 34, 10 }.Select((drip, i) => Stroke($"M{44 + i * 28} 116v{drip + 8}", 28))]);
        c.Part(icing, Tint.Rose, 22);
        foreach (var (x, y) in new[] { (84, 108), (128, 120), (172, 108) })
        {
            c.Part(Box(x - 8, y - 52, 16, 54, 6), Tint.Teal, 9);
            c.Part(LeafShape(x, y - 52, 40, 0, 1.2f), Tint.Gold, 14);
        }
    }

    public static void Bread(SKCanvas c)
    {
        var slice = Shape("M44 116C8 100 18 44 104 44C190 44 200 100 164 116V206Q164 222 148 222H60Q44 222 44 206Z");
        for (var behind = 2; behind >= 0; behind--)
            c.Part(slice.Moved(behind * 24, behind * -9), Tint.Of("#E59A48", "#B8622A", "#A05848"), 14, 0.3f);
        c.Part(slice.Grown(-12), Tint.Of("#FFF3CC", "#FFD894", "#E0A070"), 5, 0.1f);
        foreach (var (x, y) in new[] { (76, 92), (128, 84), (108, 136), (78, 174), (130, 184) })
            c.Fill(Oval(x, y, 6, 4.5f), Tint.Oak.Top);
    }

    private static void Cheese(SKCanvas c)
    {
        c.Part(Polygon(8, 14, 128, 242, 96, 242, 190, 14, 220).Without(Disc(12, 176, 16)), Tint.Gold.Darker(0.08f), 9, 0.3f);
        c.Part(Shape("M16 126L158 40C200 44 230 66 242 98Z"), Tint.Gold with { Bottom = Tint.Gold.Top }, 7, 0.3f);
        foreach (var (x, y, size) in new[] { (72, 162, 20), (142, 174, 14), (192, 138, 23), (124, 134, 9) })
            c.Inlay(Disc(x, y, size), Tint.Amber);
        c.Inlay(Oval(158, 76, 22, 11), Tint.Amber);
    }

    private static void Bed(SKCanvas c)
    {
        c.Part(Shape("M44 160V78Q128 14 212 78V160Z"), Tint.Walnut, 12);
        c.BothSides(side => side.Part(Box(32, 62, 20, 110, 8).With(Disc(42, 56, 15)), Tint.Oak, 10));
        c.BothSides(side => side.Part(Box(58, 88, 68, 46, 18), Tint.White, 24, 0.2f));
        c.Part(Polygon(16, 44, 124, 212, 124, 238, 200, 18, 200), Tint.Blue, 24, 0.3f);
        c.Part(Polygon(9, 42, 120, 214, 120, 224, 146, 32, 146), Tint.White, 12, 0.2f);
        c.Part(Box(22, 182, 212, 36, 8), Tint.Walnut, 9);
        c.BothSides(side => side.Part(Box(10, 168, 24, 64, 8).With(Disc(22, 164, 16)), Tint.Oak, 10));
    }

    private static void Pot(SKCanvas c)
    {
        c.Part(Stroke("M92 70C76 52 104 42 90 22M164 70C148 52 176 42 162 22", 13), Tint.Sky, 8);
        c.BothSides(side => side.Part(Stroke("M46 146H16V170H46", 14), Tint.Gold, 8));
        c.Part(Shape("M38 128H218V190Q218 234 174 234H82Q38 234 38 190Z"), Tint.Red, coat =>
        {
            for (var i = 0; i < 9; i++)
                coat.Fill(Disc(52 + i * 19, 168 + i % 2 * 34, 9), SKColors.White);
        }, 40);
        c.Part(Disc(128, 78, 16), Tint.Gold, 20);
        c.Part(Shape("M42 128C56 74 200 74 214 128Z"), Tint.Red, 30);
        c.Part(Box(28, 120, 200, 20, 10), Tint.Cream, 10);
    }

    private static void Parasol(SKCanvas c)
    {
        c.Part(Box(120, 14, 16, 216, 8), Tint.Oak, 9);
        c.Part(Shape("M84 240C88 204 168 204 172 240Z"), Tint.Teal, 16);
        c.BothSides(side =>
        {
            side.Part(Shape("M128 30C66 30 16 70 10 126Q32 148 56 132Z"), Tint.Red, 20);
            side.Part(Shape("M128 30C84 42 58 84 54 132Q78 154 104 136Z"), Tint.Cream, 20);
        });
        c.Part(Shape("M128 30C108 54 100 96 102 136Q128 158 154 136C156 96 148 54 128 30Z"), Tint.Red, 20);
    }

    private static void WateringCan(SKCanvas c)
    {
        c.Part(Stroke("M186 104C256 84 256 190 192 192", 17), Tint.Gold, 10);
        c.Part(Stroke("M88 190L34 112", 26), Tint.Teal, 16);
        c.Part(Polygon(8, 2, 112, 50, 76, 56, 124, 40, 134), Tint.Gold, 12);
        c.Part(LeafShape(136, 98, 76, -32).With(LeafShape(140, 98, 88, 26)), Tint.Green, 16);
        c.Part(Polygon(18, 84, 92, 192, 92, 206, 228, 70, 228), Tint.Teal, 40);
        c.Part(Box(76, 84, 124, 20, 10), Tint.Gold, 10);
        c.Part(HeartShape(138, 164, 32), Tint.Cream, 14);
    }
}

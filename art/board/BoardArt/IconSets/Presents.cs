namespace BoardArt.IconSets;

/// <summary>Gift boxes, the back of a surprise card and the packs of the shop.</summary>
public sealed class Presents : IIconSet
{
    private static readonly Tint[] Papers = [Tint.Teal, Tint.Red, Tint.Violet];

    public IEnumerable<Icon> All() =>
    [
        new("gift", c => Gift(c, Tint.Red)),
        .. Papers.Select((paper, i) => new Icon($"gift_{i + 1}_closed", c => Gift(c, paper), 384) { Fill = 0.9f }),
        .. Papers.Select((paper, i) => new Icon($"gift_{i + 1}_open", c => OpenGift(c, paper), 384)),
        new("card_back", CardBack, 384),
        new("menu_pack", Hamper),
    ];

    public static void Gift(SKCanvas c, Tint paper)
    {
        Carton(c, paper);
        Lid(c, paper);
    }

    public static void Bow(SKCanvas c, Tint ribbon)
    {
        c.BothSides(side =>
        {
            side.Part(Shape("M126 134C108 84 70 64 54 88C38 116 60 150 126 140Z"), ribbon, 20, 0.8f);
            side.Inlay(Shape("M116 132C102 112 82 102 74 110C68 122 88 134 116 132Z"), ribbon.Darker());
        });
        c.Part(Box(111, 116, 34, 32, 13), ribbon, 18, 0.8f);
    }

    private static void Carton(SKCanvas c, Tint paper)
    {
        c.Part(Polygon(5, 148, 130, 216, 108, 216, 208, 148, 240), paper.Darker(), 6, 0.2f);
        c.Part(Polygon(5, 38, 114, 150, 130, 150, 240, 38, 218), paper, coat =>
        {
            foreach (var (x, y) in new[] { (56, 156), (64, 196), (126, 170), (134, 210), (40, 180), (148, 188) })
                coat.Fill(Disc(x, y, 6), SKColors.White.At(0.55f));
        }, 7, 0.3f);
        c.Part(Polygon(2, 79, 120, 109, 124, 109, 233, 79, 227), Tint.Gold, 5);
        c.Part(Polygon(2, 174, 122, 194, 115, 194, 219, 174, 229), Tint.Gold.Darker(0.15f), 5);
    }

    private static void Lid(SKCanvas c, Tint paper)
    {
        c.Part(Polygon(5, 150, 112, 226, 88, 226, 122, 150, 150), paper.Darker(0.2f), 6, 0.2f);
        c.Part(Polygon(5, 28, 94, 152, 112, 152, 150, 28, 130), paper, 7);
        c.Part(Polygon(5, 28, 94, 108, 72, 226, 88, 152, 114), paper with { Bottom = paper.Top }, 5);
        c.Part(Polygon(2, 76, 102, 156, 78, 184, 82, 108, 107, 108, 144, 76, 139), Tint.Gold, 5);
        c.Part(Polygon(2, 56, 86, 78, 80, 200, 97, 200, 132, 178, 141, 178, 105), Tint.Gold, 5);
        c.Put(bow => Bow(bow, Tint.Gold), 128, 76, 1);
    }

    private static void OpenGift(SKCanvas c, Tint paper)
    {
        c.Put(lid => Lid(lid, paper), 164, 66, 0.9f, 20);
        c.Part(Polygon(4, 38, 114, 108, 94, 216, 108, 150, 132), paper, 4);
        c.Fill(Polygon(3, 52, 113, 108, 98, 203, 109, 149, 126), paper.Edge, paper.Edge.Mix(Dusk, 0.7f));
        Carton(c, paper);
    }

    private static void CardBack(SKCanvas c)
    {
        c.Part(Box(38, 6, 180, 244, 20), Tint.Cream, 6, 0.3f);
        var field = Box(48, 16, 160, 224, 13);
        c.Part(field, Tint.Violet, coat =>
        {
            for (var x = -200; x < 460; x += 32)
                coat.Line(Shape($"M{x} 0l256 256M{x} 0l-256 256"), SKColors.White.At(0.16f), 2);
        }, 4, 0.2f);
        c.Part(Shapes.Thick(Box(58, 26, 140, 204, 9), 3.5f), Tint.Gold, 3);
        foreach (var (x, y) in new[] { (76, 46), (180, 46), (76, 210), (180, 210) })
            c.Part(Glint(x, y, 13, 0.3f), Tint.Gold, 5);
        c.Part(Disc(128, 128, 54), Tint.Gold, 8, 0.9f);
        c.Inlay(Disc(128, 128, 44), Tint.Plum);
        c.Part(Text("?", 128, 128, 104), Tint.Gold, 8);
    }

    private static void Hamper(SKCanvas c)
    {
        c.Part(Stroke("M44 150C40 -6 216 -6 212 150", 15), Tint.Oak, 9);
        c.Put(Currencies.Heart, 78, 116, 0.44f, -18);
        c.Put(Currencies.Coin, 134, 92, 0.38f, 6);
        c.Put(Currencies.Gem, 178, 122, 0.46f, 16);
        c.Part(Shape("M28 150H228C226 200 212 236 186 238H70C44 236 30 200 28 150Z"), Tint.Oak, coat =>
        {
            for (var i = 0; i < 28; i++)
                coat.Part(Box(14 + i % 7 * 34 - i / 7 % 2 * 17, 160 + i / 7 * 20, 33, 19, 8), Tint.Oak, 8, 0.2f);
        }, 30, 0.1f);
        c.Part(Box(16, 140, 224, 26, 13), Tint.Walnut, 12);
        c.BothSides(tail => tail.Part(Polygon(3, 118, 164, 132, 172, 112, 220, 104, 204, 86, 206), Tint.Red, 8));
        c.Put(bow => Bow(bow, Tint.Red), 128, 162, 0.66f);
    }
}

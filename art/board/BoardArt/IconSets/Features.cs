namespace BoardArt.IconSets;

/// <summary>The buttons that lead from the home to the game's features.</summary>
public sealed class Features : IIconSet
{
    public IEnumerable<Icon> All() =>
    [
        new("menu_friends", Friends),
        new("menu_quests", c => c.Put(Clipboard, 128, 128, 1, -6)),
        new("menu_seven_days", c => Calendar(c, Tint.Violet, page => page.Part(Text("7", 128, 160, 176), Tint.Amber, 14))),
        new("menu_calendar", c => Calendar(c, Tint.Red, Days)),
        new("menu_challenge", Challenge),
        new("menu_map", Neighbourhood),
        new("menu_no_ads", NoAds),
        new("menu_rooms", Rooms),
        new("menu_home", House),
        new("menu_video", Television),
        new("menu_share", Share),
        new("menu_camera", c => c.Put(Camera, 128, 128, 1, -7)),
        new("menu_envelope", c => c.Put(Envelope, 128, 128, 1, -8)),
        new("menu_shop", Shop),
        new("menu_hand", Hand),
    ];

    public static void House(SKCanvas c)
    {
        c.Part(Box(168, 34, 32, 64, 5), Tint.Bronze, 7);
        c.Part(Box(162, 26, 44, 17, 6), Tint.Cream, 7);
        c.Part(Polygon(10, 44, 120, 128, 46, 212, 120, 212, 228, 44, 228), Tint.Cream, 12, 0.2f);
        c.Part(Stroke("M26 128L128 38L230 128", 34), Tint.Red, 18);
        c.Part(Disc(128, 104, 17), Tint.Gold, 14);
        c.Part(Shape("M70 228V174C70 134 126 134 126 174V228Z"), Tint.Teal, 9);
        c.Part(Disc(113, 190, 5), Tint.Gold);
        c.Part(Box(144, 146, 50, 48, 8), Tint.Blue, 7);
        c.Gleam("M169 149V191M147 170H191", 5, 1);
        c.Part(Disc(36, 212, 23).With(Disc(56, 220, 16)), Tint.Green, 22);
        c.Part(Disc(218, 210, 25).With(Disc(192, 220, 17)), Tint.Green, 22);
    }

    private static void Friends(SKCanvas c)
    {
        c.Put(friend => Friend(friend, Tint.Teal, Tint.Of("#D9985F", "#B06A3C", "#B06050"), Tint.Plum, hasBuns: false), 180, 118, 0.86f, 7);
        c.Put(friend => Friend(friend, Tint.Rose, Tint.Peach, Tint.Amber.Darker(0.15f), hasBuns: true), 82, 134, 0.9f, -6);
        c.Part(HeartShape(150, 206, 34), Tint.Red, 34);
    }

    private static void Friend(SKCanvas c, Tint shirt, Tint skin, Tint hair, bool hasBuns)
    {
        c.Part(Shape("M54 222C54 170 88 152 128 152C168 152 202 170 202 222Q202 236 186 236H70Q54 236 54 222Z"), shirt, 40, 0.3f);
        c.Part(hasBuns ? Oval(128, 98, 68, 68).With(Disc(128, 26, 24)) : Oval(128, 84, 64, 58), hair, 30, 0.4f);
        c.Part(Oval(128, 108, 56, 54), skin, 50, 0.1f);
        c.Part(Shape("M68 100C62 30 194 30 188 100Q160 96 142 70Q114 98 68 100Z"), hair, 20, 0.4f);
        c.BothSides(face =>
        {
            face.Fill(Oval(107, 114, 6.5f, 8.5f), Dusk);
            face.Blurred(Oval(94, 131, 10, 7), Tint.Red.Top.At(0.55f), 2);
        });
        c.Fill(Shape("M112 132Q128 136 144 132Q141 150 128 150Q115 150 112 132Z"), Tint.Red.Edge);
    }

    private static void Clipboard(SKCanvas c)
    {
        c.Part(Box(34, 28, 188, 220, 22), Tint.Walnut, 10);
        c.Part(Box(50, 46, 156, 186, 10), Tint.Cream, 6, 0.2f);
        for (var row = 0; row < 3; row++)
        {
            var y = 98 + row * 50;
            c.Inlay(Box(66, y - 15, 32, 32, 8), Tint.Peach);
            c.Line(Shape($"M122 {y + 1}H{188 - row % 2 * 18}"), Tint.Oak.Bottom, 12);
            if (row < 2)
                c.Part(Shapes.Tick(new(87, y - 4), 19, 14), Tint.Green, 8);
        }
        c.Part(Box(84, 22, 88, 38, 12).With(Disc(128, 22, 21)).Without(Disc(128, 20, 8)), Tint.Gold, 10, 0.9f);
    }

    private static void Calendar(SKCanvas c, Tint head, Action<SKCanvas> page)
    {
        c.Part(Box(24, 48, 212, 196, 26), head.Darker(), 8);
        c.Part(Box(22, 36, 208, 194, 26), Tint.Cream, 9, 0.2f);
        c.Part(Box(20, 34, 212, 120, 27).Within(Box(0, 0, 256, 92, 0)), head, 14);
        c.BothSides(ring =>
        {
            ring.Inlay(Disc(76, 62, 14), Tint.Plum);
            ring.Part(Box(66, 12, 20, 56, 10), Tint.Gold, 12, 0.9f);
        });
        page(c);
    }

    private static void Days(SKCanvas c)
    {
        for (var day = 0; day < 12; day++)
            c.Inlay(Box(42 + day % 4 * 44, 106 + day / 4 * 38, 35, 30, 8), day < 6 ? Tint.Gold : Tint.Peach);
        c.Part(Shapes.Tick(new(166, 174), 44, 28), Tint.Green, 16);
    }

    private static void FoldedMap(SKCanvas c)
    {
        c.Part(Polygon(14, 14, 70, 88, 52, 166, 76, 240, 56, 244, 216, 168, 238, 88, 214, 12, 234), Tint.Cream, coat =>
        {
            coat.Fill(Polygon(8, 26, 80, 88, 66, 166, 90, 229, 72, 232, 207, 168, 225, 88, 201, 25, 218), Tint.Green.Top,
                Tint.Green.Bottom);
            coat.Fill(Shape("M26 80L88 66L104 71C100 110 60 130 26 126Z"), Tint.Blue.Top);
            coat.Fill(Polygon(0, 88, 40, 166, 40, 168, 250, 88, 250), Dusk.At(0.16f));
        }, 6, 0.2f);
    }

    private static void Neighbourhood(SKCanvas c)
    {
        FoldedMap(c);
        c.Put(House, 132, 112, 0.72f);
    }

    private static void Challenge(SKCanvas c)
    {
        FoldedMap(c);
        foreach (var (x, y) in new[] { (50, 192), (72, 170), (102, 166), (128, 182), (158, 186) })
            c.Part(Disc(x, y, 8.5f), Tint.Cream, 8);
        c.Part(Oval(176, 160, 24, 11), Tint.Gold, 8);
        c.Part(Shape("M176 22C200 10 220 40 252 28L236 58L254 84C222 98 200 68 176 82Z"), Tint.Red, 16);
        c.Part(Box(169, 14, 13, 148, 6).With(Disc(175.5f, 12, 12)), Tint.Gold, 9);
    }

    private static void NoAds(SKCanvas c)
    {
        c.Part(Disc(128, 128, 104), Tint.Cream, 30, 0.2f);
        c.Put(Television, 128, 122, 0.62f);
        c.Part(Disc(128, 128, 118).Without(Disc(128, 128, 94)).With(Stroke("M56 56L200 200", 17)), Tint.Red, 14);
    }

    private static void Rooms(SKCanvas c)
    {
        c.Part(Polygon(10, 32, 110, 128, 32, 224, 110, 224, 232, 32, 232), Tint.Cream, 7, 0.2f);
        c.Inlay(Polygon(4, 128, 52, 186, 100, 70, 100), Tint.Gold);
        c.Inlay(Box(45, 110, 78, 48, 5), Tint.Rose);
        c.Inlay(Box(133, 110, 78, 48, 5), Tint.Sky);
        c.Inlay(Box(45, 168, 166, 54, 5), Tint.Teal);
        c.Part(Box(56, 124, 10, 34, 4).With(Box(56, 140, 56, 14, 5)), Tint.White, 6);
        c.Part(Polygon(4, 162, 118, 182, 118, 192, 138, 152, 138).With(Box(168, 136, 8, 22, 2)), Tint.Amber, 6);
        c.Put(Furnishings.Sofa, 128, 196, 0.38f);
        c.Part(Stroke("M20 116L128 26L236 116", 28), Tint.Red, 16);
        c.Part(Box(20, 224, 216, 18, 8), Tint.Walnut, 8);
    }

    private static void Television(SKCanvas c)
    {
        c.BothSides(side =>
        {
            side.Part(Stroke("M124 66L90 24", 9), Tint.Silver, 6);
            side.Part(Disc(88, 22, 12), Tint.Gold, 14);
            side.Part(Stroke("M72 210L62 236", 18), Tint.Walnut, 10);
        });
        c.Part(Box(14, 58, 228, 166, 40), Tint.Violet, 20);
        c.Inlay(Box(34, 78, 188, 126, 28), Tint.Sky);
        c.Part(Polygon(14, 100, 96, 180, 142, 100, 188), Tint.Red, 20);
        c.Gleam("M48 116Q48 94 72 92", 7);
    }

    private static void Share(SKCanvas c)
    {
        c.Put(photo =>
        {
            photo.Part(Box(34, 30, 180, 200, 12), Tint.White, 7, 0.2f);
            photo.Inlay(Box(50, 46, 148, 140, 6), Tint.Sky);
            photo.Put(House, 124, 122, 0.54f);
        }, 112, 124, 1, -9);
        c.Part(Shape("M118 240C116 190 142 164 188 162V134L250 184L188 234V206C156 204 136 214 118 240Z").Grown(4), Tint.Green, 18);
    }

    private static void Camera(SKCanvas c)
    {
        c.Part(Box(34, 48, 40, 30, 8), Tint.Red, 10);
        c.Part(Box(12, 66, 232, 156, 32).With(Polygon(12, 84, 80, 100, 38, 164, 38, 180, 80)), Tint.Cream, coat =>
            coat.Fill(Box(0, 108, 256, 130, 0), Tint.Teal.Top, Tint.Teal.Bottom), 20);
        c.Part(Box(194, 80, 32, 20, 7), Tint.Gold, 8);
        c.Part(Disc(132, 146, 64), Tint.Gold, 11, 0.9f);
        c.Inlay(Disc(132, 146, 48), Tint.Plum);
        c.Part(Disc(132, 146, 34), Tint.Blue, 60, 0.8f);
        c.Fill(Disc(119, 132, 9), SKColors.White.At(0.9f));
    }

    private static void Envelope(SKCanvas c)
    {
        var paper = Box(12, 48, 232, 164, 18);
        c.Part(paper, Tint.Cream.Darker(0.1f), 8, 0.2f);
        c.Part(Polygon(16, 4, 216, 128, 104, 252, 216).Within(paper), Tint.Cream, 7, 0.2f);
        c.Part(Polygon(24, -4, 42, 260, 42, 128, 162).Within(paper), Tint.Cream, 8, 0.2f);
        c.Part(HeartShape(128, 142, 42), Tint.Red, 40);
    }

    private static void Shop(SKCanvas c)
    {
        c.Inlay(Box(40, 80, 176, 110, 4), Tint.Walnut.Darker());
        c.BothSides(side => side.Part(Box(30, 80, 18, 110, 5), Tint.Oak, 8));
        c.Put(Currencies.Coin, 94, 156, 0.29f, -10);
        c.Put(Currencies.Gem, 158, 154, 0.33f, 8);
        c.Part(Box(28, 184, 200, 54, 9), Tint.Teal, coat =>
            coat.Line(Shape("M78 180v60M128 180v60M178 180v60"), Tint.Teal.Edge.At(0.4f), 3), 8);
        c.Part(Box(18, 174, 220, 20, 9), Tint.Oak, 9);
        foreach (var stripe in new[] { 0, 4, 1, 3, 2 })
        {
            float top = 44 + stripe * 33.6f, low = 10 + stripe * 47.2f;
            var cloth = Polygon(0, top, 30, top + 33.6f, 30, low + 47.2f, 94, low, 94).With(Oval(low + 23.6f, 94, 23.6f, 23));
            c.Part(cloth, stripe % 2 == 0 ? Tint.Red : Tint.Cream, 14, 0.4f);
        }
        c.Part(Box(36, 18, 184, 18, 9), Tint.Gold, 9);
    }

    /// <summary>A gloved hand that points up.</summary>
    private static void Hand(SKCanvas c)
    {
        var glove = Stroke("M96 30L100 140", 44).With(
            Stroke("M138 106V150", 40), Stroke("M172 116V156", 38), Stroke("M203 132L198 166", 34),
            Stroke("M42 136Q66 154 92 186", 40), Shape("M78 130H216C220 190 200 208 186 220H104C84 204 74 180 78 130Z"));
        c.Part(glove, Tint.White, coat =>
            coat.Line(Shape("M120 102V134M156 110V140M189 124L187 148M78 140V158"), Tint.White.Edge.At(0.6f), 4.5f), 30, 0.3f);
        c.Part(Box(92, 208, 108, 38, 16), Tint.Red, 16);
        c.Part(Disc(176, 227, 8), Tint.Gold, 10);
    }
}

namespace BoardArt.IconSets;

/// <summary>The small pictures of settings, lists and notes.</summary>
public sealed class Signs : IIconSet
{
    public IEnumerable<Icon> All() =>
    [
        new("menu_bell", c => c.Put(Bell, 128, 128, 1, 12)),
        new("menu_gear", Gear),
        new("menu_music", Notes),
        new("menu_sound_on", c => Speaker(c, Stroke("M166 96Q186 128 166 160M198 66Q240 128 198 190", 20), Tint.Amber)),
        new("menu_sound_off", c => Speaker(c, Shapes.Cross(new(198, 128), 28, 22), Tint.Red)),
        new("menu_hourglass", Hourglass),
        new("menu_stopwatch", Stopwatch),
        new("menu_play", c => Badge(c, Tint.Green, Polygon(16, 92, 64, 200, 128, 92, 192))),
        new("menu_check", c => Badge(c, Tint.Green, Shapes.Tick(new(128, 128), 52, 32))),
        new("menu_cross", c => Badge(c, Tint.Red, Shapes.Cross(new(128, 128), 40, 32))),
        new("menu_help", c => Badge(c, Tint.Blue, Text("?", 128, 128, 216))),
        new("menu_language", Language),
        new("menu_pencil", c => c.Put(Pencil, 128, 128, 1, 45)),
        new("menu_magnifier", Magnifier),
        new("menu_thumbs_up", ThumbsUp),
        new("menu_love_letter", LoveLetter),
        new("menu_book", Book),
        new("menu_palette", Palette),
        new("menu_cart", ShoppingBag),
    ];

    public static void Hourglass(SKCanvas c)
    {
        var glass = Shape("M72 36H184C188 92 150 108 140 128C150 148 188 164 184 220H72C68 164 106 148 116 128C106 108 68 92 72 36Z");
        c.Part(glass, Tint.Sky, coat =>
        {
            var sand = Shape("M86 76Q128 88 170 76Q154 102 132 122V176Q166 188 178 220H78Q90 188 124 176V122Q102 102 86 76Z");
            coat.Fill(sand, Tint.Amber.Top, Tint.Amber.Bottom);
        }, 26, 0.8f);
        c.BothSides(side => side.Part(Box(48, 30, 15, 196, 7), Tint.Gold, 9));
        c.Part(Box(36, 12, 184, 30, 14), Tint.Violet, 14);
        c.Part(Box(36, 214, 184, 30, 14), Tint.Violet, 14);
    }

    public static void Stopwatch(SKCanvas c)
    {
        c.Part(Box(116, 24, 24, 30, 3).With(Box(98, 8, 60, 24, 10)), Tint.Gold, 10);
        c.Part(Stroke("M190 74L206 58", 26), Tint.Gold, 12);
        c.Part(Disc(128, 146, 102), Tint.Teal, 20);
        c.Inlay(Disc(128, 146, 77), Tint.Cream);
        c.Fill(Disc(128, 146, 66).Within(Polygon(0, 128, 146, 128, 40, 250, 40, 250, 196)), Tint.Red.Top.At(0.55f));
        c.Part(Stroke("M128 92V146L168 163", 14), Tint.Plum, 8);
        c.Part(Disc(128, 146, 12), Tint.Gold);
    }

    /// <summary>A globe that speaks: its button must be found by players who can't read what stands on it.</summary>
    private static void Language(SKCanvas c)
    {
        var globe = Disc(114, 112, 100);
        var land = Shape("M18 92C14 50 52 8 96 8C124 10 120 38 98 48C82 54 92 74 76 84C62 94 62 112 44 112C30 112 20 106 18 92Z")
            .With(Shape("M134 74C144 46 184 40 206 64C222 84 218 122 198 126C182 128 188 148 170 150C144 150 126 104 134 74Z"))
            .With(Shape("M52 150C64 132 98 140 104 160C108 180 92 206 76 206C58 200 44 168 52 150Z"));
        c.Part(globe, Tint.Blue, coat => coat.Fill(land, Tint.Green.Top, Tint.Green.Bottom), 80, 0.4f);
        c.Part(Box(112, 142, 134, 86, 40).With(Polygon(4, 200, 206, 236, 208, 232, 250)), Tint.Cream, 16, 0.2f);
        foreach (var x in new[] { 147, 179, 211 }) c.Part(Disc(x, 185, 11), Tint.Red, 10);
    }

    private static void Badge(SKCanvas c, Tint tint, SKPath sign)
    {
        c.Part(Disc(128, 128, 116), Tint.Gold, 12, 0.9f);
        c.Part(Disc(128, 128, 99), tint, 70, 0.3f);
        c.Part(sign, Tint.Cream, 14);
    }

    private static void Bell(SKCanvas c)
    {
        c.Part(Disc(128, 30, 22).Without(Disc(128, 30, 9)), Tint.Amber, 8);
        c.Part(Disc(128, 212, 28), Tint.Red, 30);
        c.Part(Shape("M128 40C178 40 192 80 194 120C196 160 208 174 220 190H36C48 174 60 160 62 120C64 80 78 40 128 40Z"),
            Tint.Gold, 70, 0.7f);
        c.Part(Box(26, 178, 204, 30, 15), Tint.Amber, 14, 0.9f);
        c.Gleam("M82 118Q84 72 110 60", 9);
    }

    private static void Gear(SKCanvas c)
    {
        var teeth = Enumerable.Range(0, 8).Select(i =>
        {
            var tooth = Polygon(10, 108, 12, 148, 12, 158, 64, 98, 64);
            tooth.Transform(SKMatrix.CreateRotationDegrees(i * 45, 128, 128));
            return tooth;
        });
        c.Part(Disc(128, 128, 88).With([.. teeth]).Without(Disc(128, 128, 36)), Tint.Blue, 16);
        c.Part(Disc(128, 128, 54).Without(Disc(128, 128, 32)), Tint.Gold, 10, 0.9f);
    }

    private static void Notes(SKCanvas c) => c.Part(
        Polygon(10, 82, 46, 226, 16, 226, 72, 82, 102)
            .With(Box(82, 60, 24, 140, 6), Box(202, 40, 24, 136, 6), Oval(62, 200, 44, 36), Oval(182, 176, 44, 36)),
        Tint.Rose, 30, 0.8f);

    private static void Speaker(SKCanvas c, SKPath sign, Tint tint)
    {
        c.Part(Box(12, 88, 62, 80, 16), Tint.Blue.Darker(0.15f), 16);
        c.Part(Polygon(14, 56, 94, 136, 26, 136, 230, 56, 162), Tint.Blue, 30);
        c.Part(sign, tint, 12);
    }

    private static void Pencil(SKCanvas c)
    {
        c.Part(Polygon(6, 96, 194, 160, 194, 128, 266), Tint.Peach, coat => coat.Fill(Disc(128, 268, 30), Dusk), 16);
        c.Part(Box(96, -8, 64, 60, 20), Tint.Rose, 22);
        c.Part(Box(95, 44, 66, 156, 6), Tint.Gold, coat => coat.Line(Shape("M117 40v170M139 40v170"), Tint.Amber.Bottom.At(0.6f), 4), 14);
        c.Part(Box(92, 30, 72, 26, 7), Tint.Silver, 9, 0.9f);
    }

    private static void Magnifier(SKCanvas c)
    {
        c.Part(Stroke("M164 164L222 222", 40), Tint.Red, 22);
        c.Part(Disc(104, 104, 90), Tint.Gold, 14, 0.9f);
        c.Inlay(Disc(104, 104, 66), Tint.Sky);
        c.Gleam("M58 104Q60 64 100 58", 11, 1);
    }

    private static void ThumbsUp(SKCanvas c)
    {
        var glove = Shape("M66 124C96 106 108 74 112 36C116 12 156 16 156 54Q156 80 148 104H190V228H110Q84 228 66 214Z").With(
            Stroke("M160 120H214", 36), Stroke("M160 152H216", 34), Stroke("M160 182H210", 33), Stroke("M150 212H198", 32));
        c.Part(glove, Tint.White, coat =>
            coat.Line(Shape("M182 137H226M182 168H224M178 198H216"), Tint.White.Edge.At(0.6f), 4.5f), 30, 0.3f);
        c.Part(Box(22, 108, 54, 124, 18), Tint.Red, 18);
        c.Part(Disc(49, 206, 9), Tint.Gold, 10);
    }

    private static void LoveLetter(SKCanvas c)
    {
        var envelope = Box(20, 104, 216, 136, 16);
        c.Part(Polygon(16, 20, 112, 128, 18, 236, 112, 236, 200, 20, 200), Tint.Rose.Darker(0.2f), 8);
        c.Part(Box(48, 38, 160, 170, 10), Tint.Cream, 6, 0.2f);
        c.Part(HeartShape(128, 104, 50), Tint.Red, 44);
        c.Part(envelope.Without(Polygon(0, 0, 92, 256, 92, 128, 186)), Tint.Rose, 8);
        c.Part(Polygon(16, 8, 246, 128, 156, 248, 246).Within(envelope), Tint.Rose, 8);
    }

    private static void Book(SKCanvas c)
    {
        c.Part(Box(38, 30, 184, 208, 20), Tint.Teal.Darker(), 8);
        c.Part(Box(52, 190, 166, 36, 14), Tint.Cream, 6, 0.2f);
        c.Part(Polygon(3, 78, 200, 106, 200, 106, 252, 92, 240, 78, 252), Tint.Red, 6);
        c.Part(Box(36, 16, 188, 186, 20), Tint.Teal, coat => coat.Fill(Box(30, 0, 36, 210, 0), Tint.Teal.Edge.At(0.3f)), 12);
        c.Part(Box(86, 52, 116, 112, 18), Tint.Gold, 7);
        c.Put(Features.House, 144, 108, 0.38f);
    }

    private static void Palette(SKCanvas c)
    {
        var board = Shape("M128 26C196 26 242 70 242 118C242 168 196 154 176 166C156 180 184 230 122 230C60 230 14 184 14 128"
            + "C14 70 62 26 128 26Z");
        c.Part(board.Without(Disc(124, 188, 19)), Tint.Oak, 14, 0.3f);
        foreach (var (x, y, paint) in new[] { (58, 152, Tint.Violet), (68, 90, Tint.Blue), (128, 66, Tint.Green), (192, 100, Tint.Red) })
            c.Part(Disc(x, y, 26), paint, 34, 0.9f);
    }

    private static void ShoppingBag(SKCanvas c)
    {
        c.Part(Polygon(16, 46, 76, 210, 76, 226, 240, 30, 240), Tint.Teal, 16);
        c.BothSides(side => side.Inlay(Disc(90, 104, 12), Tint.Plum));
        c.Part(Stroke("M90 102V64C90 6 166 6 166 64V102", 15), Tint.Gold, 9);
        c.Part(HeartShape(128, 174, 46), Tint.Cream, 20);
    }
}

namespace CastArt;

/// <summary>Things that stories show, drawn round the origin.</summary>
public static class Props
{
    public static readonly (string Name, int Width, int Height, Action<SKCanvas> Draw)[] All =
    [
        ("bread", 520, 520, Bread),
        ("cake", 520, 520, Cake),
        ("first_prize", 520, 520, FirstPrize),
        ("door", 1050, 870, Door),
    ];

    static void Bread(SKCanvas canvas)
    {
        SKColor crust = Hex("#E39A48"), crumb = Hex("#FFEBC0");
        canvas.Form(Oval(0, 120, 244, 70), Hex("#B87A48"), Painting.Fur with { Round = 16 });
        canvas.Form(Oval(0, 104, 244, 66), Hex("#E2B47C"), Painting.Fur with { Round = 10 }, lift: 0);
        canvas.Form(Svg("M -204 70 C -220 -60 -110 -112 0 -112 C 110 -112 220 -60 204 70 C 190 140 -190 140 -204 70 Z"), crust,
            Painting.Fur with { Round = 90, Gloss = 0.16f }, coat =>
            {
                coat.Blurred(Oval(0, 130, 230, 60), crumb.At(0.7f), 20);
                foreach (var (x, y) in ((int, int)[])[(-104, 8), (-6, -8), (92, 6)])
                {
                    coat.Blurred(Stroke("M -30 40 Q -22 -36 36 -80", 42).Moved(x + 4, y + 3), crust.Dark(0.4f), 2);
                    coat.Blurred(Stroke("M -30 40 Q -22 -36 36 -80", 34).Moved(x, y), crumb, 1);
                }
            }, lift: 12);
        foreach (int x in (int[])[-80, 0, 80])
            canvas.Blurred(Stroke("M 0 -132 C -34 -170 34 -196 0 -240", 17).Moved(x, Math.Abs(x) / 6f), SKColors.White.At(0.85f), 2);
    }

    static void Cake(SKCanvas canvas)
    {
        SKColor icing = Hex("#FF9CB4");
        canvas.Form(Oval(0, 150, 244, 66), Hex("#BFE8DC"), Clay.Enamel with { Round = 14, Gloss = 0.3f });
        canvas.Form(Svg("M -180 -50 V 130 C -170 204 170 204 180 130 V -50 Z"), Hex("#F8CC80"), Painting.Fur, coat =>
            coat.Fill(Rope("M -184 66 C -170 140 170 140 184 66", 26), Painting.Cream), lift: 10);
        IEnumerable<SKPath> drips = Along("M -166 -30 C -130 30 130 30 166 -30", 8)
            .Select((at, i) => Rope(i % 2 == 0 ? "M 0 -20 V 40" : "M 0 -20 V 16", 44).Moved(at.X, at.Y));
        canvas.Form(Union([Oval(0, -52, 188, 70), .. drips]), icing, Clay.Soft with { Round = 34, Gloss = 0.3f });
        foreach (var (x, y) in ((int, int)[])[(-60, -96), (60, -96), (-126, -62), (126, -62), (-48, -28), (48, -28)])
        {
            canvas.Form(Oval(x, y, 36, 20), Painting.Cream, Painting.Cloth with { Round = 16 }, lift: 4);
            canvas.Form(Disc(x, y - 26, 24), Hex("#F0405A"), Clay.Enamel, lift: 3);
            canvas.Fill(Stroke("M 0 -44 Q 2 -66 16 -76", 6).Moved(x, y), Hex("#5E9E42"));
        }
    }

    /// <summary>The left wing of the double door that opens on a new room.</summary>
    static void Door(SKCanvas canvas)
    {
        SKColor oak = Hex("#C98A50");
        Clay wood = Painting.Fur with { Round = 16, Height = 0.7f, Deep = Hex("#8A4A48") };
        void Grain(SKCanvas coat)
        {
            for (int x = -520; x < 530; x += 23)
            {
                SKPath line = Stroke("M 0 -300 C 14 -100 -14 100 4 300", 3 + x % 3).Moved(x, 260 * MathF.Sin(x));
                coat.Blurred(line, oak.Dark(0.4f).At(0.3f), 1);
            }
        }
        canvas.Form(Box(-560, -470, 523, 470, 6), oak, wood, Grain, lift: 0);
        foreach (int left in (int[])[-470, -160, 150])
            foreach (var (top, bottom) in ((int, int)[])[(-350, 10), (90, 350)])
            {
                canvas.Form(Box(left, top, left + 250, bottom, 18), oak.Dark(0.3f), wood with { Height = -0.6f }, lift: 0);
                canvas.Form(Box(left + 24, top + 24, left + 226, bottom - 24, 12), oak.Pale(0.12f), wood, Grain, lift: 6);
            }
        canvas.Form(Box(434, -30, 490, 140, 28), Hex("#E8B03C"), Clay.Metal with { Round = 8 }, lift: 4);
        canvas.Fill(Union(Disc(462, 94, 9), Box(457, 94, 467, 120, 3)), Painting.Ink);
        canvas.Form(Disc(462, 26, 36), Hex("#FFCB45"), Clay.Metal, lift: 10);
    }

    static void FirstPrize(SKCanvas canvas)
    {
        SKColor red = Hex("#F0584C");
        canvas.Mirrored(0, () => canvas.Form(Svg("M 0 0 H 84 L 134 226 L 80 196 L 44 244 Z"), red, Painting.Cloth with { Round = 20 }));
        canvas.Form(Flower(0, -80, 216, 16).Op(Disc(0, -80, 128), SKPathOp.Union), red, Painting.Cloth with { Round = 24 });
        canvas.Form(Disc(0, -80, 112), Hex("#FFCB45"), Clay.Metal with { Round = 14 }, lift: 5);
        canvas.Form(Disc(0, -80, 94), Painting.Cream, Clay.Flat, lift: 0);
        canvas.Form(Rope("M -28 -110 L 8 -134 V -28", 32), red.Dark(0.1f), Clay.Soft, lift: 3);
    }
}

namespace CastArt.People;

/// <summary>Mia, who has a plan: dungarees, and her hair tied up for work.</summary>
public sealed class Mia() : Person("mia", Mood.Talk, Mood.Happy, Mood.Proud, Mood.Unsure, Mood.Worried)
{
    static readonly SKColor Chestnut = Hex("#8C4028"), Scarf = Hex("#FFC53F"), Denim = Hex("#2FA59A"), Coral = Hex("#F7806F");

    public override SKColor Ground => Hex("#FFC9B8");
    protected override SKColor Skin => Hex("#FFD0AC");
    protected override Eyes Eyes => new(Hex("#3FA866"), Chestnut.Dark(0.35f)) { HasLashes = true, Size = 1.06f, BrowWidth = 9 };
    protected override SKColor? Lipstick => Hex("#EE7872");
    protected override float NoseSize => 0.85f;
    protected override float NeckWidth => 31;
    protected override float ShoulderWidth => 0.9f;

    protected override Arm FreeArm => new(Skin, Painting.Cream, Coral) { IsStriped = true };

    protected override void DrawBackHair(SKCanvas canvas)
    {
        canvas.Lock(Svg("M -120 -100 C -176 -50 -160 30 -182 84 C -204 140 -176 196 -120 204 C -60 224 70 224 126 200 "
            + "C 182 192 204 136 182 82 C 162 30 176 -50 122 -104 Z"), Chestnut.Dark(0.3f));
        canvas.Mirrored(1, () =>
        {
            canvas.Lock(Svg("M 110 40 C 150 70 176 120 152 168 C 138 196 104 214 72 204 C 96 190 104 160 92 130 Z"), Chestnut.Dark(0.12f),
                "M 122 90 C 142 130 134 170 106 196");
            canvas.Lock(Svg("M 112 -118 C 174 -76 164 -4 184 48 C 206 104 204 150 160 176 C 168 150 160 128 146 108 "
                + "C 120 60 110 0 112 -118 Z"),
                Chestnut, "M 148 -50 C 158 10 162 40 176 80 C 184 104 184 126 176 146");
        });
    }

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Painting.Cream, pattern: coat =>
        {
            for (int y = 206; y < 420; y += 36) coat.Fill(Rope("M -200 8 Q 0 -4 200 8", 15).Moved(0, y), Coral);
        });
        canvas.Form(Rope("M -43 180 C -28 232 36 232 51 180", 11), Coral, Painting.Cloth, lift: 3);
        canvas.Form(Svg("M -72 282 Q 4 292 80 282 C 84 330 92 370 112 420 H -104 C -84 370 -76 330 -72 282 Z"), Denim, Painting.Cloth);
        canvas.Form(Svg("M -32 330 H 40 V 366 Q 4 396 -32 366 Z"), Denim.Pale(0.14f), Clay.Flat, lift: 3);
        canvas.Mirrored(Chest, () =>
        {
            canvas.Form(Svg("M 66 190 L 95 200 C 84 232 76 270 72 306 Q 56 318 42 304 C 46 266 54 224 66 190 Z"), Denim, Painting.Cloth,
                lift: 4);
            DrawButton(canvas, 57, 296, Scarf);
        });
    }

    protected override void DrawComplexion(SKCanvas canvas) => canvas.Mirrored(Middle, () =>
    {
        foreach (var (x, y) in ((int, int)[])[(46, 60), (60, 66), (72, 59), (85, 66)])
            canvas.Fill(Disc(x, y, 2.2f), Hex("#C8764E").At(0.6f));
    });

    protected override void DrawHair(SKCanvas canvas)
    {
        canvas.Lock(Svg("M -146 -30 C -160 -140 -90 -204 4 -204 C 100 -204 164 -140 148 -30 C 110 -130 -100 -140 -146 -30 Z"), Chestnut,
            "M 30 -194 C -30 -196 -90 -176 -120 -130", "M 56 -190 C 96 -178 120 -154 132 -124");
        canvas.Form(Svg("M -150 -40 C -140 -136 -74 -180 4 -180 C 84 -180 146 -134 152 -40 L 130 -30 C 100 -140 -100 -140 -130 -30 Z"),
            Scarf, Painting.Cloth with { Round = 18, Deep = Hex("#D06A40") }, coat =>
            {
                foreach (SKPoint dot in Along("M -138 -76 C -96 -196 100 -196 140 -76", 11))
                    coat.Fill(Disc(dot.X, dot.Y, 4.5f), Painting.Cream);
            }, lift: 4);
        canvas.Lock(Svg("M 44 -140 C 100 -156 146 -100 144 -30 C 143 4 138 30 128 52 C 126 0 112 -36 90 -62 C 70 -84 52 -108 44 -140 Z"),
            Chestnut, "M 70 -126 C 108 -104 128 -60 132 -14");
        canvas.Lock(Svg("M 58 -136 C 10 -176 -110 -150 -138 -60 C -148 -20 -140 24 -122 58 C -122 20 -116 -10 -102 -38 "
            + "C -80 -44 -56 -58 -42 -76 C -42 -70 -44 -64 -48 -58 C 4 -66 50 -94 58 -136 Z"), Chestnut,
            "M 36 -132 C 16 -104 -10 -86 -40 -76", "M 14 -140 C -30 -122 -60 -84 -100 -54", "M -40 -140 C -90 -120 -124 -76 -128 -10");
        canvas.At(-84, -164, () => DrawBow(canvas), degrees: -30);
    }

    static void DrawBow(SKCanvas canvas)
    {
        Clay silk = Painting.Cloth with { Round = 20, Deep = Hex("#D06A40") };
        canvas.Mirrored(0, () => canvas.Form(Svg("M 0 6 C 6 -34 44 -56 76 -48 C 78 -12 46 16 0 6 Z"), Scarf, silk,
            coat => coat.Fill(Stroke("M 8 0 Q 28 -12 46 -28", 5, 0.3f), Scarf.Dark(0.4f)), lift: 5));
        canvas.Form(Oval(0, 2, 16, 18), Scarf, silk, lift: 3);
    }
}

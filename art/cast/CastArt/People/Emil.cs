namespace CastArt.People;

/// <summary>Emil, Rosa's husband, who runs the raffle: a great moustache, a waistcoat and a bow tie.</summary>
public sealed class Emil() : Person("grandpa",
    Mood.Talk with { Squint = 0.34f, Left = new(2, 10), Right = new(8, 10), Tilt = 4 },
    Mood.Dry, Mood.Sly with { IsWinking = true, Lid = 0.1f }, Mood.Moved, Mood.Guilty)
{
    static readonly SKColor White = Hex("#F4F0F0"), Shirt = Hex("#DDEBF7"), Waistcoat = Hex("#5E9E62"), Tie = Hex("#E8584C");

    public override SKColor Ground => Hex("#FFCF9A");
    protected override SKColor Skin => Hex("#F8C4A0");
    protected override Eyes Eyes => new(Hex("#6C9CB8"), Hex("#F0EAEA")) { Size = 0.86f, Apart = 56, BrowWidth = 23 };
    protected override string Jaw => SquareJaw;
    protected override float NoseSize => 1.6f;

    public override void DrawGesture(SKCanvas canvas, Mood mood)
    {
        var arm = new Arm(Skin, Shirt, White);
        if (mood.Name == Mood.Moved.Name) arm.RestOnHeart(canvas);
        if (mood.Name == Mood.Talk.Name || mood.Name == Mood.Sly.Name) arm.Lecture(canvas);
    }

    protected override void DrawBackHair(SKCanvas canvas) =>
        canvas.Mirrored(1, () => DrawCurls(canvas, "M 112 -92 Q 150 -56 136 -6", 3, 31, White));

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Shirt);
        DrawOpenFronts(canvas, Waistcoat, 122);
        DrawButton(canvas, Chest, 348, Hex("#FFCB45"), 9);
        DrawCollar(canvas, White);
        canvas.Mirrored(Chest, () => canvas.Form(Svg("M 0 222 C 20 204 44 194 54 200 C 62 216 62 234 54 248 C 44 254 20 242 0 226 Z"), Tie,
            Painting.Cloth with { Round = 16 }, coat =>
            {
                foreach (var (x, y) in ((int, int)[])[(28, 222), (46, 210), (46, 236)]) coat.Fill(Disc(x, y, 4), Painting.Cream);
            }, lift: 4));
        canvas.Form(Oval(Chest, 224, 12, 14), Tie, Painting.Cloth, lift: 3);
    }

    protected override void DrawComplexion(SKCanvas canvas)
    {
        DrawWrinkles(canvas);
        foreach (string line in (string[])["M -40 -84 Q 12 -98 64 -84", "M -24 -102 Q 12 -112 48 -102"])
            canvas.Blurred(Stroke(line, 3.6f), Skin.Dark(0.6f).At(0.4f), 0.8f);
        canvas.Blurred(Oval(-46, -124, 30, 12, -28), SKColors.White.At(0.5f), 6);
    }

    protected override void DrawMoustache(SKCanvas canvas, Mood mood) => canvas.Mirrored(Middle + 3, () =>
        canvas.At(0, 78, () =>
            canvas.Lock(Svg("M 0 -12 C 26 -24 48 -10 64 0 C 76 6 86 0 92 -10 C 98 20 70 34 42 28 C 22 24 6 18 0 10 Z"), White,
                "M 14 0 C 34 10 56 24 80 12"), degrees: mood.Droop));

    protected override void DrawHair(SKCanvas canvas)
    {
        canvas.Mirrored(2, () => canvas.Lock(Svg("M 112 -84 C 146 -70 146 -10 126 20 C 116 -10 110 -44 112 -84 Z"), White));
        foreach (string tuft in (string[])["M -6 -156 C -12 -180 -26 -192 -44 -190", "M 6 -156 C 0 -190 14 -208 38 -206"])
            canvas.Form(Stroke(tuft, 13, 0.35f), White, Painting.Hair, lift: 2);
    }
}

namespace CastArt.People;

/// <summary>Sam's mum, who lives far away and writes: his curls, greying, under a headscarf. Only an avatar.</summary>
public sealed class Mum() : Person("mum", Mood.Talk with { Squint = 0.3f, Lid = 0.06f, Tilt = 5 })
{
    static readonly SKColor Curls = Hex("#5E4048"), Scarf = Hex("#F0708C"), Blouse = Hex("#FFD36E"), Gold = Hex("#FFCB45");

    public override bool HasPortraits => false;
    public override SKColor Ground => Hex("#B9AEEA");
    protected override SKColor Skin => Hex("#B97A52");
    protected override Eyes Eyes => new(Hex("#A8622A"), Curls.Dark(0.3f)) { HasLashes = true, BrowWidth = 9 };
    protected override string Jaw => RoundJaw;
    protected override SKColor? Lipstick => Hex("#D0506A");

    protected override void DrawBackHair(SKCanvas canvas) =>
        canvas.Mirrored(2, () => DrawCurls(canvas, "M 118 -70 C 166 -30 166 40 128 100", 5, 36, Curls));

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Blouse);
        DrawCollar(canvas, Blouse.Pale(0.5f));
    }

    protected override void DrawComplexion(SKCanvas canvas) => DrawWrinkles(canvas);

    protected override void DrawHair(SKCanvas canvas) =>
        DrawCurls(canvas, "M -112 -62 C -84 -112 90 -112 114 -62", 8, 25, Curls.Pale(0.08f));

    protected override void DrawHeadwear(SKCanvas canvas)
    {
        canvas.Form(Svg("M -140 -70 C -146 -176 -70 -206 2 -206 C 78 -206 150 -176 142 -70 C 110 -128 -106 -128 -140 -70 Z"), Scarf,
            Painting.Cloth, coat =>
            {
                foreach (var (x, y) in ((int, int)[])[(-96, -128), (-56, -168), (-18, -140), (24, -180), (52, -142), (98, -138)])
                    coat.Fill(Disc(x, y, 10), Painting.Cream);
            });
        canvas.Mirrored(8, () => canvas.Form(Svg("M 0 -196 C 20 -246 66 -250 70 -216 C 70 -190 30 -180 0 -196 Z"), Scarf.Pale(0.12f),
            Painting.Cloth with { Round = 16 }));
        canvas.Form(Oval(8, -196, 16, 15), Scarf, Painting.Cloth with { Round = 14 }, lift: 3);
        canvas.Mirrored(-1, () => DrawButton(canvas, 138, 74, Gold, 12));
    }
}

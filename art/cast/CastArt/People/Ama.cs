namespace CastArt.People;

/// <summary>Ama the baker, who came with the kitchen: a cook's hat, golden hoops, and a wooden spoon.</summary>
public sealed class Ama() : Person("cook",
    Mood.Talk with { Squint = 0.26f, Lid = 0.06f, Tilt = -4 }, Mood.Hush, Mood.Happy, Mood.Proud, Mood.Dry, Mood.Moved)
{
    static readonly SKColor Curls = Hex("#3C2428"), Whites = Hex("#FFFAF2"), Red = Hex("#EE5A50"), Gold = Hex("#FFCB45");

    public override SKColor Ground => Hex("#FFC2CC");
    protected override SKColor Skin => Hex("#A8694A");
    protected override Eyes Eyes => new(Hex("#A05A28"), Curls.Dark(0.3f)) { HasLashes = true, Size = 1.02f, BrowWidth = 9 };
    protected override string Jaw => RoundJaw;
    protected override SKColor? Lipstick => Hex("#C8485A");
    protected override float NoseSize => 1.1f;

    public override void DrawGesture(SKCanvas canvas, Mood mood)
    {
        var arm = new Arm(Skin, Whites, Red);
        if (mood.Name == Mood.Hush.Name) arm.Point(canvas, 18, 212, -7);
        else arm.Hold(canvas, mood, 16, () => DrawSpoon(canvas));
    }

    static void DrawSpoon(SKCanvas canvas)
    {
        SKColor wood = Hex("#E6AE6C");
        canvas.Form(Union(Rope("M 0 50 V -110", 17), Oval(0, -146, 33, 46)), wood, Painting.Fur with { Round = 16 },
            coat => coat.Blurred(Oval(0, -148, 21, 32), wood.Dark(0.3f), 4));
    }

    protected override void DrawBackHair(SKCanvas canvas) =>
        canvas.Mirrored(2, () => DrawCurls(canvas, "M 116 -96 C 166 -60 166 10 124 70", 5, 38, Curls));

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Whites, pattern: coat => coat.Fill(Stroke("M 20 220 Q 76 250 72 290 V 460", 4), Whites.Dark(0.35f)));
        foreach (int y in (int[])[300, 350])
            foreach (int side in Sides) DrawButton(canvas, Chest + side * 42, y, Gold, 9);
        DrawNeckerchief(canvas, Red);
    }

    protected override void DrawComplexion(SKCanvas canvas) => canvas.Blurred(Stroke("M -88 84 Q -72 72 -50 76", 13), Whites.At(0.6f), 3);

    protected override void DrawHair(SKCanvas canvas) =>
        DrawCurls(canvas, "M -120 -44 C -104 -120 110 -120 124 -44", 9, 24, Curls.Pale(0.03f));

    protected override void DrawHeadwear(SKCanvas canvas)
    {
        SKPath puff = Union(Disc(-96, -186, 56), Disc(-30, -208, 58), Disc(44, -208, 56), Disc(104, -184, 54),
            Box(-110, -190, 116, -120, 8));
        canvas.Form(puff, Whites, Painting.Cloth, coat =>
        {
            foreach (string fold in (string[])["M -58 -140 Q -72 -180 -66 -216", "M 4 -146 V -226", "M 66 -140 Q 80 -180 76 -212"])
                coat.Blurred(Stroke(fold, 7, 0.3f), Hex("#B8A0C0").At(0.6f), 1.5f);
        });
        canvas.Form(Svg("M -122 -134 Q 4 -176 128 -134 L 126 -88 Q 4 -128 -120 -88 Z"), Whites, Painting.Cloth with { Round = 20 });
        canvas.Mirrored(-1, () => canvas.Form(Shapes.Thick(Oval(138, 88, 19, 25), 6), Gold, Clay.Metal, lift: 3));
    }
}

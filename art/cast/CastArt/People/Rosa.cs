/*
 * Draws an elderly woman as a kind of Person, with moods, colours and proportions set at the top
 * and one override for each layer of hair, clothes, wrinkles and glasses. DrawGesture picks the
 * arm's pose from the mood and, for the holding pose, passes DrawCup as a callback. Small round
 * details such as pearls, earrings and the brooch's centre all reuse DrawButton.
 */
namespace CastArt.People;

/// <summary>Rosa from across the lane, who misses nothing: silver curls, pearls, and a cup of tea.</summary>
public sealed class Rosa() : Person("grandma",
    Mood.Talk with { Squint = 0.32f, Lid = 0.06f, Tilt = -5 }, Mood.Sly, Mood.Moved, Mood.Stern)
{
    static readonly SKColor Silver = Hex("#E6E2F0"), Cardigan = Hex("#B08AE0"), Rose = Hex("#E0587C");

    public override SKColor Ground => Hex("#A8DCC0");
    protected override SKColor Skin => Hex("#FBCDB0");
    protected override Eyes Eyes => new(Hex("#5C9AD8"), Hex("#A89CB4")) { HasLashes = true, Size = 0.92f, BrowWidth = 8 };
    protected override string Jaw => RoundJaw;
    protected override SKColor? Lipstick => Hex("#E2607A");

    public override void DrawGesture(SKCanvas canvas, Mood mood)
    {
        var arm = new Arm(Skin, Cardigan, Cardigan.Pale());
        // Only the name is compared, so a Stern adjusted through "with" still gets the lecturing
        // arm, which has no cup.
        if (mood.Name == Mood.Stern.Name) arm.Lecture(canvas);
        else arm.Hold(canvas, mood, -6, () => DrawCup(canvas));
    }

    static void DrawCup(SKCanvas canvas)
    {
        canvas.Form(Rope("M -34 -26 C 14 -40 14 20 -44 18", 10), Painting.Cream, Clay.Enamel);
        // The bowl comes after the handle because both handle ends lie inside its outline and must
        // be covered.
        canvas.Form(Svg("M -136 -46 H -26 C -26 10 -46 32 -62 36 H -100 C -116 32 -136 10 -136 -46 Z"), Painting.Cream, Clay.Enamel, coat =>
        {
            foreach (int x in (int[])[-112, -82, -52]) coat.Fill(Flower(x, -8, 11), Rose);
        });
        // The rim's centre and half width come from the bowl's top edge: -136 to -26 gives -81 and
        // 55. The tea is 7 narrower on each side, which leaves the rim showing, so resize all
        // three together.
        canvas.Form(Oval(-81, -46, 55, 11), Hex("#FFD98A"), Clay.Flat, coat => coat.Fill(Oval(-81, -44, 48, 8), Hex("#B0602C")), lift: 0);
    }

    protected override void DrawBackHair(SKCanvas canvas)
    {
        canvas.Lock(Oval(0, -204, 68, 54), Silver, "M -44 -196 C -34 -236 20 -244 44 -214", "M -20 -186 C -10 -216 24 -214 34 -192");
        DrawCurls(canvas, "M -126 30 C -170 -110 -84 -166 2 -166 C 90 -166 170 -110 128 30", 12, 36, Silver.Mix(Hex("#A898C4"), 0.3f));
    }

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Hex("#FFE6E4"));
        DrawOpenFronts(canvas, Cardigan, 220);
        DrawButton(canvas, Chest, 348, Painting.Cream, 9);
        // Along turns the neckline curve into points and each gets a pearl, so reshaping the
        // necklace only means editing the curve.
        foreach (SKPoint pearl in Along("M -42 180 C -40 266 48 266 50 180", 11)) DrawButton(canvas, pearl.X, pearl.Y, SKColors.White, 8);
        canvas.Form(Flower(-88, 262, 22), Rose, Clay.Enamel, lift: 3);
        // Shares the flower's centre and must follow it to show as the yellow middle of the
        // brooch.
        DrawButton(canvas, -88, 262, Hex("#FFD35C"), 6);
    }

    protected override void DrawComplexion(SKCanvas canvas) => DrawWrinkles(canvas);

    protected override void DrawHair(SKCanvas canvas)
    {
        canvas.Lock(Svg("M 20 -120 C 20 -176 100 -182 130 -130 C 164 -104 158 -40 130 -8 C 122 -40 114 -56 100 -72 "
            + "C 60 -72 30 -90 20 -120 Z"),
            Silver, "M 44 -126 C 66 -100 110 -112 130 -60", "M 56 -152 C 96 -150 126 -122 140 -90");
        canvas.Lock(Svg("M 36 -126 C 40 -186 -70 -200 -114 -140 C -160 -114 -158 -44 -126 -6 C -118 -40 -110 -54 -92 -72 "
            + "C -40 -68 22 -84 36 -126 Z"), Silver, "M 14 -132 C -16 -96 -96 -116 -124 -56", "M -4 -160 C -50 -150 -110 -140 -134 -90");
    }

    protected override void DrawHeadwear(SKCanvas canvas)
    {
        DrawGlasses(canvas, Rose);
        foreach (int side in Sides) DrawButton(canvas, side * 136, 70, SKColors.White);
    }
}

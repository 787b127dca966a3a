/*
 * Draws a girl as a kind of Person: the constructor passes her moods, the properties set colours
 * and proportions, and the overrides paint back hair, clothes, cheek plaster and front hair.
 * Within each method later shapes cover earlier ones, so the order of calls matters. DrawGesture
 * paints her arm and hands DrawLollipop to it as a callback. The colours are static and read-only,
 * and drawing leaves no state behind.
 */
namespace CastArt.People;

/// <summary>Pip, seven and three quarters, inspector of beds: pigtails, a plaster, and a lollipop.</summary>
public sealed class Pip() : Person("girl",
    Mood.Talk with { Lips = Lips.Laugh, Left = new(4, 4), Right = new(4, 4), Tilt = 6 },
    Mood.Stern, Mood.Sly, Mood.Happy with { Pupil = 1.14f, Squint = 0.2f })
{
    static readonly SKColor Blond = Hex("#FBC24E"), Dress = Hex("#F8789C"), Bobble = Hex("#4FC0B4");

    public override SKColor Ground => Hex("#A9D8F5");
    protected override SKColor Skin => Hex("#FFD6B8");
    protected override Eyes Eyes =>
        new(Hex("#4A9CEC"), Blond.Dark(0.4f)) { HasLashes = true, Size = 1.1f, Apart = 62, IrisRadius = 25, BrowWidth = 7 };
    protected override string Jaw => "C 142 116 80 146 12 146 C -56 146 -130 116 -125 48";
    protected override float NoseSize => 0.7f;
    protected override float NeckWidth => 28;
    protected override float ShoulderWidth => 0.74f;

    // The arm and the lollipop are scaled together to 0.82, so DrawLollipop works in its own
    // full-size coordinates and keeps its proportion to the hand.
    public override void DrawGesture(SKCanvas canvas, Mood mood) =>
        canvas.At(-4, 66, () => new Arm(Skin, Dress, Painting.Cream).Hold(canvas, mood, 14, () => DrawLollipop(canvas)), scale: 0.82f);

    static void DrawLollipop(SKCanvas canvas)
    {
        canvas.Form(Rope("M 0 40 V -90", 10), Painting.Cream, Clay.Soft);
        // The stick ends at y -90, above the disc's lower edge at -74, so the disc must come
        // second to hide that end. In the spiral each half circle's radius is half the distance
        // between its end points: from 14 to -16 is 30, hence 15. Moving one end point means
        // changing the radii on both sides of it.
        canvas.Form(Disc(0, -124, 50), Painting.Cream, Clay.Enamel, coat => coat.At(0, -124, () =>
            coat.Line(Svg("M 0 0 A 7 7 0 0 1 14 0 A 15 15 0 0 1 -16 0 A 25 25 0 0 1 34 0 A 36 36 0 0 1 -38 0 A 46 46 0 0 1 54 0"),
                Hex("#F8506C"), 11)));
    }

    protected override void DrawBackHair(SKCanvas canvas) => canvas.Mirrored(2, () =>
    {
        canvas.Lock(Svg("M 120 -110 C 150 -180 236 -164 244 -80 C 248 -30 222 0 240 44 C 206 40 190 22 184 4 Q 180 22 186 40 "
            + "C 140 4 160 -60 120 -110 Z"), Blond, "M 160 -126 C 214 -130 220 -70 212 4", "M 156 -102 C 186 -86 180 -50 182 -10");
        canvas.Form(Oval(134, -116, 17, 30, -32), Bobble, Clay.Enamel, lift: 4);
    });

    protected override void DrawClothes(SKCanvas canvas)
    {
        DrawTop(canvas, Dress, 206, coat =>
        {
            // Odd rows start 22 further right, half the 44 step, which staggers the dots: even
            // rows run from -160 to 148 with eight dots, odd rows from -138 to 126 with seven.
            for (int row = 0; row < 6; row++)
                for (int x = -160 + row % 2 * 22; x < 170; x += 44) coat.Fill(Disc(x, 226 + row * 32, 6), Painting.Cream);
        });
        canvas.Mirrored(Chest, () => canvas.Form(Svg("M 0 206 C 20 200 32 188 36 168 C 60 172 76 190 72 212 C 62 250 8 250 0 206 Z"),
            Painting.Cream, Painting.Cloth with { Round = 18 }, lift: 4));
        foreach (int y in (int[])[270, 316]) DrawButton(canvas, Chest, y, Bobble);
    }

    protected override void DrawComplexion(SKCanvas canvas) => canvas.At(-74, 76, () =>
        canvas.Form(Box(-23, -9, 23, 9, 8), Hex("#FFE4A8"), Clay.Flat, coat => coat.Fill(Box(-7, -9, 7, 9, 1), Painting.Cream), lift: 1),
            degrees: 24);

    protected override void DrawHair(SKCanvas canvas)
    {
        canvas.Mirrored(4, () => canvas.Lock(Svg("M 0 -186 C 90 -192 160 -120 140 -10 Q 136 14 126 30 C 120 -40 70 -90 0 -110 Z"), Blond,
            "M 16 -168 C 60 -168 96 -150 120 -118", "M 60 -126 C 100 -104 126 -70 130 -24"));
        canvas.Lock(Svg("M 6 -166 C -60 -160 -96 -110 -92 -56 Q -66 -62 -50 -82 Q -46 -68 -36 -60 Q -8 -66 4 -88 Q 18 -64 48 -60 "
            + "Q 58 -70 60 -84 Q 78 -62 104 -58 C 106 -112 70 -160 6 -166 Z"), Blond.Pale(0.08f),
            "M -10 -150 Q -40 -124 -50 -86", "M 6 -148 Q 2 -120 4 -92", "M 24 -150 Q 52 -124 60 -88");
    }
}

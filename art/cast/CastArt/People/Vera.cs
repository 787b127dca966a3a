/*
 * Draws a painter as a kind of Person: moods and proportions first, then overrides that layer
 * bobbed hair, a spattered smock, a cheek smear and a tilted beret. DrawGesture gives the arm a
 * callback that draws the brush. The orange on the brush tip and the cheek comes from one field,
 * so the two stay alike.
 */
namespace CastArt.People;

/// <summary>Vera, who paints weekdays: a beret, a smock with splashes, and a brush full of orange.</summary>
public sealed class Vera() : Person("artist",
    Mood.Talk with { Lid = 0.16f, Right = new(10, 0), Tilt = 5 }, Mood.Happy, Mood.Proud, Mood.Moved with { Gaze = new(8, -9) }, Mood.Dry)
{
    static readonly SKColor Bob = Hex("#3C3858"), Beret = Hex("#E8505A"), Smock = Hex("#FFF1DC"), Orange = Hex("#FF9A30");

    public override SKColor Ground => Hex("#CDB8F2");
    protected override SKColor Skin => Hex("#F9D2AE");
    protected override Eyes Eyes => new(Hex("#9A6238"), Bob) { HasLashes = true, BrowWidth = 8 };
    protected override SKColor? Lipstick => Hex("#E44C5C");
    protected override float NoseSize => 0.85f;
    protected override float NeckWidth => 31;
    protected override float ShoulderWidth => 0.92f;

    public override void DrawGesture(SKCanvas canvas, Mood mood) => new Arm(Skin, Smock, Hex("#4FB0C8")).Hold(canvas, mood, 14, () =>
    {
        canvas.Form(Rope("M 0 50 V -130", 15), Hex("#4FB0C8"), Clay.Enamel);
        // The orange disc spans y -250 to -174, so it colours the tip and leaves the bristles'
        // base, down to -152, in their own shade.
        canvas.Form(Svg("M -10 -152 C -32 -180 -6 -204 8 -230 C 26 -196 28 -172 10 -152 Z"), Hex("#F0D8A8"), Clay.Soft,
            coat => coat.Fill(Disc(4, -212, 38), Orange));
        // Comes last to bridge the joint: the handle ends at y -130 and the bristles begin at
        // -152, while this collar covers -156 to -120.
        canvas.Form(Box(-11, -156, 11, -120, 4), Hex("#D8DCE8"), Clay.Metal, lift: 2);
    });

    protected override void DrawBackHair(SKCanvas canvas) =>
        canvas.Lock(Svg("M -130 -110 C -176 -40 -184 70 -150 124 C -110 164 116 164 154 124 C 188 70 180 -40 134 -110 Z"), Bob.Dark(0.2f));

    protected override void DrawClothes(SKCanvas canvas)
    {
        // The pattern is passed by name because the number before it, which Pip's dress sets to
        // 206, is left at its default here.
        DrawTop(canvas, Smock, pattern: coat =>
        {
            (int X, int Y, string Color)[] splashes =
                [(-84, 276, "#FF9A30"), (-40, 344, "#6FB3E8"), (66, 322, "#8CCB62"), (-130, 336, "#F78AA8")];
            // Each splash is a flower and two droplets joined into one path and filled once. The
            // first has its flower at (-84, 276) and droplets at (-62, 261) and (-99, 299).
            foreach (var (x, y, color) in splashes)
                coat.Fill(Union(Flower(x, y, 17), Disc(x + 22, y - 15, 4.5f), Disc(x - 15, y + 23, 3.5f)), Hex(color));
        });
        DrawNeckerchief(canvas, Hex("#4FB0C8"));
    }

    protected override void DrawComplexion(SKCanvas canvas) => canvas.Fill(Stroke("M -82 82 Q -66 72 -46 76", 11, 0.3f), Orange.At(0.9f));

    protected override void DrawHair(SKCanvas canvas)
    {
        canvas.Mirrored(3, () => canvas.Lock(Svg("M 90 -140 C 170 -90 184 40 160 100 C 148 132 116 146 88 136 "
            + "C 124 104 128 20 104 -60 Z"), Bob,
            "M 134 -60 C 154 0 154 70 128 116"));
        // The sharp nicks at x 66 and -50 cut up into the fringe's lower edge and part it into
        // locks.
        canvas.Lock(Svg("M -124 -44 C -150 -200 156 -200 130 -44 Q 108 -60 74 -66 L 66 -92 L 58 -68 Q 4 -76 -44 -68 L -50 -94 L -60 -66 "
            + "Q -100 -60 -124 -44 Z"), Bob, "M -70 -140 Q -90 -110 -92 -74", "M -10 -146 Q -18 -114 -16 -82", "M 30 -146 Q 36 -114 34 -82",
            "M 84 -136 Q 102 -108 102 -74");
    }

    protected override void DrawHeadwear(SKCanvas canvas) => canvas.At(-22, -166, () =>
    {
        // The stalk's foot at y -54 lies below the beret's top at -62, so it is painted first and
        // the beret covers it. All three parts share one tilt of -12 degrees.
        canvas.Form(Rope("M 4 -54 Q 2 -72 12 -82", 15), Beret.Dark(0.15f), Painting.Cloth, lift: 0);
        canvas.Form(Svg("M -124 48 C -190 30 -170 -62 0 -62 C 150 -62 178 10 132 46 C 70 20 -60 20 -124 48 Z"), Beret, Painting.Cloth,
            lift: 9);
        canvas.Form(Rope("M -120 48 C -60 20 70 20 128 46", 15), Beret.Dark(0.25f), Painting.Cloth, lift: 3);
    }, degrees: -12);
}

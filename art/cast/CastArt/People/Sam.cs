/*
 * Draws a boy as a kind of Person, with six moods, his own jaw and nose, and overrides for curls
 * and a hooded jumper. He supplies his arm through FreeArm, built from the jumper's colours, and
 * has no gesture drawing of his own. The hood depends on paint order, since it has parts both
 * behind and in front of the jumper.
 */
namespace CastArt.People;

/// <summary>Sam, who has doubts: curls, and a hooded jumper.</summary>
public sealed class Sam() : Person("sam", Mood.Talk, Mood.Happy, Mood.Proud, Mood.Unsure, Mood.Worried, Mood.Dry)
{
    static readonly SKColor Curls = Hex("#4C2C28"), Jumper = Hex("#4F9BE6");

    public override SKColor Ground => Hex("#FFDD88");
    protected override SKColor Skin => Hex("#C98A5E");
    protected override Eyes Eyes => new(Hex("#A8622A"), Curls) { BrowWidth = 13, IrisRadius = 23 };
    protected override string Jaw => "C 130 108 84 154 16 156 C -52 156 -116 114 -125 48";
    protected override float NoseSize => 1.15f;

    protected override Arm FreeArm => new(Skin, Jumper, Jumper.Pale(0.25f));

    protected override void DrawBackHair(SKCanvas canvas) =>
        DrawCurls(canvas, "M -122 -24 C -160 -130 -84 -190 4 -190 C 96 -190 160 -130 124 -24", 12, 38, Curls.Dark(0.15f));

    protected override void DrawClothes(SKCanvas canvas)
    {
        // The back of the hood goes down before the top, so the jumper overlaps its lower part.
        canvas.Form(Oval(Chest, 190, 104, 48), Jumper.Dark(0.25f), Painting.Cloth);
        DrawTop(canvas, Jumper, 226);
        canvas.Form(Rope("M -40 192 C -24 230 32 230 48 192", 16), Hex("#FFD35C"), Painting.Cloth, lift: 2);
        canvas.Mirrored(Chest, () =>
        {
            // The cord starts at y 244, under the hood flap painted after it, so it seems to come
            // out from below. Its metal end starts at (36, 326), exactly where the cord stops;
            // move both together.
            canvas.Form(Rope("M 34 244 Q 42 286 36 326", 7), Painting.Cream, Painting.Cloth, lift: 4);
            canvas.Form(Rope("M 36 326 L 35 340", 11), Hex("#FFD35C"), Clay.Enamel, lift: 3);
            canvas.Form(Svg("M -2 244 C 30 226 48 196 46 156 C 84 150 114 176 108 206 C 94 244 44 266 -2 260 Z"), Jumper.Pale(0.14f),
                Painting.Cloth with { Round = 24 });
        });
    }

    protected override void DrawHair(SKCanvas canvas)
    {
        canvas.Mirrored(2, () => canvas.Lock(Svg("M 96 -110 L 136 -80 C 138 -30 134 0 124 22 C 118 -20 108 -50 96 -110 Z"), Curls));
        // The smaller, slightly paler curls come second and overlap this larger row.
        DrawCurls(canvas, "M -104 -116 C -70 -176 80 -180 110 -112", 6, 39, Curls);
        DrawCurls(canvas, "M -108 -78 C -70 -122 -10 -112 30 -116 C 70 -120 96 -106 114 -78", 7, 28, Curls.Pale(0.03f));
    }
}

/*
 * Draws a dog as a Figure. Draw paints the upright body first, then tilts the canvas for the mood
 * and paints the head, eyes, brows, muzzle and ears in that order. The muzzle changes with the
 * mood's lips, and the ears hang according to its Droop. Helpers draw in the coordinates set by
 * Draw, and the static colours and eye settings are only read.
 */
namespace CastArt.Pets;

/// <summary>Waffle, Pip's dog, who knows a way in and what became of the cheese.</summary>
public sealed class Waffle() : Figure("dog",
    Mood.Talk with { Left = new(4, 14), Right = new(10, 14), Pupil = 1.1f, Tilt = 9 }, Mood.Love, Mood.Guilty, Mood.Proud)
{
    static readonly SKColor Coat = Hex("#E8B270"), Ears = Hex("#A5623A"), Blaze = Hex("#FFF4E2");
    static readonly Eyes Eyes = new(Hex("#A8622A"), Ears) { Size = 1.1f, Apart = 62, IrisRadius = 26, BrowWidth = 12 };

    public override SKColor Ground => Hex("#B8C8F5");

    public override void Draw(SKCanvas canvas, Mood mood)
    {
        DrawBody(canvas);
        Tilted(canvas, mood, () => canvas.At(0, 20, () =>
        {
            canvas.Form(Svg("M 0 -152 C 90 -152 132 -96 136 -20 C 160 70 110 150 0 150 C -110 150 -160 70 -136 -20 "
                + "C -132 -96 -90 -152 0 -152 Z"),
                Coat, Painting.Fur, coat =>
                {
                    // The brown patch sits on one side only, around an eye; the pale blaze follows
                    // so that it lies on top where they meet.
                    coat.Blurred(Oval(76, -12, 54, 62, -12), Ears.Pale(0.2f), 2);
                    coat.Blurred(Svg("M -6 -160 H 22 C 16 -60 26 0 70 50 V 160 H -54 V 50 C -10 0 0 -60 -6 -160 Z"), Blaze, 3);
                }, lift: 12);
            Eyes.Draw(canvas, new(8, -6), mood, Coat);
            Eyes.DrawBrows(canvas, new(8, -4), mood);
            canvas.At(10, 52, () => DrawMuzzle(canvas, mood));
            // Ears come last here because they hang over the sides of the head. Only 0.4 of Droop
            // is used, so a value of 20 arrives as 8.
            foreach (int side in Sides) canvas.At(side * 84, -130, () => DrawEar(canvas), side, mood.Droop * 0.4f);
        }));
    }

    static void DrawBody(SKCanvas canvas)
    {
        canvas.Form(Stroke("M -110 390 C -210 370 -236 290 -214 206", 58, 0.4f), Coat, Painting.Fur with { Round = 26 },
            coat => coat.Blurred(Disc(-216, 210, 52), Blaze, 2));
        canvas.Form(Svg("M -88 140 C -130 200 -150 290 -144 420 H 144 C 150 290 130 200 88 140 Z"), Coat, Painting.Fur,
            coat => coat.Blurred(Oval(2, 270, 68, 130), Blaze, 2));
        canvas.Form(Rope("M -88 178 Q 0 238 88 178", 26), Hex("#EE5A50"), Painting.Cloth with { Round = 12 }, lift: 5);
        // The tag is a bar with a knob at each corner, at x -20 and 20 and y 233 and 247. Union
        // makes them one path, so the metal is shaded as a single piece without inner edges.
        SKPath bone = Union([Rope("M -16 240 H 16", 16), .. from x in Sides from y in Sides select Disc(x * 20, 240 + y * 7, 10)]);
        canvas.Form(bone, Hex("#FFCB45"), Clay.Metal, lift: 4);
        canvas.Mirrored(2, () => canvas.Form(Svg("M 20 358 C 18 304 120 304 118 358 C 118 384 20 384 20 358 Z"), Blaze,
            Painting.Fur with { Round = 28 }, coat =>
            {
                // The lines lie 16 either side of the paw's middle at x 69, giving three toes.
                foreach (int x in (int[])[53, 85]) coat.Fill(Stroke("M 0 346 V 384", 4.5f, 0.7f).Moved(x, 0), Blaze.Dark(0.5f));
            }));
    }

    static void DrawEar(SKCanvas canvas) => canvas.Lock(Svg("M -14 -12 C 46 -36 102 20 122 100 C 142 180 120 234 84 230 "
        + "C 44 224 50 150 38 90 C 30 44 16 10 -14 -12 Z"), Ears, "M 52 26 C 86 80 100 140 96 196");

    static void DrawMuzzle(SKCanvas canvas, Mood mood)
    {
        SKColor tongue = Hex("#FA8490");
        if (mood.Lips is Lips.Talk or Lips.Laugh)
        {
            // The open mouth goes down before the muzzle, which then covers its upper edge. The
            // tongue reaches about y 113, past the mouth's lowest point near 84, so it hangs out.
            canvas.Fill(Svg("M -58 26 C -46 104 46 104 58 26 Z"), Hex("#6A1C2C"));
            canvas.Form(Svg("M -27 46 H 29 C 38 134 -30 138 -27 46 Z"), tongue, Clay.Soft with { Gloss = 0.2f },
                coat => coat.Fill(Stroke("M 1 50 Q 4 70 2 94", 4), tongue.Dark(0.35f)), lift: 4);
        }
        SKPath lips = Svg("M 0 -34 C 40 -34 76 -8 72 22 C 66 60 16 62 0 38 C -16 62 -66 60 -72 22 C -76 -8 -40 -34 0 -34 Z");
        canvas.Body(lips, Blaze, Painting.Fur with { Round = 30, Height = 0.4f });
        canvas.Mirrored(0, () =>
        {
            // Skew turns the corners down to y 54; other lips curl up to 18, even when the mouth
            // below is open.
            string lip = mood.Lips == Lips.Skew ? "M 0 10 V 38 Q 24 36 42 54" : "M 0 10 V 38 C 16 62 66 60 73 18";
            canvas.Fill(Rope(lip, 4.4f), Hex("#6A2E26"));
            foreach (var (x, y) in ((int, int)[])[(30, 26), (44, 18), (46, 32)]) canvas.Fill(Disc(x, y, 2.3f), Ears.At(0.7f));
        });
        // The nose reaches y 18 and covers the start of the lip line at 10, so it has to stay
        // last.
        canvas.Form(Svg("M -30 -18 Q 0 -32 30 -18 C 38 0 12 18 0 18 C -12 18 -38 0 -30 -18 Z"), Hex("#4A2C30"),
            Clay.Enamel with { Sharp = 14 }, lift: 3);
    }
}

/*
 * Draws a cat as a Figure in two stages. Draw paints the upright body, then tilts the canvas for
 * the mood and paints ears, head, eyes, brows, muzzle and sometimes a tear, so the whole head
 * leans as one. The helpers work in the coordinates their caller has set up, and order decides
 * what covers what. DrawGesture adds floating hearts for one mood and nothing for the rest. The
 * mood alone varies the picture; colours and eye settings are static.
 */
namespace CastArt.Pets;

/// <summary>Thursday, the ginger cat who came with the house. His paws rest on the picture's lower edge.</summary>
public sealed class Thursday() : Figure("cat",
    Mood.Smile, Mood.Love, Mood.Grumpy, Mood.Sad, Mood.Dry, Mood.Proud with { Lid = 0.46f }, Mood.Moved)
{
    static readonly SKColor Ginger = Hex("#FAA041"), Stripe = Hex("#DE6E26"), Bib = Hex("#FFF3DE"), Pink = Hex("#F79A96");
    static readonly Eyes Eyes = new(Hex("#86BE3C"), Stripe.Dark(0.2f)) { Size = 1.24f, Apart = 70, IrisRadius = 27, BrowWidth = 9 };

    public override SKColor Ground => Hex("#A8E0D0");

    public override void Draw(SKCanvas canvas, Mood mood)
    {
        DrawBody(canvas);
        Tilted(canvas, mood, () => canvas.At(0, 26, () =>
        {
            // Ears go before the head so that it covers their roots. One drawing serves both
            // sides: side places and flips it, and Droop changes how it hangs.
            foreach (int side in Sides) canvas.At(side * 92, -84, () => DrawEar(canvas), side, mood.Droop);
            DrawHead(canvas, mood);
            Eyes.Draw(canvas, new(8, 6), mood, Ginger);
            Eyes.DrawBrows(canvas, new(8, 10), mood);
            canvas.At(9, 56, () => DrawMuzzle(canvas, mood));
            // The tear uses head coordinates, not the muzzle's, so it stays by the left eye while
            // the head tilts.
            if (mood.Name == Mood.Sad.Name || mood.Name == Mood.Moved.Name) DrawTear(canvas);
        }));
    }

    public override void DrawGesture(SKCanvas canvas, Mood mood)
    {
        if (mood.Name != Mood.Love.Name) return;
        SKPath heart = Svg("M 0 30 C -52 -4 -26 -44 0 -16 C 26 -44 52 -4 0 30 Z");
        (int, int, int, float)[] places = [(214, -90, 16, 1.25f), (-236, -30, -18, 0.9f), (-4, -180, -6, 0.8f)];
        // One heart path serves all three places, because position, turn and size are applied to
        // the canvas and not to the path.
        foreach (var (x, y, degrees, scale) in places)
            canvas.At(x, y, () => canvas.Form(heart, Hex("#FF5F7A"), Clay.Enamel, lift: 0), degrees: degrees, scale: scale);
    }

    static void DrawBody(SKCanvas canvas)
    {
        // The tail is painted first so that the body covers its root. Its pale tip is a disc near
        // the curve's end at (242, 168), so a change to the curve must move the disc and the rings
        // too.
        SKPath tail = Rope("M 110 372 C 220 372 236 300 214 246 C 200 208 214 176 242 168", 54);
        canvas.Form(tail, Ginger, Painting.Fur with { Round = 26 }, coat =>
        {
            foreach (string ring in (string[])["M 164 324 L 196 392", "M 184 304 L 256 330", "M 182 272 L 256 252"])
                coat.Fill(Stroke(ring, 19), Stripe);
            coat.Blurred(Disc(244, 166, 44), Bib, 2);
        });
        canvas.Form(Svg("M -96 140 C -140 200 -164 290 -156 420 H 156 C 164 290 140 200 96 140 Z"), Ginger, Painting.Fur, coat =>
        {
            coat.Mirrored(0, () =>
            {
                // The three flank stripes are shifted by (0, 0), (7, 42) and (14, 84), moving
                // outwards as the body widens downwards.
                for (int i = 0; i < 3; i++) coat.Fill(Stroke("M 170 226 Q 130 226 98 250", 20, 0.35f).Moved(i * 7, i * 42), Stripe);
                // The half ruff reaches x -2, just past the mirror line, so the two halves overlap
                // and leave no gap down the chest.
                SKPath ruff = Svg("M -2 150 H 74 C 90 200 84 240 68 268 L 62 256 C 58 290 44 312 30 326 L 26 314 Q 16 344 -2 356 Z");
                coat.Blurred(ruff, Bib, 1);
            });
        });
        canvas.Form(Rope("M -92 176 Q 4 238 96 176", 22), Hex("#2FA59A"), Painting.Cloth with { Round = 12 }, lift: 5);
        canvas.Form(Disc(6, 230, 21), Hex("#FFCB45"), Clay.Metal, coat =>
            coat.Fill(Rope("M -4 223 H 16 M 6 223 V 240", 5), Hex("#B8741E")), 4);
        canvas.Mirrored(2, () => canvas.Form(Svg("M 22 358 C 20 308 116 308 114 358 C 114 384 22 384 22 358 Z"), Bib,
            Painting.Fur with { Round = 28 }, coat =>
            {
                // The paw spans x 22 to 114, so lines at 53 and 83 lie 15 either side of its
                // middle and mark three toes.
                foreach (int x in (int[])[53, 83]) coat.Fill(Stroke("M 0 348 V 384", 4.5f, 0.7f).Moved(x, 0), Bib.Dark(0.5f));
            }));
    }

    static void DrawEar(SKCanvas canvas) =>
        canvas.Form(Svg("M -62 -20 C -36 -72 10 -112 44 -120 C 66 -112 72 -30 54 40 Z"), Ginger, Painting.Fur with { Round = 26 }, coat =>
        {
            SKPath inner = Svg("M -28 -18 C -12 -52 14 -80 36 -90 C 48 -70 48 -24 38 14 Z");
            coat.Fill(inner, Pink, Pink.Dark(0.25f));
            foreach (string tuft in (string[])["M -10 -6 Q 2 -34 16 -48", "M 2 2 Q 16 -18 32 -26"]) coat.Fill(Stroke(tuft, 10, 0.3f), Bib);
        });

    static void DrawHead(SKCanvas canvas, Mood mood)
    {
        const string Half = "M -4 -138 C 80 -140 144 -98 156 -18 C 160 6 172 26 188 40 Q 178 48 168 48 Q 174 64 184 74 Q 170 82 156 80 "
            + "Q 156 92 160 102 C 120 136 70 152 -4 152 Z";
        SKPath left = Svg(Half);
        // Transform changes the path in place, which is why Half is parsed again for the right
        // side. Both halves reach 4 past the centre, so Union joins them into one outline that is
        // shaded as a single form.
        left.Transform(SKMatrix.CreateScale(-1, 1));
        // The outline is symmetric about 0, but the markings mirror about 8, in line with the eyes
        // at 8 and the muzzle at 9. Shift these together or the face slips out of line with its
        // markings.
        canvas.Form(Union(Svg(Half), left), Ginger, Painting.Fur with { Round = 90 }, coat => coat.Mirrored(8, () =>
        {
            coat.Fill(Stroke("M 0 -160 V -66", 22, 0.35f), Stripe);
            coat.Fill(Stroke("M 48 -156 Q 42 -114 32 -82", 18, 0.35f), Stripe);
            coat.Fill(Stroke("M 196 6 Q 156 4 124 20", 17, 0.4f), Stripe);
            coat.Fill(Stroke("M 196 52 Q 160 42 128 50", 14, 0.4f), Stripe);
            coat.Blurred(Svg("M -4 10 C 14 10 20 46 50 56 C 96 68 122 100 110 160 H -4 Z"), Bib, 5);
            // Squinting deepens the blush: a Squint of 0.2 gives 0.45 instead of the resting 0.25.
            coat.Blurred(Oval(98, 68, 28, 17), Hex("#FF6A6A").At(0.25f + mood.Squint), 9);
        }), lift: 12);
    }

    static void DrawMuzzle(SKCanvas canvas, Mood mood)
    {
        SKColor line = Hex("#6A2E26");
        if (mood.Lips == Lips.Laugh)
        {
            SKPath mouth = Svg("M -27 32 Q -8 36 0 20 Q 8 36 27 32 C 26 78 -26 78 -27 32 Z");
            canvas.Fill(mouth, Hex("#7A2030"));
            // Within keeps the tongue inside the mouth's outline, and the line is drawn afterwards
            // so the tongue can't cover it.
            canvas.Within(mouth, () => canvas.Fill(Oval(0, 62, 20, 17), Pink));
            canvas.Line(mouth, line, 3);
        }
        canvas.Mirrored(0, () =>
        {
            // Only Pout and Flat have their own line; other values, Laugh included, take the
            // upturned one.
            string lip = mood.Lips switch
            {
                Lips.Pout => "M 0 8 V 26 Q 16 27 27 42",
                Lips.Flat => "M 0 8 V 27 Q 16 31 34 29",
                _ => "M 0 8 V 18 C 6 38 34 38 44 18",
            };
            canvas.Fill(Rope(lip, 4.6f), line);
            foreach (string whisker in (string[])["M 62 14 Q 130 -4 204 6", "M 64 26 Q 130 22 200 44", "M 60 37 Q 116 44 172 76"])
            {
                // A faint dark copy 1.6 lower goes under each white whisker, so it still shows
                // against pale fur.
                canvas.Fill(Stroke(whisker, 4.5f, 0.3f).Moved(0, 1.6f), line.At(0.3f));
                canvas.Fill(Stroke(whisker, 4, 0.3f), SKColors.White);
            }
        });
        // Painted last to cover the top of the lip line, which starts at y 8 while the nose
        // reaches down to 12.
        canvas.Form(Svg("M -17 -7 Q 0 -14 17 -7 C 20 0 6 12 0 12 C -6 12 -20 0 -17 -7 Z"), Hex("#F57F80"), Clay.Enamel, lift: 2);
    }

    static void DrawTear(SKCanvas canvas) =>
        canvas.Body(Svg("M -88 40 C -78 56 -72 66 -75 74 C -80 88 -100 86 -102 72 C -103 62 -94 54 -88 40 Z"), Hex("#8FD4FF"), Clay.Enamel);
}

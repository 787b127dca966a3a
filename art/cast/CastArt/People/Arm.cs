namespace CastArt.People;

/// <summary>A forearm that rises from an elbow below the picture. Hands are drawn with the wrist at the origin, pointing up.</summary>
public sealed record Arm(SKColor Skin, SKColor Sleeve, SKColor Cuff)
{
    static readonly Clay Fingers = Painting.Skin with { Round = 18 };

    /// <summary>The sleeve has stripes in the colour of its cuff.</summary>
    public bool IsStriped { get; init; }

    const string FromBelow = "M -32 8 C -46 60 -50 130 -48 230 H 48 C 50 130 46 60 32 8 Z";
    const string ToTheElbow = "M -32 8 C -40 46 -43 84 -42 118 A 42 42 0 0 0 42 118 C 43 84 40 46 32 8 Z";
    static readonly SKPoint Elbow = new(206, 338);

    /// <summary>The upper arm of somebody who waves, from the shoulder to where the forearm begins.</summary>
    public static SKPath RaisedTo(SKPoint shoulder) =>
        Rope(FormattableString.Invariant($"M {shoulder.X} {shoulder.Y} L {Elbow.X} {Elbow.Y}"), 84);

    public void Wave(SKCanvas canvas) => Raise(canvas, 226, 222, 10, () =>
    {
        SKPath hand = Union(Oval(0, -42, 35, 38), Rope("M 0 10 V -20", 42), Rope("M -20 -24 Q -44 -34 -56 -58", 22),
            Rope("M -21 -58 L -31 -108", 19), Rope("M -4 -64 L -6 -120", 19), Rope("M 12 -62 L 20 -114", 19),
                Rope("M 24 -50 L 43 -94", 17));
        canvas.Form(hand, Skin, Fingers, coat =>
        {
            coat.Blurred(Oval(4, -44, 17, 15), Hex("#F4706A").At(0.3f), 7);
            coat.Fill(Stroke("M -22 -48 Q -4 -40 -4 -18", 3), Skin.Dark(0.45f));
        });
    }, ToTheElbow);

    public void ThumbUp(SKCanvas canvas) =>
        Raise(canvas, 160, 340, 4, () => DrawFist(canvas, "M 8 -56 C 2 -76 0 -88 10 -104", 28));

    public void Point(SKCanvas canvas, float x, float y, float degrees) =>
        Raise(canvas, x, y, degrees, () => DrawFist(canvas, "M 12 -60 C 14 -84 14 -104 8 -132", 20));

    public void Fret(SKCanvas canvas) =>
        canvas.Mirrored(6, () => Raise(canvas, 62, 268, -22, () => DrawFist(canvas, "M 16 -60 Q 6 -82 -16 -82")));

    public void RestOnHeart(SKCanvas canvas) => Raise(canvas, 78, 324, -50, () => DrawFist(canvas, "M 16 -60 Q 6 -82 -16 -82"));

    /// <summary>A raised finger beside the head: listen!</summary>
    public void Lecture(SKCanvas canvas) => Point(canvas, 186, 320, 10);

    /// <param name="drawThing">Draws what the fist holds, with the origin in its grip.</param>
    public void Hold(SKCanvas canvas, Mood mood, float degrees, Action drawThing) => Raise(canvas, 172, 350 - mood.Reach, degrees, () =>
    {
        canvas.At(-6, -44, drawThing);
        DrawFist(canvas, "M 18 -58 Q 10 -84 -12 -82");
    });

    void Raise(SKCanvas canvas, float x, float y, float degrees, Action drawHand, string sleeve = FromBelow) => canvas.At(x, y, () =>
    {
        drawHand();
        canvas.Form(Svg(sleeve), Sleeve, Painting.Cloth with { Round = 34 }, coat =>
        {
            for (int down = 54; IsStriped && down < 230; down += 36) coat.Fill(Rope("M -60 0 Q 0 10 60 0", 15).Moved(0, down), Cuff);
        });
        canvas.Form(Box(-38, -4, 38, 26, 12), Cuff, Painting.Cloth with { Round = 14 }, lift: 4);
    }, degrees: degrees);

    void DrawFist(SKCanvas canvas, string thumb, float thumbWidth = 25)
    {
        canvas.Form(Union(Oval(6, -40, 33, 38), Rope("M 0 10 V -20", 44), Rope(thumb, thumbWidth)), Skin, Fingers);
        for (int finger = 3; finger >= 0; finger--)
        {
            SKPath shape = Rope("M -27 0 L 2 2", 19 - finger * 0.6f).Moved(Math.Abs(finger - 1) * 2.5f, -62 + finger * 16);
            canvas.Form(shape, Skin, Fingers with { Round = 10, Height = 0.5f }, lift: 2);
        }
    }
}

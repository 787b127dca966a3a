namespace CastArt.Faces;

/// <summary>A person's mouth, with the origin in the middle of the upper lip.</summary>
public static class Mouth
{
    /// <param name="Teeth">How far down the upper teeth reach.</param>
    /// <param name="Chin">Where the lower lip lies.</param>
    sealed record Shape(string Upper, string? Lower, float Teeth, float Chin);

    static readonly Dictionary<Lips, Shape> Shapes = new()
    {
        [Lips.Smile] = new("M -38 -4 C -20 18 22 18 39 -7", null, 0, 14),
        [Lips.Smirk] = new("M -30 5 C -10 18 24 14 42 -10", null, 0, 15),
        [Lips.Flat] = new("M -25 9 C -8 7 10 8 27 6", null, 0, 13),
        [Lips.Skew] = new("M -20 14 C -6 8 10 12 27 1", null, 0, 13),
        [Lips.Pout] = new("M -22 15 Q 0 1 22 15", null, 0, 12),
        [Lips.Talk] = new("M -37 -3 C -16 5 18 4 38 -7", "C 32 40 -27 42 -37 -3 Z", 13, 30),
        [Lips.Laugh] = new("M -46 -8 C -20 1 22 0 46 -12", "C 42 54 -36 57 -46 -8 Z", 11, 39),
        [Lips.Grin] = new("M -43 -4 C -18 7 22 4 45 -13", "C 36 34 -28 37 -43 -4 Z", 20, 25),
        [Lips.Hush] = new("M -13 11 C -12 -1 13 -1 14 10", "C 14 26 -13 26 -13 11 Z", 0, 20),
        [Lips.Gasp] = new("M -24 24 C -22 -4 20 -4 24 22", "C 22 33 10 26 0 27 C -10 27 -23 35 -24 24 Z", 10, 28),
    };

    public static void Draw(SKCanvas canvas, Lips lips, SKColor skin, SKColor? lipstick)
    {
        Shape shape = Shapes[lips];
        SKColor lip = lipstick ?? skin.Mix(Hex("#C8504C"), 0.4f);
        SKColor line = Hex("#5E1F24");
        canvas.Blurred(Oval(1, shape.Chin + 12, 16, 4), skin.Dark(0.6f).At(0.35f), 3);
        if (shape.Lower is null)
        {
            canvas.Blurred(Oval(2, shape.Chin + 2, 18, 6.5f, -5), lip.At(0.9f), 1.5f);
            canvas.Fill(Stroke(shape.Upper, 5.5f), line);
            return;
        }

        SKPath opening = Svg($"{shape.Upper} {shape.Lower}");
        canvas.Blurred(opening.Moved(0, 7), lip, 0.8f);
        canvas.Blurred(Stroke(shape.Upper, 8).Moved(0, -2), lip.Dark(0.12f), 0.8f);
        canvas.Fill(opening, Hex("#5A1624"), Hex("#8E2A38"));
        canvas.Within(opening, () =>
        {
            canvas.Fill(Oval(3, shape.Chin + 3, 25, 16), Hex("#F58A88"), Hex("#DC5560"));
            canvas.Fill(Oval(0, shape.Teeth - 22, 52, 22, -3), Hex("#E6DCE4"), SKColors.White);
        });
        canvas.Line(opening, line.At(0.85f), 2.4f);
        canvas.Blurred(Oval(-3, shape.Chin + 4.5f, 8, 1.3f), SKColors.White.At(0.45f), 0.8f);
    }
}

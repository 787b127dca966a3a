using static System.FormattableString;

namespace CastArt.Faces;

/// <summary>A pair of eyes with their brows.</summary>
public sealed record Eyes(SKColor Iris, SKColor Brows)
{
    public float Size { get; init; } = 1;
    public float Apart { get; init; } = 59;
    public float IrisRadius { get; init; } = 24;
    public float BrowWidth { get; init; } = 10;
    public bool HasLashes { get; init; }

    public void Draw(SKCanvas canvas, SKPoint between, Mood mood, SKColor skin)
    {
        foreach (int side in Sides)
        {
            // The far eye is a little smaller, which turns the face.
            float size = Size * (side > 0 ? 0.97f : 1.02f);
            canvas.At(between.X + side * Apart, between.Y, () => DrawEye(canvas, mood, skin, side), side, scale: size);
        }
    }

    public void DrawBrows(SKCanvas canvas, SKPoint between, Mood mood)
    {
        SKPath shape = Stroke("M -29 4 Q 2 -14 35 6", BrowWidth, 0.25f);
        foreach (int side in Sides)
        {
            Brow brow = side < 0 ? mood.Left : mood.Right;
            canvas.At(between.X + side * Apart, between.Y - 54 * Size - brow.Lift, () =>
            {
                canvas.Line(shape, Brows.Dark(0.3f), 1.5f);
                canvas.Fill(shape, Brows, Brows.Dark(0.2f));
            }, side, brow.Slant);
        }
    }

    /// <summary>The outer corner lies towards +x.</summary>
    void DrawEye(SKCanvas canvas, Mood mood, SKColor skin, int side)
    {
        canvas.Blurred(Oval(0, -9, 36, 33), skin.Dark(0.45f).At(0.3f), 7);
        if (mood.Lid >= 1 || (mood.IsWinking && side > 0))
        {
            canvas.Blurred(Oval(0, -4, 26, 20), skin.Pale(0.12f).At(0.8f), 6);
            canvas.Fill(Stroke("M -31 8 C -18 26 20 26 36 5", 7.5f, 0.65f), Painting.Ink);
            if (HasLashes) canvas.Fill(Stroke("M 22 16 Q 36 16 45 8", 6, 0.3f), Painting.Ink);
            return;
        }

        float top = -49 + 58 * mood.Lid, bottom = 40 - 36 * mood.Squint;
        string lid = Invariant($"M -30 13 C -33 {top - mood.Slant} 31 {top + mood.Slant} 34 9");
        SKPath opening = Svg(Invariant($"{lid} C 28 {bottom} -22 {bottom} -30 13 Z"));
        canvas.Fill(Stroke("M -26 -22 C -14 -45 20 -45 32 -22", 2.6f), skin.Dark(0.6f).At(0.5f));
        canvas.Line(opening, skin.Dark(0.7f).At(0.7f), 2.6f);
        canvas.Fill(opening, Hex("#FFFDFA"));
        canvas.Within(opening, () =>
        {
            canvas.At(side * mood.Gaze.X - 2, mood.Gaze.Y + 1, () => DrawIris(canvas, mood), side);
            canvas.Blurred(Rope(lid, 15), Hex("#4A2A58").At(0.28f), 3);
        });
        canvas.Fill(Stroke(lid, HasLashes ? 8.5f : 6.2f, 0.68f), Painting.Ink);
        if (!HasLashes) return;
        foreach (SKPoint root in Along(lid, 14).Skip(10).Take(2))
            canvas.At(root.X, root.Y, () => canvas.Fill(Stroke("M -6 -1 Q 7 3 16 -8", 6.5f, 0.3f), Painting.Ink));
    }

    void DrawIris(SKCanvas canvas, Mood mood)
    {
        float radius = IrisRadius * (1 + (mood.Pupil - 1) * 0.7f);
        SKPath iris = Oval(0, 0, radius, radius * 1.1f);
        canvas.Fill(iris, Iris.Dark(0.85f), Iris);
        canvas.Within(iris, () => canvas.Blurred(Oval(3, radius * 0.75f, radius * 0.62f, radius * 0.36f), Iris.Pale(0.55f).At(0.85f), 4));
        canvas.Line(iris, Iris.Dark(1).Mix(Painting.Ink, 0.5f), 2.6f);
        canvas.Fill(Oval(0, -1, radius * 0.57f * mood.Pupil, radius * 0.63f * mood.Pupil), Hex("#22101A"));
        canvas.Fill(Oval(-radius * 0.36f, -radius * 0.42f, radius * 0.3f, radius * 0.32f), SKColors.White);
        canvas.Fill(Disc(radius * 0.42f, radius * 0.36f, radius * 0.13f), SKColors.White.At(0.9f));
    }
}

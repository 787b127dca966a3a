using System.Runtime.InteropServices;

namespace QMatch3;

/// <summary>The flight path of a plane: it turns ever more sharply until its target lies ahead.</summary>
static class PlanePath
{
    const float Step = 15;
    const int LeastSteps = 47, MostSteps = 180;
    const float IsAhead = 0.94f;                    // cosine of the angle between heading and target
    const float FirstTurn = 2, SharperTurn = 0.05f, SharpestTurn = 5;   // degrees in each step

    /// <param name="heading">Degrees; 0 is to the right, 90 up.</param>
    /// <param name="turn">1 turns to the left, -1 to the right.</param>
    /// <returns>The points that follow the start; the last one is the target.</returns>
    public static Span<Vector2> Find(Vector2 from, Vector2 target, float heading, int turn)
    {
        var points = new List<Vector2>(MostSteps + 2);
        float sharpness = FirstTurn;
        for (int i = 0; ; i++)
        {
            (float sin, float cos) = MathF.SinCos(heading * (MathF.PI / 180));
            var ahead = new Vector2(cos, sin);
            from += ahead * Step;
            points.Add(from);
            Vector2 way = target - from;
            float distance = way.Length();
            if (i >= MostSteps || i >= LeastSteps && Vector2.Dot(way, ahead) > IsAhead * distance) break;
            sharpness += SharperTurn;
            heading += turn * MathF.Min(SharpestTurn, sharpness);
        }
        points.Add(target);
        return CollectionsMarshal.AsSpan(points);
    }
}

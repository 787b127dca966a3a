namespace FernWick.Game;

/// <summary>The winding line on which the stops of the map stand.</summary>
public sealed class QMapPath : Component
{
    /// <summary>Two smooth curves over one time axis; key n lies at time n.</summary>
    public float[] curveX = [], curveY = [];

    /// <summary>Points at even times from the start to the end of the path, in the space of <paramref name="parent"/>.</summary>
    public List<Vector2> GetNodePositions(int count, Node parent)
    {
        float step = count > 1 ? (curveX.Length - 1f) / (count - 1) : 0;
        var points = new List<Vector2>(count);
        for (int i = 0; i < count; i++)
            points.Add(parent.FromWorld(Node.ToWorldPoint(new(Evaluate(curveX, step * i), Evaluate(curveY, step * i)))));
        return points;
    }

    /// <summary>A Catmull-Rom spline, the same that art/challenge/layout.py lays the sand along.</summary>
    static float Evaluate(float[] keys, float time)
    {
        if (keys.Length == 0) return 0;
        int index = (int)time;
        float t = time - index, a = Key(index - 1), b = Key(index), c = Key(index + 1), d = Key(index + 2);
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));

        float Key(int at) => keys[Math.Clamp(at, 0, keys.Length - 1)];
    }
}

namespace FernWick.Engine;

/// <summary>Moves a node from where it is through given points, at the same pace all along the way.</summary>
sealed class PathTween : Tween
{
    /// <summary>The number of straight segments that approximate one curve of a smooth path.</summary>
    const int PiecesInABow = 16;

    readonly Node _node;
    readonly Func<Node, Vector2> _get;
    readonly Action<Node, Vector2> _set;
    readonly Vector2[] _corners;   // the first one is where the node starts from
    readonly Vector2[] _line;
    readonly float[] _ways;        // the distance from the start to each point of the line
    readonly bool _smooth;

    public PathTween(Node node, ReadOnlySpan<Vector2> points, float seconds, Ease ease, bool smooth,
        Func<Node, Vector2> get, Action<Node, Vector2> set) : base(node, seconds, ease)
    {
        _node = node;
        _get = get;
        _set = set;
        _smooth = smooth;
        _corners = [default, .. points];
        _line = new Vector2[smooth ? points.Length * PiecesInABow + 1 : _corners.Length];
        _ways = new float[_line.Length];
    }

    private protected override void Begin()
    {
        _corners[0] = _get(_node);
        if (_smooth) DrawBows();
        else _corners.CopyTo(_line, 0);
        for (int i = 1; i < _line.Length; i++) _ways[i] = _ways[i - 1] + Vector2.Distance(_line[i - 1], _line[i]);
    }

    /// <summary>Catmull-Rom: the direction at each corner is that from the one before to the one after it.</summary>
    void DrawBows()
    {
        int last = _corners.Length - 1;
        for (int i = 0; i < last; i++)
        {
            Vector2 from = _corners[i], to = _corners[i + 1];
            Vector2 before = i > 0 ? _corners[i - 1] : from * 2 - to, after = i + 1 < last ? _corners[i + 2] : to * 2 - from;
            for (int piece = 0; piece < PiecesInABow; piece++)
            {
                float t = piece / (float)PiecesInABow;
                _line[i * PiecesInABow + piece] = 0.5f * (2 * from + (to - before) * t
                    + (2 * before - 5 * from + 4 * to - after) * (t * t) + (3 * from - before - 3 * to + after) * (t * t * t));
            }
        }
        _line[^1] = _corners[last];
    }

    private protected override void Apply(float part)
    {
        if (_line.Length == 1) return;
        float way = part * _ways[^1];
        int next = 1;
        while (next < _ways.Length - 1 && _ways[next] < way) next++;
        float piece = _ways[next] - _ways[next - 1];
        // Beyond both ends the path goes straight on, so that eases can overshoot.
        _set(_node, piece > 0 ? Vector2.Lerp(_line[next - 1], _line[next], (way - _ways[next - 1]) / piece) : _line[next]);
    }
}

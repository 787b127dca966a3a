namespace FernWick.Engine;

/// <summary>
/// Lets a panel come in with a little swing, and what lies on it piece by piece; <see cref="Leave"/> sends it off. The movements
/// stand in the theme.
/// </summary>
public sealed class Arrival : Component
{
    readonly record struct Rest(Node Node, Vector2 Scale, float Alpha);

    readonly List<Rest> _pieces = [];
    Vector2 _place, _size;
    Sequence? _movement;
    bool _waits;

    /// <summary>Whose children follow piece by piece, in their order; none: all comes at once.</summary>
    public Node? Pieces { get; set; }

    /// <summary>Comes in by itself whenever it is shown.</summary>
    public bool ByItself { get; set; } = true;

    /// <summary>Who opens it may still fill it: it comes in with the next frame and isn't seen before.</summary>
    protected internal override void OnEnabled()
    {
        if (!ByItself) return;
        _waits = true;
        Node.Alpha = 0;
    }

    public override void Update(float dt)
    {
        if (_waits) Arrive();
    }

    protected internal override void OnDisabled() => _movement?.Kill(complete: true);

    /// <summary>How long the panel itself needs to come in.</summary>
    public float Seconds => World.Get<Theme>().Motion("arrive").Seconds;

    /// <summary>Gives the seconds that it takes.</summary>
    public float Arrive()
    {
        _movement?.Kill(complete: true);
        _waits = false;
        (_place, _size) = (Node.Position, Node.Scale);
        var theme = World.Get<Theme>();
        MotionStyle panel = theme.Motion("arrive"), piece = theme.Motion("follow");
        _movement = new Sequence(this);
        Node.Scale = _size * panel.Scale;
        Node.Position = _place - new Vector2(0, panel.Rise);
        Node.Alpha = 0;
        _movement.Insert(0, Node.ScaleTo(_size, panel.Seconds, panel.Ease));
        _movement.Insert(0, Node.MoveTo(_place, panel.Seconds, panel.Ease));
        _movement.Insert(0, Node.FadeTo(1, panel.Seconds * 0.4f));

        float time = panel.Seconds * 0.35f;
        foreach (Rest rest in FindPieces())
        {
            rest.Node.Scale = rest.Scale * piece.Scale;
            rest.Node.Alpha = 0;
            _movement.Insert(time, rest.Node.ScaleTo(rest.Scale, piece.Seconds, piece.Ease));
            _movement.Insert(time, rest.Node.FadeTo(rest.Alpha, piece.Seconds * 0.5f));
            time += piece.Apart;
        }
        return _movement.Length;
    }

    /// <summary>Gives the seconds after which it can be taken away.</summary>
    public float Leave()
    {
        _movement?.Kill(complete: true);
        MotionStyle motion = World.Get<Theme>().Motion("leave");
        Node.ScaleTo(Node.Scale * motion.Scale, motion.Seconds, motion.Ease);
        Node.FadeTo(0, motion.Seconds, motion.Ease);
        return motion.Seconds;
    }

    List<Rest> FindPieces()
    {
        _pieces.Clear();
        if (Pieces is null) return _pieces;
        foreach (Node piece in Pieces.Children)
            if (piece.ActiveSelf) _pieces.Add(new(piece, piece.Scale, piece.Alpha));
        return _pieces;
    }
}

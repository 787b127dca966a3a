namespace FernWick.Engine;

/// <summary>
/// The opening animation of a panel: it bounces in, and its content follows piece by piece. <see cref="Leave"/> plays the closing
/// animation. The theme defines the motions.
/// </summary>
public sealed class Arrival : Component
{
    readonly record struct Rest(Node Node, Vector2 Scale, float Alpha);

    readonly List<Rest> _pieces = [];
    Vector2 _place, _size;
    Sequence? _movement;
    bool _waits;

    /// <summary>The node whose children appear one after the other; without it everything appears at once.</summary>
    public Node? Pieces { get; set; }

    /// <summary>Plays by itself whenever the node becomes active.</summary>
    public bool ByItself { get; set; } = true;

    /// <summary>The panel stays invisible until the next frame, so that its opener can still fill it.</summary>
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

    protected internal override void OnDisabled() => Finish();

    /// <summary>How long the panel itself needs to come in.</summary>
    public float Seconds => World.Get<Theme>().Motion("arrive").Seconds;

    /// <summary>Plays the opening animation and returns its length in seconds.</summary>
    public float Arrive()
    {
        Finish();
        _waits = false;
        PreparePictures();
        (_place, _size) = (Node.Position, Node.Scale);
        var theme = World.Get<Theme>();
        MotionStyle panel = theme.Motion("arrive"), piece = theme.Motion("follow");
        _movement = new Sequence(this);
        Node.Scale = _size * panel.Scale;
        Node.Position = _place - new Vector2(0, panel.Rise);
        Node.Alpha = 0;
        _movement.Insert(0, Node.ScaleTo(_size, panel.Seconds, panel.Ease));
        _movement.Insert(0, Node.MoveTo(_place, panel.Seconds, panel.Ease));
        _movement.Insert(0, Node.FadeTo(1, panel.Seconds * 0.6f, Ease.Linear));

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

    /// <summary>Shows the panel as it is at the end of its opening animation, if that still plays.</summary>
    public void Finish() => _movement?.Kill(complete: true);

    /// <summary>Plays the closing animation and returns the seconds after which the panel can be removed.</summary>
    public float Leave()
    {
        _movement?.Kill(); // from where it stands: a panel closed while it comes in must not flash up first
        _waits = false; // a panel that was never seen doesn't come in while it closes
        MotionStyle motion = World.Get<Theme>().Motion("leave");
        Node.ScaleTo(Node.Scale * motion.Scale, motion.Seconds, motion.Ease);
        Node.FadeTo(0, motion.Seconds, Ease.Linear); // evenly: most of a panel would otherwise vanish in the last moment
        return motion.Seconds;
    }

    /// <summary>What is still hidden or waits for its turn isn't drawn, so nothing else would load it before its moment.</summary>
    void PreparePictures()
    {
        List<Image> images = [];
        Node.GetAllBelow(images, inactiveToo: true);
        var pictures = World.Get<Pictures>();
        foreach (Image image in images)
            if (image.Picture is { } picture) pictures.Prepare(picture);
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

namespace FernWick.Engine;

/// <summary>
/// A viewport onto larger content that is scrolled by dragging or with the wheel, coasts after a fling and springs back at its ends. Put a
/// <see cref="Clip"/> on the same node.
/// </summary>
public sealed class ScrollView : Component, IDragTarget, IWheelTarget, IPressTarget
{
    const float Settled = 0.5f;

    Vector2 _offset, _goal, _speed, _dragStart;
    bool _isHeld;
    Tween? _move;

    /// <summary>What is moved; by default the first child.</summary>
    public Node Content { get => _content ??= Node.Children[0]; set => _content = value; }
    Node? _content;

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>The share of its speed that a fling keeps after one second; 0 stops at once.</summary>
    public float Momentum { get; set; } = 0.1f;

    /// <summary>False: no overscroll, for content with nothing behind it.</summary>
    public bool Springs { get; set; } = true;

    /// <summary>Units for each notch of the wheel.</summary>
    public float WheelStep { get; set; } = 120;

    /// <summary>The scroll bar's thumb, which moves within its parent. Hidden when all the content is seen.</summary>
    public Node? Thumb { get; set; }

    /// <summary>How far left of the middle the content stands while a vertical scroll bar is seen.</summary>
    public float RoomForBar { get; set; }

    /// <summary>The content has scrolled, by whatever cause.</summary>
    public event Action? Moved;

    /// <summary>The player has ended a drag. The content may still coast.</summary>
    public event Action? LetGo;

    /// <summary>How far the content can be scrolled.</summary>
    public Vector2 Range => Vector2.Max(Content.Size - Node.Size, Vector2.Zero);

    /// <summary>How far the content is scrolled from its upper left corner, rightward and downward.</summary>
    public Vector2 Offset
    {
        get => _offset;
        set { Stop(); MoveTo(value); }
    }

    /// <summary>The offset as a share of the range: 1 is the right end and the top.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            Vector2 range = Range;
            return new(range.X > 0 ? _offset.X / range.X : 0, range.Y > 0 ? 1 - _offset.Y / range.Y : 1);
        }
        set => Offset = new Vector2(value.X, 1 - value.Y) * Range;
    }

    public bool IsMoving => _isHeld || _speed != Vector2.Zero || _move is { IsOver: false };
    public Vector2 Speed => _speed;

    public void Stop()
    {
        _speed = Vector2.Zero;
        _move?.Kill();
        _move = null;
    }

    /// <summary>Scrolls smoothly to that offset, but not beyond the ends.</summary>
    public Tween Glide(Vector2 offset, float seconds, Ease ease = default)
    {
        Stop();
        Vector2 from = _offset, to = _goal = Vector2.Clamp(offset, Vector2.Zero, Range);
        return _move = Tween.Value(0, 1, seconds, t => MoveTo(Vector2.Lerp(from, to, t)), ease, this).InRealTime();
    }

    protected internal override void OnCreated() => World.Get<Pointer>();
    protected internal override void OnEnabled() => MoveTo(_offset);

    protected internal override void OnDisabled()
    {
        Stop();
        _isHeld = false;
    }

    void IPressTarget.OnPressed(Pointer pointer) => Stop();
    void IPressTarget.OnReleased(Pointer pointer) { }

    bool IDragTarget.WantsDrag(Vector2 direction) =>
        Horizontal && Vertical || (MathF.Abs(direction.X) > MathF.Abs(direction.Y) ? Horizontal : Vertical);

    void IDragTarget.OnDragBegan(Pointer pointer)
    {
        Stop();
        _isHeld = true;
        _dragStart = _offset + LocalOf(pointer.Position);
    }

    void IDragTarget.OnDragged(Pointer pointer)
    {
        Vector2 before = _offset, wanted = _dragStart - LocalOf(pointer.Position), inside = Vector2.Clamp(wanted, Vector2.Zero, Range);
        MoveTo(inside + Resist(wanted - inside));
        float dt = MathF.Max(World.Time.RealDelta, 1 / 240f);
        _speed = Vector2.Lerp(_speed, (_offset - before) / dt, 0.4f);
    }

    void IDragTarget.OnDragEnded(Pointer pointer)
    {
        _isHeld = false;
        LetGo?.Invoke();
    }

    void IWheelTarget.OnWheel(float notches)
    {
        Vector2 step = (Vertical ? new Vector2(0, -notches) : new Vector2(-notches, 0)) * WheelStep;
        Vector2 from = _move is { IsOver: false } ? _goal : _offset; // quick notches add up
        if (Range != Vector2.Zero) Glide(from + step, 0.15f);
    }

    /// <summary>Rightward and downward, as the offset counts.</summary>
    Vector2 LocalOf(Vector2 point) => Node.FromWorld(point) * new Vector2(1, -1);

    /// <summary>Rubber band: the further the overscroll, the harder it pulls back.</summary>
    Vector2 Resist(Vector2 beyond)
    {
        Vector2 size = Vector2.Max(Node.Size, Vector2.One), part = Vector2.Abs(beyond) / size;
        return new Vector2(MathF.Sign(beyond.X), MathF.Sign(beyond.Y)) * size * (Vector2.One - Vector2.One / (part * 0.55f + Vector2.One));
    }

    public override void LateUpdate(float dt)
    {
        if (!_isHeld && _move is not { IsOver: false }) RunOn(World.Time.RealDelta);
        else if (_isHeld) _speed *= MathF.Pow(0.001f, World.Time.RealDelta);
        Place();
    }

    void RunOn(float dt)
    {
        Vector2 inside = Vector2.Clamp(_offset, Vector2.Zero, Range);
        if (_speed == Vector2.Zero && inside == _offset) return;

        _speed *= MathF.Pow(MathF.Max(Momentum, 1e-6f), dt);
        if (inside != _offset)
        {
            // Back to the end within a fifth of a second, and no further out.
            Vector2 back = Vector2.Lerp(_offset, inside, 1 - MathF.Exp(-dt * 14));
            _speed *= MathF.Exp(-dt * 20);
            MoveTo(Vector2.Distance(back, inside) < Settled ? inside : back + _speed * dt);
        }
        else MoveTo(_offset + _speed * dt);
        if (_speed.Length() < 10) _speed = Vector2.Zero;
    }

    void MoveTo(Vector2 offset)
    {
        if (!Horizontal) offset.X = 0;
        if (!Vertical) offset.Y = 0;
        if (!Springs) offset = Vector2.Clamp(offset, Vector2.Zero, Range);
        bool moved = offset != _offset;
        _offset = offset;
        Place();
        if (moved) Moved?.Invoke();
    }

    /// <summary>Positions the content by its upper left corner, so that it stays put when either size changes.</summary>
    void Place()
    {
        if (Node.Children.Count == 0) return;
        Rect view = Node.Rect, rect = Content.Rect;
        Vector2 place = Content.LocalPosition;
        if (Horizontal) place.X = view.X - _offset.X - rect.X;
        else if (RoomForBar != 0) place.X = view.Center.X - rect.Center.X - (Range.Y > 0 ? RoomForBar : 0);
        if (Vertical) place.Y = view.Max.Y + _offset.Y - rect.Max.Y;
        if (Vector2.DistanceSquared(place, Content.LocalPosition) > 1e-6f) Content.LocalPosition = place;
        if (Thumb is not null) PlaceThumb();
    }

    void PlaceThumb()
    {
        Vector2 all = Vector2.Max(Content.Size, Vector2.One), start = _offset / all, end = (_offset + Node.Size) / all;
        start = Vector2.Clamp(start, Vector2.Zero, new(0.95f));
        end = Vector2.Clamp(end, start + new Vector2(0.05f), Vector2.One);
        Thumb!.Parent!.ActiveSelf = Range != Vector2.Zero;
        if (Vertical) (Thumb.AnchorMin, Thumb.AnchorMax) = (new(0, 1 - end.Y), new(1, 1 - start.Y));
        else (Thumb.AnchorMin, Thumb.AnchorMax) = (new(start.X, 0), new(end.X, 1));
    }
}

namespace FernWick.Engine;

/// <summary>
/// Where a node lies. Y points up. Its rectangle hangs on anchors, which are places in the parent's rectangle from (0, 0) lower
/// left to (1, 1) upper right: anchors in one point keep its size, anchors apart stretch it with the parent.
/// </summary>
public sealed partial class Node
{
    Vector2 _anchorMin = new(0.5f, 0.5f), _anchorMax = new(0.5f, 0.5f), _pivot = new(0.5f, 0.5f);
    Vector2 _position, _sizeDelta, _scale = Vector2.One;
    float _rotation, _alpha = 1;
    bool _placeKnown;
    Vector2 _size, _localPosition;
    Matrix3x2 _toWorld;

    public Vector2 AnchorMin { get => _anchorMin; set { if (_anchorMin != value) { _anchorMin = value; LayoutChanged(); } } }
    public Vector2 AnchorMax { get => _anchorMax; set { if (_anchorMax != value) { _anchorMax = value; LayoutChanged(); } } }

    /// <summary>
    /// The point of the rectangle, (0, 0) to (1, 1), that lies at the node's position, and round which the node rotates and scales.
    /// </summary>
    public Vector2 Pivot { get => _pivot; set { if (_pivot != value) { _pivot = value; LayoutChanged(); } } }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 Position { get => _position; set { if (_position != value) { _position = value; LayoutChanged(); } } }

    /// <summary>Its size beyond what lies between its anchors.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set { if (_sizeDelta != value) { _sizeDelta = value; LayoutChanged(); } } }

    public Vector2 Scale { get => _scale; set { if (_scale != value) { _scale = value; LayoutChanged(); } } }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation { get => _rotation; set { if (_rotation != value) { _rotation = value; LayoutChanged(); } } }

    /// <summary>The opacity of the node and its subtree.</summary>
    public float Alpha { get => _alpha; set => _alpha = Math.Clamp(value, 0, 1); }

    /// <summary>False: the pointer passes through the node and its subtree.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>
    /// True: the subtree is neither drawn nor touched, and its time stands still: updates, delays, routines, tweens and clips go on where
    /// they were afterwards. New components are started all the same.
    /// </summary>
    public bool Suspended
    {
        get => _suspended;
        set
        {
            if (_suspended == value) return;
            _suspended = value;
            World.SuspendedNodes += value ? 1 : -1;
        }
    }
    bool _suspended;

    /// <summary>Whether this node or one above it is <see cref="Suspended"/>.</summary>
    internal bool IsSuspended => World.SuspendedNodes > 0 && (_suspended || Parent is { IsSuspended: true });

    /// <summary>True: no button and no template handler fires on this node or below it, whether by pointer, key or code.</summary>
    public bool Locked { get; set; }

    /// <summary>Whether this node or one above it is <see cref="Locked"/>.</summary>
    public bool IsLocked => Locked || Parent is { IsLocked: true };

    /// <summary>The sorting layer of the node and its subtree; null inherits the parent's.</summary>
    public SortingLayer? SortingLayer
    {
        get => _sortingLayer;
        set { if (_sortingLayer != value) { _sortingLayer = value; World.TreeChanged(); } }
    }
    SortingLayer? _sortingLayer;

    /// <summary>The order of the node and its subtree within the layer; null inherits the parent's.</summary>
    public int? SortingOrder { get => _sortingOrder; set { if (_sortingOrder != value) { _sortingOrder = value; World.TreeChanged(); } } }
    int? _sortingOrder;

    public Vector2 Size
    {
        get { Place(); return _size; }
        set => SizeDelta = value - (_anchorMax - _anchorMin) * (Parent?.Size ?? Vector2.Zero);
    }

    /// <summary>The position of the node's pivot, relative to that of its parent.</summary>
    public Vector2 LocalPosition
    {
        get { Place(); return _localPosition; }
        set => Position += value - LocalPosition;
    }

    /// <summary>The node's rectangle, relative to its pivot.</summary>
    public Rect Rect
    {
        get { Vector2 size = Size, min = -_pivot * size; return new Rect(min.X, min.Y, size.X, size.Y); }
    }

    public Matrix3x2 ToWorld { get { Place(); return _toWorld; } }

    /// <summary>Where its pivot lies in the world.</summary>
    public Vector2 WorldPosition
    {
        get => ToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.FromWorld(value);
    }

    public Vector2 ToWorldPoint(Vector2 local) => Vector2.Transform(local, ToWorld);
    public Vector2 FromWorld(Vector2 point) =>
        Matrix3x2.Invert(ToWorld, out Matrix3x2 inverse) ? Vector2.Transform(point, inverse) : Vector2.Zero;

    /// <summary>The node's axis-aligned bounding box in the world.</summary>
    public Rect WorldRect
    {
        get
        {
            Rect rect = Rect;
            Vector2 a = ToWorldPoint(rect.Min), b = ToWorldPoint(rect.Max);
            Vector2 c = ToWorldPoint(new(rect.X, rect.Max.Y)), d = ToWorldPoint(new(rect.Max.X, rect.Y));
            return Rect.Between(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        }
    }

    /// <summary>Fills the parent's rectangle, less the given insets.</summary>
    public Node Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeDelta = new(-left - right, -bottom - top);
        Position = new(left + _pivot.X * SizeDelta.X, bottom + _pivot.Y * SizeDelta.Y);
        return this;
    }

    void Place()
    {
        if (_placeKnown) return;
        _placeKnown = true;
        Vector2 parentSize = Parent?.Size ?? Vector2.Zero, parentPivot = Parent?._pivot ?? Vector2.Zero;
        _size = (_anchorMax - _anchorMin) * parentSize + _sizeDelta;
        Vector2 anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
        _localPosition = (anchor - parentPivot) * parentSize + _position;

        Matrix3x2 place = Matrix3x2.CreateScale(_scale);
        if (_rotation != 0) place *= Matrix3x2.CreateRotation(_rotation * (MathF.PI / 180));
        place.Translation = _localPosition;
        _toWorld = Parent is null ? place : place * Parent.ToWorld;
    }

    void LayoutChanged()
    {
        if (!_placeKnown) return;
        _placeKnown = false;
        foreach (Node child in _children) child.LayoutChanged();
    }

    /// <summary>Takes over the world position, rotation and scale of the matrix, as far as the parent's transform allows.</summary>
    void SetWorldPlace(Matrix3x2 place)
    {
        if (Parent is null || !Matrix3x2.Invert(Parent.ToWorld, out Matrix3x2 inverse)) return;
        Matrix3x2 local = place * inverse;
        LocalPosition = local.Translation;
        Rotation = MathF.Atan2(local.M12, local.M11) * (180 / MathF.PI);
        float width = MathF.Sqrt(local.M11 * local.M11 + local.M12 * local.M12);
        Scale = new(width, width == 0 ? 0 : local.GetDeterminant() / width);
    }
}

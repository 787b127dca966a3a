namespace FernWick.Game;

/// <summary>
/// A wide scene of layers, dragged sideways at their own speeds. It glides on after a flick and springs back into its range.
/// </summary>
public sealed class QParallax : Component
{
    const float LongestFlickSeconds = 0.3f;

    public sealed class ParallaxLayer
    {
        public Node? tran;
        public QParallaxTrigger[] triggers = [];

        /// <summary>The layer's share of a drag.</summary>
        public float moveSpeed;
    }

    /// <summary>Limits the x of one layer: a drag to the outer pair, the scene at rest to the normal pair.</summary>
    public sealed class ParallaxRange
    {
        public Node? reff;
        public float maxX, normalMaxX, minX, normalMinX, moveSpeed;
    }

    Vector2 beginMouse, V;
    double beginTime, endTime, lerpTime;
    float factor = 1;
    bool registed;

    public TouchController? touch;

    /// <summary>Its rectangle is what is seen. Without it no trigger is tested.</summary>
    public Node? cam;

    public List<ParallaxLayer> layers = [];
    public ParallaxRange range = new();
    public float speed = 1, damping = 80;
    public bool momentum = true;

    /// <summary>The density that the drag was tuned for, and that of the screen; 0 where it is unknown.</summary>
    public float dpi = 129, screenDpi;

    public bool drag { get; private set; }

    float RangeX => range.reff?.Position.X ?? 0;

    protected override void OnCreated()
    {
        if (screenDpi > 0) factor = MathF.Pow(dpi / screenDpi, 2);
        range.moveSpeed = layers.Find(layer => layer.tran == range.reff)?.moveSpeed ?? 0;
    }

    protected override void OnStarted() => RegisterTouch();
    protected override void OnDestroyed() => UnregisterTouch();

    protected override void OnDisabled()
    {
        drag = false;
        beginMouse = Vector2.Zero;
    }

    public void RegisterTouch()
    {
        if (registed || touch is null) return;
        registed = true;
        touch.OnSingleTouchBegan += OnSingleTouchBegan;
        touch.OnSingleTouchMoved += OnSingleTouchMoved;
        touch.OnSingleTouchEnd += OnSingleTouchEnd;
    }

    public void UnregisterTouch()
    {
        if (!registed || touch is null) return;
        registed = false;
        touch.OnSingleTouchBegan -= OnSingleTouchBegan;
        touch.OnSingleTouchMoved -= OnSingleTouchMoved;
        touch.OnSingleTouchEnd -= OnSingleTouchEnd;
    }

    public void OnSingleTouchBegan(Vector2 position)
    {
        if (Enabled) (beginMouse, beginTime) = (position, World.Time.Total);
    }

    public void OnSingleTouchMoved(Vector2 position, float xDir, float yDir)
    {
        if (!Enabled) return;
        drag = true;
        Move(new(factor * xDir, 0));
    }

    public void OnSingleTouchEnd(Vector2 position)
    {
        if (!Enabled) return;
        drag = false;
        endTime = lerpTime = World.Time.Total;
        V = CalculateMove(beginMouse, position);
    }

    /// <summary>The speed of the last touch, in the units of the first layer that moves.</summary>
    public Vector2 CalculateMove(Vector2 begin, Vector2 end)
    {
        if (endTime <= beginTime || layers.Find(layer => layer is { moveSpeed: not 0, tran: not null })?.tran is not { } reference)
            return Vector2.Zero;
        return new((GetWorldPos(end, reference).X - GetWorldPos(begin, reference).X) / (float)(endTime - beginTime), 0);
    }

    /// <summary>A point of the screen in the space in which that layer moves.</summary>
    public static Vector2 GetWorldPos(Vector2 screenPosition, Node reference) => reference.Parent!.FromWorld(screenPosition);

    public override void Update(float dt)
    {
        if (drag) return;
        if (momentum && endTime - beginTime < LongestFlickSeconds && MathF.Abs(V.X) > damping / 2) Glide(dt);
        else V = Vector2.Zero;

        if (V != Vector2.Zero) return;
        if (RangeX >= range.normalMaxX) Clamp(range.normalMaxX);
        else if (RangeX <= range.normalMinX) Clamp(range.normalMinX);
    }

    void Glide(float dt)
    {
        Move(V * dt / speed);
        V.X = MathF.CopySign(MathF.Max(MathF.Abs(V.X) - damping, 0), V.X);
        lerpTime = World.Time.Total;
    }

    public void Move(Vector2 delta)
    {
        if (Limit(ref delta.X, range.minX, range.maxX)) V = Vector2.Zero;
        foreach (ParallaxLayer layer in layers)
        {
            layer.tran?.Position += layer.moveSpeed * speed * delta;
            if (cam is not null) TestTriggers(layer, cam.WorldRect);
        }
    }

    static void TestTriggers(ParallaxLayer layer, Rect view)
    {
        foreach (QParallaxTrigger trigger in layer.triggers)
        {
            if (trigger.Node.WorldRect.Overlaps(view)) trigger.Play();
            else trigger.Stop();
        }
    }

    /// <summary>Shortens a move that would take the limited layer to a limit or beyond, and tells whether it would.</summary>
    bool Limit(ref float move, float min, float max)
    {
        float share = range.moveSpeed * speed, end = RangeX + share * move;
        if (share == 0 || (end > min && end < max)) return false;
        move = (Math.Clamp(end, min, max) - RangeX) / share;
        return true;
    }

    /// <summary>One frame of the way back to <paramref name="x"/>, which is over a second after the release.</summary>
    public void Clamp(float x)
    {
        if (range.moveSpeed == 0) return;
        float way = (x - RangeX) * Math.Clamp((float)(World.Time.Total - lerpTime), 0, 1) / range.moveSpeed;
        foreach (ParallaxLayer layer in layers) layer.tran?.Position += new Vector2(way * layer.moveSpeed, 0);
    }

    /// <summary>Brings an object of a layer to the middle of the view, as far as the normal range allows.</summary>
    public void CenterTo(Node center)
    {
        if (GetLayerByTransform(center) is not { moveSpeed: not 0 } layer) return;
        Vector2 middle = (cam ?? World.Root).WorldRect.Center;
        float move = (Node.FromWorld(middle).X - Node.FromWorld(center.WorldPosition).X) / (layer.moveSpeed * speed);
        Limit(ref move, range.normalMinX, range.normalMaxX);
        Move(new(move, 0));
    }

    public ParallaxLayer? GetLayerByTransform(Node? node) =>
        node is null ? null : layers.Find(layer => layer.tran == node) ?? GetLayerByTransform(node.Parent);
}

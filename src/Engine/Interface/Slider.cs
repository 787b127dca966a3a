/*
 * Turns the pointer's place along the node into a number between Min and Max. Presses and drags go
 * through Follow to the Value setter, which snaps and clamps, then has Show move the knob and the
 * fill by their anchors before Changed is raised.
 */
namespace FernWick.Engine;

/// <summary>A value that is chosen by moving a knob along a track.</summary>
public sealed class Slider : Component, IPressTarget, IDragTarget
{
    float _value;

    public event Action<float>? Changed;

    /// <summary>The player has released the knob.</summary>
    public event Action<float>? Ended;

    public Node? Knob { get; set; }
    public Node? Fill { get; set; }
    public float Min { get; set; }
    public float Max { get; set; } = 1;

    /// <summary>The distance of the values it can take; 0 allows all.</summary>
    public float Step { get; set; }

    public float Value
    {
        get => _value;
        set
        {
            // The clamp comes last because rounding can overshoot: with Min 0, Max 1 and Step 0.6,
            // an input of 1 rounds to 1.2 and is cut to 1. Math.Clamp throws if Min exceeds Max.
            value = Math.Clamp(Step > 0 ? Min + MathF.Round((value - Min) / Step) * Step : value, Min, Max);
            if (value == _value) return;
            _value = value;
            Show();
            if (IsCreated) Changed?.Invoke(value);
        }
    }

    protected internal override void OnEnabled()
    {
        World.Get<Pointer>();
        Show();
    }

    public void OnPressed(Pointer pointer) => Follow(pointer);
    public void OnReleased(Pointer pointer) => Ended?.Invoke(_value);
    public bool WantsDrag(Vector2 direction) => MathF.Abs(direction.X) >= MathF.Abs(direction.Y);
    public void OnDragBegan(Pointer pointer) => Follow(pointer);
    public void OnDragged(Pointer pointer) => Follow(pointer);
    public void OnDragEnded(Pointer pointer) { }

    void Follow(Pointer pointer)
    {
        Rect rect = Node.Rect;
        if (rect.Width > 0) Value = Min + (Max - Min) * Math.Clamp((Node.FromWorld(pointer.Position).X - rect.X) / rect.Width, 0, 1);
    }

    void Show()
    {
        // An empty range puts the knob at the left end instead of dividing by zero.
        float part = Max > Min ? (_value - Min) / (Max - Min) : 0;
        if (Knob is not null) (Knob.AnchorMin, Knob.AnchorMax) = (Knob.AnchorMin with { X = part }, Knob.AnchorMax with { X = part });
        if (Fill is not null) Fill.AnchorMax = Fill.AnchorMax with { X = part };
    }
}

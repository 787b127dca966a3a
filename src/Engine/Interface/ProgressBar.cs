namespace FernWick.Engine;

/// <summary>Shows how much of something is done, by the width of its fill.</summary>
public sealed class ProgressBar : Component
{
    float _value, _shown = -1;
    Tween? _change;

    /// <summary>The part that grows, hanging in a node that is as wide as the full bar.</summary>
    public Node? Fill { get; set; }

    /// <summary>A node that is kept at the end of the fill.</summary>
    public Node? Tip { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Value
    {
        get => _value;
        set
        {
            _change?.Kill();
            Show(_value = Math.Clamp(value, 0, 1));
        }
    }

    /// <summary>Grows or shrinks to that value.</summary>
    public Tween MoveTo(float value, float seconds, Ease ease = default)
    {
        float from = _shown;
        _change?.Kill();
        _value = Math.Clamp(value, 0, 1);
        return _change = Tween.Value(from, _value, seconds, Show, ease, this);
    }

    protected internal override void OnEnabled() => Show(_value);
    public override void LateUpdate(float dt) => Show(_shown);

    void Show(float value)
    {
        _shown = value;
        if (Fill?.Parent is not { } track) return;
        Vector2 room = track.Size;

        // The fill is never narrower than it is high, or its round ends would be squeezed.
        float width = value <= 0 ? 0 : MathF.Max(room.X * value, MathF.Min(room.Y, room.X));
        Fill.ActiveSelf = width > 0;
        Fill.Size = new(width, Fill.Size.Y);
        if (Tip is not null) Tip.Position = new(width, Tip.Position.Y);
    }
}

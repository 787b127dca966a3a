namespace FernWick.Engine;

/// <summary>A short text that appears above its node while the pointer rests on it.</summary>
public sealed class ToolTip : Component, IHoverTarget
{
    const float WaitSeconds = 0.4f, ScreenEdge = 16;

    Node? _shown;
    int _visit;

    public string Text { get; set; } = "";

    /// <summary>
    /// The tip's template. It has a label named "text"; the middle of its lower edge, and its child "pointer", point at the node.
    /// </summary>
    public string Template { get; set; } = "Kit/ToolTip";

    public void OnHovered(bool isOver)
    {
        _visit++;
        Hide();
        int visit = _visit;
        if (isOver && Text.Length > 0) Delay(WaitSeconds, () => { if (visit == _visit) Show(); });
    }

    /// <summary>Shows it until <see cref="Hide"/>, or for some seconds.</summary>
    public void Show(float seconds = 0)
    {
        Hide();
        _shown = Templates.Make(Template, World.ActiveScene);
        _shown.SortingLayer = SortingLayer.UI;
        _shown.SortingOrder = short.MaxValue;
        _shown.Touchable = false;
        if (_shown.FindDeep("text")?.Get<Label>() is { } label) label.Text = Text;
        Layout.ArrangeBelow(_shown);

        Rect target = Node.WorldRect, box = _shown.WorldRect;
        float half = box.Width / 2, middle = target.Center.X;
        float place = Math.Clamp(middle, half + ScreenEdge, MathF.Max(World.Root.Size.X - half - ScreenEdge, half + ScreenEdge));
        _shown.WorldPosition = new(place, target.Max.Y + _shown.Pivot.Y * box.Height);
        if (_shown.FindDeep("pointer") is { } pointer) pointer.Position += new Vector2(middle - place, 0);
        if (seconds > 0) Delay(seconds, Hide);
    }

    public void Hide()
    {
        _shown?.Destroy();
        _shown = null;
    }

    protected internal override void OnCreated() => World.Get<Pointer>();
    protected internal override void OnDisabled() => Hide();
}

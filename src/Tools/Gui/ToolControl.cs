namespace FernWick.Tools;

/// <summary>What <see cref="ToolGui"/> keeps on each of its nodes from one pass to the next.</summary>
public sealed class ToolControl : Component, IHoverTarget
{
    const float HoverShade = 0.08f;

    public Label? label;
    public Image? icon;
    public Node? tick;

    /// <summary>Where a group's controls go, when not directly below it.</summary>
    public Node? items;

    /// <summary>The image that changes its colour with the control's state, when that is not the node's own.</summary>
    public Image? Face { get; set; }

    bool _isClicked, _isHovered;

    internal string Template { get; set; } = "";

    /// <summary>A field's text as of the last pass; when the field has another one, the user has typed.</summary>
    internal string KnownText { get; set; } = "";

    protected override void OnCreated()
    {
        if (Get<Button>() is { } button) button.Clicked += () => _isClicked = true;
        if (Get<TextInput>() is { } input) input.Submitted += () => _isClicked = true;
    }

    void IHoverTarget.OnHovered(bool isOver) => _isHovered = isOver;

    /// <summary>True once for each click, or each Enter in a field.</summary>
    internal bool TakeClick()
    {
        bool wasClicked = _isClicked;
        _isClicked = false;
        return wasClicked;
    }

    /// <param name="color">A colour of the theme; under the pointer it is a little darker.</param>
    internal void Paint(string color) =>
        (Face ?? Get<Image>()!).Color = Color.Lerp(World.Get<Theme>().Color(color), Color.Black, _isHovered ? HoverShade : 0);

    internal void Show(string caption, string? picture, float leastWidth)
    {
        label!.Text = caption;
        Layout layout = Get<Layout>()!;
        layout.Smallest = layout.Smallest with { X = leastWidth };
        if (icon is null) return;
        icon.Node.SetActive(picture is not null);
        if (picture is not null) icon.SetPicture(picture);
    }
}

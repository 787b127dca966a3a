namespace FernWick.Engine;

/// <summary>Shows a text in a style of the theme. A text that doesn't fit overflows, unless it may wrap or shrink.</summary>
public sealed class Label : Graphic
{
    const float SmallestSize = 10;

    string _text = "", _style = "body";
    string? _face;
    TextStyle? _found;
    Color? _color;
    float _fontSize;
    TextAlign _align = TextAlign.Center;
    bool _wrap, _shrink, _tags = true;
    Color? _foot, _edge, _shadow;
    float _edgeWidth;
    TextBlock? _block;
    Vector2 _blockRoom;
    (float Width, Vector2 Size)? _measured;

    public string Text { get => _text; set => Set(ref _text, value ?? ""); }

    /// <summary>A name of the theme's type table, alone or with a tone or colour: "body", "button.main", "label.inkSoft".</summary>
    public string Style
    {
        get => _style;
        set
        {
            if (_style == value) return;
            _style = value;
            Restyle();
        }
    }

    /// <summary>The name of a typeface; null means the style's.</summary>
    public string? Face { get => _face; set => Set(ref _face, value); }

    /// <summary>0 means the style's size.</summary>
    public float FontSize { get => _fontSize; set => Set(ref _fontSize, value); }

    public TextAlign Align { get => _align; set => Set(ref _align, value); }
    public TextPlace Place { get; set; } = TextPlace.Middle;

    /// <summary>Breaks lines at the node's width.</summary>
    public bool Wrap { get => _wrap; set => Set(ref _wrap, value); }

    /// <summary>In a layout a wrapped text is as wide as its longest line, and wraps at this width; 0 keeps the node's width.</summary>
    public float WidestLine { get; set; }

    /// <summary>Reduces the font size until the text fits into the node.</summary>
    public bool Shrink { get => _shrink; set => Set(ref _shrink, value); }

    /// <summary>Reads rich-text tags for colour, size and bold. Off for what other players wrote.</summary>
    public bool Tags { get => _tags; set => Set(ref _tags, value); }

    /// <summary>The style's colour until it is set.</summary>
    public override Color Color
    {
        get => _color ?? Found.Color;
        set
        {
            Color before = Color;
            _color = value;
            if (_block is not null && !_block.IsTinted && before with { A = 255 } != value with { A = 255 }) Forget();
        }
    }

    /// <summary>The bottom colour of a vertical gradient over the letters.</summary>
    public Color? Foot { get => _foot; set => Set(ref _foot, value); }

    /// <summary>The colour of the letters' outline, and its width in units; by default as the style says.</summary>
    public Color? Edge { get => _edge; set => Set(ref _edge, value); }
    public float EdgeWidth { get => _edgeWidth; set => Set(ref _edgeWidth, value); }

    /// <summary>A soft shadow a little below.</summary>
    public Color? Shadow { get => _shadow; set => Set(ref _shadow, value); }

    /// <summary>The text's size without shrinking; a wrapped text has as many lines as the node's width asks for.</summary>
    public Vector2 PreferredSize => SizeFor(_wrap ? Node.Size.X : 0);

    /// <summary>The preferred size when lines wrap at that width; 0 means no wrapping.</summary>
    public Vector2 SizeFor(float width)
    {
        if (_text.Length == 0) return new(0, LineHeight(FullSize));
        if (_measured?.Width != width) _measured = (width, Lay(FullSize, width).Size);
        return _measured.Value.Size;
    }

    /// <summary>The font size of a text that has room.</summary>
    public float FullSize => _fontSize > 0 ? _fontSize : Found.Size;

    /// <summary>The largest font size, up to the full one, with which the text fits into the node.</summary>
    public float FittingSize => LayToFit(Node.Size).Look.Size;

    /// <summary>How wide another text would be in this label's font, on one line.</summary>
    public float WidthOf(string text) => text.Length == 0 ? 0 : Lay(FullSize, 0, text).Size.X;

    TextStyle Found => _found ??= FindStyle();
    float LineHeight(float size) => Found.Line * size / Found.Size;

    TextStyle FindStyle()
    {
        var theme = (Node?.World ?? World.Current).Get<Theme>();
        if (theme.FindStyle(_style) is { } style) return style;
        Log.Warning($"There is no text style '{_style}'.");
        return theme.FindStyle("body")!;
    }

    /// <summary>Looks the style up again: another one is chosen, or the theme has changed.</summary>
    internal void Restyle()
    {
        _found = null;
        _measured = null;
        Forget();
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        _measured = null;
        Forget();
    }

    void Forget()
    {
        _block?.Release();
        _block = null;
    }

    TextBlock Block
    {
        get
        {
            Vector2 room = _wrap || _shrink ? Node.Size : default;
            if (_block is not null && room == _blockRoom) return _block;
            Forget();
            _blockRoom = room;
            return _block = _shrink ? LayToFit(room) : Lay(FullSize, _wrap ? room.X : 0);
        }
    }

    TextBlock LayToFit(Vector2 room)
    {
        float size = FullSize;
        TextBlock block = Lay(size, _wrap ? room.X : 0);
        if (Fits(block, room)) return block;
        if (!_wrap) return Lay(MathF.Max(SmallestSize, size * MathF.Min(room.X / block.Size.X, room.Y / block.Size.Y)), 0);

        float fits = SmallestSize;
        while (size - fits > 0.5f)
        {
            float middle = (size + fits) / 2;
            if (Fits(Lay(middle, room.X), room)) fits = middle; else size = middle;
        }
        return Lay(fits, room.X);
    }

    /// <summary>The leading above and below the lines may overflow.</summary>
    static bool Fits(TextBlock block, Vector2 room) =>
        block.Size.X <= room.X + 0.01f && block.Size.Y - (block.Look.Line - block.Look.Size) <= room.Y + 0.01f && !block.HasBrokenWord;

    TextBlock Lay(float size, float width, string? text = null)
    {
        TextStyle style = Found;
        float scale = size / style.Size;
        return new TextBlock(World.Get<Fonts>(), text ?? _text, new TextLook
        {
            Face = _face ?? style.Face,
            BoldFace = _face ?? style.Face.Replace("700Bold", "800ExtraBold", StringComparison.Ordinal),
            Size = size,
            Line = style.Line * scale,
            Color = Color,
            Foot = _foot,
            Edge = _edge ?? style.Edge,
            EdgeWidth = (_edgeWidth > 0 ? _edgeWidth : _edge is not null && style.EdgeWidth == 0
                ? style.Size * 0.1f
                : style.EdgeWidth) * scale,
            Shadow = _shadow ?? Color.Clear,
            ShadowOffset = new(0, -size * 0.07f),
            ShadowBlur = size * 0.05f,
            Align = _align,
            Width = width,
            Tags = _tags && _text.Contains('<'),
        });
    }

    protected internal override void Draw(IDrawList list)
    {
        if (_text.Length == 0) return;
        Rect rect = Node.Rect;
        TextBlock block = Block;
        Vector2 spare = rect.Size - block.Size;
        float left = _align switch { TextAlign.Left => 0, TextAlign.Right => spare.X, _ => spare.X / 2 };
        float top = Place switch { TextPlace.Top => 0, TextPlace.Bottom => spare.Y, _ => spare.Y / 2 };
        list.Text(block, new(rect.X + left, rect.Max.Y - top), Color);
    }

    protected internal override void OnDisabled() => Forget();
}

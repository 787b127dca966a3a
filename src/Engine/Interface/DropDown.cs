namespace FernWick.Engine;

/// <summary>A choice out of several texts that opens below it.</summary>
public sealed class DropDown : Component, IClickTarget
{
    readonly List<Node> _rows = [];
    IReadOnlyList<string> _options = [];
    int _value = -1;

    /// <summary>The player has chosen the option with that number.</summary>
    public event Action<int>? Chosen;

    /// <summary>Shows the chosen option.</summary>
    public Label? Label { get; set; }

    /// <summary>The list that opens, inactive until then. A press outside closes it.</summary>
    public Node? Popup { get; set; }

    /// <summary>The list's row, with a button and a label: copied for each option.</summary>
    public Node? Row { get; set; }

    public IReadOnlyList<string> Options
    {
        get => _options;
        set
        {
            _options = value;
            Close();
            Value = Math.Clamp(_value, value.Count > 0 ? 0 : -1, value.Count - 1);
        }
    }

    public int Value
    {
        get => _value;
        set
        {
            _value = value;
            if (Label is not null) Label.Text = value >= 0 && value < _options.Count ? _options[value] : "";
        }
    }

    public bool IsOpen => Popup is { ActiveSelf: true };

    protected internal override void OnCreated()
    {
        World.Get<Pointer>();
        if (Row is not null) Row.ActiveSelf = false;
        Close();
    }

    protected internal override void OnEnabled() => World.Get<InputState>().Happened += OnInput;

    protected internal override void OnDisabled()
    {
        World.Get<InputState>().Happened -= OnInput;
        Close();
    }

    void IClickTarget.OnClicked(Pointer pointer)
    {
        if (IsOpen) Close();
        else Open();
    }

    void OnInput(InputEvent input)
    {
        if (input.Kind != InputKind.Pressed || !IsOpen) return;
        for (Node? node = World.Get<Pointer>().Over; node is not null; node = node.Parent)
            if (node == Popup || node == Node) return;
        Close();
    }

    public void Open()
    {
        if (Popup is null || Row is null || _options.Count == 0) return;
        for (int i = 0; i < _options.Count; i++) _rows.Add(MakeRow(i));
        Popup.ActiveSelf = true;
        Layout.ArrangeBelow(Popup);
    }

    public void Close()
    {
        foreach (Node row in _rows) row.Destroy();
        _rows.Clear();
        if (Popup is not null) Popup.ActiveSelf = false;
    }

    Node MakeRow(int option)
    {
        Node row = Row!.Copy();
        row.GetBelow<Label>(inactiveToo: true)?.Text = _options[option];
        row.GetBelow<Button>(inactiveToo: true)?.Clicked += () =>
        {
            Value = option;
            Close();
            Chosen?.Invoke(option);
        };
        row.ActiveSelf = true;
        return row;
    }
}

namespace FernWick.Engine;

/// <summary>Something that is on or off: a switch, or one of several tabs of which only one is open.</summary>
public sealed class Toggle : Component, IClickTarget
{
    bool _isOn;
    Tween? _blend;

    /// <summary>The player or the code has changed it.</summary>
    public event Action<bool>? Changed;

    /// <summary>The nodes that are shown while the toggle is on, and while it is off.</summary>
    public Node? OnLook { get; set; }
    public Node? OffLook { get; set; }

    /// <summary>
    /// Makes radio buttons: of the toggles with the same group name and parent, at most one is on, and a click on that one does nothing.
    /// </summary>
    public string Group { get; set; } = "";

    public bool Value
    {
        get => _isOn;
        set
        {
            if (_isOn == value) return;
            _isOn = value;
            ShowLook();
            if (value && Group.Length > 0) TurnOthersOff();
            if (IsCreated) Changed?.Invoke(value);
        }
    }

    protected internal override void OnCreated()
    {
        World.Get<Pointer>();
        ShowLook();
    }

    void IClickTarget.OnClicked(Pointer pointer)
    {
        if (Group.Length > 0 && _isOn) return;
        pointer.Tell(this);
        Value = !_isOn;
        if (OnLook is not null && OffLook is not null) Blend(_isOn ? OnLook : OffLook, _isOn ? OffLook : OnLook);
    }

    /// <summary>Cross-fades the two looks by fading only the upper one, in or out.</summary>
    void Blend(Node shown, Node hidden)
    {
        MotionStyle motion = World.Get<Theme>().Motion("toggle");
        bool comesIn = shown.SiblingIndex > hidden.SiblingIndex;
        Node upper = comesIn ? shown : hidden;
        _blend?.Kill(complete: true);
        hidden.ActiveSelf = true;
        upper.Alpha = comesIn ? 0 : 1;
        _blend = upper.FadeTo(1 - upper.Alpha, motion.Seconds, motion.Ease).InRealTime().Then(() =>
        {
            upper.Alpha = 1;
            ShowLook();
        });
    }

    void TurnOthersOff()
    {
        if (Node.Parent is not { } parent) return;
        foreach (Node other in parent.Children)
            if (other != Node && other.Get<Toggle>() is { } toggle && toggle.Group == Group) toggle.Value = false;
    }

    void ShowLook()
    {
        if (OnLook is not null) OnLook.ActiveSelf = _isOn;
        if (OffLook is not null) OffLook.ActiveSelf = !_isOn;
    }
}

namespace FernWick.Engine;

/// <summary>
/// Something to click. While it is held, or disabled, it shows its picture's variants "…_pressed" and "…_disabled", where there are
/// such; its content sinks with the picture, and the whole squashes a little and springs back.
/// </summary>
public class Button : Component, IPressTarget, IClickTarget
{
    Image? _image;
    Picture? _normal, _pressed, _disabled;
    Tween? _squash;
    Vector2 _size = Vector2.One;
    float _sunk;
    bool _isHeld, _looksOff;

    public event Action? Clicked;

    /// <summary>The node that sinks with the button when it is pressed.</summary>
    public Node? Content { get; set; }

    /// <summary>Whether it squashes when it is pressed.</summary>
    public bool Squashes { get; set; } = true;

    /// <summary>Whether a click reaches anybody.</summary>
    public bool HasListener => Clicked is not null;

    /// <summary>Calls all listeners, as a click of the player does; also on a disabled button, but not on a locked one.</summary>
    public void Click()
    {
        if (Node.IsLocked) return;
        World.Get<Pointer>().Tell(this);
        if (Clicked is null) return;
        foreach (Action listener in Clicked.GetInvocationList().Cast<Action>())
        {
            try { listener(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }

    protected internal override void OnCreated()
    {
        World.Get<Pointer>();
        ShowLook();
    }

    protected internal override void OnDisabled()
    {
        if (_isHeld || _squash is { IsOver: false })
        {
            _squash?.Kill();
            Node.Scale = _size;
        }
        _isHeld = false;
        ShowLook();
    }

    protected internal override void OnSwitched()
    {
        if (IsCreated) ShowLook();
    }

    public virtual void OnPressed(Pointer pointer)
    {
        _isHeld = true;
        ShowLook();
        Squash("press");
    }

    public virtual void OnReleased(Pointer pointer)
    {
        _isHeld = false;
        ShowLook();
        Squash("release");
    }

    void IClickTarget.OnClicked(Pointer pointer) => Click();

    void Squash(string movement)
    {
        if (!Squashes) return;
        if (_squash is not { IsOver: false }) _size = movement == "press" ? Node.Scale : _size;
        _squash?.Kill();
        MotionStyle motion = World.Get<Theme>().Motion(movement);
        _squash = Node.ScaleTo(_size * motion.Scale, motion.Seconds, motion.Ease).InRealTime();
    }

    void ShowLook()
    {
        _image ??= Get<Image>();
        if (_image?.Picture is { } shown && shown != _normal && shown != _pressed && shown != _disabled) FindPictures(shown);
        Picture? look = !Enabled ? _disabled ?? _normal : _isHeld ? _pressed ?? _normal : _normal;
        if (look is not null) _image!.Picture = look;
        Sink(_isHeld && Enabled ? look?.Sink ?? 0 : 0);
        if (_looksOff != Enabled) return;
        _looksOff = !Enabled;
        FadeTexts();
    }

    void FindPictures(Picture normal)
    {
        var pictures = World.Get<Pictures>();
        _normal = normal;
        _pressed = pictures.Find(normal.Path + "_pressed");
        _disabled = pictures.Find(normal.Path + "_disabled");
    }

    void Sink(float depth)
    {
        if (Content is null || depth == _sunk) return;
        Content.Position += new Vector2(0, _sunk - depth);
        _sunk = depth;
    }

    /// <summary>Gives the button's labels the pale colours of their styles.</summary>
    void FadeTexts()
    {
        const string pale = ".off";
        var labels = new List<Label>();
        (Content ?? Node).GetAllBelow(labels, inactiveToo: true);
        foreach (Label label in labels)
        {
            bool isPale = label.Style.EndsWith(pale, StringComparison.Ordinal);
            if (_looksOff && !isPale) label.Style += pale;
            else if (!_looksOff && isPale) label.Style = label.Style[..^pale.Length];
        }
    }
}

namespace FernWick.Engine;

public enum PointerShape { Arrow, Hand, Text }

/// <summary>
/// Shows a mouse what can be pressed: the control under it is drawn a little lighter, and the pointer's shape tells what a press does
/// there. A window with a player updates it in each frame.
/// </summary>
public sealed class PointerLook(World world)
{
    const float Light = 0.11f;

    /// <summary>A control of this share of the screen is no thing to aim at, but a press "anywhere".</summary>
    const float Everywhere = 0.6f;

    /// <summary>A list can scroll and a dialog open below a mouse at rest, so it looks again after this time.</summary>
    const double RestSeconds = 0.1;

    readonly List<Image> _lit = [];
    Component? _control;
    Vector2 _position;
    double _nextLook;
    bool _wasInside;

    public PointerShape Shape { get; private set; }

    /// <summary>True when the shape has changed.</summary>
    public bool Update(bool isInside)
    {
        var pointer = world.Get<Pointer>();
        bool rests = isInside == _wasInside && pointer.Position == _position && world.Time.RealTotal < _nextLook;
        if (rests || pointer.IsPressed) return false;
        (_wasInside, _position, _nextLook) = (isInside, pointer.Position, world.Time.RealTotal + RestSeconds);

        Component? control = isInside ? ControlAt(pointer.Over) : null;
        if (control == _control) return false;
        _control = control;
        PutLight(control);
        PointerShape before = Shape;
        Shape = control switch { null => PointerShape.Arrow, IKeyTarget => PointerShape.Text, _ => PointerShape.Hand };
        return Shape != before;
    }

    /// <summary>What a press at that node would reach, when it would do something.</summary>
    Component? ControlAt(Node? node)
    {
        for (; node is not null; node = node.Parent)
            if (ControlOf(node) is { } control) return DoesSomething(control) ? control : null;
        return null;
    }

    bool DoesSomething(Component control) =>
        control is { IsActive: true } and not Button { HasListener: false } && !control.Node.IsLocked && !IsEverywhere(control.Node);

    static Component? ControlOf(Node node)
    {
        for (int i = 0; i < node.Components.Count; i++)
            if (node.Components[i] is IClickTarget or IKeyTarget or Slider) return node.Components[i];
        return null;
    }

    bool IsEverywhere(Node node)
    {
        Vector2 size = node.WorldRect.Size, screen = world.Root.Size;
        return size.X * size.Y > screen.X * screen.Y * Everywhere;
    }

    void PutLight(Component? control)
    {
        foreach (Image image in _lit) image.Light = 0;
        _lit.Clear();
        if (control is null or IKeyTarget) return;
        control.Node.GetAllBelow(_lit);
        _lit.RemoveAll(image => OwnerOf(image.Node) != control); // a button on a card is a control of its own
        foreach (Image image in _lit) image.Light = Light;
    }

    static Component? OwnerOf(Node? node)
    {
        while (node is not null && ControlOf(node) is null) node = node.Parent;
        return node is null ? null : ControlOf(node);
    }
}

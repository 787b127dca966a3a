namespace FernWick.Engine;

// What a component can hear of the pointer. The topmost graphic under the pointer takes it; of the nodes from there upward, the
// nearest one with such a component hears it. A disabled component keeps a press or click for itself, but hears nothing.

/// <summary>Hears when it is pressed, and when the pointer lets it go, wherever that is.</summary>
public interface IPressTarget
{
    void OnPressed(Pointer pointer);
    void OnReleased(Pointer pointer);
}

/// <summary>Hears when the pointer was pressed and released on it without a drag in between.</summary>
public interface IClickTarget
{
    void OnClicked(Pointer pointer);
}

public interface IDragTarget
{
    /// <summary>False leaves a drag that begins in this direction to the next one above.</summary>
    bool WantsDrag(Vector2 direction) => true;

    void OnDragBegan(Pointer pointer);
    void OnDragged(Pointer pointer);
    void OnDragEnded(Pointer pointer);
}

public interface IWheelTarget
{
    /// <summary>Upward is positive.</summary>
    void OnWheel(float notches);
}

public interface IHoverTarget
{
    void OnHovered(bool isOver);
}

/// <summary>Hears the keys while it has the <see cref="Focus"/>.</summary>
public interface IKeyTarget
{
    /// <summary>True when it had a use for it.</summary>
    bool OnKey(Key key);
    void OnText(string text);
    void OnComposing(string text);
    void OnFocus(bool has);
}

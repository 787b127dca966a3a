namespace FernWick.Engine;

// The pointer events that a component can receive. An event goes to the topmost graphic under the pointer, and bubbles up to the nearest
// node with such a component. A disabled component swallows a press or click without being called.

/// <summary>Is told of a press on its node, and of the release, wherever that happens.</summary>
public interface IPressTarget
{
    void OnPressed(Pointer pointer);
    void OnReleased(Pointer pointer);
}

/// <summary>Is told when the pointer was pressed and released on its node without a drag in between.</summary>
public interface IClickTarget
{
    void OnClicked(Pointer pointer);
}

public interface IDragTarget
{
    /// <summary>False lets a drag that begins in this direction bubble up to the next target.</summary>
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

/// <summary>Receives the keys while it has the <see cref="Focus"/>.</summary>
public interface IKeyTarget
{
    /// <summary>True when the key was handled.</summary>
    bool OnKey(Key key);
    void OnText(string text);
    void OnComposing(string text);
    void OnFocus(bool has);
}

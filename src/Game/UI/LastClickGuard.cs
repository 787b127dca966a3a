namespace FernWick.Game;

/// <summary>
/// Lies for a moment where the last click was, and takes the next one. A drag isn't a click, and may be a move on the board below.
/// </summary>
public sealed class LastClickGuard : Component, IDragTarget
{
    /// <summary>With the place of the press.</summary>
    public event Action<Vector2>? DragBegan;

    void IDragTarget.OnDragBegan(Pointer pointer)
    {
        Node.SetActive(false);
        DragBegan?.Invoke(pointer.PressPosition);
    }

    void IDragTarget.OnDragged(Pointer pointer) { }
    void IDragTarget.OnDragEnded(Pointer pointer) { }
}

namespace FernWick.Game;

/// <summary>An on-screen stick that follows the finger within a radius. Its events give its offset as a part of that radius.</summary>
public sealed class QJoyStick : QComponentBase, IDragTarget
{
    Vector2 originPosition, touchedAxis;

    public float JoyStickRadius = 50;

    public event Action<Vector2>? OnJoyStickTouchBegin, OnJoyStickTouchMove, OnJoyStickTouchEnd;

    public Vector2 TouchedAxis => touchedAxis / JoyStickRadius;

    protected override void OnCreated() => World.Get<Pointer>();
    protected override void OnStarted() => originPosition = Node.Position;

    public void OnDragBegan(Pointer pointer)
    {
        touchedAxis = GetJoyStickAxis(pointer);
        OnJoyStickTouchBegin?.Invoke(TouchedAxis);
    }

    public void OnDragged(Pointer pointer)
    {
        touchedAxis = GetJoyStickAxis(pointer);
        OnJoyStickTouchMove?.Invoke(TouchedAxis);
    }

    public void OnDragEnded(Pointer pointer)
    {
        OnJoyStickTouchEnd?.Invoke(TouchedAxis);
        Node.Position = originPosition;
        touchedAxis = Vector2.Zero;
    }

    /// <summary>Moves the stick towards the pointer, and gives its offset.</summary>
    public Vector2 GetJoyStickAxis(Pointer pointer)
    {
        Node.WorldPosition = pointer.Position;
        Vector2 offset = Node.Position - originPosition;
        if (offset.Length() > JoyStickRadius) offset = Vector2.Normalize(offset) * JoyStickRadius;
        Node.Position = originPosition + offset;
        return offset;
    }
}

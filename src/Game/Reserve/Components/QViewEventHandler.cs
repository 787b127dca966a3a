using static GameEvents.ViewPointerEvent;

namespace FernWick.Game;

/// <summary>Puts what the pointer does to its object on the event bus.</summary>
public sealed class QViewEventHandler : QComponentBase, IPressTarget, IClickTarget, IDragTarget
{
    void IPressTarget.OnPressed(Pointer pointer) => Tell(EventType.PointerDown, pointer);
    void IPressTarget.OnReleased(Pointer pointer) => Tell(EventType.PointerUp, pointer);
    void IClickTarget.OnClicked(Pointer pointer) => Tell(EventType.PointerClick, pointer);
    void IDragTarget.OnDragBegan(Pointer pointer) => Tell(EventType.BeginDrag, pointer);
    void IDragTarget.OnDragged(Pointer pointer) => Tell(EventType.Drag, pointer);
    void IDragTarget.OnDragEnded(Pointer pointer) { }

    void Tell(EventType type, Pointer pointer) => Send(GameEvents.ViewPointerEvent.Create(type, pointer.Position, Node));
}

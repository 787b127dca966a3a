using GameEvents;

namespace QMatch3;

/// <summary>Turns what the pointer does on the board into the player's actions. Disabled while something lies over the board.</summary>
public sealed class QEraseInputBoard : QComponentBase
{
    const int Cell = QEraseDefine.CELL_SIZE;

    /// <summary>
    /// The pointer was pressed on this cell, which may lie beyond the edge; null when it was released or its gesture is complete.
    /// </summary>
    public event Action<QCoordinate?>? Touched;

    int _width, _height;
    QGestureRecognizer2d[] _gestures = [];
    bool _isTouching;               // since a press on the board itself

    /// <summary>False until the board has a size.</summary>
    public bool canOperation { get; private set; }

    public void RegisterGesture(params ReadOnlySpan<QGestureRecognizer2d.GestureType> types)
    {
        _gestures = new QGestureRecognizer2d[types.Length];
        for (int i = 0; i < types.Length; i++) _gestures[i] = QGestureRecognizer2d.CreateGesture(types[i], OnGesture)!;
    }

    public void Init(int w, int h)
    {
        (_width, _height) = (w, h);
        Node.Size = new(Cell * w, Cell * h);
        canOperation = true;
    }

    protected override void OnEnabled()
    {
        World.Get<Pointer>();                       // made now, so that it gets each input first and knows what lies under the pointer
        World.Get<InputState>().Happened += OnInput;
        QUIManager.Instance.lastClickGuard.DragBegan += TakeOver;
    }

    protected override void OnDisabled()
    {
        World.Get<InputState>().Happened -= OnInput;
        QUIManager.Instance.lastClickGuard.DragBegan -= TakeOver;
        _isTouching = false;
    }

    /// <summary>Continues a press on something that lay over the board and has gone.</summary>
    public void TakeOver(Vector2 pressed)
    {
        if (IsActive) OnInput(new(InputKind.Pressed, pressed));
    }

    void OnInput(InputEvent input)
    {
        bool isOver = World.Get<Pointer>().IsOverInterface;
        switch (input.Kind)
        {
            case InputKind.Pressed when canOperation && !isOver:
                _isTouching = true;
                Touched?.Invoke(CellAt(input.Position));
                foreach (QGestureRecognizer2d gesture in _gestures) gesture.OnTouchBegin(input.Position);
                break;
            case InputKind.Moved when _isTouching && !isOver:
                foreach (QGestureRecognizer2d gesture in _gestures) gesture.OnTouchMoved(input.Position);
                break;
            case InputKind.Released or InputKind.Cancelled:
                bool isEnd = _isTouching && input.Kind == InputKind.Released; // also over a button beside the board
                _isTouching = false;
                Touched?.Invoke(null);
                if (isEnd) foreach (QGestureRecognizer2d gesture in _gestures) gesture.OnTouchEnd(input.Position);
                break;
        }
    }

    void OnGesture(QGestureRecognizer2d.GestureType type, Vector2 p1, Vector2 p2)
    {
        Touched?.Invoke(null);
        QCoordinate cell = CellAt(p1);
        if (!cell.IsInBox(_width, _height)) return;
        (QEraseActionType action, QDirection direction) = type switch
        {
            QGestureRecognizer2d.GestureType.TAP => (QEraseActionType.TAP, QDirection.NONE),
            QGestureRecognizer2d.GestureType.DOUBLE_TAP => (QEraseActionType.DOUBLE_TAP, QDirection.NONE),
            QGestureRecognizer2d.GestureType.SLIDE => (QEraseActionType.SLIDE, QDirection.NONE),
            _ => (QEraseActionType.DRAG, QEraseDefine.MakeDirection(p1, p2)),
        };
        Send(EraseAction.Create(action, cell, direction));
    }

    /// <summary>The cell at a place of the screen, also one beyond the edge.</summary>
    public QCoordinate CellAt(Vector2 position)
    {
        Vector2 place = Node.FromWorld(position) + Node.Size / 2;
        return new((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Y / Cell));
    }
}

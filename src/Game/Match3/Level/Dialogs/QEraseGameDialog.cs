namespace QMatch3;

/// <summary>The screen round the board: what is left, what is wanted, what helps.</summary>
public sealed class QEraseGameDialog : QGameDialogBase
{
    /// <summary>Where the board lies.</summary>
    public Node mapArea = null!;
    public Label limitLabelMove = null!;

    QEraseRuntimeData _runtime = null!;

    public QEraseMapController controller { get; private set; } = null!;

    public void Init(QEraseMapController controller)
    {
        this.controller = controller;
        _runtime = controller.eraseRuntime;
        _runtime.MoveChangeEvent += MoveChanged;
        MoveChanged();
    }

    public void UpdateNewLevel() => MoveChanged();

    public void AppearWithTargetDisplay(Action? callback)
    {
        Appear(null);
        callback?.Invoke();
    }

    public void FinishBooster(string boosterId, bool success) => controller.OnEndBooster();
    public bool IsTargetDisplayFinished(QLvTarget target) => true;
    public Vector2 GetTargetPosition(QLvTarget target) => limitLabelMove.Node.WorldPosition;
    public Vector2 GetTargetSize(QLvTarget target) => new(QEraseDefine.CELL_SIZE);

    public override void OnLoseTop()
    {
        base.OnLoseTop();
        controller?.Pause(true);
    }

    public override void OnBecomeTop()
    {
        base.OnBecomeTop();
        controller?.Resume();
    }

    protected override void OnDestroyed() => _runtime.MoveChangeEvent -= MoveChanged;

    void MoveChanged() => limitLabelMove.Text = $"{(_runtime.mode == QMapMode.TIME ? MathF.Ceiling(_runtime.timeLeft) : _runtime.moveLeft)}";
}

using QMatch3;

namespace FernWick.Game;

/// <summary>Out of moves, or out of time: shows how close it was and what a few more would cost.</summary>
public sealed class QM3GameContinueDialog : QM3ContinueBaseDialog
{
    public sealed class ExtraItem
    {
        public Node extra = null!;
        public Image extraIcon = null!;
    }

    public QMatch3.M3Target[] targets = [];
    public ExtraItem extra = null!;
    public Label power = null!;

    protected override void OnStarted() => PlaySound("m_fail");

    public override void Init(QEraseRuntimeData runtime, Action<bool> callback)
    {
        base.Init(runtime, callback);
        power.Text = $"-{(runtime.gameMode == QGameMode.CHALLENGE ? runtime.moveUsed : QGameRuntime.Instance.GameConfig.EnterLife)}";
        ShowExtra(extra.extra, extra.extraIcon);
        QMatch3.M3Target.ShowProgress(targets, runtime.goal);
    }

    public override void OnClose()
    {
        if (runtimeData.gameMode != QGameMode.CHALLENGE) base.OnClose();
        else CloseThen(() => DoCallback(false));
    }
}

namespace FernWick.Game;

/// <summary>The rules of the weekly challenge.</summary>
public sealed class QMainWeeklyChallengeHelpDialog : QGameDialogBase
{
    public Node resetDesNode = null!;

    protected override void OnStarted() => resetDesNode.SetActive(QGameRuntime.Instance.GameConfig.WeeklyChResetIsOpen == 1);
}

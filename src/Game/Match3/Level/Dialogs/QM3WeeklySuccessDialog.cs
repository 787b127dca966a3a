namespace FernWick.Game;

/// <summary>Shown over the board when a stage of the weekly challenge is won.</summary>
public sealed class QM3WeeklySuccessDialog : QGameDialogBase
{
    const float ReadingSeconds = 0.8f;

    public Label tickets = null!;

    protected override void OnStarted()
    {
        int stage = QMatch3.QEraseManager.Instance.eraseController?.eraseRuntime.stageId ?? 0;
        tickets.Text = $"{QTableManager.Instance.GetM3StageWeeklyByID(stage)?.RewardTicket}";
        PlaySound("ui_weekly_success");
    }

    public void Finish(Action? callback) => Delay(ReadingSeconds, () => dialogManager.PopDialog(this, callback));
}

namespace QMatch3;

/// <summary>Shown over the board when a stage of the weekly challenge is won.</summary>
public sealed class QM3WeeklySuccessDialog : QGameDialogBase
{
    public void Finish(Action? callback) => dialogManager.PopDialog(this, callback);
}

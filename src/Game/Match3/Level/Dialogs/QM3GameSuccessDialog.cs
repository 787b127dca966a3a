namespace QMatch3;

/// <summary>Shown over the board while the moves that are left become coins.</summary>
public sealed class QM3GameSuccessDialog : QGameDialogBase
{
    public void Init(QEraseMapController controller) { }
    public void Finish(Action? callback) => dialogManager.PopDialog(this, callback);
}

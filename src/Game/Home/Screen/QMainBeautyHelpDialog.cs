namespace FernWick.Game;

/// <summary>Tells what style points and the collection are.</summary>
public sealed class QMainBeautyHelpDialog : QGameDialogBase
{
    public Label txt1 = null!, txt2 = null!;

    protected override void OnStarted()
    {
        QLocalizeLabel.SetText(txt1, "TID_UI_STYLE_POINTS_HELP_CONTENT");
        QLocalizeLabel.SetText(txt2, "TID_UI_WEALTH_HELP_CONTENT");
    }
}

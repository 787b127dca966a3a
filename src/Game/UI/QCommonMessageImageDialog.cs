namespace FernWick.Game;

/// <summary>A message with a picture. Its setters can be chained.</summary>
public sealed class QCommonMessageImageDialog : QGameDialogBase
{
    Action? _closeAction, _doneAction;

    public Label? title, desc, buttonText;
    public Image? image;

    public static QCommonMessageImageDialog Show()
    {
        var dialog = QUIManager.Instance.PushDialog(Dialogs.Common_Message_Image_Dialog)!;
        foreach (Label? label in (Label?[])[dialog.title, dialog.desc, dialog.buttonText])
            if (label is not null) label.Text = "";
        if (dialog.image is not null) dialog.image.Picture = null;
        return dialog;
    }

    public QCommonMessageImageDialog SetTitle(string text) => SetText(title, text);
    public QCommonMessageImageDialog SetDesc(string text) => SetText(desc, text);
    public QCommonMessageImageDialog SetButtonText(string text) => SetText(buttonText, text);

    public QCommonMessageImageDialog SetImage(string spritePath, bool isNativeSize = true) =>
        World.Get<Pictures>().Exists(spritePath) ? SetImage(World.Get<Pictures>().Get(spritePath), isNativeSize) : this;

    public QCommonMessageImageDialog SetImage(Picture picture, bool isNativeSize = true)
    {
        if (image is null) return this;
        image.Picture = picture;
        if (isNativeSize) image.SetNativeSize();
        return this;
    }

    public QCommonMessageImageDialog SetDoneAction(Action? action) { _doneAction = action; return this; }
    public QCommonMessageImageDialog SetCloseAction(Action? action) { _closeAction = action; return this; }

    public override void ShowSample() =>
        SetTitle("TID_CODE_ENERGY").SetDesc("TID_CODE_ENERGY_FULL").SetButtonText("TID_CODE_ENERGY_GO")
            .SetImage("Icon/common/icon_energy", false);

    /// <summary>The actions run when the dialog has gone.</summary>
    public void OnDone() => CloseThen(_doneAction);

    public override void OnClose() => CloseThen(_closeAction);

    QCommonMessageImageDialog SetText(Label? label, string text)
    {
        if (label is null || string.IsNullOrEmpty(text)) return this;
        if (text.StartsWith("TID_", StringComparison.Ordinal)) QLocalizeLabel.SetText(label, text);
        else label.Text = text;
        return this;
    }
}

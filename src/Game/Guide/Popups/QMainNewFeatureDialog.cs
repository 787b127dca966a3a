namespace FernWick.Game;

/// <summary>Presents a feature that has just opened.</summary>
public sealed class QMainNewFeatureDialog : QGameDialogBase
{
    public Image iconImage = null!;
    public Label titleLabel = null!, descLabel = null!;

    QTableNewFeature.Entry entry = null!;
    bool appearFinished;

    public void Init(QTableNewFeature.Entry entry)
    {
        this.entry = entry;
        iconImage.SetPicture(entry.FeatureIcon);
        QLocalizeLabel.SetText(titleLabel, entry.FeatureTitle);
        QLocalizeLabel.SetText(descLabel, entry.FeatureDesc);
        PlaySound("ui_new_feature");
    }

    public override void OnAppearFinished() => appearFinished = true;

    /// <summary>A click that was meant for the previous screen must not dismiss the dialog unread.</summary>
    public override void OnClose()
    {
        if (!appearFinished || !isPushed) return;
        Send(GameEvents.NewFeatureShown.Create(entry));
        base.OnClose();
    }

    public override void ShowSample() => Init(QTableManager.Instance.GetNewFeatureByID(QNewFeatureUtils.Feature_Weekly_Challenge)!);
}

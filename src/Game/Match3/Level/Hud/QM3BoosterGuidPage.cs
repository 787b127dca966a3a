namespace FernWick.Game;

/// <summary>Tells how the chosen booster is used.</summary>
public sealed class QM3BoosterGuidPage : QComponentBase
{
    public Label boosterName = null!, boosterDesc = null!;
    public Image icon = null!;

    public void Init(QTableBooster.Entry? entry)
    {
        if (entry is null) return;
        QLocalizeLabel.SetText(boosterName, entry.Title);
        QLocalizeLabel.SetText(boosterDesc, entry.UseDesc);
        icon.SetPicture(entry.Resource);
    }
}

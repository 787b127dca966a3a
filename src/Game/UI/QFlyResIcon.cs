namespace FernWick.Game;

/// <summary>The icon of something that flies to its counter, with how many there are.</summary>
public sealed class QFlyResIcon : QComponentBase
{
    public Image? icon;
    public Label? countLabel;

    public void Init(QTableItem.Entry? row, int count)
    {
        if (row is not null && icon is not null) icon.SetPicture(row.Icon);
        if (countLabel is null) return;
        countLabel.Node.SetActive(count > 1);
        if (count > 1) countLabel.Text = "x" + ((long)count).ToLocalizedString();
    }
}

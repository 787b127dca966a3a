namespace FernWick.Game;

/// <summary>Shows a present that somebody left at the end of a story. The item has been granted already.</summary>
public sealed class QStoryItemDialog : QGameDialogBase
{
    public Image imgItem = null!;
    public Label itemName = null!, itemCount = null!;

    public void Init(int itemId, int itemCount)
    {
        imgItem.SetPicture(QGameTableTools.GetItemIcon(itemId) ?? "");
        QLocalizeLabel.SetText(itemName, QTableManager.Instance.GetItemByID(itemId)?.Title ?? "");
        this.itemCount.Text = $"{itemCount}";
        this.itemCount.Node.SetActive(itemCount != 1);
    }

    public override void ShowSample() => Init(10106, 1);
}

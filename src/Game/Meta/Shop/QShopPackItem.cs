namespace FernWick.Game;

/// <summary>A pack in the shop. One that is on offer only for a while looks more festive.</summary>
public sealed class QShopPackItem : PackOffer
{
    public Label title2 = null!;
    public Node beginnerObj = null!, normalObj = null!;

    public override void Init(QTableIapStore.Entry row, QGameDialogBase? dialog, string slot)
    {
        base.Init(row, dialog, slot);
        QLocalizeLabel.SetText(title2, row.Title);
        beginnerObj.SetActive(row.IsOfferPack());
        normalObj.SetActive(!row.IsOfferPack());
    }
}

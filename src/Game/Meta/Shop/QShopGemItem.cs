namespace FernWick.Game;

/// <summary>A heap of gems in the shop.</summary>
public sealed class QShopGemItem : ShopOffer
{
    public Node markDouble = null!;

    public override void Init(QTableIapStore.Entry row, QGameDialogBase? dialog, string slot)
    {
        base.Init(row, dialog, slot);
        markDouble.SetActive(row.FirstDouble == 1 && Player.iapData.GetProductBuyCount(row.Id) == 0);
    }
}

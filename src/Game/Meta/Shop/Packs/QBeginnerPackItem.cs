using System.Text.RegularExpressions;

namespace FernWick.Game;

/// <summary>A pack in its own dialog, with how much more it holds and what that would cost otherwise.</summary>
public sealed partial class QBeginnerPackItem : PackOffer
{
    public Label txtOrgPrice = null!, txtExtra = null!;
    public Button boughtButton = null!;
    public Node boughtRoot = null!, noItemPic = null!;

    public void Init(QTableIapStore.Entry row, string slot)
    {
        Init(row, null, slot);
        noItemPic.SetActive(!QGameTableTools.IsPackWithItems(row));
        QLocalizeLabel.SetText(txtExtra, "TID_CODE_BEGINNER_PACK_EXTRA", row.ExtraPercent);
        bool isBought = QGameTableTools.GetPurchaseCount(row, Player) >= 1;
        boughtButton.Enabled = !isBought;
        boughtRoot.SetActive(isBought);
    }

    public override void UpdatePrice()
    {
        StorePrice price = Checkout.PriceOf(_entry);
        txtPrice.Text = price.Text;
        double usual = Math.Ceiling((_entry.ExtraPercent / 100.0 + 1) * price.Amount * 10) / 10;
        txtOrgPrice.Text = price.Text == "" ? StoreProducts.InDollars(usual) : Number().Replace(price.Text, usual.ToLocalizedString("F2"));
    }

    [GeneratedRegex("[0123456789.,]+")]
    private static partial Regex Number();
}

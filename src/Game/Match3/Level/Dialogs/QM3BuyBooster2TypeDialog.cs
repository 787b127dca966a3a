namespace FernWick.Game;

/// <summary>The same within a level, with the price of a single one beside it.</summary>
public sealed class QM3BuyBooster2TypeDialog : QM3BuyBoosterDialog
{
    public Image oneImage = null!;
    public Label onePrice = null!, originalPrice = null!;

    public override void InitUI()
    {
        base.InitUI();
        if (Row is not { } row) return;
        onePrice.Text = $"{row.BuyPriceS}";
        originalPrice.Text = $"{row.BuyNum * row.BuyPriceS}";
        if (row.Resource.Length > 0) oneImage.SetPicture(row.Resource);
    }

    public void OnBuyOne() => GetByVideo("buy_booster_in");
}

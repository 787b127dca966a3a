namespace FernWick.Game;

/// <summary>Sells boosters within a level: the pack of <see cref="QM3BuyBoosterDialog"/>, and beside it one for a video.</summary>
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

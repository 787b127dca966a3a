namespace FernWick.Game;

/// <summary>The sheet of the <see cref="PracticeStore"/>: product, price, and that nothing is charged.</summary>
public sealed class PracticeCheckoutDialog : QGameDialogBase
{
    public Image icon = null!;
    public Label product = null!, price = null!;

    Action? _confirmed;

    public void Init(QTableIapStore.Entry row, Action? confirmed)
    {
        _confirmed = confirmed;
        icon.SetPicture(row.IconRes);
        price.Text = row.GetListPrice().Text;
        if (row.Type == QGameTableTools.IAP_TYPE_GEM) QLocalizeLabel.SetText(product, "TID_UI_SO_MANY_GEMS", row.GemNum);
        else QLocalizeLabel.SetText(product, row.Title);
    }

    /// <summary>The store closes the sheet; until then no second press counts.</summary>
    void OnConfirm()
    {
        Node.Locked = true;
        _confirmed?.Invoke();
    }

    protected override bool IsConfirmedByKey => false;
    public override void ShowSample() => Init(QTableManager.Instance.GetIapStore().entries.MaxBy(row => row.PurchaseDollar)!, null);
}

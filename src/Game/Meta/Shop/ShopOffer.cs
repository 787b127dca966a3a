namespace FernWick.Game;

/// <summary>A card that sells one product for money.</summary>
public abstract class ShopOffer : QComponentBase
{
    const int HotMark = 1, BestMark = 2;

    public Image icon = null!;
    public Label txtGem = null!, txtPrice = null!;
    public Node? markHot, markBest;

    protected QTableIapStore.Entry _entry = null!;
    QGameDialogBase? _parent;
    IStore? _store;
    string _slot = "";

    /// <param name="slot">Where the player came from, for the report of a purchase.</param>
    public virtual void Init(QTableIapStore.Entry row, QGameDialogBase? dialog, string slot)
    {
        _entry = row;
        _parent = dialog;
        _slot = slot;
        markHot?.SetActive(row.MarkType == HotMark);
        markBest?.SetActive(row.MarkType == BestMark);
        if (row.IconRes != "") icon.SetPicture(row.IconRes);
        txtGem.Text = $"{row.GemNum}";
        UpdatePrice();
        if (_store is not null) return;
        _store = Checkout.Store;
        _store?.PricesChanged += UpdatePrice;
    }

    protected override void OnDestroyed() => _store?.PricesChanged -= UpdatePrice;

    public virtual void UpdatePrice() => txtPrice.Text = Checkout.PriceOf(_entry).Text;

    public void OnBuy()
    {
        if (_parent is QMainShopDialog shop) shop.hasPurchaseAction = true;
        Checkout.Buy(_entry, _slot);
    }
}

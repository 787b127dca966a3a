/*
 * Fills one pack card and two gem cards from the store table's rows and closes itself once a
 * purchase is delivered. Open pushes the dialog only while the checkout is open, and Init then
 * chooses the rows through Offers.
 */
namespace FernWick.Game;

/// <summary>Tells that any purchase ends the interstitials, and offers a pack and two amounts of gems.</summary>
public sealed class QMainRemoveAdDialog : QGameDialogBase
{
    const int NUMBER_OF_GEM_ITEMS = 2;
    const string Slot = "pop_up";

    public QShopPackItem _packItem = null!;
    public QShopGemItem[] _gemItems = null!;

    public static void Open()
    {
        if (Checkout.IsOpen) QUIManager.Instance.PushDialog(Dialogs.Main_Remove_Ad_Dialog)?.Init();
    }

    protected override void OnStarted() => Listen<GameEvents.PurchaseDelivered>(_ => CloseDialog());

    /// <summary>A card for which the table has no product stays hidden.</summary>
    public void Init()
    {
        if (Offers(0).FirstOrDefault(row => QGameTableTools.IsProductActive(row, Player)) is { } pack) Show(_packItem, pack);
        QTableIapStore.Entry[] gems = [.. Offers(1)];
        // With fewer than two rows no gem card is filled, not even the first; rows beyond the
        // second are ignored.
        if (gems.Length < NUMBER_OF_GEM_ITEMS) return;
        for (int i = 0; i < NUMBER_OF_GEM_ITEMS; i++) Show(_gemItems[i], gems[i]);
    }

    /// <summary>
    /// Column 0 holds the packs, column 1 the gems. A 0 leaves the row out, the others sort
    /// upwards: 2, 0, 1 gives the third row, then the first.
    /// </summary>
    static IEnumerable<QTableIapStore.Entry> Offers(int column) =>
        QTableManager.Instance.GetIapStore().entries.Where(row => row._RemoveAdsOrder[column] != 0)
            .OrderBy(row => row._RemoveAdsOrder[column]);

    void Show(ShopOffer card, QTableIapStore.Entry row)
    {
        card.Init(row, this, Slot);
        card.Node.SetActive(true);
    }

    public void OnShop() => CloseThen(() => QMainShopDialog.Open(Slot));

    public override void ShowSample() => Init();
}

using GameEvents;

namespace FernWick.Game;

/// <summary>
/// Buys from the <see cref="IStore"/> and delivers. Only what the store lists as undelivered is granted, and the store hears of the
/// delivery only after the record is written: an answer that comes twice, late or never can neither double a purchase nor lose it.
/// </summary>
public static class Checkout
{
    /// <summary>Without a store no screen offers anything for money.</summary>
    public static bool IsOpen => Store is not null;

    public static IStore? Store => World.Current.Find<IStore>();

    static QUserData Player => QGameRuntime.Instance.userData;
    static QUserDataLogic RecordKeeper => QGameRuntime.Instance.GetLogic<QUserDataLogic>()!;

    public static StorePrice PriceOf(QTableIapStore.Entry row) => Store?.PriceOf(row.GetPlatformIdentifier()) ?? row.GetListPrice();

    /// <param name="slot">Where the player came from, for the report.</param>
    public static void Buy(QTableIapStore.Entry row, string slot) => Store?.Buy(row.GetPlatformIdentifier(), result =>
    {
        if (result == PurchaseResult.Bought) DeliverAll(slot);
        else if (result == PurchaseResult.Failed) GameUtils.Prompt("TID_CODE_PURCHASE_FAILED");
    });

    public static void DeliverAll(string slot)
    {
        if (Store is not { } store) return;
        foreach (Purchase purchase in store.Undelivered.ToArray())
        {
            // An unknown product stays undelivered at the store: a later version of the tables may know it.
            if (QTableManager.Instance.GetIapStore().GetIapEntryByIdentifier(purchase.Product) is not { } row)
            {
                Log.Warning($"The store reports the product '{purchase.Product}', which the table iap_store doesn't have.");
                continue;
            }
            if (!Player.iapData.IsDelivered(purchase.TransactionId)) Deliver(row, purchase.TransactionId, slot);
            // If the record wasn't written (a full disk), the purchase stays unfinished, so that the next start delivers it again.
            if (RecordKeeper.IsRecordWritten) store.Finish(purchase);
        }
    }

    static void Deliver(QTableIapStore.Entry row, string transactionId, string slot)
    {
        using (Player.ChangeTogether())
        {
            RecordKeeper.AcceptIAP(row.Id, transactionId);
            QEventManager.Instance.Send(PurchaseDelivered.Create(row));
        }
        QShopShowItems.AddPurchase(row.Id);
        StorePrice price = PriceOf(row);
        QTrackingManager.Instance.LogPurchase(price.Amount, price.Currency, new() { ["product_id"] = row.Id, ["slot"] = slot });
    }
}

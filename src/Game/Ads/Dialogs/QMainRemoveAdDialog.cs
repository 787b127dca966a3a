namespace FernWick.Game;

/// <summary>Tells that any purchase ends the interstitials, and leads to the shop.</summary>
public sealed class QMainRemoveAdDialog : QGameDialogBase
{
    const string Slot = "pop_up";

    public static void Open() => QUIManager.Instance.PushDialog(Dialogs.Main_Remove_Ad_Dialog);

    public void OnShop() => CloseThen(() =>
    {
        if (dialogManager.PushDialog("Main_Shop_Dialog") is QMainShopDialog shop) shop._slot = Slot;
    });
}

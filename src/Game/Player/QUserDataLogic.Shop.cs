using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>Where the player gets more: the dialogs for what is missing, and the delivery of what was bought.</summary>
public sealed partial class QUserDataLogic
{
    const float SecondsBeforeFlights = 0.3f;
    const float SecondsBetweenFlights = 0.1f;

    /// <summary>Shows the player how to get what is missing.</summary>
    public void ShowItemShop(ItemType type)
    {
        var ui = QUIManager.Instance;
        switch (type)
        {
            case ItemType.COIN:
                ui.PushDialog(Dialogs.Main_Get_Coin_Dialog);
                break;
            case ItemType.GEM:
                GemShortage.OpenShop("get_gem_show_item");
                break;
            case ItemType.ENERGY:
                ui.PushDialog(Dialogs.Main_Energy_Details_Dailog);
                break;
            case ItemType.BEAUTY:
                Refuse("TID_CODE_BEAUTY_NOT_ENOUGH");
                break;
            case ItemType.TICKET when Player.challengeData.state == QUserChallengeData.State.OPEN:
                ui.PushDialog(Dialogs.Main_Get_Coin_Dialog)?.Init(false);
                break;
            case ItemType.TICKET:
                Refuse("TID_UI_TICKET_NOT_ENOUGH");
                break;
        }
    }

    /// <summary>
    /// Gives the player what a product holds, all in one write, then shows it. A transaction that was delivered before
    /// brings nothing again. False when there is no such product.
    /// </summary>
    public bool AcceptIAP(int id, string tranId)
    {
        if (QTableManager.Instance.GetIapStoreByID(id) is not { } row) return false;
        if (!Player.iapData.NoteDelivery(tranId)) return true;
        var flights = new Sequence(this, paused: true).Interval(SecondsBeforeFlights);
        int place = 0, gems = row.GemNum;
        using (Player.ChangeTogether())
        {
            if (row.FirstDouble == 1 && Player.iapData.GetProductBuyCount(id) == 0) gems *= 2;
            Player.iapData.BuyProduct(id);
            if (gems > 0)
            {
                Send(UserResSyncPause.Create(ItemType.GEM));
                Send(UserAddItem.Create(ItemType.GEM, gems, "iap"));
                Fly(() =>
                {
                    Send(PlaySound.Create("ui_purchase", 1, null, false));
                    FlyItem(QGameTableTools.GetItemIdOfType(ItemType.GEM), ++place, gems,
                        () => Send(UserResSyncAnim.Create<LabelUpdateAnimCommon>(ItemType.GEM, true)));
                });
            }
            if (row.UnlimitedEnergy > 0)
            {
                Player.energyData.IncreaseUnlimitedTimeStamp(row.UnlimitedEnergy);
                Fly(() => FlyItem(QGameTableTools.GetItemIdOfType(ItemType.UNLIMITED_ENERGY), ++place, row.UnlimitedEnergy, null));
            }
            row.ForAllBoosters((name, count) =>
            {
                if (count < 1 || QTableManager.Instance.GetBoosterByID(name) == null) return;
                Player.m3UserData.AddBoosterCount(name, count);
                Fly(() => FlyItem(QGameTableTools.GetItemId(ItemType.BOOSTER, name), place++, count, null));
            });
        }

        var dialog = row.Type == QGameTableTools.IAP_TYPE_GEM
            ? Dialogs.Main_Purchase_Success_2_Dialog
            : Dialogs.Main_Purchase_Success_Dialog;
        if (QUIManager.Instance.PushDialog(dialog) is { } thanks) thanks.Init(row, gems, flights.Play);
        else flights.Play();
        return true;

        void Fly(Action flight) => flights.Call(flight).Interval(SecondsBetweenFlights);

        void FlyItem(int itemId, int from, int count, Action? onFinish) =>
            Send(FlyUserResourceAnim.Create(itemId, World.Root.Size / 2 + QUserDataUtils.GetAddItemPosOffset(from), count, onFinish));
    }
}

namespace FernWick.Game;

/// <summary>Announces an item that the player has received. It grants nothing itself.</summary>
public sealed class QCommonGetRewardDialog : QGameDialogBase
{
    QTableItem.Entry _entry = null!;
    Action? _callback;

    public Label titleLabel = null!, messageLabel = null!, buttonLabel = null!, countLabel = null!;
    public Image itemIcon = null!;

    /// <summary>Null, and no dialog, for a kind without an item.</summary>
    public static QCommonGetRewardDialog? Show(QUserData.ItemType type, int count, bool overrideIcon, Action? callback) =>
        QTableManager.Instance.GetItemByID(QGameTableTools.GetItemIdOfType(type)) is { } row
            ? Show(row, count, overrideIcon, callback)
            : null;

    public static QCommonGetRewardDialog Show(QTableItem.Entry row, int count, bool overrideIcon, Action? callback)
    {
        var dialog = QUIManager.Instance.PushDialog(Dialogs.Common_Get_Reward_Dialog)!;
        dialog._entry = row;
        dialog._callback = callback;
        dialog.countLabel.Text = $"x{count}";
        if (overrideIcon) dialog.itemIcon.SetPicture(row.Icon);
        return dialog;
    }

    /// <summary>Announces the coins that take the place of given furniture that was there already. Before they are paid.</summary>
    public static void ShowFurnitureExchange()
    {
        QEventManager.Instance.Send(GameEvents.UserResSyncPause.Create(QUserData.ItemType.COIN));
        int coins = QGameRuntime.Instance.GameConfig.MailFurnitureExchangeCoin;
        if (Show(QUserData.ItemType.COIN, coins, overrideIcon: true, null) is { } dialog)
            QLocalizeLabel.SetText(dialog.messageLabel, "TID_UI_MAIL_FURNITURE_COMMON_REWARD_DESC");
    }

    public override void ShowSample()
    {
        _entry = QTableManager.Instance.GetItemByID(QGameTableTools.GetItemIdOfType(QUserData.ItemType.COIN))!;
        countLabel.Text = "x1250";
        QLocalizeLabel.SetText(messageLabel, "TID_CODE_ENERGY_FULL");
    }

    public void OnButton()
    {
        _callback?.Invoke();
        Send(GameEvents.UserAddItemWithAnim.Create(_entry.Id, 0, "", itemIcon.Node.WorldPosition));
        OnClose();
    }
}

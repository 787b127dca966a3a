using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>The month's calendar: a present for each day on which the player signs in, and a bonus for having come often.</summary>
public sealed class QMonthlySignInLogic : QLogicBase
{
    public const string Source = "monthly";

    const string PoppedKey = "MONTHLY_SIGNIN_POPPED";

    static QMonthlySignInData Month => Player.monthlySignInData;

    protected override void registerEvents()
    {
        Listen<MonthlySignIn>(_ => MonthlySignIn());
        Listen<ClaimMonthlySignInBonus>(_ => ClaimMonthlySignInBonus());
        Listen<TryPopDialog>(OnTryPopDialog);
        Listen<NewFeatureShown>(shown =>
        {
            if (shown.entry.Id == QNewFeatureUtils.Feature_Monthly_Sign_In) ShowDialog();
        });
    }

    /// <summary>Opens the calendar; null when it is open already.</summary>
    public QMainMonthlySignInDialog? ShowDialog()
    {
        QMainMonthlySignInDialog? dialog = QUIManager.Instance.PushDialogIfNotExist(Dialogs.Main_Monthly_Login_Dialog);
        dialog?.Init();
        return dialog;
    }

    /// <summary>The present's counter is frozen until the calendar starts the present's flight.</summary>
    public bool MonthlySignIn()
    {
        using var together = Player.ChangeTogether();
        int today = QTimeUtils.GetNormalRefreshTime().Day;
        if (Month.IsDayClaimed(today) || Month.Presents is not { } presents) return false;

        (int itemId, int count) = (presents._DayItemId[today - 1], presents._DayItemNum[today - 1]);
        Send(UserResSyncPause.Create(KindOf(itemId)));
        Send(UserAddItem.Create(itemId, count, Source));
        Month.SetClaimedFlag();
        Send(MonthlySignInDataClaimed.Create(today, itemId));
        if (QGameTableTools.GetDailyTaskCfg((int)QDailyTaskType.MonthlySignIn) is { } quest)
            Send(DailyTaskProgressAdded.Create(quest.Id, 1));
        Send(QGB_SendMonthlyBi.Create(QTimeUtils.GetServerUTCTime(), $"{itemId}_{count}", Month.ClaimedCount()));
        Send(PlaySound.Create("ui_monthly", 1, null, false));
        return true;
    }

    public bool ClaimMonthlySignInBonus()
    {
        using var together = Player.ChangeTogether();
        if (!Month.IsBonusWaiting || Month.Presents is not { } presents) return false;

        (int itemId, int count) = (presents.MonthlyItemId, presents.MonthlyItemNum);
        bool isFurniture = KindOf(itemId) == ItemType.FURNITURE;
        QGameTableTools.IsItemFurnitureOrGroup(itemId, Player, out bool isOwned);
        if (isOwned)
        {
            // An earlier year's calendar has brought the same piece.
            QCommonGetRewardDialog.ShowFurnitureExchange();
            Send(UserAddItem.Create(ItemType.COIN, QGameRuntime.Instance.GameConfig.MailFurnitureExchangeCoin, Source));
        }
        else
        {
            if (isFurniture) Send(UserResSyncPause.Create(ItemType.FURNITURE));
            Send(UserAddItem.Create(itemId, count, Source));
        }
        Month.ClaimMonthlyBonus();
        Player.NotifyDataChange();
        Send(MonthlySignInBonusClaimed.Create(itemId));
        Send(QGB_SendMonthlyRewardBi.Create($"{itemId}_{count}"));
        if (isFurniture && !isOwned)
            QUIManager.Instance.PushDialog(Dialogs.Main_Monthly_Reward_Dialog)?.Init(itemId, presents.MonthlyItemIcon, isMail: false);
        return true;
    }

    internal static ItemType KindOf(int itemId) =>
        QTableManager.Instance.GetItemByID(itemId) is { } item ? QUserDataUtils.GetSubType(item) : ItemType.INVALID;

    /// <summary>The calendar opens by itself once in the life of an installation.</summary>
    void OnTryPopDialog(TryPopDialog asked)
    {
        if (asked.eventType != QPopDialogLogic.PopEvent.monthly_signin) return;
        var stored = World.Get<Preferences>();
        bool isDue = Player.GetLevel() >= QGameTableTools.MonthlySignInOpenLevel() && stored.GetInt(PoppedKey) == 0;
        QMainMonthlySignInDialog? dialog = isDue ? ShowDialog() : null;
        asked.trigger(dialog);
        if (dialog is not null) stored.Set(PoppedKey, 1);
    }
}

using GameEvents;
using static FernWick.Game.QMenuButtonManager;

namespace FernWick.Game;

/// <summary>
/// The buttons that lead to the other features. Those for quests, calendar and challenge are shown from here, the rest by their features.
/// </summary>
public sealed partial class QMainDialog
{
    void ListenToEntrances()
    {
        Listen<LoginFinished>(_ => RefreshEntrances());
        Listen<DailyTaskListRefreshAll>(_ => RefreshQuestEntrance());
        Listen<DailyTaskActivityRefreshed>(_ => RefreshQuestEntrance());
        Listen<DailyTaskProgressAccomplished>(_ => RefreshQuestEntrance());
        Listen<NormalDayRefresh>(_ => RefreshCalendarEntrance());
        Listen<MonthlySignInDataClaimed>(_ => RefreshCalendarEntrance());
        Listen<MonthlySignInBonusClaimed>(_ => RefreshCalendarEntrance());
        Listen<ChallengeProps.Avaiable>(e => QMenuButtonManager.Instance.SetVisible(MenuButtonId.WEEKLY_CHALLENGE, e.avaible));
    }

    void RefreshEntrances()
    {
        uiShop.SetActive(Checkout.IsOpen);
        QMainShopDialog.RefreshEntrance(uiGem);
        RefreshQuestEntrance();
        RefreshCalendarEntrance();
    }

    static void RefreshQuestEntrance()
    {
        bool isOpen = Player.GetLevel() >= QGameTableTools.DailyTaskOpenLevel();
        QMenuButtonManager menu = QMenuButtonManager.Instance;
        menu.SetVisible(MenuButtonId.DAILYTASK, isOpen);
        menu.SetNotify(MenuButtonId.DAILYTASK, isOpen && Player.dailyTaskData.HasUnclaimedRewardIncludingChestAndActivity());
    }

    static void RefreshCalendarEntrance()
    {
        bool isOpen = Player.GetLevel() >= QGameTableTools.MonthlySignInOpenLevel();
        QMenuButtonManager.Instance.SetVisible(MenuButtonId.MONTHLY, isOpen);
        QMenuButtonManager.Instance.SetNotify(MenuButtonId.MONTHLY, isOpen && Player.monthlySignInData.HasUnclaimed());
    }

    void OnCoin() => dialogManager.PushDialog(Dialogs.Main_Get_Coin_Dialog);

    void OnGem()
    {
        QMainShopDialog.Open("iap_shop");
        DirectReport.SendStandard("get_gem_shop_btn");
    }

    /// <summary>Tickets are won in the weekly challenge, while it is open.</summary>
    void OnTicket()
    {
        if (Player.challengeData.state == QUserChallengeData.State.OPEN && QChallengeHelper.IsResourceReady())
            dialogManager.PushDialog(Dialogs.Main_Get_Coin_Dialog)?.Init(false);
        else Prompt("TID_UI_TICKET_HOW_TO_GET");
    }

    void OnDailyTask() => QMainDailyQuestDialog.Open();
    void OnMonthlySignIn() => dialogManager.PushDialog(Dialogs.Main_Monthly_Login_Dialog)?.Init();
    void On7Days() => Send(SevenShowDialog.Create());

    void OnChallenge() => Send(EnterChallenge.Create(QChallengeChangePositionReason.INIT, true, entered =>
    {
        if (!entered) Prompt("TID_CODE_WEEKLY_NOT_DOWNLOAD");
    }));
}

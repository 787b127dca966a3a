using GameEvents;
using static FernWick.Game.QMenuButtonManager;

namespace FernWick.Game;

/// <summary>Unlocks a present on each of the first seven game days on which the player comes. They wait until they are taken.</summary>
public sealed class QSevenDaysRewardLogic : QLogicBase
{
    public const string SHOWN_KEY = "seven_days_pop_date";

    const float SecondsUntilBeautyRises = 4;

    /// <summary>The local date, as yyyymmdd, on which the dialog last opened by itself.</summary>
    int _lastShowDialogDate;

    static QSevenDaysRewardData Days => Player.sevenDaysData;
    static bool IsOnline => QGameRuntime.Instance.hasLoggedIn;
    static int LocalDate => QTimeUtils.TimeToDateInt(QTimeUtils.GetDeviceDateTime());

    bool IsRewardWaiting => IsUnlocked() && Days.HasNewReward();

    protected override void registerEvents()
    {
        _lastShowDialogDate = World.Get<Preferences>().GetInt(SHOWN_KEY);
        DefineProperty(() => SevenRewardHasNew.Create(IsRewardWaiting));
        Listen<LoginFinished>(_ => Announce());
        Listen<UserDataLoaded>(_ => Announce());
        Listen<SevenRewardReceive>(e => Claim(e.getTransCallback));
        Listen<SevenShowDialog>(_ => OnEntrancePressed());
        Listen<TryPopDialog>(OnTryPopDialog);
        Listen<NormalDayRefresh>(_ => OnNewDay());
        Listen<NormalDayNotRefreshWhenLogin>(_ => OnChanceToBegin());
        Listen<UserDataProps.Level>(_ => OnChanceToBegin());
        Listen<NewFeatureShown>(shown =>
        {
            if (shown.entry.Id == QNewFeatureUtils.Feature_Seven_Days_Login) ShowDialog();
        });
    }

    public bool IsUnlocked() => QNewFeatureUtils.IsFeatureUnlocked(QNewFeatureUtils.Feature_Seven_Days_Login);
    public bool IsAllClaimed() => Days.lastGotDays >= QSevenDaysRewardData.MAX_DAYS;
    public bool IsButtonVisible() => IsOnline && IsUnlocked() && !IsAllClaimed();
    public bool ShouldShowDialog() => LocalDate != _lastShowDialogDate && IsRewardWaiting && IsOnline;

    public void NotifyButtonVisible() => QMenuButtonManager.Instance.SetVisible(MenuButtonId.SEVEN_DAYS, IsButtonVisible());

    public void NotifyNewReward()
    {
        QMenuButtonManager.Instance.SetNotify(MenuButtonId.SEVEN_DAYS, IsRewardWaiting);
        NotifyProperty<SevenRewardHasNew>();
    }

    /// <summary>Unlocks the first day as soon as the player has reached the feature.</summary>
    public void TryUnlockFeature(QSevenDaysRewardData data)
    {
        if (!IsOnline || data.lastUnlockDays != 0 || !IsUnlocked()) return;
        Unlock(data);
    }

    /// <summary>Opens the dialog; null when it is open already.</summary>
    public QSevenDaysRewardDialog? ShowDialog() => QUIManager.Instance.PushDialogIfNotExist(Dialogs.Main_7days_Dialog);

    void Announce()
    {
        NotifyNewReward();
        NotifyButtonVisible();
        Log.Info($"seven data: {Days.ToJson().ToJsonString()}");
    }

    void OnChanceToBegin()
    {
        NotifyButtonVisible();
        TryUnlockFeature(Days);
    }

    /// <summary>One day more, however long the player was away.</summary>
    void OnNewDay()
    {
        NotifyButtonVisible();
        if (IsUnlocked()) Unlock(Days);
    }

    /// <summary>A new day counts as no change, so nothing else would write it.</summary>
    void Unlock(QSevenDaysRewardData data)
    {
        if (data.UpdateReward()) Send(SaveLocalUserData.Create());
        NotifyNewReward();
    }

    void OnEntrancePressed()
    {
        if (IsOnline) ShowDialog();
        else Prompt("TID_CODE_OFFLINE_WARNING_TEXT");
    }

    void OnTryPopDialog(TryPopDialog asked)
    {
        if (asked.eventType != QPopDialogLogic.PopEvent.seven_days) return;
        bool isDue = ShouldShowDialog();
        if (isDue) World.Get<Preferences>().Set(SHOWN_KEY, _lastShowDialogDate = LocalDate);
        asked.trigger(isDue ? ShowDialog() : null);
    }

    void Claim(Func<int, Node?> cellOfDay)
    {
        if (!Days.HasNewReward())
        {
            NotifyNewReward();
            return;
        }
        using var together = Player.ChangeTogether();
        var rows = QTableManager.Instance.Get7daysLogin().entries;
        for (int i = Days.lastGotDays; i < Math.Min(Days.lastUnlockDays, rows.Count); i++)
            Grant(rows[i], cellOfDay(i)?.WorldPosition ?? default);
        Send(PlaySound.Create("ui_7days", 1, null, false));
        Days.ClaimReward();
        Announce();
    }

    void Grant(QTable7daysLogin.Entry present, Vector2 from)
    {
        Send(UserAddItemWithAnim.Create(present.ItemId, present.ItemNum, "seven_login", from));
        if (QTableManager.Instance.GetItemByID(present.ItemId) is { } item
            && QUserDataUtils.GetSubType(item) == QUserData.ItemType.FURNITURE
            && int.TryParse(item.TypeParam, out int id) && QTableManager.Instance.GetFurnitureByID(id) is { } furniture)
            Delay(SecondsUntilBeautyRises, () => Send(ForceBeautyAnim.Create(furniture)));
    }
}

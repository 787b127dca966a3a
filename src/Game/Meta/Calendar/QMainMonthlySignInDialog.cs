using GameEvents;

namespace FernWick.Game;

/// <summary>The calendar on the kitchen wall: a click on today signs in, and beside it hangs the month's bonus.</summary>
public sealed class QMainMonthlySignInDialog : QGameDialogBase
{
    const int DaysInWeek = 7, MostCellsOfLowGrid = 5 * DaysInWeek;

    readonly List<MonthlySignInDayItem> _allDayItems = [], _thisMonthItems = [];
    MonthlySignInDayItem _todayItem = null!, _todayPassedItem = null!;

    /// <summary>Today's present, whose counter is frozen from the grant until the present flies.</summary>
    int? _heldItemId;

    public int itemOffsetX = 120, itemOffsetY = 120;
    public Node goDaysRoot = null!, goDaysRootLow = null!, goDaysRootHigh = null!, goWeekLow = null!, goWeekHigh = null!;
    public Node normalItemTemplate = null!, emptyItemTemplate = null!, todayItemTemplate = null!, passedItemTemplate = null!;
    public Label txtTitle = null!, txtTimeLeft = null!;

    public Node goUnclaimable = null!, goClaimable = null!, goClaimed = null!, goClaimableEffect = null!, goClaimableEffect1 = null!;
    public Label txtUnclaimable = null!, txtClaimable = null!, txtClaimed = null!, txtBonusCount = null!, txtBonusClaimStat = null!;
    public Image imgBonus = null!;

    static QMonthlySignInData Month => Player.monthlySignInData;
    static DateTime Today => QTimeUtils.GetNormalRefreshTime();

    protected override void OnCreated()
    {
        Listen<MonthlySignInDataClaimed>(e => OnSignedIn(e.itemId));
        Listen<MonthlySignInBonusClaimed>(e => OnBonusClaimed(e.itemId));
        Listen<NormalDayRefresh>(_ => OnNewDay());
    }

    public void Init()
    {
        QLocalizeLabel.SetText(txtTitle, $"TID_CODE_MONTH_NUM_{Today.Month}");
        PlaceDays(Today);
        bool isLow = _allDayItems.Count <= MostCellsOfLowGrid;
        goDaysRoot.LocalPosition = (isLow ? goDaysRootLow : goDaysRootHigh).LocalPosition;
        goWeekLow.SetActive(isLow);
        goWeekHigh.SetActive(!isLow);
        RefreshBonus();
        RefreshTimeLeft();
    }

    public override void InitForDailyTask(int dailyTaskId) => Init();
    public override void ShowSample() => Init();

    /// <summary>However the calendar closes, the frozen counter is released.</summary>
    public override float OnPop(Action? callback)
    {
        FlyHeldPresent();
        return base.OnPop(callback);
    }

    // ---- The days

    /// <summary>Days of the neighbouring months fill the first week and the last.</summary>
    void PlaceDays(DateTime today)
    {
        foreach (Node cell in (Node[])[.. goDaysRoot.Children]) cell.DestroyNow();
        _allDayItems.Clear();
        _thisMonthItems.Clear();

        DateTime first = today.AddDays(1 - today.Day);
        int weekday = (first.DayOfWeek - CalendarWeek.FirstDay + DaysInWeek) % DaysInWeek;
        for (int before = weekday; before > 0; before--) AddCell(emptyItemTemplate).InitEmpty(first.AddDays(-before).Day);

        QTableMonthlySignIn.Entry? presents = Month.Presents;
        for (int day = 1; day <= QTimeUtils.GetMonthDaysCount(today); day++)
        {
            // Today has two cells in one place: the one that asks for a click, and the one that gets the stamp.
            if (day == today.Day) _todayItem = Fill(CopyCell(todayItemTemplate), day);
            _thisMonthItems.Add(Fill(AddCell(day > today.Day ? normalItemTemplate : passedItemTemplate), day));
        }
        for (int day = 1; _allDayItems.Count % DaysInWeek != 0; day++) AddCell(emptyItemTemplate).InitEmpty(day);

        _todayPassedItem = _thisMonthItems[today.Day - 1];
        _todayItem.Node.MoveToFront();
        ShowToday(Month.IsDayClaimed(today.Day));

        MonthlySignInDayItem Fill(MonthlySignInDayItem cell, int day)
        {
            cell.InitNormal(day, Month.IsDayClaimed(day), presents?._DayItemId[day - 1] ?? 0, presents?._DayItemNum[day - 1] ?? 1);
            return cell;
        }
    }

    MonthlySignInDayItem AddCell(Node template)
    {
        _allDayItems.Add(CopyCell(template));
        return _allDayItems[^1];
    }

    MonthlySignInDayItem CopyCell(Node template)
    {
        (int week, int weekday) = Math.DivRem(_allDayItems.Count, DaysInWeek);
        var cell = template.Copy<MonthlySignInDayItem>(goDaysRoot);
        cell.Node.Position = new(itemOffsetX * weekday, -itemOffsetY * week);
        cell.Node.SetActive(true);
        return cell;
    }

    void ShowToday(bool isSigned)
    {
        _todayItem.Node.SetActive(!isSigned);
        _todayPassedItem.Node.SetActive(isSigned);
    }

    public void RefreshDaysList()
    {
        for (int day = 1; day <= _thisMonthItems.Count; day++) _thisMonthItems[day - 1].InitNormal(day, Month.IsDayClaimed(day), -1, -1);
    }

    /// <summary>Tells when the next game day begins, on the player's own clock.</summary>
    public void RefreshTimeLeft()
    {
        DateTime reset = QTimeUtils.ToLocal(Today.Date.AddDays(1).AddHours(QTimeUtils.REFRESH_HOUR_UTC));
        string text = (IsSigned: Month.IsDayClaimed(Today.Day), IsSameDay: reset.Day == QTimeUtils.GetDeviceDateTime().Day) switch
        {
            (IsSigned: true, IsSameDay: true) => "TID_CODE_COME_TOMORROW_MONTHLY",
            (IsSigned: true, IsSameDay: false) => "TID_CODE_COME_TOMORROW_MONTHLY_2",
            (IsSigned: false, IsSameDay: true) => "TID_CODE_SIGN_IN_RESET_TODAY",
            (IsSigned: false, IsSameDay: false) => "TID_CODE_SIGN_IN_RESET_TOMORROW",
        };
        QLocalizeLabel.SetText(txtTimeLeft, text, $"{reset.Hour:00}:{reset.Minute:00}");
    }

    void OnSignedIn(int itemId)
    {
        _heldItemId = itemId;
        RefreshDaysList();
        RefreshBonus();
        RefreshTimeLeft();
        ShowToday(isSigned: true);
        _todayPassedItem.SetClaimed(OnStamped);
    }

    /// <summary>The calendar stays open only for a bonus that waits.</summary>
    void OnStamped()
    {
        if (_heldItemId is not { } itemId) return;
        if (!Month.IsBonusWaiting)
        {
            CloseDialog();
            return;
        }
        _heldItemId = null;
        Send(UserResSyncAnim.Create<LabelUpdateAnimCommon>(QMonthlySignInLogic.KindOf(itemId), notify: true));
    }

    void FlyHeldPresent()
    {
        if (_heldItemId is { } itemId) Send(UserAddItemWithAnim.Create(itemId, 0, "animation", _todayPassedItem.Node.WorldPosition));
        _heldItemId = null;
    }

    void OnNewDay()
    {
        FlyHeldPresent();
        Init();
    }

    // ---- The bonus

    public void RefreshBonus()
    {
        if (Month.Presents is not { } presents) return;
        bool isReached = Month.MonthlyBonusClaimable(), isWaiting = Month.IsBonusWaiting;
        goUnclaimable.SetActive(!isReached);
        goClaimed.SetActive(Month.MonthlyBonusClaimed());
        foreach (Node part in (Node[])[goClaimable, goClaimableEffect, goClaimableEffect1]) part.SetActive(isWaiting);

        goUnclaimable.Get<ProgressBar>()?.Value = (float)Month.ClaimedCount() / Math.Max(1, presents.MinSignInTimes);
        QLocalizeLabel.SetText(txtUnclaimable, "TID_CODE_MONTH_REWARD_PROCESS", [Month.ClaimedCount(), presents.MinSignInTimes]);
        imgBonus.SetPicture(presents.MonthlyItemIcon);
        txtBonusCount.Text = $"{presents.MonthlyItemNum}";
        txtBonusCount.Node.SetActive(presents.MonthlyItemNum > 1);
        txtBonusClaimStat.Node.SetActive(Month.IsBonusInReach); // late in a month it may be too late for a promise
        if (!isReached) QLocalizeLabel.SetText(txtBonusClaimStat, "TID_CODE_MONTHLY_TOTAL_REWARD_DESC1", Month.BonusClaimLeftDays());
        else if (isWaiting) QLocalizeLabel.SetText(txtBonusClaimStat, "TID_CODE_MONTHLY_TOTAL_REWARD_DESC3");
        else QLocalizeLabel.SetText(txtBonusClaimStat, "TID_CODE_MONTHLY_TOTAL_REWARD_DESC2");
    }

    public void ClaimBonus() => Send(ClaimMonthlySignInBonus.Create());

    void OnBonusClaimed(int itemId)
    {
        RefreshBonus();
        RefreshTimeLeft();
        if (QMonthlySignInLogic.KindOf(itemId) == QUserData.ItemType.FURNITURE) return; // a dialog of its own presents it
        Send(UserAddItemWithAnim.Create(itemId, 0, QMonthlySignInLogic.Source, imgBonus.Node.WorldPosition));
        CloseDialog();
    }
}

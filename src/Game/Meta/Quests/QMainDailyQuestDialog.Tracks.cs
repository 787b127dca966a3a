namespace FernWick.Game;

/// <summary>The points of the day and of the week: their chests, and when they start over.</summary>
public sealed partial class QMainDailyQuestDialog
{
    const string PointsRise = "fx_num_add";
    const float BarSeconds = 0.6f, PointsFlightSeconds = 0.5f;

    readonly Dictionary<int, QDailyTaskChestItem> dailyChests = [];
    NumberAnim? _dailyActivityAnim;
    Tween? _barGrowth;
    int? _shownWeeklyActivity;

    public Image imgDailyActivityFg = null!, imgDailyActivityBg = null!;
    public Node imgDailyActivityFgMask = null!, pointsIcon = null!;
    public Label txtDailyActivity = null!, txtWeeklyActivity = null!;
    public Label txtDailyActivityRefreshTime = null!, txtWeeklyActivityRefreshTime = null!;
    public QDailyTaskChestItem dailyChestTemplate = null!, weeklyChest1 = null!, weeklyChest2 = null!, weeklyChest3 = null!;

    static DateTime LocalNow => QTimeUtils.TimeStampToLocalTime(QTimeUtils.StableServerTime);

    public override void Update(float dt) => _dailyActivityAnim?.Tick();

    public void InitDailyActivity(bool create)
    {
        if (create) dailyChestTemplate.Node.SetActive(false);
        foreach (var chest in QGameTableTools.GetDailyActivityChestItems())
        {
            if (create) dailyChests[chest.Id] = PlaceChest(chest.RequestActivityNum);
            dailyChests.GetValueOrDefault(chest.Id)
                ?.SetChestState(Quests.IsDailyChestOpenable(chest.Id), Quests.IsDailyChestOpened(chest.Id), chest);
        }
        ShowDailyPoints(Quests.DailyActivity());
    }

    public void InitWeeklyActivity()
    {
        QDailyTaskChestItem[] views = [weeklyChest1, weeklyChest2, weeklyChest3];
        var chests = QGameTableTools.GetWeeklyActivityChestItems();
        if (chests.Count != views.Length) Log.Error("Wrong weekly publicchests count");
        foreach ((QDailyTaskChestItem view, var chest) in views.Zip(chests))
            view.SetChestState(Quests.IsWeeklyChestOpenable(chest.Id), Quests.IsWeeklyChestOpened(chest.Id), chest);

        int points = Quests.WeeklyActivity();
        if (_shownWeeklyActivity < points) txtWeeklyActivity.Get<Animator>()!.Play(PointsRise);
        _shownWeeklyActivity = points;
        txtWeeklyActivity.Text = $"{points}";
    }

    /// <summary>Lets a clover fly from a claimed quest to the day's points.</summary>
    internal void FlyPoints(Vector2 from)
    {
        Node clover = pointsIcon.Copy(Node);
        clover.WorldPosition = from;
        clover.Scale = new(0.6f);
        clover.FadeTo(0, PointsFlightSeconds, Ease.InCubic);
        clover.MoveWorldAlong(QCommonPromptLayer.Bow(from, pointsIcon.WorldPosition, isReverse: false), PointsFlightSeconds, Ease.InOutSine,
            smooth: false).Then(clover.Destroy);
    }

    QDailyTaskChestItem PlaceChest(int points)
    {
        var chest = dailyChestTemplate.Node.Copy<QDailyTaskChestItem>();
        chest.Node.Position = dailyChestTemplate.Node.Position with { X = PlaceOnTrack(points) };
        chest.Node.SetActive(true);
        return chest;
    }

    /// <summary>The track ends at the points of all quests together.</summary>
    float PlaceOnTrack(int points)
    {
        int total = QTableManager.Instance.GetDailyQuest().entries.Sum(quest => quest.RewardActivity);
        return total > 0 ? MathF.Min((float)points / total, 1) * imgDailyActivityFg.Node.Size.X : 0;
    }

    void ShowDailyPoints(int points)
    {
        if (_dailyActivityAnim is null)
        {
            _dailyActivityAnim = new NumberAnim(NumberAnim.IncType.VALUE, "###,###", 0, uint.MaxValue, points);
            _dailyActivityAnim.AddUIText(txtDailyActivity);
            _dailyActivityAnim.SetSpeed(1);
            FillBar(PlaceOnTrack(points));
            return;
        }
        if (_dailyActivityAnim.Target < points) txtDailyActivity.Get<Animator>()!.Play(PointsRise);
        _dailyActivityAnim.ChangeTo(points);
        _barGrowth?.Kill();
        _barGrowth = Tween.Value(imgDailyActivityFgMask.Size.X, PlaceOnTrack(points), BarSeconds, FillBar, Ease.OutCubic, this);
    }

    void FillBar(float width) => imgDailyActivityFgMask.Size = imgDailyActivityFgMask.Size with { X = width };

    // ---- When they start over

    void UpdateRefreshTimes()
    {
        UpdateWeeklyRefreshTime();
        UpdateDailyRefreshTime();
    }

    public void UpdateDailyRefreshTime()
    {
        DateTime next = Quests.NextLocalDailyRefreshDate();
        string text = next.Date == LocalNow.Date ? "TID_CODE_DAILY_QUEST_RESET_TODAY" : "TID_CODE_DAILY_QUEST_RESET_TOMORROW";
        ShowTime(txtDailyActivityRefreshTime, text, HoursAndMinutes(next.TimeOfDay));
    }

    /// <summary>West of UTC−5 the week begins on the local Sunday.</summary>
    public void UpdateWeeklyRefreshTime()
    {
        DateTime next = Quests.NextLocalWeeklyRefreshDate(), now = LocalNow;
        string day = next.DayOfWeek == DayOfWeek.Sunday ? "TID_CODE_SUNDAY" : "TID_CODE_MONDAY";
        if (next.Date == now.Date) ShowTime(txtWeeklyActivityRefreshTime, "TID_CODE_WEEKLY_QUEST_RESET_TIME", HoursAndMinutes(next - now));
        else ShowTime(txtWeeklyActivityRefreshTime, "TID_CODE_WEEKLY_QUEST_RESET_DAY", QLocalizationManager.Instance.Translate(day));
    }

    static string HoursAndMinutes(TimeSpan time) => $"{time.Hours:00}:{time.Minutes:00}";

    static void ShowTime(Label label, string textId, string time)
    {
        string before = label.Text;
        QLocalizeLabel.SetText(label, textId, time);
        if (label.Text != before) Log.Info($"Set {label.Node.Name} {time}");
    }
}

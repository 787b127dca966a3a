using System.Globalization;
using System.Text;
using static FernWick.Game.QPlatformUtils;

namespace FernWick.Game;

/// <summary>
/// Works out, whenever the player leaves, which reminders the platform should show: none at night, and no two close together.
/// They are cleared when the player is back.
/// </summary>
public sealed partial class QNotificationLogic : QLogicBase
{
    const string KEY_AWAKE_INDEX = "qnl.awake.index";
    const int TIMES_OF_NOTIFICATIONS_TO_AWAKE_INACTIVE_USERS = 30, MAX_TIMES_OF_NOTIFICATION_1220 = 4, MAX_TIMES_OF_NOTIFICATION_2020 = 3;
    const int SECONDS_IN_DAY = 86400;
    const int AwakeTexts = 5, DaysUntilInactive = 3;

    // The first notification id of each kind.
    const int InactiveId = 0, EnergyId = 1000, NoonId = 2000, EveningId = 3000;

    static readonly TimeSpan Noon = new(12, 20, 0), Evening = new(20, 20, 0);
    static readonly TimeSpan DayBegins = TimeSpan.FromHours(8), DayEnds = TimeSpan.FromHours(22);
    static readonly TimeSpan LeastApart = TimeSpan.FromMinutes(10), LeastAway = TimeSpan.FromMinutes(30);

    readonly List<sNotification> notifications = [];
    readonly List<DateTime> scheduledDateTimes = [];

    /// <summary>Which of the texts for a player who stays away comes next.</summary>
    int awakeIndex;

    static DateTime Now => QTimeUtils.GetDeviceDateTime();

    protected internal override void OnMade()
    {
        awakeIndex = Math.Clamp(World.Get<Preferences>().GetInt(KEY_AWAKE_INDEX), 0, AwakeTexts - 1);
        QPlatformUtils.Instance.RequestNotificationAuthorization(null);
    }

    protected override void OnPaused(bool paused) => OnPauseChanged(paused);

    public void OnPauseChanged(bool paused)
    {
        QPlatformUtils.Instance.ClearNotifications();
        if (paused && QGameSettings.Instance.notificationEnabled) ScheduleNotifications();
    }

    /// <summary>Of two kinds that want the same time, the earlier one here gets it.</summary>
    public void ScheduleNotifications()
    {
        notifications.Clear();
        scheduledDateTimes.Clear();
        ScheduleNotificationsForEnergyFull();
        ScheduleNotificationsForInactiveUsers();
        ScheduleNotificationsFor1220();
        ScheduleNotificationsFor2020();
        if (notifications.Count == 0) return;

        LogSchedule();
        for (int i = 0; i < notifications.Count; i++) notifications[i].id = notifications[i].seqId = i;
        QPlatformUtils.Instance.ScheduleNotifications([.. notifications]);
    }

    // ---- The four kinds

    void ScheduleNotificationsForEnergyFull()
    {
        if (Player.energyData.energyFullDateTime is { } full && Accepts(full, "energy full")) Add(EnergyId, full, EnergyWording());
    }

    void ScheduleNotificationsForInactiveUsers()
    {
        DateTime first = Now.Date.AddDays(DaysUntilInactive) + Evening;
        for (int day = 0; day < TIMES_OF_NOTIFICATIONS_TO_AWAKE_INACTIVE_USERS; day++)
        {
            DateTime time = first.AddSeconds(day * SECONDS_IN_DAY);
            if (!Accepts(time, $"inactive({day})")) continue;
            Add(InactiveId + day, time, AwakeWording(awakeIndex + 1));
            awakeIndex = (awakeIndex + 1) % AwakeTexts;
        }
        World.Get<Preferences>().Set(KEY_AWAKE_INDEX, awakeIndex);
    }

    void ScheduleNotificationsFor1220() => ScheduleDaily("1220", Noon, MAX_TIMES_OF_NOTIFICATION_1220, NoonId, NoonWording);
    void ScheduleNotificationsFor2020() => ScheduleDaily("2020", Evening, MAX_TIMES_OF_NOTIFICATION_2020, EveningId, EveningWording);

    /// <param name="wordingIn">What there is to say in so many seconds, if anything.</param>
    void ScheduleDaily(string kind, TimeSpan timeOfDay, int days, int firstId, Func<int, Wording?> wordingIn)
    {
        DateTime now = Now;
        for (int day = 0; day < days; day++)
        {
            DateTime time = (now.Date + timeOfDay).AddSeconds(day * SECONDS_IN_DAY);
            if (Accepts(time, $"{kind}({day})") && wordingIn((int)(time - now).TotalSeconds) is { IsTranslated: true } wording)
                Add(firstId + day, time, wording);
        }
    }

    // ---- Good times

    public (bool IsAccepted, string Reason) IsDateTimeApproriate(DateTime time)
    {
        if (time <= Now) return (false, "less than now");
        if (!IsIntervalSafe(time)) return (false, "interval less than 10min");
        if (time - Now <= LeastAway) return (false, "offline time less than 30min");
        if (time.TimeOfDay <= DayBegins || time.TimeOfDay >= DayEnds) return (false, "not between 8:00 - 22:00");
        return (true, "");
    }

    bool IsIntervalSafe(DateTime time) => scheduledDateTimes.All(other => (time - other).Duration() > LeastApart);

    bool Accepts(DateTime time, string name)
    {
        (bool isAccepted, string reason) = IsDateTimeApproriate(time);
        if (!isAccepted) Log.Info($"notification {name} ignored: {reason}");
        return isAccepted;
    }

    void Add(int id, DateTime time, Wording wording)
    {
        notifications.Add(CreateNotification(id, id, QTimeUtils.LocalTimeToTimeStamp(time), wording.Title, wording.Text));
        scheduledDateTimes.Add(time);
    }

    void LogSchedule()
    {
        var text = new StringBuilder("===- Scheduled Notifications -===\n");
        foreach (var (it, time) in notifications.Zip(scheduledDateTimes))
        {
            string kind = it.id switch { < EnergyId => "inactive", < NoonId => "energy full", < EveningId => "1220", _ => "2020" };
            text.AppendLine(CultureInfo.InvariantCulture,
                $"{kind} at {time:yyyy-MM-dd HH:mm:ss}, end time {it.endTime}, in {it.seconds} s: {it.title} | {it.text} | {it.extra}");
        }
        Log.Info($"{text}===- The End -===");
    }
}

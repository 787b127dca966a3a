using System.Globalization;

namespace FernWick.Game;

/// <summary>Durations as texts, time stamps and timers.</summary>
public static partial class GameUtils
{
    public const int ONE_MINUTE = 60;
    public const int ONE_HOUR = 3600;
    const int OneDay = 24 * ONE_HOUR;

    // ---- durations, in seconds

    /// <summary>"05:09", or with hours "25:01:01".</summary>
    public static string DurationToHMS(int duration) => duration < ONE_HOUR
        ? $"{duration / ONE_MINUTE:D2}:{duration % ONE_MINUTE:D2}"
        : $"{duration / ONE_HOUR:D2}:{duration / ONE_MINUTE % 60:D2}:{duration % ONE_MINUTE:D2}";

    public static string DurationToHMSWithDay(int duration)
    {
        string hms = $"{duration / ONE_HOUR % 24:D2}:{duration / ONE_MINUTE % 60:D2}:{duration % ONE_MINUTE:D2}";
        return duration < OneDay ? hms : Texts.Translate("TID_CODE_TIME_MANY_DAYS", duration / OneDay, hms);
    }

    public static string DurationToHMSOrDay(int duration) =>
        duration < OneDay ? DurationToHMS(duration) : Texts.Translate("TID_CODE_TIME_MORE_THAN_ONE_DAY", duration / OneDay);

    public static string DurationToHMSOrDayHour(int duration)
    {
        int hours = duration / ONE_HOUR % 24;
        return duration < OneDay || hours == 0
            ? DurationToHMSOrDay(duration)
            : Texts.Translate("TID_CODE_WEEKLY_CH_TIME_SHOW", duration / OneDay, hours);
    }

    public static string GetFormattedTime(int time) => time >= ONE_HOUR
        ? string.Format(CultureInfo.InvariantCulture, Texts.Translate("TID_CODE_HOUR_MIN"), time / ONE_HOUR, $"{time / ONE_MINUTE % 60:D2}")
        : string.Format(CultureInfo.InvariantCulture, Texts.Translate("TID_CODE_MIN_SECOND"),
            $"{time / ONE_MINUTE:D2}", $"{time % ONE_MINUTE:D2}");

    public static string GetLocalizedTime(int hour, int min, int sec)
    {
        if (Texts.CurrentLang != QLocalizationManager.DEFAULT_LANG) return $"{hour:D2}:{min:D2}:{sec:D2}";
        return hour < 12 ? $"{hour:D2}:{min:D2}:{sec:D2} am" : $"{(hour == 12 ? 12 : hour - 12):D2}:{min:D2}:{sec:D2} pm";
    }

    public static int GetUnixTimeStamp() => (int)(World.Current.Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds;
    public static DateTime GetTimeStamp(int seconds = 0) =>
        QTimeUtils.epochStart.AddSeconds((double)QTimeUtils.GetLocalStableTime() + seconds);

    // ---- timers

    public static KeshSDK.LoopedCallback ScheduleTimedCallback(Node go, float timeInterval, Func<bool> action) =>
        KeshSDK.QTimerManager.ScheduleTimedCallback(go, timeInterval, action);
}

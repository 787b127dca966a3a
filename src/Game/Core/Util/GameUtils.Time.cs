using System.Globalization;

namespace FernWick.Game;

/// <summary>Texts for durations and numbers, and shortcuts to translation, tips and timers.</summary>
public static partial class GameUtils
{
    public const int ONE_MINUTE = 60;
    public const int ONE_HOUR = 3600;
    const int OneDay = 24 * ONE_HOUR;

    static QLocalizationManager Texts => QLocalizationManager.Instance;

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

    // ---- numbers in the player's language

    public static string ToLocalizedString(this int num, string specifier = "F0") => num.ToString(specifier, Texts.CurrentCulture);
    public static string ToLocalizedString(this long num, string specifier = "F0") => num.ToString(specifier, Texts.CurrentCulture);

    public static string ToLocalizedString(this float num, string specifier = "F0") =>
        FitsDecimal(num) ? RoundedAsWritten((decimal)num, specifier) : num.ToString(specifier, Texts.CurrentCulture);

    public static string ToLocalizedString(this double num, string specifier = "F0") =>
        FitsDecimal(num) ? RoundedAsWritten((decimal)num, specifier) : num.ToString(specifier, Texts.CurrentCulture);

    static bool FitsDecimal(double num) => Math.Abs(num) < 1e15;

    /// <summary>A decimal rounds halves away from zero, as players expect; a float or double would round them to even.</summary>
    static string RoundedAsWritten(decimal num, string specifier) => num.ToString(specifier, Texts.CurrentCulture);

    // ---- marked text

    public static string ColorText(string text, Color c) => $"<color=#{c.R:X2}{c.G:X2}{c.B:X2}>{text}</color>";
    public static string ColorTextTranslate(string id, Color c) => ColorText(Localization(id), c);
    public static string ColorSize(string text, int size) => $"<size={size}>{text}</size>";
    public static string ColorSizeTranslate(string id, int size) => ColorSize(Localization(id), size);

    /// <summary>Mends a text that was cut while it is typed out: a half tag goes, an open colour is closed.</summary>
    public static string CheckRichTextComplete(string originInput)
    {
        string s = originInput;
        int opened = CountChar(s, '<');
        if (opened % 2 == 1 && CountChar(s, '>') < opened) return s[..s.LastIndexOf('<')];

        int color = s.IndexOf("<color", StringComparison.Ordinal);
        while (color >= 0)
        {
            int closed = s.IndexOf("</color>", color, StringComparison.Ordinal);
            if (closed < 0) return WithoutHalfClosing(s) + "</color>";
            color = s.IndexOf("<color", closed, StringComparison.Ordinal);
        }
        return s;
    }

    static string WithoutHalfClosing(string s)
    {
        if (s.Length <= 6) return s;
        if (s.EndsWith('<')) return s[..^1];
        int half = s.IndexOf("</", Math.Max(s.Length - 7, 0), StringComparison.Ordinal);
        return half < 0 ? s : s[..half];
    }

    // ---- shortcuts

    public static string Localization(string tid) => Texts.Translate(tid);

    /// <summary>The text with the player's name in its places.</summary>
    public static string LocalizationForStory(string tid) =>
        Localization(tid).Replace("{_player_name}", QGameRuntime.Instance.userData.GetUserName(), StringComparison.Ordinal);

    /// <summary>Shows a short floating tip; an id is translated.</summary>
    public static void Prompt(string text, params object?[] values)
    {
        if (text.StartsWith("TID_", StringComparison.Ordinal))
            text = values.Length == 0 ? Localization(text) : Texts.Translate(text, values);
        QEventManager.Instance.Send(GameEvents.PromptShowTip.Create(text));
    }

    public static KeshSDK.LoopedCallback ScheduleTimedCallback(Node go, float timeInterval, Func<bool> action) =>
        KeshSDK.QTimerManager.ScheduleTimedCallback(go, timeInterval, action);
}

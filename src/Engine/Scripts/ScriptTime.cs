using System.Globalization;

namespace FernWick.Engine;

/// <summary>Reads the dates and spans of time in scripts.</summary>
public static class ScriptTime
{
    const string DateVerb = "date ", After = "after ";

    /// <summary>When a script begins that names no date: no script depends on the day on which it is played.</summary>
    public static DateTime UsualDate { get; } = new SetClock().UtcNow;

    /// <summary>The date at which the script wants to begin, in UTC.</summary>
    public static DateTime BeginOf(string script) => DateOf(script.ReplaceLineEndings("\n").Split('\n')) ?? UsualDate;

    internal static int IndexOfFirstStep(string[] lines) => Array.FindIndex(lines, line => line.Trim() is [not '#', ..]);

    internal static DateTime? DateOf(string[] lines)
    {
        const DateTimeStyles utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        string step = lines.ElementAtOrDefault(IndexOfFirstStep(lines))?.Trim() ?? "";
        if (!step.StartsWith(DateVerb, StringComparison.Ordinal)) return null;
        return DateTime.TryParse(step[DateVerb.Length..], CultureInfo.InvariantCulture, utc, out DateTime date) ? date : null;
    }

    /// <summary>Reads "90 seconds", "1 hour", "2.5 days"; null for anything else.</summary>
    internal static TimeSpan? ParseSpan(string text)
    {
        if (text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var number, var unit]) return null;
        if (!double.TryParse(number, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double count)) return null;
        return unit.TrimEnd('s') switch
        {
            "second" => TimeSpan.FromSeconds(count),
            "minute" => TimeSpan.FromMinutes(count),
            "hour" => TimeSpan.FromHours(count),
            "day" => TimeSpan.FromDays(count),
            _ => null,
        };
    }

    /// <summary>Reads what follows "restart": nothing, or "after 2 days".</summary>
    internal static TimeSpan? ParseAbsence(string text)
    {
        if (text.Length == 0) return TimeSpan.Zero;
        return text.StartsWith(After, StringComparison.Ordinal) ? ParseSpan(text[After.Length..]) : null;
    }
}

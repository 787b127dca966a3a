namespace FernWick.Game;

/// <summary>The names of the days above the calendar's columns. They begin as the calendars of the language's country do.</summary>
public sealed class CalendarWeek : QComponentBase
{
    /// <summary>
    /// The others begin on Sunday, Spanish and Portuguese too: the game speaks those of Latin America. The system's own opinion
    /// changes with its version.
    /// </summary>
    static readonly string[] BeginningOnMonday = ["CHS", "FR", "DE", "RU", "DU", "IT", "TR"];

    public Node sunday = null!;

    public static DayOfWeek FirstDay =>
        BeginningOnMonday.Contains(QLocalizationManager.Instance.CurrentLang) ? DayOfWeek.Monday : DayOfWeek.Sunday;

    protected override void OnCreated()
    {
        if (FirstDay == DayOfWeek.Monday) sunday.MoveToFront();
    }
}

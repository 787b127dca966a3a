namespace FernWick.Game;

/// <summary>The presents of a month: one for each day, and one for having come often.</summary>
[Table("monthly_sign_in")]
public sealed partial class QTableMonthlySignIn
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly int Year, Month;
        public readonly int MinSignInTimes, MonthlyItemId, MonthlyItemNum;
        public readonly string MonthlyItemIcon;
        [Slots(31)] public readonly int[] _DayItemId, _DayItemNum;
    }
}

using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>The days of this month on which the player has signed in, and whether the month's bonus is taken.</summary>
public sealed class QMonthlySignInData(QUserData userData) : IJsonUserData
{
    public const int MostDays = 31;

    readonly QUserData _userData = userData;
    readonly QUserDataSerializer<QMonthlySignInData> _serializer = new();

    [QUserDataField] int _currentMonth;                 // 0: none has begun
    [QUserDataField] bool[] _claimedFlags = new bool[MostDays];
    [QUserDataField] bool _monthlyBonusClaimed;
    [QUserDataField] int _currentYear;
    [QUserDataField] int _monthBehind;                  // an earlier month than the current one, if a clock has shown that since

    DateTime Today => _userData.Host.GameDay;

    /// <summary>The presents of the game day's month; none only when the table is empty.</summary>
    public QTableMonthlySignIn.Entry? Presents => QGameTableTools.GetMonthlySignInCfg(Today.Year, Today.Month);

    /// <summary>
    /// A later month has begun than that of the stamps. An earlier one means that the clock is wrong, or that it was: then the month after
    /// it counts, so that a day in a distant future doesn't close the calendar until then.
    /// </summary>
    bool IsOver => ThisMonth > StampedMonth || (_monthBehind > 0 && ThisMonth > _monthBehind && ThisMonth < StampedMonth);

    int ThisMonth => CountMonths(Today.Year, Today.Month);
    int StampedMonth => CountMonths(_currentYear, _currentMonth);

    /// <summary>
    /// Begins a new month: with the first new day that the server has told, or with a stamp. Merely looking changes nothing, for until the
    /// server has answered the date may be wrong. It counts as no change of the player's: the time alone tells every device the same.
    /// </summary>
    public void RefreshMonth()
    {
        if (IsOver) ForceRefreshMonth();
        else if (ThisMonth < StampedMonth) _monthBehind = ThisMonth;
        else if (_monthBehind > 0) EndMonthBehind();
    }

    /// <summary>Days to come were stamped in the earlier month.</summary>
    void EndMonthBehind()
    {
        _monthBehind = 0;
        Array.Clear(_claimedFlags, Today.Day, MostDays - Today.Day);
        _monthlyBonusClaimed &= MonthlyBonusClaimable();
    }

    public void ForceRefreshMonth() => Begin(Today.Year, Today.Month);

    static int CountMonths(int year, int month) => year * 12 + month;

    void Begin(int year, int month)
    {
        (_currentYear, _currentMonth) = (year, month);
        _claimedFlags = new bool[MostDays];
        _monthlyBonusClaimed = false;
        _monthBehind = 0;
    }

    public void SetClaimedFlag()
    {
        RefreshMonth();
        _claimedFlags[Today.Day - 1] = true;
        _userData.NotifyDataChange();
    }

    /// <param name="day">Of the month, from 1.</param>
    public bool IsDayClaimed(int day) => !IsOver && _claimedFlags[day - 1];

    public int ClaimedCount() => IsOver ? 0 : _claimedFlags.Count(isClaimed => isClaimed);

    public void ClaimMonthlyBonus() => _monthlyBonusClaimed = true;
    public bool MonthlyBonusClaimed() => !IsOver && _monthlyBonusClaimed;

    /// <summary>Enough days are signed; it stays true when the bonus is taken.</summary>
    public bool MonthlyBonusClaimable() => BonusClaimLeftDays() <= 0;

    public int BonusClaimLeftDays() => (Presents?.MinSignInTimes ?? int.MaxValue) - ClaimedCount();

    /// <summary>Whether signing in on every day that is left of the month, today with it, earns the bonus.</summary>
    public bool IsBonusInReach
    {
        get
        {
            int days = DateTime.DaysInMonth(Today.Year, Today.Month) - Today.Day;
            if (!IsDayClaimed(Today.Day)) days++;
            return BonusClaimLeftDays() <= days;
        }
    }

    public bool IsBonusWaiting => !MonthlyBonusClaimed() && MonthlyBonusClaimable();

    public bool HasUnclaimed() => !IsDayClaimed(Today.Day) || IsBonusWaiting;

    /// <summary>A day of the next month is looked up by its number in this one.</summary>
    public bool HasUnclaimedInFuture(int seconds) => HasUnclaimed() || !IsDayClaimed(Today.AddSeconds(seconds).Day);

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json is null) return;
        try
        {
            _serializer.FromJson(this, json);
            if (!json.ContainsKey(nameof(_currentYear))) _currentYear = Today.Year;
            Array.Resize(ref _claimedFlags, MostDays);
        }
        catch (FormatException e)
        {
            _userData.LogError($"The calendar of the record is begun anew: {e.Message}");
            Begin(0, 0);
        }
    }
}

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

    DateTime Today => _userData.Host.GameDay;

    /// <summary>The presents of the game day's month; none only when the table is empty.</summary>
    public QTableMonthlySignIn.Entry? Presents => QGameTableTools.GetMonthlySignInCfg(Today.Year, Today.Month);

    public void RefreshMonth()
    {
        if ((Today.Year, Today.Month) != (_currentYear, _currentMonth)) ForceRefreshMonth();
    }

    public void ForceRefreshMonth()
    {
        Begin(Today.Year, Today.Month);
        _userData.NotifyDataChange();
    }

    void Begin(int year, int month)
    {
        (_currentYear, _currentMonth) = (year, month);
        _claimedFlags = new bool[MostDays];
        _monthlyBonusClaimed = false;
    }

    public void SetClaimedFlag()
    {
        RefreshMonth();
        _claimedFlags[Today.Day - 1] = true;
        _userData.NotifyDataChange();
    }

    /// <param name="day">Of the month, from 1.</param>
    public bool IsDayClaimed(int day)
    {
        RefreshMonth();
        return _claimedFlags[day - 1];
    }

    public int ClaimedCount() => _claimedFlags.Count(isClaimed => isClaimed);

    public void ClaimMonthlyBonus() => _monthlyBonusClaimed = true;
    public bool MonthlyBonusClaimed() => _monthlyBonusClaimed;

    /// <summary>Enough days are signed; it stays true when the bonus is taken.</summary>
    public bool MonthlyBonusClaimable() => BonusClaimLeftDays() <= 0;

    public int BonusClaimLeftDays() => (Presents?.MinSignInTimes ?? int.MaxValue) - ClaimedCount();

    public bool IsBonusWaiting => !_monthlyBonusClaimed && MonthlyBonusClaimable();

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

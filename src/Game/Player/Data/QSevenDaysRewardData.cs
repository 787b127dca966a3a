using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>How many of the first seven days' presents are unlocked, and how many of those are taken.</summary>
public sealed class QSevenDaysRewardData(QUserData userData) : IJsonUserData
{
    public const int MAX_DAYS = 7;

    readonly QUserData _userData = userData;
    readonly QUserDataSerializer<QSevenDaysRewardData> _serializer = new();

    [QUserDataField] int _lastGotDays;
    [QUserDataField] int _lastUnlockDays;               // 0: the seven days haven't begun
    [QUserDataField] bool _expanded;

    public int lastGotDays { get => _lastGotDays; set => Store(value, _lastUnlockDays, _expanded); }
    public int lastUnlockDays { get => _lastUnlockDays; set => Store(_lastGotDays, value, _expanded); }
    public bool expanded { get => _expanded; set => Store(_lastGotDays, _lastUnlockDays, value); }

    public bool HasNewReward() => _lastGotDays < _lastUnlockDays;

    public bool HasNewRewardInFuture(int seconds)
    {
        DateTime today = _userData.Host.GameDay;
        return HasNewReward() || (today.AddSeconds(seconds).Day != today.Day && _lastUnlockDays < MAX_DAYS);
    }

    /// <summary>Unlocks one more day, if there is one.</summary>
    public bool UpdateReward()
    {
        if (_lastUnlockDays >= MAX_DAYS) return false;
        _lastUnlockDays++;
        _expanded = false;
        return true;
    }

    public bool ExpandReward()
    {
        if (_expanded) return false;
        expanded = true;
        return true;
    }

    /// <summary>Marks every waiting present as taken.</summary>
    public void ClaimReward()
    {
        if (HasNewReward()) lastGotDays = _lastUnlockDays;
    }

    public void Reset() => Store(got: 0, unlocked: 1, isExpanded: false);

    void Store(int got, int unlocked, bool isExpanded)
    {
        _lastGotDays = got;
        _lastUnlockDays = unlocked;
        _expanded = isExpanded;
        _userData.NotifyDataChange();
    }

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json is null) return;
        try { _serializer.FromJson(this, json); }
        catch (FormatException e)
        {
            _userData.LogError($"The seven days of the record are repaired: {e.Message}");
        }
        // What is noted as taken stays taken: a repair must not pay it again.
        _lastGotDays = Math.Clamp(_lastGotDays, 0, MAX_DAYS);
        _lastUnlockDays = Math.Clamp(_lastUnlockDays, _lastGotDays, MAX_DAYS);
    }
}

using System.Text.Json.Nodes;

namespace QMatch3;

/// <summary>What is kept of the levels: the boosters, the tries at the present level, the wins in a row and the player's ability.</summary>
public sealed class QM3UserData(QUserData userData) : IJsonUserData
{
    readonly QUserDataSerializer<QM3UserData> _serializer = new();

    [QUserDataField] readonly Dictionary<string, int> _booster = [];
    [QUserDataField] readonly Dictionary<string, bool> _boosterUnlock = [];
    [QUserDataField] int _failLevel;                // the level that is being tried; 0 after a win
    [QUserDataField] int _failCount;
    [QUserDataField] int _noProtectFailCount;
    [QUserDataField] bool _introFinished;
    [QUserDataField] int _winCount;
    [QUserDataField] float _ability;
    [QUserDataField] int _encores;                  // how often the last of all levels was won again

    /// <summary>Tells which booster has changed and by how many.</summary>
    public event Action<string, int>? BoosterChangeEvent;

    public bool IsBoosterUnlocked(string id) => _boosterUnlock.GetValueOrDefault(id);

    public void UnlockBooster(string id)
    {
        _boosterUnlock[id] = true;
        userData.NotifyDataChange();
    }

    public int GetBoosterCount(string id) => _booster.GetValueOrDefault(id);

    public void AddBoosterCount(string id, int count)
    {
        _booster[id] = Math.Max(0, GetBoosterCount(id) + count);
        userData.NotifyDataChange();
        BoosterChangeEvent?.Invoke(id, count);
    }

    public bool CostBooster(string id, int count)
    {
        if (count < 0 || GetBoosterCount(id) < count) return false;
        AddBoosterCount(id, -count);
        return true;
    }

    public void ClearBoosters()
    {
        _booster.Clear();
        userData.NotifyDataChange();
    }

    /// <summary>Begins to count the tries at a level, unless it is the one that was tried before.</summary>
    public void StartLevel(int level)
    {
        if (level != _failLevel) ResetTries(level);
    }

    public void LevelFinish(int level) => ResetTries(0);

    void ResetTries(int level)
    {
        _failLevel = level;
        _failCount = 0;
        _noProtectFailCount = 0;
        _introFinished = false;
        userData.NotifyDataChange();
    }

    public int IncreaseLevelFail(int level)
    {
        if (level == _failLevel)
        {
            _failCount++;
            userData.NotifyDataChange();
        }
        return _failCount;
    }

    public int IncreaseNoProtectFail(int level)
    {
        if (level == _failLevel)
        {
            _noProtectFailCount++;
            userData.NotifyDataChange();
        }
        return _noProtectFailCount;
    }

    public void SetIntroFinished(int level)
    {
        if (level != _failLevel) return;
        _introFinished = true;
        userData.NotifyDataChange();
    }

    public bool IsIntroFinished(int level) => level == _failLevel && _introFinished;
    public int GetPlayCount(int level) => level == _failLevel ? _failCount : 0;
    public int GetNoProtectFaillCount(int level) => level == _failLevel ? _noProtectFailCount : 0;

    public int GetWinCount() => _winCount;

    public void IncreaseWinCount()
    {
        _winCount++;
        userData.NotifyDataChange();
    }

    public void ClearComboWin()
    {
        _winCount = 0;
        userData.NotifyDataChange();
    }

    public int GetEncores() => _encores;

    public void IncreaseEncores()
    {
        _encores++;
        userData.NotifyDataChange();
    }

    public float GetAbility() => _ability;

    public void SetAbility(float ability)
    {
        _ability = ability;
        userData.NotifyDataChange();
    }

    public JsonObject ToJson() => _serializer.ToJson(this);

    public void FromJson(JsonObject? json)
    {
        if (json != null) _serializer.FromJson(this, json);
    }
}

using System.Text.Json;
using System.Text.Json.Nodes;
using QMatch3;

namespace FernWick.Game;

/// <summary>
/// Everything that is kept of a player: balances, progress, and the parts that the features own. It changes only
/// through its own operations and those of its parts, and each change ends in <see cref="DataChangedEvent"/>, upon which
/// the record is written to its file. It knows nothing of files, servers or the event bus.
/// </summary>
public sealed class QUserData : IJsonUserData
{
    /// <summary>The kind of something that is granted or paid with. The names stand in the item table.</summary>
    public enum ItemType
    {
        INVALID, COIN, GEM, ENERGY, BEAUTY, UNLIMITED_ENERGY, BOOSTER, FURNITURE, FURNITURE_GROUP, TICKET, CHALLENGE_STEP,
    }

    public const string AB_TEST_PREF_KEY = "ABTestPrefKey";

    /// <summary>Layout of the record; one without this key is older than all numbers.</summary>
    const int CurrentVersion = 15;

    // Saved under these names, in this order
#pragma warning disable CS0414 // some are only there for the file
    [QUserDataField] readonly string _completeBegin = "1";
    [QUserDataField] string? _userId = "";
    [QUserDataField] string? _userName = "";
    [QUserDataField] int _lastRefreshNormalTime;        // the day as yyyymmdd
    [QUserDataField] int _abTestGroup;                  // chosen on this device
    [QUserDataField] int _serverAbTestGroup;            // in force for this player
    [QUserDataField] bool _serverAbTestGroupUsed;
    [QUserDataField] long _progressId;                  // number of posts to the server
    [QUserDataField] long _syncId;                      // the last post that it has answered
    [QUserDataField] int _rencentLocalStableTime;       // of the last write
    [QUserDataField] readonly QUserVersionMap _versionMap;
    [QUserDataField] long _coins;
    [QUserDataField] long _gems;
    [QUserDataField] long _gemsDelay;                   // granted, but their flight to the counter hasn't ended
    [QUserDataField] long _tickets;
    [QUserDataField] int _level = 1;                    // the level to play next
    [QUserDataField] int _finishedLevel;
    [QUserDataField] readonly EnergyData _energy;
    [QUserDataField] string? _userAvatarUrl;
    [QUserDataField] int _todayShowVideoAdCount;
    [QUserDataField] readonly List<int> _passedFTEs = [];
    [QUserDataField] readonly Dictionary<string, int> _passedStories = [];
    [QUserDataField] readonly Dictionary<string, JsonObject> _passedStoriesExtraRecords = [];
    [QUserDataField] readonly bool _removeAds = false;
    [QUserDataField] readonly QM3UserData _m3UserData;
    [QUserDataField] readonly QUserIAPData _iapData;
    [QUserDataField] readonly QDailyTaskData _dailyTaskData;
    [QUserDataField] readonly QMonthlySignInData _monthlySignInData;
    [QUserDataField] readonly QOwnedHousesData _ownedHouses;
    [QUserDataField] readonly QSevenDaysRewardData _sevenDaysData;
    [QUserDataField] int _currentLevelChestId = -1;
    [QUserDataField] int _nameChangedTimes;
    [QUserDataField] string? _currentRunningStory;
    [QUserDataField] readonly QUserMailData _userMailData;
    [QUserDataField] readonly QShareData _shareData = new();
    [QUserDataField] readonly QUserChallengeData _challengeData;
    [QUserDataField] int _dataCreateVersion = CurrentVersion;
    [QUserDataField] string? _facebookId;
    [QUserDataField] string? _facebookName;
    [QUserDataField] bool _hasBoundFb;
    [QUserDataField] int _shownFeatureLevel;
    [QUserDataField] readonly List<string> _popedFeature = [];
    [QUserDataField] readonly string _completeEnd = "1";
#pragma warning restore CS0414

    readonly QUserDataSerializer<QUserData> _serializer = new();
    bool _isInLoading;
    bool _isQuiet;
    int _openGroups;

    /// <summary>A new player's record. The configuration tables must be loaded.</summary>
    public QUserData(IRecordHost? host = null)
    {
        Host = host ?? new BareRecordHost();
        _versionMap = new QUserVersionMap(this);
        _m3UserData = new QM3UserData(this);
        _energy = new EnergyData(this);
        _iapData = new QUserIAPData(this);
        _ownedHouses = new QOwnedHousesData(this);
        _dailyTaskData = new QDailyTaskData(this);
        _monthlySignInData = new QMonthlySignInData(this);
        _sevenDaysData = new QSevenDaysRewardData(this);
        _userMailData = new QUserMailData(this);
        _challengeData = new QUserChallengeData(this);
        var start = QTableManager.Instance.GetGameConfig().entries.FirstOrDefault();
        _coins = start?.InitCoin ?? 0;
        _gems = start?.InitGem ?? 0;
    }

    public IRecordHost Host { get; }

    public event Action? DataChangedEvent;
    public event Action? LoadedEvent;
    public event Action? NameChangedEvent;
    public event Action? AvatarUrlChangedEvent;
    public event Action<long>? CoinChangedEvent;
    public event Action<long>? GemChangedEvent;
    public event Action<long>? TicketChangedEvent;
    public event Action? LevelChangedEvent;
    public event Action? EnergyChangedEvent;
    public event Action<QFurnitureGroupData>? UnlockAFurnitureGroupEvent;
    public event Action? CurRoomBeautyChangedEvent;
    public event Action<QRoomData, QRoomData?>? NewRoomUnlockedEvent;
    public event Action<QHouseData, QHouseData?>? NewHouseUnlockedEvent;
    public event Action<int, bool>? ObtainFurnitureGroupEvent;
    public event Action<int, bool>? ObtainFurnitureEvent;
    public event Action<QRoomData>? RoomDecoratedMarkEvent;

    /// <summary>The last open group of changes has ended.</summary>
    public event Action? ChangeGroupEndedEvent;

    public QUserVersionMap versionMap => _versionMap;
    public EnergyData energyData => _energy;
    public QM3UserData m3UserData => _m3UserData;
    public QUserIAPData iapData => _iapData;
    public QOwnedHousesData ownedHouses => _ownedHouses;
    public QDailyTaskData dailyTaskData => _dailyTaskData;
    public QMonthlySignInData monthlySignInData => _monthlySignInData;
    public QSevenDaysRewardData sevenDaysData => _sevenDaysData;
    public QUserMailData userMailData => _userMailData;
    public QShareData shareData => _shareData;
    public QUserChallengeData challengeData => _challengeData;

    /// <summary>The account as the last login told it; never saved.</summary>
    public Account Account { get; set; } = new();

    // Changes that belong together

    /// <summary>
    /// Opens a group of changes that are saved together or not at all, such as a price and what is bought for it:
    /// <c>using (record.ChangeTogether()) { … }</c>. Every change is counted and announced at once; the file is written
    /// when the outermost group ends.
    /// </summary>
    public ChangeGroup ChangeTogether()
    {
        _openGroups++;
        return new ChangeGroup(this);
    }

    public bool IsChangingTogether => _openGroups > 0;

    public readonly ref struct ChangeGroup(QUserData record)
    {
        public void Dispose()
        {
            if (--record._openGroups == 0) record.ChangeGroupEndedEvent?.Invoke();
        }
    }

    // Balances and level

    public long GetCoins() => _coins;
    public long GetGems() => _gems;
    public long GetGemsDelay() => _gemsDelay;
    public long GetTickets() => _tickets;

    /// <summary>Adds or takes coins, never below 0. The notification carries the amount that was asked for.</summary>
    public void ModifyCoins(long delta)
    {
        _coins = Add(_coins, delta);
        CoinChangedEvent?.Invoke(delta);
        NotifyDataChange();
    }

    public void SetCoins(long val)
    {
        long delta = val - _coins;
        _coins = val;
        CoinChangedEvent?.Invoke(delta);
        NotifyDataChange();
    }

    public void ModifyGems(long delta)
    {
        _gems = Add(_gems, delta);
        GemChangedEvent?.Invoke(delta);
        NotifyDataChange();
    }

    public void ModifyGemsDelay(long delta)
    {
        _gemsDelay += delta;
        NotifyDataChange();
    }

    /// <summary>Adds the gems that were on their way to the balance.</summary>
    public void MergeGemsFromDelay()
    {
        long arrived = _gemsDelay;
        if (arrived == 0) return;
        using (ChangeTogether())
        {
            // Cleared first, so that a write in between can't hold the gems twice.
            _gemsDelay = 0;
            ModifyGems(arrived);
            NotifyDataChange();
        }
    }

    public void ModifyTickets(long delta)
    {
        _tickets = Add(_tickets, delta);
        TicketChangedEvent?.Invoke(delta);
        NotifyDataChange();
    }

    static long Add(long balance, long delta) =>
        delta > 0 && balance > long.MaxValue - delta ? long.MaxValue : Math.Max(0, balance + delta);

    public int GetLevel() => _level;
    public int GetFinishedLevel() => _finishedLevel;

    public void ModifyLevel(int delta) => SetLevel(Math.Max(1, _level + delta));

    public void SetLevel(int level)
    {
        _level = level;
        LevelChangedEvent?.Invoke();
        NotifyDataChange();
    }

    public void SetFinishedLevel(int level)
    {
        _finishedLevel = level;
        NotifyDataChange();
    }

    // Identity, versions and test groups

    public string GetUserId() => _userId ?? "";
    public void SetUserId(string userId) => _userId = userId;

    /// <summary>The id of this installation.</summary>
    public string GetClientId() => Host.DeviceId;

    public string GetUserName() => _userName ?? "";

    public void SetUserName(string name)
    {
        if (name != GetUserName()) StoreName(name);
    }

    /// <summary>Stores a name that the player has chosen, and counts the choice.</summary>
    public void UserChangedName(string name)
    {
        _nameChangedTimes++;
        StoreName(name);
    }

    void StoreName(string name)
    {
        _userName = name;
        NameChangedEvent?.Invoke();
        NotifyDataChange();
    }

    public string? GetAvatarUrl() => _userAvatarUrl;

    public void SetAvatarUrl(string? url)
    {
        _userAvatarUrl = url;
        AvatarUrlChangedEvent?.Invoke();
    }

    public void IncreaseRecordVersion() => _versionMap.IncreaseVersion();

    public long processId => _progressId;
    public long syncId => _syncId;
    public void AssignProgressID() => _progressId++;

    /// <summary>Notes that the server has the post with the number <paramref name="progressId"/>.</summary>
    public void AssignSyncID(long progressId) => _syncId = progressId;

    public int GetRecentLocalStableTime() => _rencentLocalStableTime;
    public void SetRencentLocalStableTime(int time) => _rencentLocalStableTime = time;

    public int abTestGroup
    {
        get => _abTestGroup;
        set
        {
            if (value == _abTestGroup) return;
            _abTestGroup = value;
            Host.StoreAbTestGroup(value);
            NotifyDataChange();
        }
    }

    public int serverAbTestGroup
    {
        get => _serverAbTestGroup;
        set
        {
            if (value == _serverAbTestGroup) return;
            _serverAbTestGroup = value;
            Host.StoreAbTestGroup(value);
            NotifyDataChange();
        }
    }

    public bool serverAbTestGroupUsed
    {
        get => _serverAbTestGroupUsed;
        set
        {
            if (value == _serverAbTestGroupUsed) return;
            _serverAbTestGroupUsed = value;
            NotifyDataChange();
        }
    }

    // What the features keep here

    public int lastRefreshNormalTime { get => _lastRefreshNormalTime; set => _lastRefreshNormalTime = value; } // a new day is no change
    public int currentLevelChestId { get => _currentLevelChestId; set => Store(ref _currentLevelChestId, value); }
    public int nameChangedTimes { get => _nameChangedTimes; set => Store(ref _nameChangedTimes, value); }
    public int shownFeatureLevel { get => _shownFeatureLevel; set => Store(ref _shownFeatureLevel, value); }
    public string? currentRunningStory { get => _currentRunningStory; set => Store(ref _currentRunningStory, value); }
    public bool HasBoundFb { get => _hasBoundFb; set => Store(ref _hasBoundFb, value); }
    public int dataCreateVersion => _dataCreateVersion;

    public string? FacebookId
    {
        get => _facebookId;
        set
        {
            if (!string.IsNullOrEmpty(value) && value != _facebookId) Store(ref _facebookId, value);
        }
    }

    public string? FacebookName
    {
        get => _facebookName;
        set
        {
            if (value != _facebookName) Store(ref _facebookName, value);
        }
    }

    public int GetTodayShowVideoAdCount() => _todayShowVideoAdCount;
    public void SetTodayShowVideoAdCount(int count) => Store(ref _todayShowVideoAdCount, count);

    void Store<T>(ref T field, T value)
    {
        field = value;
        NotifyDataChange();
    }

    // Tutorials, stories and announced features

    public bool IsFTEPassed(int fteId) => _passedFTEs.Contains(fteId);

    /// <summary>Marks a group of tutorial steps as passed, and with it the groups that only lead to it.</summary>
    public void SetFTEPassed(int fteId)
    {
        if (IsTriggerGroup(fteId)) return;
        if (IsNormalGroup(fteId)) _passedFTEs.AddRange(Host.TutorialTriggersOf(fteId));
        _passedFTEs.Add(fteId);
        NotifyDataChange();
    }

    /// <summary>Lessons that only lead into another one.</summary>
    internal static bool IsTriggerGroup(int fteId) => fteId is >= 1000 and <= 1999 && !IsNormalGroup(fteId);

    /// <summary>Lessons of the home screen. Two of them were numbered among the others once.</summary>
    internal static bool IsNormalGroup(int fteId) => fteId is < 1000 or 1008 or 1009;

    public bool IsStoryPassed(string storyId) => _passedStories.ContainsKey(storyId);

    /// <summary>The option that was chosen in a story; -1 when the story has not been passed.</summary>
    public int GetPassedStoryOptionId(string storyId) => _passedStories.GetValueOrDefault(storyId, -1);

    public void SetStoryPassed(string storyId, int para)
    {
        _passedStories[storyId] = para;
        NotifyDataChange();
    }

    public void SetStoryExtraRecords(string storyId, JsonObject extra)
    {
        _passedStoriesExtraRecords[storyId] = extra;
        NotifyDataChange();
    }

    /// <summary>What a story has noted; a new object, which isn't kept, when it has noted nothing.</summary>
    public JsonObject GetStoryExtraRecords(string storyId) => _passedStoriesExtraRecords.GetValueOrDefault(storyId) ?? [];

    public void AddPopedFeature(string id)
    {
        if (IsFeaturePoped(id)) return;
        _popedFeature.Add(id);
        NotifyDataChange();
    }

    public bool IsFeaturePoped(string id) => _popedFeature.Contains(id);

    // Notifications that the parts of the record raise

    public void NotifyDataChange() => DataChangedEvent?.Invoke();
    public void NotifyEnergyDataChanged() => EnergyChangedEvent?.Invoke();
    public void NotifyCurRoomBeautyChanged() => CurRoomBeautyChangedEvent?.Invoke();
    public void NotifyUnlockAFurnitureGroup(QFurnitureGroupData group) => UnlockAFurnitureGroupEvent?.Invoke(group);
    public void NotifyNewRoomUnlocked(QRoomData room, QRoomData? previous) => NewRoomUnlockedEvent?.Invoke(room, previous);
    public void NotifyNewHouseUnlocked(QHouseData house, QHouseData? previous) => NewHouseUnlockedEvent?.Invoke(house, previous);
    public void NotifyObtainFurnitureGroup(int id, bool isSpecial) => ObtainFurnitureGroupEvent?.Invoke(id, isSpecial);
    public void NotifyObtainFurniture(int id, bool isSpecial) => ObtainFurnitureEvent?.Invoke(id, isSpecial);
    public void NotifyRoomDecoratedMark(QRoomData room) => RoomDecoratedMarkEvent?.Invoke(room);

    internal void LogError(string message)
    {
        if (!_isQuiet) Host.LogError(message);
    }

    // JSON

    public static bool IsCompleteJson(JsonNode? json) => json?.GetValueKind() == JsonValueKind.Object;

    /// <summary>True while the record is filled: its changes then are no changes of the player's.</summary>
    public bool IsInLoading() => _isInLoading;

    public JsonObject ToJson()
    {
        var json = _serializer.ToJson(this);
        // The end marker of a complete record stays the last member, after those that this version doesn't know.
        json.Remove(nameof(_completeEnd));
        json[nameof(_completeEnd)] = _completeEnd;
        return json;
    }

    /// <summary>
    /// Takes over the values that the object holds. An exception says that it can't be read, and that nothing has changed.
    /// </summary>
    public void FromJson(JsonObject? json)
    {
        if (json != null) Fill(json, isWhole: false);
    }

    /// <summary>Replaces every value by that of another record. This one and its parts stay the same objects.</summary>
    public void TakeOver(QUserData other) => Fill(other.ToJson(), isWhole: true);

    /// <summary>Fills the record and announces it.</summary>
    public void Load(JsonObject json)
    {
        FromJson(json);
        NotifyLoaded();
    }

    /// <summary>Gives a new player the first room to be in. That is no change of the player's, so it isn't counted.</summary>
    public void Begin()
    {
        _isInLoading = true;
        if (_ownedHouses.currentHouse is { currentRoom: null }) _ownedHouses.setFirstRoomAsCurrentOne();
        _isInLoading = false;
    }

    /// <summary>
    /// Who heard a story before it gave a place for furniture, too, gets the place with the piece, and at the latest when it is on offer:
    /// no coins can buy it, and it would keep all others from being offered. The tables tell every device the same, so it isn't counted
    /// as a change.
    /// </summary>
    public void GivePlacesOfPresents()
    {
        _isInLoading = true;
        foreach (QTableFurnitureGroup.Entry place in QGameTableTools.GetFurnitureGroupsFromStories(this))
            if (_ownedHouses.GetFurGroupDataById(place.Id) is { decorated: false, ownedAFurniture: true } or { unlocked: true })
                _ownedHouses.obtainFurnitureGroup(place);
        _isInLoading = false;
    }

    public void NotifyLoaded() => LoadedEvent?.Invoke();

    void Fill(JsonObject json, bool isWhole)
    {
        _isInLoading = true;
        try
        {
            // A dry run on a scratch record, so that a failure leaves this one unchanged. The dry run also logs every fault.
            new QUserData(Host) { _isInLoading = true }.Read(json);
            _isQuiet = true;
            if (isWhole) _serializer.Clear(this);
            Read(json);
            Host.StoreAbTestGroup(_abTestGroup);
        }
        finally
        {
            _isQuiet = false;
            _isInLoading = false;
        }
    }

    void Read(JsonObject json)
    {
        _serializer.FromJson(this, json);
        if (!json.ContainsKey(nameof(_dataCreateVersion))) _dataCreateVersion = 0;
    }

    // For developers

    public void SwapStoryAndFTEData()
    {
        _passedStories.Clear();
        SwapFTEData();
    }

    public void SwapFTEData()
    {
        _passedFTEs.Clear();
        NotifyDataChange();
    }

    public void DebugSetAllFTEData()
    {
        foreach (int group in Host.TutorialGroups) SetFTEPassed(group);
    }

    public void DebugSetAllStoryPassed()
    {
        foreach (var story in QTableManager.Instance.GetStory().entries) SetStoryPassed(story.Id, 0);
    }
}

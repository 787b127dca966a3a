using GameEvents;
using static FernWick.Game.QUserData;

namespace FernWick.Game;

/// <summary>Grants what is picked from a chest, takes the price of its other cards, and keeps the chain of level chests.</summary>
public sealed class QChestLogic : QLogicBase
{
    /// <summary>The answer of <see cref="LevelToOpenCurrentLevelChest"/> when no level is lacking.</summary>
    public const int Openable = -1;

    const int NotStarted = -1, FirstChest = 1;
    const int LevelsBeyondTheLast = 5;

    int _currentLevelChestId = NotStarted;

    /// <summary>-1 until the player has reached the level of chests.</summary>
    public int CurrentLevelChestId
    {
        get
        {
            RefreshCurrentLevelChest();
            return _currentLevelChestId;
        }
    }

    protected override void registerEvents()
    {
        Listen<UserDataProps.Level>(_ => RefreshCurrentLevelChest());
        Listen<PickAllChestByGem>(e => PayForCards(e.chestType, e.chestId, e.fromPos));
        Listen<ClaimChest>(e =>
        {
            if (e.chestType == QChestType.LEVEL) OpenCurrentLevelChest(e.chestId, e.pickedRewards);
            else OpenChallengeChest(e.chestId, e.pickedRewards);
        });
    }

    protected override void OnStarted() => RefreshCurrentLevelChest();

    public void RefreshCurrentLevelChest()
    {
        _currentLevelChestId = Player.currentLevelChestId;
        if (_currentLevelChestId == NotStarted && IsLevelChestUnlocked()) Player.currentLevelChestId = _currentLevelChestId = FirstChest;
    }

    public bool IsLevelChestUnlocked() => Player.GetLevel() >= QGameRuntime.Instance.GameConfig.LevelChestUnlockLv;

    /// <summary>After the chain's last chest this is a level that nobody reaches.</summary>
    public int LevelToOpenCurrentLevelChest()
    {
        if (_currentLevelChestId == NotStarted) return Openable;
        if (TryToGetLevelChest(_currentLevelChestId) is not { } chest) return QGameTableTools.GetMaxLevel() + LevelsBeyondTheLast;
        return Player.GetLevel() < chest.NeedLevel ? chest.NeedLevel : Openable;
    }

    public QTableLevelChest.Entry? TryToGetLevelChest(int id) => QTableManager.Instance.GetLevelChestByID(id);

    public int PickOneRewardFromChest(QChestConfig chestConfig) => chestConfig.SlotOf((float)QRandom.NextDouble());

    /// <summary>The first claim of a chest moves the chain on; that of its paid cards only grants.</summary>
    public void OpenCurrentLevelChest(int openedChestId, Dictionary<int, int> pickedRewards)
    {
        using var together = Player.ChangeTogether();
        if (CurrentLevelChestId == NotStarted) return;
        if (openedChestId == _currentLevelChestId)
        {
            if (TryToGetLevelChest(openedChestId) is not { } chest) return;
            Player.currentLevelChestId = _currentLevelChestId = chest.NextChestId;
        }
        ClaimChestReward(pickedRewards, QChestType.LEVEL);
        Player.NotifyDataChange();
        Send(ChestStatusUpdated.Create());
    }

    /// <summary>The challenge's progress, which its listener notes, is saved in one write with the rewards.</summary>
    public void OpenChallengeChest(int openedChestId, Dictionary<int, int> pickedRewards)
    {
        using var together = Player.ChangeTogether();
        ClaimChestReward(pickedRewards, QChestType.CHALLENGE);
        Send(ChallengeChestOpened.Create(openedChestId));
    }

    /// <summary>Grants the rewards, but freezes their counters until the rewards fly; the gems can't be spent before, either.</summary>
    public void ClaimChestReward(Dictionary<int, int> pickedRewards, QChestType chestType)
    {
        foreach ((int itemId, int count) in pickedRewards)
        {
            Log.Warning($"Do picked here, item {itemId}, count {count}");
            if (QTableManager.Instance.GetItemByID(itemId) is not { } item) continue;
            ItemType kind = QUserDataUtils.GetSubType(item);
            if (kind != ItemType.GEM) Send(UserResSyncPause.Create(kind));
            Send(UserAddItem.Create(itemId, count, SourceOf(chestType), delayed: kind == ItemType.GEM));
        }
    }

    static void PayForCards(QChestType chestType, int chestId, Vector2 button)
    {
        int price = QChestConfig.CreateChestConfig(chestType, chestId).GetAllNeedGem;
        Send(UserCheckAndCostItem.Create(ItemType.GEM, price, isPaid =>
        {
            if (!isPaid) return;
            Send(DoPickAll.Create("gem"));
            Send(FlyUserResourceAnim.Create(QGameTableTools.GetItemIdOfType(ItemType.GEM), button, price, null, isReverse: true));
        }, SourceOf(chestType)));
    }

    static string SourceOf(QChestType chestType) => chestType == QChestType.LEVEL ? "level_chest" : "challenge_chest";
}

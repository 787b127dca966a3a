namespace FernWick.Game;

/// <summary>What a daily quest counts.</summary>
public enum QDailyTaskType
{
    ChanllengeNLevels = 1,
    PassNLevels = 2,
    CombineElementsNTimes = 3,
    UsePreBoosterNTimes = 4,
    UseInGameBoosterNTimes = 5,
    MonthlySignIn = 6,
    SendNEnergies = 7,
    UnlockNFurnitures = 8,
    ShareNTimes = 9,
    CostNCoins = 10,
    CostNDiamonds = 11,
    /// <summary>No game event advances this kind of quest.</summary>
    BuyNSpecialFurnitures = 12,
    Purchase = 13,
}

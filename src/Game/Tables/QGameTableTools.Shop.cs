namespace FernWick.Game;

/// <summary>Questions about what the shop sells.</summary>
public static partial class QGameTableTools
{
    public const string IAP_TYPE_GEM = "gem";
    public const string IAP_TYPE_PACKAGE = "package";
    public const string IAP_TYPE_BEGINNER = "beginner";
    public const string IAP_TYPE_LIMITED = "limited";

    /// <summary>The packs for beginners in their order.</summary>
    public static QTableIapStore.Entry[] GetBeginnerPackEntries() =>
        Lookups.BeginnerPacks ??= [.. QTableManager.Instance.GetIapStore().entries
            .Where(row => row.Type == IAP_TYPE_BEGINNER && row.IsShow == 1).OrderBy(row => row.Order)];

    public static bool IsPackWithItems(QTableIapStore.Entry row)
    {
        bool isAny = false;
        row.ForAllBoosters((_, count) => isAny |= count > 0);
        return isAny;
    }

    public static bool IsBeginnerPackUnlocked(QUserData user) =>
        QTableManager.Instance.GetGameConfigByID(1) is { } config && user.GetLevel() >= config.BeginnerPackRecommendLevel;

    public static int GetPurchaseCount(QTableIapStore.Entry row, QUserData user) => user.iapData.GetProductBuyCount(row.Id);
    public static bool IsProductTriggered(QTableIapStore.Entry row, QUserData user) => user.iapData.IsProductTriggered(row.Id);

    /// <summary>Seconds until the offer ends; 1 for one without an end.</summary>
    public static int GetPackLeftTime(QTableIapStore.Entry row, QUserData user) => row.LimitdTime < 1
        ? 1
        : Math.Max(0, user.iapData.GetProductActiveTime(row.Id) + row.LimitdTime - user.Host.Now);

    /// <summary>Whether the product can be bought now.</summary>
    public static bool IsProductActive(QTableIapStore.Entry row, QUserData user)
    {
        if (row.BuyLimitType > 0 && GetPurchaseCount(row, user) > 0 || GetPackLeftTime(row, user) < 1) return false;
        return row.Type != IAP_TYPE_LIMITED || IsProductTriggered(row, user);
    }

    public static bool HasActiveBeginnerPack(QUserData user) =>
        GetBeginnerPackEntries().Any(row => GetPackLeftTime(row, user) > 0 && GetPurchaseCount(row, user) == 0);
}

namespace FernWick.Game;

/// <summary>Questions about what the shop sells.</summary>
public static partial class QGameTableTools
{
    public const string IAP_TYPE_GEM = "gem";
    public const string IAP_TYPE_PACKAGE = "package";
    public const string IAP_TYPE_BEGINNER = "beginner";
    public const string IAP_TYPE_LIMITED = "limited";

    static QTableIapStore.Entry[]? _beginnerPackEntries;

    /// <summary>The packs for beginners in their order.</summary>
    public static QTableIapStore.Entry[] GetBeginnerPackEntries() =>
        _beginnerPackEntries ??= [.. QTableManager.Instance.GetIapStore().entries
            .Where(row => row.Type == IAP_TYPE_BEGINNER && row.IsShow == 1).OrderBy(row => row.Order)];

    public static bool IsPackWithItems(QTableIapStore.Entry row)
    {
        bool isAny = false;
        row.ForAllBoosters((_, count) => isAny |= count > 0);
        return isAny;
    }

    public static bool IsBeginnerPackUnlocked(QUserData user) =>
        QTableManager.Instance.GetGameConfigByID(1) is { } config && user.GetLevel() >= config.BeginnerPackRecommendLevel;
}

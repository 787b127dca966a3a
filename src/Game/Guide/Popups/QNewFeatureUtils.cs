namespace FernWick.Game;

/// <summary>Tells from the table new_feature which features the player has reached.</summary>
public static class QNewFeatureUtils
{
    public const string Feature_Daily_Quest = "daily_quest";
    public const string Feature_Seven_Days_Login = "seven_days_login";
    public const string Feature_Monthly_Sign_In = "monthly_sign_in";
    public const string Feature_Weekly_Challenge = "weekly_challenge";

    const int LastVersionWithoutChallenge = 12;

    static QUserData Player => QGameRuntime.Instance.userData;

    /// <summary>A feature without a row never opens.</summary>
    public static bool IsFeatureUnlocked(string featureId) =>
        QTableManager.Instance.GetNewFeatureByID(featureId) is { } feature && Player.GetLevel() >= feature.UnlockLevel && HasRoom(feature);

    /// <summary>The first feature that opens at exactly that level.</summary>
    public static QTableNewFeature.Entry? GetEntryOpenByLevel(int level) =>
        QTableManager.Instance.GetNewFeature().entries.FirstOrDefault(feature => feature.UnlockLevel == level && HasRoom(feature));

    /// <summary>The weekly challenge, for a player who had passed its level before it existed and hasn't been told of it.</summary>
    public static QTableNewFeature.Entry? GetSpecialCheckFeature()
    {
        bool isDue = Player.dataCreateVersion <= LastVersionWithoutChallenge
            && IsFeatureUnlocked(Feature_Weekly_Challenge)
            && !Player.IsFeaturePoped(Feature_Weekly_Challenge)
            && Player.challengeData.state == QUserChallengeData.State.OPEN;
        return isDue ? QTableManager.Instance.GetNewFeatureByID(Feature_Weekly_Challenge) : null;
    }

    static bool HasRoom(QTableNewFeature.Entry feature) =>
        QTableManager.Instance.GetRoomByID(feature.RequestRoomId) is not { } room || Player.ownedHouses.isRoomUnlocked(room);
}

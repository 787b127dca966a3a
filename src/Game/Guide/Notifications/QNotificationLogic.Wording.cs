using static FernWick.Game.QNewFeatureUtils;
using static FernWick.Game.QPlatformUtils;

namespace FernWick.Game;

/// <summary>What a reminder says: the best thing that will be waiting for the player at its time.</summary>
public sealed partial class QNotificationLogic
{
    const string DEFAULT_ANDROID_TID = "TID_NOTIFICATION_TITLE_ANDROID";
    const int ANDROID_VERSION_TO_SUPPORT_CUSTOM_TITLE = 7, ANDROID_VERSION_TO_SUPPORT_EMOJ = 6;

    /// <summary>The word in the ids of all its texts.</summary>
    const string platform = "ANDROID";

    /// <summary>Takes the text ids without their common prefix.</summary>
    sealed class Wording(string title, string text)
    {
        const string Prefix = "TID_NOTIFICATION_";

        public string Title => QLocalizationManager.Instance.Translate(Prefix + title);
        public string Text => QLocalizationManager.Instance.Translate(Prefix + text);

        /// <summary>A text that is missing translates to its id.</summary>
        public bool IsTranslated => Title != Prefix + title && Text != Prefix + text;
    }

    static Wording EnergyWording() => new($"ENERGY_TITLE_{platform}", $"{platform}_ENERGY_{QRandom.NextRandom(1, 4)}");

    static Wording AwakeWording(int number) => new($"AWAKE_TITLE_{platform}", $"{platform}_AWAKE_{number}");

    static Wording? NoonWording(int seconds)
    {
        if (IsFeatureUnlocked(Feature_Seven_Days_Login) && Player.sevenDaysData.HasNewRewardInFuture(seconds))
            return new($"7DAYS_TITLE_{platform}", $"7DAYS_BONUS_{platform}");
        if (IsFeatureUnlocked(Feature_Monthly_Sign_In) && Player.monthlySignInData.HasUnclaimedInFuture(seconds))
            return new($"BONUS_TITLE_{platform}", $"DAILY_BONUS_{platform}");
        if (IsFeatureUnlocked(Feature_Daily_Quest) && !Player.dailyTaskData.IsSmallestDailyChestOpenableInFuture(seconds))
            return new($"QUEST_TITLE_{platform}", $"QUEST_CHEST_BONUS_{platform}");
        if (Player.energyData.hasNonEmptyEnergyInFuture(seconds))
            return new($"NORMAL_TITLE_1_{platform}", $"NORMAL_{platform}_{QRandom.NextRandom(1, 4)}");
        return null;
    }

    static Wording? EveningWording(int seconds)
    {
        if (IsFeatureUnlocked(Feature_Daily_Quest) && Player.dailyTaskData.HasUnclaimedRewardIncludingChestAndActivityInFuture(seconds))
            return new($"QUEST_TITLE_{platform}", $"QUEST_BONUS_{platform}");
        if (Player.energyData.hasFullEnergyInFuture(seconds))
            return new($"ENERGY_TITLE_{platform}", $"ENERGY_{platform}");
        if (Player.energyData.hasNonEmptyEnergyInFuture(seconds))
            return new($"NORMAL_TITLE_2_{platform}", $"NORMAL_{platform}_{QRandom.NextRandom(4, 7)}");
        return null;
    }

    /// <summary>Old systems show neither a title of the game's own nor emoji.</summary>
    public static sNotification CreateNotification(int id, int seqId, int endTime, string title, string text)
    {
        string[] version = QPlatformUtils.Instance.GetPlatformVersion().Split('.', StringSplitOptions.RemoveEmptyEntries);
        int? major = int.TryParse(version.FirstOrDefault(), out int number) ? number : null;
        if (major is null && version.Length > 0) Log.Info($"The platform's version '{version[0]}' is no number.");
        return new()
        {
            id = id,
            seqId = seqId,
            endTime = endTime,
            seconds = endTime - QTimeUtils.GetLocalNowTime(),
            title = major >= ANDROID_VERSION_TO_SUPPORT_CUSTOM_TITLE ? title : QLocalizationManager.Instance.Translate(DEFAULT_ANDROID_TID),
            text = major < ANDROID_VERSION_TO_SUPPORT_EMOJ ? string.Concat(text.Where(letter => !char.IsSurrogate(letter))) : text,
            extra = $"{{id : {id}}}",
        };
    }
}

using QMatch3;

namespace FernWick.Game;

/// <summary>The logic of every feature. A logic that isn't listed here doesn't run.</summary>
static class Features
{
    /// <summary>In the order in which they are made and activated. Of several that hear one event, the last runs first.</summary>
    public static IReadOnlyList<Action<QGameRuntime>> InOrder { get; } =
    [
        // The player's record
        Add<QUserDataLogic>,
        // The game as a whole
        Add<QGameLogic>,
        // Login
        Add<QLoginLogic>,
        // Beginner packs
        Add<QBeginnerPackLogic>,
        // Home
        Add<QGameHomeLogic>,
        // A level on the screen
        Add<QEraseLogic>,
        // Beginning and settling a level
        Add<QEraseGameLogic>,
        // Friends
        Add<QSocialLogic>,
        // Music and sounds
        Add<QAudioLogic>,
        // Pop-ups
        Add<QPopDialogLogic>,
        // Daily quests
        Add<QDailyTaskLogic>,
        // Level chests
        Add<QChestLogic>,
        // Lessons
        Add<QIntroLogic>,
        // Advertisements
        Add<QAdLogic>,
        // Asking for a rating
        Add<QRatingLogic>,
        // Presents of the first seven days
        Add<QSevenDaysRewardLogic>,
        // Stories
        Add<QStoryLogic>,
        // Notifications
        Add<QNotificationLogic>,
        // Sharing
        Add<QShareLogic>,
        // Mail
        Add<QMailLogic>,
        // Photos
        Add<QTakePhotoLogic>,
        // The choice between two records
        Add<QAccountLogic>,
        // The month's calendar
        Add<QMonthlySignInLogic>,
        // The funnel of a new installation
        Add<QFunnelLogic>,
        // The list of rooms
        Add<QRoomChapterLogic>,
        // Analytics
        Add<QBiLogic>,
        // Announcing new features
        Add<QNewFeatureLogic>,
        // Content updates
        Add<QResourceLogic>,
        // The weekly challenge
        Add<QChallengeLogic>,
    ];

    static void Add<TLogic>(QGameRuntime game) where TLogic : QLogicBase, new() => game.AddLogicInactive<TLogic>();
}

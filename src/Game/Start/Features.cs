using QMatch3;

namespace FernWick.Game;

/// <summary>The logic of every feature. A logic that isn't listed here doesn't run.</summary>
static class Features
{
    /// <summary>In the order in which they are made and activated. Of several that hear one event, the last runs first.</summary>
    public static IReadOnlyList<Action<QGameRuntime>> InOrder { get; } =
    [
        Add<QUserDataLogic>,
        Add<QGameLogic>,
        Add<QLoginLogic>,
        Add<QBeginnerPackLogic>,
        Add<QGameHomeLogic>,
        Add<QEraseLogic>,           // plays a level
        Add<QEraseGameLogic>,       // begins and settles levels
        Add<QSocialLogic>,
        Add<QAudioLogic>,
        Add<QPopDialogLogic>,
        Add<QDailyTaskLogic>,
        Add<QChestLogic>,           // level chests
        Add<QIntroLogic>,           // lessons
        Add<QAdLogic>,
        Add<QRatingLogic>,
        Add<QSevenDaysRewardLogic>,
        Add<QStoryLogic>,
        Add<QNotificationLogic>,
        Add<QShareLogic>,
        Add<QMailLogic>,
        Add<QTakePhotoLogic>,
        Add<QAccountLogic>,         // lets the player reconnect, and choose between two records
        Add<QMonthlySignInLogic>,
        Add<QFunnelLogic>,          // reports how far newcomers get
        Add<QRoomChapterLogic>,
        Add<QBiLogic>,
        Add<QNewFeatureLogic>,
        Add<QResourceLogic>,
        Add<QChallengeLogic>,
    ];

    static void Add<TLogic>(QGameRuntime game) where TLogic : QLogicBase, new() => game.AddLogicInactive<TLogic>();
}

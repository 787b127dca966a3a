/*
 * Shows the time left through a countdown that follows the challenge's state, and opens the map
 * once the dialog has closed.
 */
namespace FernWick.Game;

/// <summary>Announces this weekend's challenge and leads to its map.</summary>
public sealed class QWeeklyChallengeDetailDialog : QGameDialogBase
{
    public Label timeLabel = null!;

    protected override void OnStarted()
    {
        var countdown = new ChallengeCountdown(Node, ShowTimeLeft) { CoarseStep = QChallengeHelper.HOUR_SECONDS };
        Listen<ChallengeProps.State>(countdown.Follow);
    }

    /// <summary>
    /// The product comes first: 432000 / 2 = 216000 seconds, two and a half days.
    /// </summary>
    public override void ShowSample() => ShowTimeLeft(QChallengeHelper.DAY_SECONDS * 5 / 2);

    void ShowTimeLeft(int seconds) =>
        QLocalizeLabel.SetText(timeLabel, "TID_CODE_WEEKLY_CH_LEFT_TIME_DESC", GameUtils.DurationToHMSOrDayHour(seconds));

    public void OnGo() => CloseThen(() => Send(GameEvents.EnterChallenge.Create(QChallengeChangePositionReason.INIT, true, null)));
}

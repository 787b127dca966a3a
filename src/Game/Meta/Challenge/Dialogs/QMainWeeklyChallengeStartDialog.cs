/*
 * Shows the configured starting moves; pressing start closes the dialog and then runs the
 * follow-up.
 */
namespace FernWick.Game;

/// <summary>Hands over the starting moves of a new challenge.</summary>
public sealed class QMainWeeklyChallengeStartDialog : QGameDialogBase
{
    public Label initMoveLabel = null!;

    protected override void OnStarted() => initMoveLabel.Text = $"{QGameRuntime.Instance.GameConfig.WeeklyChStartMoves}";

    public void OnStart() => CloseThen(() =>
    {
        // Cleared before the red mark is updated, so that the update meets the new state.
        Player.challengeData.isNew = false;
        QGameRuntime.Instance.GetLogic<QChallengeLogic>()?.UpdateRedMark();
        Send(GameEvents.ChallengeSyncStepWithAnim.Create(Vector2.Zero));
    });
}

namespace FernWick.Game;

/// <summary>The time until moves come back; empty while none are recovering. Its node needs a label.</summary>
public sealed class QChallengeStepCountDownLabel : QUserResourceTarget
{
    public override bool Takes(QUserData.ItemType type) => type == QUserData.ItemType.CHALLENGE_STEP;

    protected override void OnStarted()
    {
        if (Node.Get<Label>() is not { } label) return;
        var countdown = new ChallengeCountdown(Node, seconds => label.Text = GameUtils.DurationToHMS(seconds));
        Listen<ChallengeProps.StepLeft>(e =>
        {
            label.Text = "";
            countdown.RunUntil(e.isInRecovery ? e.recoveryTime : null);
        });
    }
}

namespace FernWick.Game;

/// <summary>Sells the moves that are still recovering, for gems. The dialog closes when the recovery ends.</summary>
public sealed class QMainWeeklyChallengeMoveRecoverPurchaseDialog : QGameDialogBase
{
    public Label stepLabel = null!, priceLabel = null!;

    bool _isSample;

    protected override void OnStarted()
    {
        QTableGameConfig.Entry config = QGameRuntime.Instance.GameConfig;
        stepLabel.Text = $"+{config.WeeklyChMovesRcvNum}";
        priceLabel.Text = $"{config.WeeklyChMovesRcvGem}";
        Listen<ChallengeProps.StepLeft>(e => { if (!e.isInRecovery && !_isSample) CloseDialog(); });
    }

    public override void ShowSample() => _isSample = true;

    public void OnBuy() => Send(GameEvents.ChallengeBuyStep.Create(isPaid => { if (isPaid) CloseDialog(); }, Vector2.Zero));
}

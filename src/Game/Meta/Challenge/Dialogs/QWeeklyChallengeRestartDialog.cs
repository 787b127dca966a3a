/*
 * Shows the price and the starting moves, then takes the gems and asks for the reset, in that
 * order.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>Offers to begin the whole challenge again, once, for gems.</summary>
public sealed class QWeeklyChallengeRestartDialog : QGameDialogBase
{
    public Label initStepLabel = null!, priceLabel = null!;

    static QTableGameConfig.Entry Config => QGameRuntime.Instance.GameConfig;

    protected override void OnStarted()
    {
        priceLabel.Text = $"{Config.WeeklyChPlayRestartGem}";
        initStepLabel.Text = $"{Config.WeeklyChStartMoves}";
    }

    public void OnRestart()
    {
        // A challenge that has been reset before is turned away here, before any gems are asked
        // for; a failed payment leaves the dialog open.
        if (Player.challengeData.resetTimes >= 1) return;
        Send(UserCheckAndCostItem.Create(QUserData.ItemType.GEM, Config.WeeklyChPlayRestartGem, isPaid =>
        {
            if (!isPaid) return;
            CloseDialog();
            Send(ChallengeReset.Create());
        }, "challenge_reset"));
    }
}

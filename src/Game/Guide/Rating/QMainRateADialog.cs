/*
 * A yes hands the callback on to the second question, whereas a no or a plain close reports,
 * starts the waiting time and calls it.
 */
using GameEvents;

namespace FernWick.Game;

/// <summary>Asks whether the player enjoys the game.</summary>
public sealed class QMainRateADialog : RateDialog
{
    public void OnLoveIt()
    {
        Send(QGB_SendSystemTapBi.Create("enjoy_yes"));
        CloseThen(() => Send(PopUpRateBDialog.Create(_onCloseCallback)));
    }

    public void OnNotReally() => OnClose();

    public override void OnClose() => Decline("enjoy_no");
}

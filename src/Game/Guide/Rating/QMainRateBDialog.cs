namespace FernWick.Game;

/// <summary>Offers the game's page in the store to a player who enjoys it.</summary>
public sealed class QMainRateBDialog : RateDialog
{
    /// <summary>Whether a rating follows can't be known, so this counts as a no too.</summary>
    public void OnRate()
    {
        QGameRuntime.Instance.RateApp();
        Prompt("TID_UI_THANK_YOU");
        OnClose();
    }

    protected override bool IsConfirmedByKey => false;

    public void OnNoThanks() => OnClose();

    public override void OnClose() => Decline("rate_no");
}

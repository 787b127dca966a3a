/*
 * Shows a reward's icon and amount with the number of videos left, and reports whether the player
 * asked for another video. init fills the view, and both receive methods only close it. The claim
 * event leaves from the OnPop callback, so it follows the close rather than the click.
 */
namespace FernWick.Game;

/// <summary>Shows the gems that a video has earned. They are the player's already, and fly when it closes.</summary>
public sealed class QMainVideoRewardDialog : QGameDialogBase
{
    public Image uiPriceIcon = null!;
    public Label uiPriceNumber = null!, uiRemainingTimes = null!;
    public Node uiReceiveAndWatchGo = null!;

    bool _watchAgain;

    public void init(string? priceIconSprite, int priceNumber, int remainingTimes)
    {
        if (!string.IsNullOrEmpty(priceIconSprite)) uiPriceIcon.SetPicture(priceIconSprite);
        uiPriceNumber.Text = $"x{priceNumber}";
        QLocalizeLabel.SetText(uiRemainingTimes, "TID_CODE_REMAINING_VIDEO_TIME", remainingTimes);
        uiRemainingTimes.Node.SetActive(remainingTimes > 0);
        uiReceiveAndWatchGo.SetActive(remainingTimes > 0);
    }

    public void onReceive() => CloseDialog();

    public void onReceiveAndWatch()
    {
        // Set before closing, because the pop callback reads the flag to build the claim event.
        _watchAgain = true;
        CloseDialog();
    }

    public override void OnBackKey() => OnClose();

    public override float OnPop(Action? callback) => base.OnPop(() =>
    {
        callback?.Invoke();
        Send(GameEvents.QGA_ClaimRvGemRewards.Create(_watchAgain));
    });

    protected override bool IsConfirmedByKey => false;
    public override void ShowSample() => init("Icons/gems_2", 15, 4);
}

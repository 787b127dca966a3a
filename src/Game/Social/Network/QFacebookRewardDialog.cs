using GameEvents;

namespace FernWick.Game;

/// <summary>The gems for the first login to the social network. They are granted when the player closes it.</summary>
public sealed class QFacebookRewardDialog : QGameDialogBase
{
    public Label rewardLabel = null!;
    public Node flyOrigin = null!;

    static int Reward => QGameRuntime.Instance.GameConfig.FbGemReward;

    protected override void OnStarted() => rewardLabel.Text = QLocalizationManager.Instance.FormatInt(Reward);

    void OnOK() => OnClose();

    public override void OnClose()
    {
        CloseDialog();
        if (Player.HasBoundFb) return;
        using var together = Player.ChangeTogether();
        Player.HasBoundFb = true;
        Send(UserAddItemWithAnim.Create(QUserData.ItemType.GEM, Reward, "fb_login", flyOrigin.WorldPosition));
    }
}

using GameEvents;

namespace FernWick.Game;

/// <summary>Invites the player to log in to the social network, with its reward while that is still to be had.</summary>
public sealed class QFacebookGuideDialog : QGameDialogBase
{
    public Label txtFbCoinReward = null!;
    public Node reward = null!;

    protected override void OnStarted()
    {
        txtFbCoinReward.Text = $"{QGameRuntime.Instance.GameConfig.FbGemReward}";
        reward.SetActive(!Player.HasBoundFb);
    }

    void OnGo()
    {
        OnClose();
        Send(SocialManualLogin.Create(SocialManualLogin.FromWhere.guide));
    }
}

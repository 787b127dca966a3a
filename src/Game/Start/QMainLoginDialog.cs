using GameEvents;

namespace FernWick.Game;

/// <summary>The loading screen: shows how far the start has come, then begins the login.</summary>
public sealed class QMainLoginDialog : QGameDialogBase
{
    /// <summary>Seconds in which the bar follows a step of the start.</summary>
    const float Follow = 0.25f;

    /// <summary>Shows while the game loads.</summary>
    public ProgressBar loadingNode = null!;

    public void SetLoadingProgress(float p)
    {
        if (p < 1) loadingNode.MoveTo(p, Follow, Ease.OutQuad);
        else loadingNode.Value = 1;
    }

    /// <summary>The game is loaded.</summary>
    public void StartAuth()
    {
        loadingNode.Node.SetActive(false);
        Send(StartLogin.Create());
    }

    protected override void OnDestroyed() => Log.Info("destroy login dialog");
}

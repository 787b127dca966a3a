namespace FernWick.Game;

public partial class QNetworkLogic : QLogicBase
{
    public enum NetworkEnv { DEFAULT, IN_MATCHING, IN_GAMING }

    /// <summary>Where the player goes back to after a reconnection.</summary>
    public sealed class ReconnectEnv
    {
        public string mainDialogPage = "";
    }
}

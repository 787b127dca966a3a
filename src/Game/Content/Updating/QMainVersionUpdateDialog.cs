namespace FernWick.Game;

/// <summary>Asks the player to fetch a newer program from the store.</summary>
public sealed class QMainVersionUpdateDialog : QComponentBase
{
    public string animClose = "";

    public void OnUpdate() => World.Get<Platform>().Open(QGameConfig.ShopUpdateUrl);
    public void OnClose() => PlayAnimation(animClose, Node.Destroy);
}

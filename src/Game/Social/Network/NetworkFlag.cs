namespace FernWick.Game;

/// <summary>
/// Shows the social network's name in the label below it, so that the practice network is recognised as such. Hidden without a network.
/// </summary>
public sealed class NetworkFlag : Component
{
    public Label label = null!;

    protected override void OnStarted()
    {
        if (World.Find<ISocialNetwork>() is { } network) QLocalizeLabel.SetText(label, network.TitleId);
        else Node.SetActive(false);
    }
}

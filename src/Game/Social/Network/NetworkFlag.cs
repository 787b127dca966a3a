namespace FernWick.Game;

/// <summary>Names the social network in the label below it, so that a practice is known for one. Hidden without a network.</summary>
public sealed class NetworkFlag : Component
{
    public Label label = null!;

    protected override void OnStarted()
    {
        if (World.Find<ISocialNetwork>() is { } network) QLocalizeLabel.SetText(label, network.TitleId);
        else Node.SetActive(false);
    }
}

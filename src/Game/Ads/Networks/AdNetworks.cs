namespace FernWick.Game;

/// <summary>The three ad networks that the game drives. With none at all, no advertisement is shown and no video is offered.</summary>
public sealed class AdNetworks
{
    public static AdNetworks Current => World.Current.Get<AdNetworks>();

    public IAdNetwork? Admob { get; init; }
    public IAdNetwork? IronSource { get; init; }
    public IAdNetwork? EngineAds { get; init; }

    public bool Exist => (Admob ?? IronSource ?? EngineAds) is not null;

    /// <summary>Whether a video could come now. Looking for the internet is slow, so it is done only when all networks need it.</summary>
    public bool AreReachable =>
        Exist && (IsLocal(Admob) || IsLocal(IronSource) || IsLocal(EngineAds) || World.Current.Get<Platform>().IsOnline);

    /// <summary>One network in all three places.</summary>
    public static AdNetworks Practice()
    {
        var network = new PracticeAdNetwork();
        return new() { Admob = network, IronSource = network, EngineAds = network };
    }

    static bool IsLocal(IAdNetwork? network) => network is { NeedsInternet: false };
}

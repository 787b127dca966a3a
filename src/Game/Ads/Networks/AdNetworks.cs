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

    public static AdNetworks Practice() => new()
    {
        Admob = new PracticeAdNetwork(),
        IronSource = new PracticeAdNetwork(),
        EngineAds = new PracticeAdNetwork(),
    };

    static bool IsLocal(IAdNetwork? network) => network is { NeedsInternet: false };
}

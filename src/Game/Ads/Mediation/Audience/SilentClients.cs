/*
 * Stands in for a platform bridge with clients that accept each call and do nothing, so the
 * mediation can run without null checks. QFBANClientFactory builds these unless a derived factory
 * overrides it.
 */
using KeshFBAN.Api;
using KeshFBAN.Common;

namespace KeshFBAN.Android;

// The clients of a game without a bridge to the audience network: no bid is answered and no ad loads.

public sealed class BidRequestClient : IBidRequestClient
{
    /// <summary>
    /// The callback is dropped, so the asker gets neither a success nor a failure.
    /// </summary>
    public void getAudienceNetworkBidForAppID(string appID, string placementID, BidFormat bidAdFormat,
        Action<BidResponse> onBidResponse)
    { }
}

public sealed class InterstitialClient : IInterstitialClient
{
    /// <summary>
    /// The empty accessors meet the interface without storing handlers, as none of these events is
    /// ever raised.
    /// </summary>
    public event EventHandler? OnInterstitialAdDidLoad { add { } remove { } }
    public event EventHandler? OnInterstitialAdWillLogImpression { add { } remove { } }
    public event EventHandler<AdFailedToLoadEventArgs>? OnInterstitialAdDidFailWithError { add { } remove { } }
    public event EventHandler? OnInterstitialAdDidClick { add { } remove { } }
    public event EventHandler? OnInterstitialAdWillClose { add { } remove { } }
    public event EventHandler? OnInterstitialAdDidClose { add { } remove { } }

    public void Destroy() { }
    public void Register(Node owner) { }
    public void LoadAd() { }
    public void LoadAdFromBid(string bidPayload) { }
    public bool IsValid() => false;
    public bool Show() => true;
}

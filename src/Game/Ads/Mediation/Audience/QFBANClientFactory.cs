using KeshFBAN.Android;
using KeshFBAN.Common;

namespace KeshFBAN;

/// <summary>Makes the audience network's clients. Whoever has a bridge to that network provides a factory of their own.</summary>
public class QFBANClientFactory
{
    public virtual IBidRequestClient BuildFBAdBidRequestClient() => new BidRequestClient();
    public virtual IInterstitialClient BuildInterstitialClient(string placementId) => new InterstitialClient();
}

/*
 * Defines the calls and events through which bids and interstitials reach a platform's bridge,
 * with BidRequest, BidResponse and InterstitialAd as the wrappers that the mediation uses.
 */
using KeshFBAN.Api;

namespace KeshFBAN.Common;

// What a platform's bridge to the audience network provides. Answers and events may come on any thread.

public interface IBidRequestClient
{
    /// <summary>Answers once.</summary>
    void getAudienceNetworkBidForAppID(string appID, string placementID, BidFormat bidAdFormat, Action<BidResponse> onBidResponse);
}

/// <summary>
/// One instance stands behind one BidResponse, which must be kept until the win or loss notice has
/// gone back through it.
/// </summary>
public interface IBidResponseClient
{
    string getPlacementID();
    string getBidRequestID();
    string getPayload();
    string? getErrorMessage();
    float getPrice();
    void notifyWin();
    void notifyLoss();
    bool isSuccess();
}

public interface IInterstitialClient
{
    event EventHandler? OnInterstitialAdDidLoad;
    event EventHandler? OnInterstitialAdWillLogImpression;
    event EventHandler<AdFailedToLoadEventArgs>? OnInterstitialAdDidFailWithError;
    event EventHandler? OnInterstitialAdDidClick;
    event EventHandler? OnInterstitialAdWillClose;
    event EventHandler? OnInterstitialAdDidClose;

    void Destroy();
    void Register(Node owner);
    void LoadAd();
    /// <summary>
    /// Takes the payload of a bid answer, where LoadAd needs none.
    /// </summary>
    void LoadAdFromBid(string bidPayload);
    bool IsValid();
    bool Show();
}

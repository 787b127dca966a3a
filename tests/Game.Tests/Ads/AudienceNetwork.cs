/*
 * Plays the part of an ad network with bidding, step by step under a test's control. Provide puts
 * the object into a world as the client factory, and it also serves as the bid client that it
 * builds. A bid request just leaves its callback here until the test calls Answer; each ad built
 * is kept in Ads, where the test finds it and calls Load, Fail or Click. Those answers are raised
 * through ScriptedNetwork.Elsewhere, so the receiver has to cope with calls from another thread.
 */
using KeshFBAN;
using KeshFBAN.Api;
using KeshFBAN.Common;

namespace FernWick.Game.Tests;

/// <summary>An audience network that answers when the test says so, on another thread.</summary>
public sealed class AudienceNetwork : QFBANClientFactory, IBidRequestClient
{
    public sealed class Ad : IInterstitialClient
    {
        public event EventHandler? OnInterstitialAdDidLoad, OnInterstitialAdDidClick;
        public event EventHandler<AdFailedToLoadEventArgs>? OnInterstitialAdDidFailWithError;
        /// <summary>
        /// The empty accessors drop their subscribers: these three are never raised.
        /// </summary>
        public event EventHandler? OnInterstitialAdWillLogImpression { add { } remove { } }
        public event EventHandler? OnInterstitialAdWillClose { add { } remove { } }
        public event EventHandler? OnInterstitialAdDidClose { add { } remove { } }

        bool _isLoaded;

        /// <summary>
        /// Read from the current world's clock when the ad is built, so a world must be current by
        /// then.
        /// </summary>
        public DateTime RequestedAt { get; } = World.Current.Clock.UtcNow;
        public string? Payload { get; private set; }
        public int Shows { get; private set; }

        public void Load() => ScriptedNetwork.Elsewhere(() =>
        {
            // Set before the event, so that a handler that asks IsValid is told true.
            _isLoaded = true;
            OnInterstitialAdDidLoad?.Invoke(this, EventArgs.Empty);
        });

        public void Fail() => ScriptedNetwork.Elsewhere(() => OnInterstitialAdDidFailWithError?.Invoke(this, new("no fill")));
        public void Click() => ScriptedNetwork.Elsewhere(() => OnInterstitialAdDidClick?.Invoke(this, EventArgs.Empty));

        public void Destroy() { }
        public void Register(Node owner) { }
        public void LoadAd() { }
        /// <summary>
        /// Keeps the payload and loads nothing; the ad becomes valid when the test calls Load.
        /// </summary>
        public void LoadAdFromBid(string bidPayload) => Payload = bidPayload;
        public bool IsValid() => _isLoaded;
        /// <summary>
        /// Counts the show and answers true, even for an ad that was never loaded.
        /// </summary>
        public bool Show() => ++Shows > 0;
    }

    /// <summary>
    /// A null price makes a failed bid: an error message, no success and a price of 0. The payload
    /// carries the price, so a test can tell which bid an ad was loaded from.
    /// </summary>
    sealed class Bid(float? price, List<string> notices) : IBidResponseClient
    {
        public string getPlacementID() => "placement";
        public string getBidRequestID() => "request";
        public string getPayload() => $"ad for {price}";
        public string? getErrorMessage() => price is null ? "no bid" : null;
        public float getPrice() => price ?? 0;
        public bool isSuccess() => price is not null;
        public void notifyWin() => notices.Add("won");
        public void notifyLoss() => notices.Add("lost");
    }

    /// <summary>
    /// The callback of the latest request; an earlier one is replaced. Answer needs a request to
    /// have come first.
    /// </summary>
    Action<BidResponse>? _onBid;

    public List<Ad> Ads { get; } = [];
    public List<string> Notices { get; } = [];

    /// <param name="price">Null for no bid.</param>
    public void Answer(float? price) => ScriptedNetwork.Elsewhere(() => _onBid!(new BidResponse(new Bid(price, Notices))));

    public void Provide(World world) => world.Provide<QFBANClientFactory>(this);

    public override IBidRequestClient BuildFBAdBidRequestClient() => this;

    public override IInterstitialClient BuildInterstitialClient(string placementId)
    {
        Ads.Add(new Ad());
        return Ads[^1];
    }

    public void getAudienceNetworkBidForAppID(string appID, string placementID, BidFormat bidAdFormat, Action<BidResponse> onBidResponse) =>
        _onBid = onBidResponse;
}

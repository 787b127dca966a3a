/*
 * Gives callers one interstitial whose platform client stays hidden. The constructor builds the
 * client for a placement and re-raises its six events, and the methods pass straight through to
 * it. Subscribe before calling LoadAd or LoadAdFromBid, since an event raised without a subscriber
 * is lost.
 */
using KeshFBAN.Common;

namespace KeshFBAN.Api;

public sealed class AdFailedToLoadEventArgs(string? message) : EventArgs
{
    public string? Message => message;
}

/// <summary>One interstitial of the audience network. Its events may come on any thread; once destroyed, it does nothing.</summary>
public sealed class InterstitialAd
{
    public event EventHandler? OnInterstitialAdDidLoad;
    public event EventHandler? OnInterstitialAdWillLogImpression;
    public event EventHandler<AdFailedToLoadEventArgs>? OnInterstitialAdDidFailWithError;
    public event EventHandler? OnInterstitialAdDidClick;
    public event EventHandler? OnInterstitialAdWillClose;
    public event EventHandler? OnInterstitialAdDidClose;

    /// <summary>
    /// Null once Destroy has run, which is what turns the later calls into no-ops.
    /// </summary>
    IInterstitialClient? _client;

    public InterstitialAd(string placementId)
    {
        _client = World.Current.Get<QFBANClientFactory>().BuildInterstitialClient(placementId);
        // Each event is raised again with this object as its sender, so handlers never see the
        // platform client.
        _client.OnInterstitialAdDidLoad += (_, e) => OnInterstitialAdDidLoad?.Invoke(this, e);
        _client.OnInterstitialAdWillLogImpression += (_, e) => OnInterstitialAdWillLogImpression?.Invoke(this, e);
        _client.OnInterstitialAdDidFailWithError += (_, e) => OnInterstitialAdDidFailWithError?.Invoke(this, e);
        _client.OnInterstitialAdDidClick += (_, e) => OnInterstitialAdDidClick?.Invoke(this, e);
        _client.OnInterstitialAdWillClose += (_, e) => OnInterstitialAdWillClose?.Invoke(this, e);
        _client.OnInterstitialAdDidClose += (_, e) => OnInterstitialAdDidClose?.Invoke(this, e);
    }

    public void Register(Node owner) => _client?.Register(owner);
    public void LoadAd() => _client?.LoadAd();
    public void LoadAdFromBid(string bidPayload) => _client?.LoadAdFromBid(bidPayload);
    /// <summary>
    /// After Destroy both this and Show answer false instead of throwing.
    /// </summary>
    public bool IsValid() => _client?.IsValid() ?? false;
    public bool Show() => _client?.Show() ?? false;

    public void Destroy()
    {
        // The client is released before the reference is dropped; a second call finds null and
        // does nothing.
        _client?.Destroy();
        _client = null;
    }
}

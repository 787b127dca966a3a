/*
 * Wraps one interstitial object of the audience network as an ad instance. Cache and CacheWithBid
 * both go through BeginLoad, which replaces the earlier object, hooks up its events and raises
 * m_isLoading; they differ in the load call that follows. The load and failure handlers lower that
 * flag before they report to the base class, while close and click are passed straight on. After
 * Release there is no object, so IsReady and Show answer false until the next load.
 */
using KeshFBAN.Api;

namespace KeshSDK.Ad;

/// <summary>An interstitial of the audience network: the one kind of instance that loads an ad of its own.</summary>
public sealed class QAdInterInstanceFacebook(QAdInterAdUnit unit) : QAdInterInstance(unit)
{
    InterstitialAd? m_interstitial;

    /// <summary>Cleared by the network's thread.</summary>
    volatile bool m_isLoading;

    public override bool IsReady() => m_interstitial?.IsValid() ?? false;

    public override bool Cache()
    {
        if (m_isLoading) return false;
        Log.Info("QAdInterInstanceFacebook::Cache");
        BeginLoad().LoadAd();
        return true;
    }

    public override bool CacheWithBid(string payload)
    {
        if (m_isLoading) return false;
        Log.Info("QAdInterInstanceFacebook::CacheWithBid");
        BeginLoad().LoadAdFromBid(payload);
        Log.Info("QAdInterInstanceFacebook::CacheWithBid, after load inter");
        return true;
    }

    public override bool Show()
    {
        m_interstitial?.Show();
        // True means that an object exists, not that the network has put its ad on the screen.
        return m_interstitial is not null;
    }

    InterstitialAd BeginLoad()
    {
        Release();
        m_interstitial = new InterstitialAd(GetAdUnitId());
        m_interstitial.Register(QAd.Instance.Node);
        m_interstitial.OnInterstitialAdDidLoad += OnLoaded;
        m_interstitial.OnInterstitialAdDidFailWithError += OnFailed;
        m_interstitial.OnInterstitialAdDidClose += OnClosed;
        m_interstitial.OnInterstitialAdDidClick += OnClicked;
        // Raised before the caller starts the load, so that a report arriving during the load call
        // can lower it. Raised afterwards, it could stay up and block later loads.
        m_isLoading = true;
        return m_interstitial;
    }

    public override void Release()
    {
        if (m_interstitial is null) return;
        // The handlers come off first, so nothing that Destroy sets off is reported through this
        // instance.
        m_interstitial.OnInterstitialAdDidLoad -= OnLoaded;
        m_interstitial.OnInterstitialAdDidFailWithError -= OnFailed;
        m_interstitial.OnInterstitialAdDidClose -= OnClosed;
        m_interstitial.OnInterstitialAdDidClick -= OnClicked;
        m_interstitial.Destroy();
        m_interstitial = null;
    }

    void OnLoaded(object? sender, EventArgs e)
    {
        m_isLoading = false;
        ImplAdLoadSucceed();
    }

    void OnFailed(object? sender, AdFailedToLoadEventArgs failure)
    {
        m_isLoading = false;
        ImplAdLoadFailed(failure.Message);
    }

    void OnClosed(object? sender, EventArgs e) => ImplAdClose();
    void OnClicked(object? sender, EventArgs e) => ImplAdClick();
}

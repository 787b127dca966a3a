/*
 * Wraps a single AdConnection, made when the component is created and initialised when it starts.
 * It never loads by itself: a caller asks for a load, checks that the ad is loaded, then shows it.
 * All shows pass through one handler, which turns the network's signals into the caller's
 * callbacks and into reports.
 */
namespace FernWick.Game;

/// <summary>Drives one of the two networks that <see cref="GoogleMobileAdsScript"/> falls back to, and reports its impressions.</summary>
public sealed class IronSourceIntegration : Component
{
    AdConnection _network = null!;

    protected override void OnCreated() => _network = new AdConnection(AdNetworks.Current.IronSource, this);
    protected override void OnStarted() =>
        _network.Initialise(QGameConfig.IRONSOURCE_APP_KEY, testMode: false, SdkInitializationCompletedEvent);
    protected override void OnPaused(bool paused) => _network.SetPaused(paused);

    public bool IsInterstitailAdLoaded() => _network.IsReady(AdFormat.Interstitial);
    public bool IsRewardedAdLoaded() => _network.IsReady(AdFormat.Rewarded);

    public void LoadInterstitialAd() => Load(AdFormat.Interstitial, "ironsource LoadInterstitialAd");
    public void LoadRewardedAd() => Load(AdFormat.Rewarded, "IronSource LoadRewardedAd");

    /// <param name="closeCallBack">Also runs when the ad fails to show.</param>
    public void ShowInterstitialAd(Action closeCallBack)
    {
        Log.Info("IronSource ShowInterstitialAd");
        Show(AdFormat.Interstitial, null, _ => closeCallBack());
    }

    /// <param name="ended">Hears whether there was a video at all.</param>
    public void ShowRewardedAd(Action rewardedCallback, Action<bool> ended) => Show(AdFormat.Rewarded, rewardedCallback, ended);

    void Load(AdFormat format, string logLine)
    {
        Log.Info(logLine);
        // An ad that is already waiting is kept. The "111" line below is therefore logged only
        // when a request really goes out.
        if (_network.IsReady(format)) return;
        Log.Info($"{logLine} 111");
        _network.Load(format, "", error => Log.Info($"IronSource {format} ad: {error?.ToString() ?? "ready"}"));
    }

    /// <summary>
    /// Reward and end are separate signals. A video left early gives ended(true) without a call to
    /// rewarded, so true means only that an ad was shown, not that it was earned. A failure to open
    /// gives ended(false).
    /// </summary>
    void Show(AdFormat format, Action? rewarded, Action<bool> ended) => _network.Show(format, signal =>
    {
        Log.Info($"IronSource {format} ad: {signal}");
        switch (signal)
        {
            case AdSignal.Impression impression: ImpressionSuccessEvent(impression); break;
            // Null for interstitials, which pay nothing.
            case AdSignal.Rewarded: rewarded?.Invoke(); break;
            case AdSignal.Closed or AdSignal.FailedToOpen: ended(signal is AdSignal.Closed); break;
        }
    });

    static void SdkInitializationCompletedEvent(AdError? error)
    {
        Log.Info($"IronSource initialization: {error?.ToString() ?? "completed"}");
        // A null error means success; a failed start is logged but not reported.
        if (error is null) DirectReport.SendStandard("ironsource_init");
    }

    /// <summary>Its region is the impression's country, not the device's.</summary>
    static void ImpressionSuccessEvent(AdSignal.Impression impression) => DirectReport.Send("ironsource_impression",
        DirectReport.GameVersion, ("network", impression.Source), ("revenue", ReportParameters.TextOf(impression.Revenue)),
        DirectReport.Uuid, ("region", impression.Country), DirectReport.LocalTime);
}

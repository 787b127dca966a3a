namespace FernWick.Game;

/// <summary>
/// Puts full-screen ads on the screen, one at a time, and keeps the networks loaded. Its own network comes first; when that has no ad, one
/// of the two others is chosen at random.
/// </summary>
public sealed partial class GoogleMobileAdsScript : Singleton<GoogleMobileAdsScript>
{
    const string SessionCounterKey = "SessionCounter";
    const float FirstLoadSeconds = 1, OtherLoadsSeconds = 0.1f, OverlaySeconds = 1;

    AdConnection _admob = null!;
    IronSourceIntegration _ironSource = null!;
    EngineAdsInterstitial _engineInterstitial = null!;
    EngineAdsRewardedAd _engineRewarded = null!;

    public static GoogleMobileAdsScript instance => Instance;

    /// <summary>From an accepted request to the end of its ad; other requests are refused meanwhile.</summary>
    public bool IsShowing { get; private set; }

    protected override void OnCreated()
    {
        _admob = new AdConnection(AdNetworks.Current.Admob, this);
        _ironSource = Node.Add<IronSourceIntegration>();
        Node.Add<EngineAdsInitializer>();
        Node.Add<EngineAdsBanner>();
        _engineInterstitial = Node.Add<EngineAdsInterstitial>();
        _engineRewarded = Node.Add<EngineAdsRewardedAd>();
    }

    protected override void OnStarted()
    {
        _admob.Initialise(QGameConfig.ADMOB_APP_ID_ANDROID, testMode: false, error =>
        {
            Log.Info(error is null ? "Adapter: admob is initialized." : "Adapter: admob not ready.");
            Log.Info("Initialization complete");
        });
        Delay(FirstLoadSeconds, () =>
        {
            // Not earlier: writing the preferences waits for the disk, and the start should not.
            Preferences stored = World.Get<Preferences>();
            stored.Set(SessionCounterKey, stored.GetInt(SessionCounterKey) + 1);
            RequestInterstitial();
            RequestRewardBasedVideo();
        });
    }

    /// <summary>Covers the game until the ad opens, and for a moment at least: no ad opens under a finger that is about to click.</summary>
    void BeginShow(Action show)
    {
        IsShowing = true;
        LoadingPopup.Instance.Show(loadingAd: true);
        Delay(OverlaySeconds, show);
    }

    /// <summary>An ad that never opened has left the game covered.</summary>
    void EndShow()
    {
        IsShowing = false;
        LoadingPopup.Instance.Hide();
    }

    /// <summary>Chooses between the two other networks: the only one with an ad, or either with even chances.</summary>
    bool PrefersIronSource(bool ironSourceIsReady, bool engineIsReady) =>
        ironSourceIsReady == engineIsReady ? World.Get<Random>().Next(100) < 50 : ironSourceIsReady;

    static void LogSignal(AdFormat format, AdSignal signal)
    {
        string ad = $"{format} ad";
        switch (signal)
        {
            case AdSignal.Opened: Log.Info($"{ad} full screen content opened."); break;
            case AdSignal.Clicked: Log.Info($"{ad} was clicked."); break;
            case AdSignal.Impression { Revenue: null }: Log.Info($"{ad} recorded an impression."); break;
            case AdSignal.Impression paid: Log.Info($"{ad} paid {paid.Revenue} {paid.Currency}."); break;
            case AdSignal.Closed: Log.Info($"{ad} full screen content closed."); break;
            case AdSignal.FailedToOpen failed: Log.Error($"{ad} failed to open full screen content with error : {failed.Error}"); break;
        }
    }
}

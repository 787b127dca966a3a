using System.Collections.Concurrent;

namespace KeshSDK.Ad;

/// <summary>The facade of the ad mediation, which chooses the unit that earns most for each ad and keeps the units supplied.</summary>
public sealed class QAd : Singleton<QAd>
{
    /// <summary>
    /// Runs, in order, the actions that ad networks have posted from their threads. Actions posted meanwhile run in the same frame.
    /// </summary>
    sealed class AdHandler(ConcurrentQueue<Action> actions) : Component
    {
        public override void Update(float dt)
        {
            while (actions.TryDequeue(out Action? action))
            {
                try { action(); }
                catch (Exception e) { Log.Exception(e); }
            }
        }
    }

    readonly ConcurrentQueue<Action> _handedOver = [];
    readonly Dictionary<string, bool> _isPartnerEnabled = [];
    QAdInterManager? _interstitials;
    QAdInterRVManager? _videos;
    QAdBannerManager? _banners;

    // Both null before Init
    public QAdInitConfig? AdInitConfig { get; private set; }
    public QAdMediationConfig? AdMediationConfig { get; private set; }

    public QAdCacheLimitation CacheLimitation { get; } = new();
    public Random Random { get; } = new();
    public int AdGroupId => AdInitConfig?.AdGroupID ?? 0;

    /// <summary>The requests that all full-screen units have started in this run.</summary>
    internal int ms_TotalCacheCount { get; set; }

    /// <summary>Any thread may call it.</summary>
    public void ExecuteOnMainThread(Action action) => _handedOver.Enqueue(action);

    public bool IsPartnerEnabled(string partner) => _isPartnerEnabled.GetValueOrDefault(partner, true);

    public bool Init(QAdInitConfig? initConfig)
    {
        if (initConfig is null)
        {
            Log.Error("QAd::Init, invalid init config");
            return false;
        }
        AdInitConfig = initConfig;
        _interstitials = Node.Add<QAdInterManager>();
        Log.Info("QAd init 1");
        _videos = Node.Add<QAdInterRVManager>();
        Log.Info("QAd init 2");
        if (initConfig.BannerEnabled) _banners = Node.Add<QAdBannerManager>();
        Node.Add(new AdHandler(_handedOver));

        // Before the units are made: they start from the stored floors.
        AdMediationConfig = Node.Add<QAdMediationConfig>();
        AdMediationConfig.Init(initConfig.AdMediationServerUrl);
        return UpdateAdConfig(initConfig.Conf);
    }

    /// <summary>False when a kind of full-screen ad has no units; the other kinds work all the same.</summary>
    public bool UpdateAdConfig(Configuration configuration)
    {
        bool hasInterstitials = _interstitials?.Init(configuration.GetAdUnits(QADTYPE.INTERSTITIAL)) ?? false;
        if (!hasInterstitials) Log.Error("QAd::UpdateAdConfig, Failed to initialize inter ad manager with inter ad configuration");
        Log.Info("UpdateAdConfig 1");

        bool hasVideos = _videos?.Init(configuration.GetAdUnits(QADTYPE.REWARD_VIDEO)) ?? false;
        if (!hasVideos) Log.Error("QAd::UpdateAdConfig, Failed to initialize rv ad manager with rv ad configuration");
        Log.Info("UpdateAdConfig 2");

        _banners?.Init(configuration.GetAdUnits(QADTYPE.BANNER));
        return hasInterstitials && hasVideos;
    }

    /// <summary>Whether a show has started; its close follows as an event then.</summary>
    public bool ShowInterAd(string? slot, ReportParameters? biInfo) => _interstitials?.ShowAd(slot, biInfo) ?? false;

    /// <inheritdoc cref="ShowInterAd"/>
    public bool ShowRVAd(string? slot, ReportParameters? biInfo) => _videos?.ShowAd(slot, biInfo) ?? false;

    protected override void OnPaused(bool paused) => _videos?.Pause(paused);

    // ---- Banners: false or 0 while they are switched off

    public bool ShowBanner() => _banners?.Show() ?? false;
    public bool HideBanner() => _banners?.Hide() ?? false;
    public int GetBannerHeightInPixels() => _banners?.GetBannerHeightInPixels() ?? 0;

    public bool SetBannerPosition(QAdBannerManager.Position position)
    {
        _banners?.SetPosition(position);
        return _banners is not null;
    }

    public bool SetBannerTrackingParams(ReportParameters? parameters)
    {
        _banners?.SetBannerTrackingParams(parameters);
        return _banners is not null;
    }

    /// <summary>The state of all units, ads and caps, for developers.</summary>
    public string DumpDebugAdInfo()
    {
        string banners = _banners is null ? "" : $"Banner Ad\n{_banners.Dump()}";
        return $"Inter Ad\n{_interstitials?.Dump()}RV Ad\n{_videos?.Dump()}{banners}Cache Limitation:\n{CacheLimitation.Dump()}";
    }
}

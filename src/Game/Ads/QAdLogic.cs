using GameEvents;
using KeshSDK.Ad;
using KeshSDK.Ad.GameEvents;

namespace FernWick.Game;

/// <summary>Decides when the game shows advertisements. Features ask by event; the mediation, <see cref="QAd"/>, chooses the ad.</summary>
public sealed partial class QAdLogic : QLogicBase
{
    public enum LEAVING_APPLICATION_REASON { PAUSE_FOR_RATING }

    const float CHECK_NETWORK_REACHABILITY_INTERVAL = 1;
    const int TIME_OUT_FOR_PUASE_MUSIC_CAUSED_BY_RV = 30, TIME_OUT_FOR_PAUSE_MUSIC_CAUSED_BY_INTERSTITIAL = 10;
    const string FloorsPath = "/api/floors";

    /// <summary>
    /// The mediation starts this long after the game, so as not to slow the start, but before the networks have their first ads.
    /// </summary>
    const float MediationStartSeconds = 0.8f;

    /// <summary>
    /// Pauses the music while an ad plays, but not for longer than its time-out in seconds. It counts the time of the frames, because the
    /// ad stands still, too, while another window has the focus.
    /// </summary>
    sealed class MusicController(int TIME_OUT)
    {
        double? m_startTime;

        static double Now => World.Current.Time.RealTotal;

        public void start()
        {
            m_startTime = Now;
            Pause(true);
        }

        public void update()
        {
            if (m_startTime is { } start && Now - start >= TIME_OUT) end();
        }

        public void end()
        {
            m_startTime = null;
            Pause(false);
        }

        static void Pause(bool pause) => Send(PauseMusic.Create(pause, QAudioLogic.WhereSwitchMusic.ad));
    }

    readonly MusicController _rvMusicController = new(TIME_OUT_FOR_PUASE_MUSIC_CAUSED_BY_RV);
    readonly MusicController _interstitialMusicController = new(TIME_OUT_FOR_PAUSE_MUSIC_CAUSED_BY_INTERSTITIAL);
    float _leftTimeToCheckNetworkReachability;
    bool _networkReachable = true;

    /// <summary>Why the game has sent the player to another app, until they are back. It is only logged: no ad follows a return.</summary>
    public LEAVING_APPLICATION_REASON? ms_PauseReason { get; set; }

    /// <summary>Whether an advertisement lies over the game, or is about to.</summary>
    public bool IsShowingAd => _isShowingInterstitial || _activeRvInfo is { Closed: false };

    static DateTime Now => QTimeUtils.GetLocalStableDateTime();

    /// <summary>Requests for banners aren't heard: the game shows none.</summary>
    protected override void registerEvents()
    {
        Listen<QGA_ShowInterstitial>(e => OnInterstitialRequested(e.adSlot, e.onFinish));
        Listen<QAdInterClosedEvent>(_ => OnInterstitialClosed());
        Listen<QGA_DumpAdInfo>(_ => DumpAdInfo());
        Listen<QRewardAdLoaded>(_ => InformRvAvailability());
        Listen<QRewardAdClosed>(_ => OnRvClosed());
        Listen<QRewardAdFinishWithReward>(_ => OnRvRewarded());
        Listen<QGA_CheckRvAvailability>(e => CheckRvAvailability(e.rvType, e.handleAvailability));
        Listen<QGA_TryInformRvAvailability>(_ => InformRvAvailability());
        Listen<QGA_TryShowRv>(e => TryShowRv(e.rvType, e.extra));
        Listen<QGA_ShowRv>(e => ShowRv(e.rvType, e.extra));
        Listen<QGA_ClaimRvGemRewards>(e => ClaimRvReward(e.watchAgain));
        Listen<StoryStart>(_ => _isShowingStory = true);
        Listen<StoryEnd>(_ => _isShowingStory = false);
    }

    protected override void OnActivated()
    {
        InitializeRvTypes();
        _ = GoogleMobileAdsScript.instance; // begins to load
        Delay(MediationStartSeconds, InitializeAd);
        InitializeSwitchRoomCdStartTime();
    }

    public override void Update(float dt)
    {
        _leftTimeToCheckNetworkReachability -= dt;
        if (_leftTimeToCheckNetworkReachability < 0) CheckNetworkReachability();
        _rvMusicController.update();
        _interstitialMusicController.update();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) ms_PauseReason = null;
        else if (ms_PauseReason is { } reason) Log.Info($"The game is left: {reason}");
    }

    void CheckNetworkReachability()
    {
        _leftTimeToCheckNetworkReachability = CHECK_NETWORK_REACHABILITY_INTERVAL;
        if (AdNetworks.Current.AreReachable == _networkReachable) return;
        _networkReachable = !_networkReachable;
        Send(QGA_NetworkReachabilityChanged.Create(_networkReachable));
    }

    static void InitializeAd()
    {
        Log.Info("QAdLogic InitializeAd");
        QAd.Instance.Init(new QAdInitConfig
        {
            AdMediationServerUrl = QGameConfig.MediationServer.Length == 0 ? "" : QGameConfig.MediationServer.TrimEnd('/') + FloorsPath,
            EngineAdsGameID = QGameConfig.ENGINE_ADS_GAME_ID_ANDROID,
            VungleAppID = QGameConfig.VUNGLE_APP_ID_ANDROID,
            FBAppID = QGameConfig.FACEBOOK_APP_ID,
            AdmobAppID = QGameConfig.ADMOB_APP_ID_ANDROID,
            InMobiAccountID = QGameConfig.INMOBI_ACCOUNT_ID,
            AolSiteID = QGameConfig.AOL_SITE_ID_ANDROID,
            Conf = GetAdConfigurationFromTable(),
            BannerEnabled = false,
        });
    }

    static Configuration GetAdConfigurationFromTable()
    {
        Log.Info("Building conf from ad config table, feature group id: 0");
        var configuration = new Configuration();
        foreach (QTableAdConfig.Entry row in QTableManager.Instance.GetAdConfig().entries)
            if (GetAdConfigurationEntryFromTableEntry(row) is { IsCurrentPlatform: true, GroupId: <= 0 } entry)
                configuration.entries.Add(entry);
        return configuration;
    }

    /// <summary>Null for a row of an unknown type.</summary>
    static Configuration.Entry? GetAdConfigurationEntryFromTableEntry(QTableAdConfig.Entry row)
    {
        try
        {
            return new Configuration.Entry
            {
                AdType = Configuration.StringToAdType(row.AdType),
                GroupId = row.GroupId,
                AdUnit = row.Unit,
                Ecpm = row.ReferenceEcpm,
                IsBidding = row.IsBidding == 1,
                IsInitFloor = row.IsInitFloor == 1,
                Partner = row.Partner,
                Platform = row.Platform,
                RetryCount = row.RetryCount,
                CacheLimitation = row.CacheLimitation,
            };
        }
        catch (ArgumentOutOfRangeException e)
        {
            Log.Error(e.Message);
            return null;
        }
    }

    void DumpAdInfo()
    {
        string text = $"\n===- Ads Information -===\n{QAd.Instance.DumpDebugAdInfo()}===- The End -===\n";
        Log.Info(text);
        Send(DebugSetValue.Create("the ads info as below", text));
    }
}

/*
 * Moves banners between three collections: waiting for a load, loading and loaded. Init fills the
 * waiting queue, Update starts at most one load per call, and the two onInstance methods move a
 * banner on when its network answers. m_shouldShow holds the wish for a banner and _showing the
 * one on display, which is set only while that wish stands. The collections have no locks, so the
 * methods belong on the main thread, where QAdBannerInstance delivers its reports.
 */
using KeshSDK.Ad.GameEvents;

namespace KeshSDK.Ad;

/// <summary>Loads the banners one at a time and, while one is wanted, shows the loaded one that earns most.</summary>
public sealed class QAdBannerManager : QComponentBase
{
    public enum Position { Top, Bottom }

    /// <summary>Fewer attempts first, then the higher eCPM.</summary>
    sealed class ReadyToLoadInstanceComparer : IComparer<QAdBannerInstance>
    {
        /// <summary>
        /// The eCPM is negated so that the higher one sorts first: at equal attempts 5 comes before
        /// 2, as -5 &lt; -2, but 0 attempts at eCPM 1 still comes before 1 attempt at eCPM 9.
        /// </summary>
        public int Compare(QAdBannerInstance? l, QAdBannerInstance? r) =>
            (l!.LoadingAttempts, -l.GetEcpm()).CompareTo((r!.LoadingAttempts, -r.GetEcpm()));
    }

    // Each banner is in one of these three.
    readonly QPriorityQueue<QAdBannerInstance> _readyToLoad = new(new ReadyToLoadInstanceComparer());
    readonly List<QAdBannerInstance> _loading = [];
    readonly QInstanceEcpmQueue<QAdBannerInstance> _loaded = new();

    readonly List<QAdBannerInstance> _all = [];
    Position _position = Position.Bottom;
    float _secondsToLoad, _secondsToResetRetries = QAdConstant.LOADING_BANNER_RETRY_RANGE;
    bool m_shouldShow;
    QAdBannerInstance? _showing;
    ReportParameters? _trackingParameters;

    protected override void OnCreated()
    {
        Listen<QAdMediationConfigUpdated>(e => OnFloorsUpdated(e.config));
        DefineProperty(() => QBannerAdHeightChanged.Create(GetBannerHeightInPixels()));
    }

    public override void Update(float dt)
    {
        _secondsToLoad -= dt;
        // The interval restarts only after a load has started; otherwise the next frame tries
        // again.
        if (_secondsToLoad <= 0 && LoadAnInstance()) _secondsToLoad = QAdConstant.LOADING_BANNER_INTERVAL;

        _secondsToResetRetries -= dt;
        if (_secondsToResetRetries > 0) return;
        _secondsToResetRetries = QAdConstant.LOADING_BANNER_RETRY_RANGE;
        // Gives each banner its full RetryCount again. With a count of 3, a fourth load has to
        // wait for this reset.
        foreach (QAdBannerInstance banner in _all) banner.RetryTimes = 0;
    }

    public void Init(List<QAdUnitItem> configAdUnits)
    {
        // Release also withdraws the wish to show, so Show must be called again after Init.
        Release();
        foreach (QAdUnitItem item in configAdUnits)
        {
            // A negative limit registers nothing. This comes before Create, so the limit counts
            // even for a partner without banners.
            if (item.CacheLimitation >= 0) QAd.Instance.CacheLimitation.RegisterAdCacheLimit(item.Partner, item.CacheLimitation);
            if (QAdBannerInstance.Create(item, this) is not { } banner) continue;
            banner.setPosition(_position);
            _all.Add(banner);
            _readyToLoad.push(banner);
        }
    }

    public void Release()
    {
        // Comes first, while the banner on display is still known and can be hidden.
        Hide();
        _all.Clear();
        _readyToLoad.clear();
        _loading.Clear();
        _loaded.clear();
    }

    public int GetBannerHeightInPixels() => _showing?.getHeightInPixels() ?? 0;
    public void SetBannerTrackingParams(ReportParameters? parameters) => _trackingParameters = parameters;

    public void SetPosition(Position position)
    {
        _position = position;
        foreach (QAdBannerInstance banner in _all) banner.setPosition(position);
    }

    /// <summary>The queues keep their order until the next banner comes or goes.</summary>
    void OnFloorsUpdated(QAdMediationConfig floors)
    {
        foreach (QAdBannerInstance banner in _all)
            if (floors.HasEcpm(QADTYPE.BANNER, banner.GetPartner(), banner.GetAdUnitId()))
                banner.SetEcpm(floors.QueryEcpm(QADTYPE.BANNER, banner.GetPartner(), banner.GetAdUnitId()));
    }

    // ---- Loading

    bool LoadAnInstance()
    {
        if (_readyToLoad.pop() is not { } banner) return false;
        // Raised while the banner is out of the queue, so its sort key never changes inside it. A
        // refused banner thus goes back behind those with fewer attempts, and the next try can
        // reach another one.
        banner.LoadingAttempts++;
        if (!banner.CanLoad())
        {
            _readyToLoad.push(banner);
            return false;
        }
        banner.IncreaseRetryTimes();
        // Listed before load(), so that an answer arriving during the call finds it here.
        _loading.Add(banner);
        banner.load();
        return true;
    }

    public void onInstanceLoaded(QAdBannerInstance banner)
    {
        _loading.Remove(banner);
        // A banner can report a load while it waits, for instance after an earlier failure, so it
        // is taken out of this queue too.
        _readyToLoad.remove(banner);
        if (!_loaded.isExist(banner)) _loaded.push(banner);
        RefreshShow();
    }

    public void onInstanceFailedToLoad(QAdBannerInstance banner)
    {
        _loading.Remove(banner);
        // A loaded banner can fail later; RefreshShow then replaces it if it was on display.
        _loaded.remove(banner);
        if (!_readyToLoad.isExist(banner)) _readyToLoad.push(banner);
        RefreshShow();
    }

    // ---- Showing

    /// <summary>False when a banner is wanted already. With none loaded, the first that loads is shown.</summary>
    public bool Show()
    {
        LogWish(nameof(Show));
        if (m_shouldShow) return false;
        m_shouldShow = true;
        ShowBest();
        return true;
    }

    public bool Hide()
    {
        LogWish(nameof(Hide));
        if (!m_shouldShow) return false;
        m_shouldShow = false;
        Replace(null);
        return true;
    }

    void RefreshShow()
    {
        LogWish(nameof(RefreshShow));
        if (m_shouldShow) ShowBest();
    }

    void ShowBest() => Replace(_loaded.top());

    void Replace(QAdBannerInstance? banner)
    {
        // Also stops a repeated report from tracking and showing the same banner twice. If A shows
        // at eCPM 2 and B loads at 5, B is new here: A is hidden, then B is tracked and shown.
        if (banner == _showing) return;
        _showing?.hide();
        _showing = banner;
        if (banner is not null)
        {
            new QAdTracker(QADTYPE.BANNER).SetParam(_trackingParameters)
                .SetParam("partner", banner.GetPartner())
                .SetParam("adUnitId", banner.GetAdUnitId())
                .Send();
            banner.show();
        }
        // Sent after _showing has changed, because the height is read from it.
        NotifyProperty<QBannerAdHeightChanged>();
    }

    void LogWish(string method) => Log.Info($"[QAdBannerManager.{method}]: m_shouldShow is {(m_shouldShow ? "true" : "false")}.");

    public string Dump() => $"Ready to load instances:\n{Lines(_readyToLoad.toArray())}"
        + $"Loading instances:\n{Lines(_loading)}Loaded instances:\n{Lines(_loaded.ToArray())}";

    static string Lines(IEnumerable<QAdBannerInstance> banners) =>
        string.Concat(banners.Select(banner => $"[{banner.GetPartner()}]{banner.GetAdUnitId()} - ecpm: {banner.GetEcpm()}\n"));
}

/*
 * Drives the requests of one ad unit and listens to the instances it makes. CacheAd refills the
 * retries and calls MakeAdRequest, which checks the partner's cap, creates and registers an
 * instance, marks the unit as caching and starts the load. The instance reports back: a success
 * makes the ad available, a failure may schedule a retry, and a close or timeout makes the unit
 * ask again. m_bIsCaching holds back further requests until a load report lowers it.
 */
using KeshSDK.Ad.GameEvents;

namespace KeshSDK.Ad;

/// <summary>
/// One configured place at one partner. Each of its requests makes an instance that joins the ranking at once; a failed load is
/// retried after ever longer pauses.
/// </summary>
public class QAdInterAdUnit(QAdUnitItem m_config, IInstanceContainer instanceContainer) : QAdInterInstance.Listener
{
    /// <summary>
    /// The newest instance. Earlier ones may still be ranked and have this unit as their listener.
    /// </summary>
    QAdInterInstance? m_instance;
    /// <summary>
    /// Starts from the configured eCPM; later changes through SetEcpm leave the configuration as it
    /// is.
    /// </summary>
    float m_Ecpm = m_config.Ecpm;
    /// <summary>
    /// Retries left in the present series: refilled by CacheAd and onAdClose, used up by
    /// ScheduleReload.
    /// </summary>
    int m_CanRetryTimes;

    /// <summary>Its ad has loaded and hasn't been closed since.</summary>
    bool m_bAdAvailable;

    /// <summary>A request is on its way.</summary>
    protected bool m_bIsCaching { get; set; }
    protected IInstanceContainer m_instanceContainer { get; } = instanceContainer;

    /// <summary>For the dump.</summary>
    public string State => m_bIsCaching ? "caching" : HasCachedAd ? "cached" : "no cache";
    bool HasCachedAd => m_bAdAvailable && m_instance is not null && m_instance.IsReady();

    public QAdUnitItem GetConfig() => m_config;
    public QADTYPE GetAdType() => m_config.AdType;
    public string GetPartner() => m_config.Partner;
    public string GetAdUnitId() => m_config.AdUnit;
    public string GetKeyInAdUnitGroup() => m_config.KeyInAdUnitGroup;
    public bool IsInitFloor() => m_config.IsInitFloor;
    public bool IsBidding() => m_config.IsBidding;
    public float GetEcpm() => m_Ecpm;
    public void SetEcpm(float ecpm) => m_Ecpm = ecpm;

    // ---- Asking for an ad

    /// <summary>Asks for an ad, with a full number of retries, unless it has one or waits for one.</summary>
    public bool CacheAd()
    {
        if (m_bIsCaching)
        {
            Log.Info("QAdInterAdUnit::CacheAd, Last cache request is not finished yet");
            return false;
        }
        if (HasCachedAd)
        {
            Log.Info($"QAdInterAdUnit::CacheAd, {GetPartner()}:{GetAdUnitId()} Has Cached Ad, so skip the ad request");
            return false;
        }
        Log.Info($"QAdInterAdUnit::CacheAd, {GetAdUnitId()}");
        // Refilled only after the checks, so a call during a running request doesn't lengthen its
        // series.
        m_CanRetryTimes = m_config.RetryCount;
        return MakeAdRequest();
    }

    public virtual bool MakeAdRequest()
    {
        if (m_bIsCaching)
        {
            // Not an error: a placeholder instance never reports a load, so its unit gets here after each show.
            Log.Info("MakeAdRequest, fast fail if a caching request is made already");
            return false;
        }
        string here = $"[QAdInterAdUnit::MakeAdRequest][{GetAdUnitId()}]";
        QAd mediation = QAd.Instance;
        // Checked before an instance is made, as that would join the ranking although no request
        // could follow.
        if (!mediation.CacheLimitation.IsNewCacheAvailable(GetPartner()))
        {
            Log.Info($"{here}, reach cache limitation of {GetPartner()}, skip this ad reqeust");
            return false;
        }
        if (GetOrCreateAdInst() is not { } instance)
        {
            Log.Error($"{here}, Failed to create ad instance of Partner: {GetPartner()}");
            return false;
        }
        // Asks the instance just made, not the one before it. If that is ready while
        // m_bAdAvailable is still set, the caller gets true and no request is counted.
        if (HasCachedAd)
        {
            Log.Info($"{here}, last time loaded Ad still available, skip this ad request");
            return true;
        }
        // Set before Cache, because a report that came during the call would lower it too early
        // and leave the unit caching for good.
        m_bIsCaching = true;
        Log.Info($"{here}, start making ad request");
        mediation.ms_TotalCacheCount++;
        // Counts against the hourly cap even if the load fails later.
        mediation.CacheLimitation.RecordAdRequest(GetPartner());
        return instance.Cache();
    }

    /// <summary>A new instance at every call; the one before stays in the ranking.</summary>
    protected QAdInterInstance? GetOrCreateAdInst()
    {
        m_instance = QAdInterInstance.Create(this);
        if (m_instance is null) return null;
        m_instance.SetListener(this);
        m_instanceContainer.RegisterAdInstance(m_instance);
        // Goes out before the load begins, since a registered instance can already be picked for a
        // show.
        NotifyAdLoaded();
        return m_instance;
    }

    protected virtual void NotifyAdLoaded() => QEventManager.Instance.Send(QInterAdLoaded.Create());
    protected virtual void NotifyAdClose() => QEventManager.Instance.Send(QAdInterClosedEvent.Create());

    // ---- What its instances report

    public override void onAdLoadSucceed()
    {
        m_bIsCaching = false;
        m_bAdAvailable = true;
        if (m_instance is null || !m_instance.IsReady())
        {
            Log.Error("QAdInterAdUnit::onAdLoadSucceed, onAdLoadSucceed should be callbacked after ad instance is set ready");
            return;
        }
        Log.Info($"[QAdInterAdUnit::onAdLoadSucceed][{GetAdUnitId()}]");
        // The instance has been registered since it was made, so QAdInterInstanceManager turns it
        // down as a duplicate; the event is sent again all the same.
        m_instanceContainer.RegisterAdInstance(m_instance);
        NotifyAdLoaded();
    }

    public override void onAdLoadFailed(string? message)
    {
        m_bIsCaching = false;
        string reason = message ?? "unknown reason";
        new QAdTracker("load_failed").ApplyAdUnitParam(this).SetParam("error", reason).Send(QTrackingProviderFB.ProviderName);
        Log.Info($"[QAdInterAdUnit::onAdLoadFailed][{GetAdUnitId()}]: {reason}");
        if (m_CanRetryTimes > 0) ScheduleReload();
    }

    void ScheduleReload()
    {
        // The pause doubles with each attempt, and the random part spreads units that failed
        // together. With a RetryCount of 3, the first failure lowers the count to 2 and gives
        // attempt 1 with 5 to 8 seconds; the next two wait 10 to 13 and 20 to 23.
        int attempt = m_config.RetryCount - --m_CanRetryTimes;
        float seconds = MathF.Pow(2, attempt - 1) * QAdConstant.RETRY_MIN_SECONDS
            + QAd.Instance.Random.NextSingle() * QAdConstant.RETRY_VAR_SECONDS;
        Log.Info($"[QAdInterUnit::onAdLoadFailed][{GetAdUnitId()}]: schedule reload for the {attempt}th time after {seconds} seconds");
        QTimerManager.Instance.ScheduleTimedCallback(seconds, () =>
        {
            // Another request may have started during the pause. CacheAd would be wrong here, as
            // it refills the retries and the series would never end.
            if (!m_bIsCaching) MakeAdRequest();
            return true;
        });
    }

    public override void onAdClick()
    {
        Log.Info($"[QAdInterAdUnit::onAdClick][{GetAdUnitId()}]");
        Track("ad_click");
    }

    public override void onAdClose()
    {
        Log.Info($"[QAdInterAdUnit::onAdClose][{GetAdUnitId()}]");
        // Cleared before the new request, which could otherwise take the closed ad for an
        // available one.
        m_bAdAvailable = false;
        // Must come before MakeAdRequest, which replaces m_instance and with it the slot and show
        // time that the record needs.
        Track("ad_close");
        NotifyAdClose();
        m_CanRetryTimes = m_config.RetryCount;
        MakeAdRequest();
    }

    public override void onAdLifeTimeout()
    {
        // Lowered first, or CacheAd could find the expired ad still cached and skip the request.
        m_bAdAvailable = false;
        CacheAd();
    }

    void Track(string name)
    {
        if (m_instance is not null) new QAdTracker(name).ApplyAdInstParam(m_instance).Send();
    }
}

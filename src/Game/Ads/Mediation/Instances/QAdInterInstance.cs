namespace KeshSDK.Ad;

/// <summary>The full-screen ad of one request of a unit. What its network reports reaches the unit on the main thread.</summary>
public abstract class QAdInterInstance(QAdInterAdUnit m_pInterAdUnit) : QAdInstance
{
    public abstract class Listener
    {
        public abstract void onAdLoadSucceed();
        public abstract void onAdLoadFailed(string? message);
        public abstract void onAdClick();
        public abstract void onAdClose();
        public abstract void onAdLifeTimeout();

        /// <summary>The ad was seen to its end.</summary>
        public virtual void onAdCompleted() { }
    }

    Listener? m_pListener;
    string? m_strShowTiming;
    DateTime m_showTime, m_LoadedTime;

    /// <summary>The instance of the unit's partner; null for a rewarded video of a partner that has none.</summary>
    public static QAdInterInstance? Create(QAdInterAdUnit unit) => (unit.GetAdType(), unit.GetPartner()) switch
    {
        (QADTYPE.REWARD_VIDEO, QAdConstant.PARTNER_ADMOB) => new QAdInterRVInstanceAdmob(unit),
        (QADTYPE.REWARD_VIDEO, QAdConstant.PARTNER_FACEBOOK) => new QAdInterRVInstanceFacebook(unit),
        (QADTYPE.REWARD_VIDEO, QAdConstant.PARTNER_ENGINEADS) => new QAdInterRVInstanceEngineAds(unit),
        (QADTYPE.REWARD_VIDEO, _) => null,
        (_, QAdConstant.PARTNER_FACEBOOK) => new QAdInterInstanceFacebook(unit),
        (_, QAdConstant.PARTNER_INMOBI) => new QAdInterInstanceInmobi(unit),
        _ => new QAdInterInstanceAdmob(unit),
    };

    public override float GetEcpm() => m_pInterAdUnit.GetEcpm();
    public override string GetAdUnitId() => m_pInterAdUnit.GetAdUnitId();
    public string GetPartner() => m_pInterAdUnit.GetPartner();
    public QAdInterAdUnit GetInterAdUnit() => m_pInterAdUnit;
    public Listener? GetListener() => m_pListener;
    public void SetListener(Listener? listener) => m_pListener = listener;

    /// <summary>The slot of the last show; null before the first.</summary>
    public string? GetShowTiming() => m_strShowTiming;
    public DateTime GetShowTime() => m_showTime;
    public DateTime GetLoadedTime() => m_LoadedTime;

    /// <summary>Notes that it is shown now, at that slot.</summary>
    public void SetShowTiming(string? slot)
    {
        m_strShowTiming = slot;
        m_showTime = QTimeUtils.GetDeviceDateTime();
    }

    public virtual int GetCacheValidSeconds() => QAdConstant.SECONDS_INTERVAL_CACHE_AD_VALID_TIME;

    public int GetLeftValidSeconds() =>
        (int)Math.Max(0, GetCacheValidSeconds() - (QTimeUtils.GetDeviceDateTime() - m_LoadedTime).TotalSeconds);

    // ---- As it stands here, an instance only holds its unit's place in the ranking: GoogleMobileAdsScript loads and shows the ad.

    public virtual bool IsReady() => false;
    public virtual bool Cache() => true;
    public virtual bool CacheWithBid(string payload) => false;
    public virtual bool Show() => true;
    public virtual void Pause(bool paused) { }
    public virtual void Release() { }

    // ---- Reports of the network, from any thread

    public void ImplAdLoadSucceed() => ExecuteOnMainThread(() =>
    {
        m_LoadedTime = QTimeUtils.GetDeviceDateTime();
        m_pListener?.onAdLoadSucceed();
    });

    public void ImplAdLoadFailed(string? message) => ExecuteOnMainThread(() => m_pListener?.onAdLoadFailed(message));
    public void ImplAdClick() => ExecuteOnMainThread(() => m_pListener?.onAdClick());
    public void ImplAdClose() => ExecuteOnMainThread(() => m_pListener?.onAdClose());
    public void ImplAdCompleted() => ExecuteOnMainThread(() => m_pListener?.onAdCompleted());
}

/// <summary>Also the instance of every partner that has none of its own.</summary>
public sealed class QAdInterInstanceAdmob(QAdInterAdUnit unit) : QAdInterInstance(unit);

public sealed class QAdInterInstanceInmobi(QAdInterAdUnit unit) : QAdInterInstance(unit);

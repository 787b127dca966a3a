namespace KeshSDK.Ad;

/// <summary>The banner of one unit, which is loaded again and again.</summary>
public abstract class QAdBannerInstance(QAdUnitItem item, QAdBannerManager manager) : QAdInstance
{
    /// <summary>How often its turn to load has come, whether it was allowed to or not.</summary>
    public int LoadingAttempts { get; set; }

    /// <summary>The loads since the manager last reset them.</summary>
    public int RetryTimes { get; set; }

    /// <summary>Null for a partner without banners.</summary>
    public static QAdBannerInstance? Create(QAdUnitItem item, QAdBannerManager manager) =>
        item.Partner == QAdConstant.PARTNER_ADMOB ? new QAdBannerInstanceAdmob(item, manager) : null;

    public override float GetEcpm() => item.Ecpm;
    public override string GetAdUnitId() => item.AdUnit;
    public string GetPartner() => item.Partner;
    public void SetEcpm(float ecpm) => item.Ecpm = ecpm;

    public abstract void load();
    public abstract void show();
    public abstract void hide();
    public abstract int getHeightInPixels();
    public abstract void setAdPositionBottom();
    public abstract void setAdPositionTop();

    public void setPosition(QAdBannerManager.Position position)
    {
        if (position == QAdBannerManager.Position.Top) setAdPositionTop();
        else setAdPositionBottom();
    }

    public bool CanLoad()
    {
        if (QAd.Instance.CacheLimitation.IsNewCacheAvailable(GetPartner())) return RetryTimes < item.RetryCount;
        Log.Warning($"Reach ad cache limitation of partner: {GetPartner()}");
        return false;
    }

    public void IncreaseRetryTimes()
    {
        RetryTimes++;
        QAd.Instance.CacheLimitation.RecordAdRequest(GetPartner());
    }

    // ---- Reports of the network, from any thread

    protected void onLoadedImpl()
    {
        ExecuteOnMainThread(() => manager.onInstanceLoaded(this));
        Log.Info($"[QAdBannerInstance.onLoadedImpl]: [{GetAdUnitId()}] is loaded.");
    }

    protected void onFailedToLoadImpl()
    {
        ExecuteOnMainThread(() => manager.onInstanceFailedToLoad(this));
        Log.Info($"[QAdBannerInstance.onFailedToLoadImpl]: [{GetAdUnitId()}] fails to load.");
    }
}

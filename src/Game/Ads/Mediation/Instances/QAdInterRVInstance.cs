namespace KeshSDK.Ad;

/// <summary>The rewarded video of one request of a unit.</summary>
public abstract class QAdInterRVInstance(QAdInterAdUnit unit) : QAdInterInstance(unit)
{
    public override int GetCacheValidSeconds() => QAdConstant.SECONDS_INTERVAL_CACHE_RV_AD_VALID_TIME;

    /// <summary>For partners whose own video never loads. The player still gets one, and the show is recorded as failed.</summary>
    protected bool RefuseShow()
    {
        Log.Error($"{GetType().Name}, Ad {GetAdUnitId()} is not ready");
        return false;
    }
}

public sealed class QAdInterRVInstanceEngineAds(QAdInterAdUnit unit) : QAdInterRVInstance(unit);

public sealed class QAdInterRVInstanceAdmob(QAdInterAdUnit unit) : QAdInterRVInstance(unit)
{
    public override bool Show() => RefuseShow();
}

public sealed class QAdInterRVInstanceFacebook(QAdInterAdUnit unit) : QAdInterRVInstance(unit)
{
    public override bool Cache()
    {
        Log.Info($"QAdInterRVInstanceFacebook, cache ad for {GetAdUnitId()}");
        return true;
    }

    public override bool Show() => RefuseShow();
}

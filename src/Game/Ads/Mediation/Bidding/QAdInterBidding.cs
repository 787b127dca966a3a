namespace KeshSDK.Ad;

/// <summary>Asks a partner what it would pay for a unit's next interstitial, and tells it whether the bid has won.</summary>
public abstract class QAdInterBidding(QAdInterAdUnit m_adUnit)
{
    /// <param name="Loaded">Whether there is a bid at all.</param>
    /// <param name="Price">Comparable with an eCPM.</param>
    /// <param name="Payload">What loading the bid's ad takes.</param>
    /// <param name="resp">The partner's own answer, which the notice of a win or a loss hands back.</param>
    public readonly record struct BID_RESPONSE(
        bool Loaded, float Price, string Payload, DateTime LoadedTimestamp, string? errorMessage, object resp);

    public interface Listener
    {
        /// <summary>Comes on the main thread.</summary>
        void OnBidResponse(BID_RESPONSE response);
    }

    Listener? m_listener;

    /// <summary>Null for a partner that doesn't bid.</summary>
    public static QAdInterBidding? Create(QAdInterAdUnit unit) =>
        unit.GetPartner() == QAdConstant.PARTNER_FACEBOOK ? new QAdInterBiddingFacebook(unit) : null;

    public Listener? GetListener() => m_listener;
    public void SetListener(Listener? listener) => m_listener = listener;
    protected string GetAdUnitId() => m_adUnit.GetAdUnitId();
    protected static string GetAppId() => QAd.Instance.AdInitConfig?.FBAppID ?? "";

    public abstract void Bid();
    public abstract void NotifyWin(object response);
    public abstract void NotifyLose(object response);
}

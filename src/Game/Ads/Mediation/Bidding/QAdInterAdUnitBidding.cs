/*
 * Runs a bid round before an interstitial is loaded. MakeAdRequest starts the round and returns at
 * once; OnBidResponse later ranks the price, tells the partner the result and, on a win, loads the
 * ad with the bid's payload. m_bIsCaching marks an open round and keeps a second one from
 * starting.
 */
namespace KeshSDK.Ad;

/// <summary>A unit that asks for a bid first, and loads the ad only when its price would rank among the first.</summary>
public sealed class QAdInterAdUnitBidding(QAdUnitItem config, IInstanceContainer instanceContainer)
    : QAdInterAdUnit(config, instanceContainer), QAdInterBidding.Listener
{
    QAdInterBidding? m_bidding;

    public override bool MakeAdRequest()
    {
        if (m_bIsCaching)
        {
            Log.Error("MakeAdRequest, fast fail if a bidding is already made");
            return false;
        }
        m_bidding ??= QAdInterBidding.Create(this);
        if (m_bidding is null)
        {
            Log.Error("QAdInterAdUnitBidding::MakeAdRequest, Failed to create a valid bidding instance");
            return false;
        }
        // Set before Bid(), since OnBidResponse drops an answer that finds no open round.
        m_bIsCaching = true;
        m_bidding.SetListener(this);
        m_bidding.Bid();
        return true;
    }

    public void OnBidResponse(QAdInterBidding.BID_RESPONSE response)
    {
        if (!m_bIsCaching || m_bidding is null) return; // the same answer again
        // Cleared before the outcome is known, so a failed or lost bid also leaves the unit free
        // to ask again.
        m_bIsCaching = false;
        if (!response.Loaded)
        {
            Log.Error("OnBidResponse, Failed to get bid response");
            return;
        }
        if (!Wins(response.Price))
        {
            m_bidding.NotifyLose(response.resp);
            return;
        }
        m_bidding.NotifyWin(response.resp);
        if (GetOrCreateAdInst() is not { } instance) return;
        Log.Info($"OnBidResponse, make ad request {GetAdUnitId()} with bid payload: {response.Payload.Length}");
        // Only a won bid that goes on to load counts against the partner's cap; asking for a bid
        // does not.
        QAd.Instance.CacheLimitation.RecordAdRequest(GetPartner());
        instance.CacheWithBid(response.Payload);
        Log.Info($"OnBidResponse, after cache with bid for adunit {GetAdUnitId()}");
    }

    /// <summary>Within the hourly cap the price becomes the unit's eCPM, whether it wins or not.</summary>
    bool Wins(float price)
    {
        if (!QAd.Instance.CacheLimitation.IsNewCacheAvailable(GetPartner()))
        {
            Log.Warning($"OnBidResponse, reached cache limitation for partner: {GetPartner()}, skip this ad request");
            return false;
        }
        SetEcpm(price);
        // The sequence counts ads earning at least this price: with 3 such ads it is 3, and the
        // bid wins only if the limit is 4 or more.
        return m_instanceContainer.GetEcpmSequenceOfPrice(price) < QAdConstant.BIDDING_WIN_LIMIT_SEQ;
    }
}

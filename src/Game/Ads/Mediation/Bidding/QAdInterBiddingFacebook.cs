/*
 * Runs a unit's bid against the audience network and turns its answer into a BID_RESPONSE. Bid
 * sends the request, OnAnswer passes the result to the listener on the main thread, and the
 * listener hands the same response object back through NotifyWin or NotifyLose.
 */
using KeshFBAN.Api;

namespace KeshSDK.Ad;

/// <summary>Gets bids from the audience network.</summary>
public sealed class QAdInterBiddingFacebook(QAdInterAdUnit unit) : QAdInterBidding(unit)
{
    public override void Bid()
    {
        Log.Info($"QAdInterBiddingFacebook:Bid, {QTimeUtils.GetDeviceDateTime()} {GetAdUnitId()}");
        // Fetched before the request, so that the callback, which may come on another thread, only
        // uses it to return to the main one.
        QAd mediation = QAd.Instance;
        new BidRequest().getAudienceNetworkBidForAppID(GetAppId(), GetAdUnitId(), BidFormat.FBAdBidFormatInterstitial,
            response => mediation.ExecuteOnMainThread(() => OnAnswer(response)));
    }

    void OnAnswer(BidResponse response)
    {
        DateTime now = QTimeUtils.GetDeviceDateTime();
        string? error = response.getErrorMessage();
        Log.Info($"QAdInterBiddingFacebook:Bid:Resp, {now} {GetAdUnitId()}, {response.isSuccess()}, {error}");
        if (response.isSuccess())
        {
            GetListener()?.OnBidResponse(new BID_RESPONSE(true, response.getPrice(), response.getPayload(), now, error, response));
            Log.Info($"After succeed OnBidResponse, {response.getBidRequestID()}");
            return;
        }
        // A failure carries price 0 and an empty payload, so listeners must check Loaded before
        // using either.
        GetListener()?.OnBidResponse(new BID_RESPONSE(false, 0, "", default, error, response));
        Log.Info($"After failed OnBidResponse, {error}");
    }

    public override void NotifyWin(object response)
    {
        AsBid(response).notifyWin();
        Log.Info($"After notifyWin, {AsBid(response).getBidRequestID()}");
    }

    public override void NotifyLose(object response)
    {
        AsBid(response).notifyLoss();
        Log.Info($"After notifyLoss, {AsBid(response).getBidRequestID()}");
    }

    /// <summary>
    /// A null response fails the cast as well, so it throws the same ArgumentException as a wrong
    /// type.
    /// </summary>
    static BidResponse AsBid(object response) =>
        response as BidResponse ?? throw new ArgumentException("Object is not a BidResponse instance!");
}

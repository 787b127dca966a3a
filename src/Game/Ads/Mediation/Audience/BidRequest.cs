/*
 * Passes a bid query for one placement to the client that the world's QFBANClientFactory builds,
 * and leaves the answer to the caller's callback.
 */
using KeshFBAN.Common;

namespace KeshFBAN.Api;

public enum BidFormat
{
    FBAdBidFormatBanner_300_50,
    FBAdBidFormatBanner_320_50,
    FBAdBidFormatBanner_HEIGHT_50,
    FBAdBidFormatBanner_HEIGHT_90,
    FBAdBidFormatBanner_HEIGHT_250,
    FBAdBidFormatInterstitial,
    FBAdBidFormatNative,
    FBAdBidFormatRewardedVideo,
    FBAdBidFormatInstreamVideo,
}

/// <summary>Asks the audience network what it would pay for an ad.</summary>
public sealed class BidRequest
{
    readonly IBidRequestClient _client = World.Current.Get<QFBANClientFactory>().BuildFBAdBidRequestClient();

    /// <summary>
    /// The default factory's client never runs onBidResponse, so a caller must not block until it
    /// comes.
    /// </summary>
    public void getAudienceNetworkBidForAppID(string appID, string placementID, BidFormat bidAdFormat, Action<BidResponse> onBidResponse) =>
        _client.getAudienceNetworkBidForAppID(appID, placementID, bidAdFormat, onBidResponse);
}

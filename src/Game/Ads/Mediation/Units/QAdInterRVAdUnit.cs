/*
 * Announces the loading, closing and completion of a rewarded video as game events; the reward
 * event leaves from onAdCompleted alone, so closing a video sends no reward.
 */
using KeshSDK.Ad.GameEvents;

namespace KeshSDK.Ad;

/// <summary>A unit of rewarded videos.</summary>
public sealed class QAdInterRVAdUnit(QAdUnitItem config, IInstanceContainer instanceContainer) : QAdInterAdUnit(config, instanceContainer)
{
    public override void onAdCompleted() => QEventManager.Instance.Send(QRewardAdFinishWithReward.Create());

    protected override void NotifyAdLoaded() => QEventManager.Instance.Send(QRewardAdLoaded.Create());
    protected override void NotifyAdClose() => QEventManager.Instance.Send(QRewardAdClosed.Create());
}

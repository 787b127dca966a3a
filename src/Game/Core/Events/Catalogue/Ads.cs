namespace GameEvents;

/// <summary>Calls <paramref name="onFinish"/> after the advertisement, or at once when none is shown.</summary>
[Event] public partial class QGA_ShowInterstitial(string adSlot, Action? onFinish);

[Event] public partial class QGA_CheckRvAvailability(QAdLogic.RvType rvType, Action<bool> handleAvailability);
[Event] public partial class QGA_TryShowRv(QAdLogic.RvType rvType, object? extra);      // offers the video first where its kind wants that

/// <param name="extra">The amount for energy, nothing for a chest, otherwise a map by <see cref="Key"/>.</param>
[Event]
public partial class QGA_ShowRv(QAdLogic.RvType rvType, object? extra)
{
    public enum Key { fromClickIcon, autoShowTime, watchAgain, rewardNumber, callback }
}

[Event] public partial class QGA_ClaimRvGemRewards(bool watchAgain);
[Event] public partial class QGA_TryInformRvAvailability;
[Event] public partial class QGA_InformRvAvailability(Dictionary<QAdLogic.RvType, bool> availability);
[Event] public partial class QGA_NetworkReachabilityChanged(bool networkReachable);
[Event] public partial class QGA_TryShowBanner(string templateName, Action? onShowSuccess);
[Event] public partial class QGA_HideBanner;
[Event] public partial class QGA_DumpAdInfo;
[Event] public partial class QGA_AddTestAdmobBannerAd;

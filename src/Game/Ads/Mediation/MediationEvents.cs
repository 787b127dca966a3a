namespace KeshSDK.Ad.GameEvents;

[Event] public partial class QAdInterShowEvent(bool IsSuccess);                 // after every attempt to show a full-screen ad
[Event] public partial class QInterAdLoaded;
[Event] public partial class QAdInterClosedEvent;
[Event] public partial class QRewardAdLoaded;
[Event] public partial class QRewardAdFinishWithReward;
[Event] public partial class QRewardAdClosed;                                   // with or without a reward
[Event] public partial class QBannerAdHeightChanged(int heightInPixels);        // a property; 0 without a banner
[Event] public partial class QAdMediationConfigUpdated(QAdMediationConfig config);

namespace FernWick.Game;

/// <summary>Units of the ad networks.</summary>
[Table("ad_config")]
public sealed partial class QTableAdConfig
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly int GroupId;                        // only those below 1 are used
        public readonly string Platform;
        public readonly string AdType;                      // "interstitial", "rewarded_video" or "banner"
        public readonly string Partner, Unit;
        public readonly int IsInitFloor, IsBidding;
        public readonly float ReferenceEcpm;
        public readonly int RetryCount;
        public readonly int CacheLimitation;                // requests an hour; below 0: any number
    }
}

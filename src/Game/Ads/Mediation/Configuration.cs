namespace KeshSDK.Ad;

public enum QADTYPE { INTERSTITIAL, BANNER, REWARD_VIDEO }

/// <summary>The ad units that the mediation may use.</summary>
public sealed class Configuration
{
    public sealed record Entry
    {
        public QADTYPE AdType { get; init; }
        public int GroupId { get; init; } = -1;
        public string Platform { get; init; } = "";
        public string Partner { get; init; } = "";
        public string AdUnit { get; init; } = "";

        /// <summary>Only such units ask for ads.</summary>
        public bool IsInitFloor { get; init; }
        public bool IsBidding { get; init; }

        /// <summary>What a thousand impressions earn, until the floors service knows better.</summary>
        public float Ecpm { get; init; }
        public int RetryCount { get; init; }

        /// <summary>The partner's requests an hour; below 0 for any number.</summary>
        public int CacheLimitation { get; init; } = -1;
        public bool IsTestAd { get; init; }

        public bool IsCurrentPlatform => Platform == "android";

        public QAdUnitItem ToAdUnitItem() =>
            new(AdType, Partner, AdUnit, RetryCount, IsInitFloor, IsBidding, CacheLimitation) { Ecpm = Ecpm };
    }

    public List<Entry> entries { get; } = [];

    public static QADTYPE StringToAdType(string? word) => word switch
    {
        "banner" => QADTYPE.BANNER,
        "interstitial" => QADTYPE.INTERSTITIAL,
        "rewarded_video" => QADTYPE.REWARD_VIDEO,
        _ => throw new ArgumentOutOfRangeException(null, $"Unrecognized ad type from string:{word}"),
    };

    /// <summary>New items each time, so that a changed eCPM never reaches the entries.</summary>
    public List<QAdUnitItem> GetAdUnits(QADTYPE type) =>
        [.. entries.Where(entry => entry.IsCurrentPlatform && entry.AdType == type).Select(entry => entry.ToAdUnitItem())];
}

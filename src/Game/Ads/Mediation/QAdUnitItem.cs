namespace KeshSDK.Ad;

/// <summary>One configured ad unit, as the managers see it.</summary>
public sealed record QAdUnitItem(
    QADTYPE AdType, string Partner, string AdUnit, int RetryCount, bool IsInitFloor, bool IsBidding, int CacheLimitation)
{
    public float Ecpm { get; set; }

    public string KeyInAdUnitGroup => $"{Partner}:{IsBidding}";
}

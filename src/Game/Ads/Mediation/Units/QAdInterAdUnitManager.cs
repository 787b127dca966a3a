/*
 * Turns a list of config items into ad units, sorts these into groups by key and starts their
 * requests. Init does it in a fixed order: units first, then their floors, then the groups, whose
 * admission triggers the first request. Later rounds come through CacheAds, which walks the
 * groups, so a unit that its group refused never asks for ads here. UpdateEcpm walks the flat list
 * instead and reaches refused units as well.
 */
using System.Globalization;
using System.Text;

namespace KeshSDK.Ad;

/// <summary>Makes the units of one full-screen kind, gives them their floors and tells them when to ask for ads.</summary>
public sealed class QAdInterAdUnitManager(QADTYPE m_adType, bool enableAdRequestOptimization)
{
    readonly List<QAdInterAdUnit> m_adUnits = [];
    readonly OrderedDictionary<string, QAdInterAdUnitGroup> m_adUnitGroups = [];
    IInstanceContainer? instanceContainer;

    /// <summary>Whether units that would rank low ask for nothing.</summary>
    public bool OptimizeAdRequest => enableAdRequestOptimization;

    /// <summary>Every unit that finds a place in its group makes its first request at once.</summary>
    public bool Init(IInstanceContainer container, List<QAdUnitItem> items)
    {
        if (items.Count == 0)
        {
            Log.Error("QAdInterAdUnitManager::Init, Failed with invliad parameter: pManager is null or adunitConfig size is empty: 0");
            return false;
        }
        // One item of another ad type rejects the whole list. Both checks come before Release, so
        // a failed Init leaves the earlier units working.
        if (items.Find(item => item.AdType != m_adType) is { } stranger)
        {
            Log.Error($"Invalid config, not approprate ad type, m_adType: {m_adType}, adUnit.AdType: {stranger.AdType}");
            return false;
        }
        Release();
        instanceContainer = container;
        InitAdUnits(container, items);
        InitAdUnitGroups(items);
        return true;
    }

    public void Release()
    {
        m_adUnitGroups.Clear();
        m_adUnits.Clear();
    }

    void InitAdUnits(IInstanceContainer container, List<QAdUnitItem> items)
    {
        // Without a mediation config no unit is made and the groups stay empty, yet Init still
        // returns true.
        if (QAd.Instance.AdMediationConfig is not { } floors) return;
        foreach (QAdUnitItem item in items)
        {
            if (CreateAdUnit(container, item) is not { } unit)
            {
                Log.Error($"Failed to create ad unit by config: {item.AdUnit}");
                continue;
            }
            // The price is set before the unit joins a group, because joining leads straight to
            // its first request. A unit without a configured floor keeps the price it was built
            // with.
            if (floors.HasEcpm(m_adType, item.Partner, item.AdUnit)) unit.SetEcpm(floors.QueryEcpm(m_adType, item.Partner, item.AdUnit));
            m_adUnits.Add(unit);
            // A negative limit registers nothing, while zero is registered as a limit.
            if (item.CacheLimitation >= 0) QAd.Instance.CacheLimitation.RegisterAdCacheLimit(item.Partner, item.CacheLimitation);
        }
    }

    static QAdInterAdUnit? CreateAdUnit(IInstanceContainer container, QAdUnitItem item)
    {
        if (item.AdType == QADTYPE.INTERSTITIAL)
            return item.IsBidding ? new QAdInterAdUnitBidding(item, container) : new QAdInterAdUnit(item, container);
        if (!item.IsBidding) return new QAdInterRVAdUnit(item, container);
        Log.Error("CreateAdUnit, not support bidding adunit for ad types other than interstitial now");
        return null;
    }

    void InitAdUnitGroups(List<QAdUnitItem> items)
    {
        // Capacity is the number of items under the key with IsInitFloor set: three items of which
        // two have it give room for two units. The first item's bidding type holds for the whole
        // group, so units of the other type are refused.
        foreach (IGrouping<string, QAdUnitItem> alike in items.GroupBy(item => item.KeyInAdUnitGroup))
            m_adUnitGroups[alike.Key] = new QAdInterAdUnitGroup(alike.Count(item => item.IsInitFloor), alike.First().IsBidding);

        foreach (QAdInterAdUnit unit in m_adUnits)
        {
            if (!m_adUnitGroups[unit.GetKeyInAdUnitGroup()].Add(unit)) continue;
            Log.Info($"Register ad unit {unit.GetPartner()}:{unit.GetAdUnitId()} successfully");
            // This first request doesn't go through CanSkipAdRequest, so even a low-priced unit
            // asks once.
            unit.CacheAd();
        }
    }

    public void CacheAds(HashSet<QAdInterAdUnit> leftOut)
    {
        foreach (QAdInterAdUnitGroup group in m_adUnitGroups.Values) group.VisitAdUnits(Cache);

        void Cache(QAdInterAdUnit unit)
        {
            if (leftOut.Contains(unit)) return;
            if (!CanSkipAdRequest(unit)) unit.CacheAd();
            else Log.Info($"QAdInterAdUnitManager::CacheAds, Skip AdUnit: {unit.GetAdUnitId()} due to low ecpm {unit.GetEcpm()}");
        }
    }

    /// <summary>
    /// Before Init there is no container, the comparison with null is false and nothing is skipped.
    /// A rank equal to the constant is already skipped.
    /// </summary>
    public bool CanSkipAdRequest(QAdInterAdUnit unit) =>
        OptimizeAdRequest && instanceContainer?.GetEcpmSequenceOfPrice(unit.GetEcpm()) >= QAdConstant.SKIP_ADREQUEST_MIN_COUNT;

    /// <summary>A bidding unit keeps the price of its last bid.</summary>
    public void UpdateEcpm(QAdMediationConfig floors)
    {
        // A floor of zero or less leaves the unit's present price alone.
        foreach (QAdInterAdUnit unit in m_adUnits)
            if (!unit.IsBidding() && floors.QueryEcpm(m_adType, unit.GetPartner(), unit.GetAdUnitId()) is > 0 and var floor)
                unit.SetEcpm(floor);
    }

    public string Dump()
    {
        var text = new StringBuilder();
        foreach ((string key, QAdInterAdUnitGroup group) in m_adUnitGroups)
        {
            foreach (QAdInterAdUnit unit in group.ToList())
            {
                string enabled = QAd.Instance.IsPartnerEnabled(unit.GetPartner()) ? "enabled" : "disabled";
                string bidding = unit.IsBidding() ? "bidding" : "non-bidding";
                text.Append(CultureInfo.InvariantCulture,
                    $"{key} - {enabled} - {bidding} - {unit.GetAdUnitId()} - {unit.GetEcpm()} - {unit.State}\n");
            }
        }
        return text.Append(CultureInfo.InvariantCulture, $"Ad Request Total Count: {QAd.Instance.ms_TotalCacheCount}").ToString();
    }
}

/*
 * Ties the units of one full-screen kind to the ranking of their ads. Init builds both anew, and
 * the units put their instances into the ranking. ShowAd asks the ranking for a show and then has
 * the units refill, whether or not the show started. When new floors arrive, the units take their
 * eCPMs first and the ranking is rebuilt after that.
 */
using KeshSDK.Ad.GameEvents;

namespace KeshSDK.Ad;

/// <summary>Owns the units and the ads of one full-screen kind: shows the best ad, then lets the other units refill.</summary>
public class QAdInterManager : QComponentBase
{
    QAdInterAdUnitManager? _units;

    protected QAdInterInstanceManager? Instances { get; private set; }
    protected virtual QADTYPE AdType => QADTYPE.INTERSTITIAL;
    string Tag => GetType().Name;

    protected override void OnCreated() => Listen<QAdMediationConfigUpdated>(e => OnFloorsUpdated(e.config));

    public bool Init(List<QAdUnitItem> configAdUnits)
    {
        Log.Info("QAdInterManager : init");
        // Makes a second Init possible: the old instances and units are let go before new ones
        // take their place.
        Release();
        Instances = new QAdInterInstanceManager();
        Instances.Init();
        _units = new QAdInterAdUnitManager(AdType, enableAdRequestOptimization: true);
        if (_units.Init(Instances, configAdUnits)) return true;
        Log.Error($"{Tag}::Init, Failed to initialize inter adunit mgr");
        return false;
    }

    public void Release()
    {
        Instances?.Release();
        Instances = null;
        _units?.Release();
        _units = null;
    }

    /// <summary>Whether a show has started.</summary>
    public bool ShowAd(string? slot, ReportParameters? biInfo)
    {
        if (_units is null || Instances is null)
        {
            Log.Error($"{Tag}, Not initialized yet!");
            return false;
        }
        if (Instances.ShowAd(AdType, slot, biInfo) is { } shown)
        {
            _units.CacheAds([shown.GetInterAdUnit()]); // that one asks again when its ad closes
            return true;
        }
        Log.Warning($"{Tag}::ShowAd, Failed to show ad, due to instance mgr failure");
        // Stands for both causes of a null result: an empty ranking, and a show that the script
        // refused.
        new QAdTracker(AdType).SetParam("matched", false).SetParam("slot", slot).SetParam("result", false).Send();
        _units.CacheAds([]);
        return false;
    }

    public string Dump() => $"AdUnits:\n{_units?.Dump()}\nCached Stack:\n{Instances?.Dump()}";

    void OnFloorsUpdated(QAdMediationConfig floors)
    {
        // The units must come first, because the rebuild sorts by the eCPMs it finds at that
        // moment.
        _units?.UpdateEcpm(floors);
        Instances?.UpdateQueueSequence();
    }
}

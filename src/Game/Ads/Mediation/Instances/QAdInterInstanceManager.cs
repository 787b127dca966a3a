/*
 * Keeps the ads of one kind in a queue ordered by eCPM and runs their shows. Units add instances
 * through RegisterAdInstance; ShowAd takes the top one, lets Display start an ad through the
 * shared script and then calls the instance's own Show. Display's callbacks lead back to the same
 * instance, which passes on completion and close. After eCPMs change, UpdateQueueSequence must run
 * before the order can be relied on.
 */
using KeshSDK.Ad.GameEvents;

namespace KeshSDK.Ad;

/// <summary>Ranks the ads of one full-screen kind and shows the best. An ad stays in the ranking after its show.</summary>
public sealed class QAdInterInstanceManager : IInstanceContainer
{
    readonly QInstanceEcpmQueue<QAdInterInstance> m_adInstQueue = new();

    public bool isInited { get; private set; }

    public void Init() => isInited = true;

    public void Release()
    {
        isInited = false;
        // The instances stay in the queue; QAdInterManager drops this whole object right after the
        // call.
        m_adInstQueue.ForEach(instance => instance.Release());
    }

    /// <summary>
    /// Tells whether an instance is registered, not whether that instance has loaded an ad.
    /// </summary>
    public bool IsReady() => !m_adInstQueue.empty();
    public QAdInterInstance? GetTopEcpmInstance() => m_adInstQueue.top();
    /// <summary>
    /// Counts the ads that earn at least the price, relying on the array being sorted from best to
    /// worst. With eCPMs 5, 3, 3, 1, a price of 3 gives 3 and a price of 6 gives 0.
    /// </summary>
    public int GetEcpmSequenceOfPrice(float price) => m_adInstQueue.ToArray().TakeWhile(instance => instance.GetEcpm() >= price).Count();
    public void Pause(bool paused) => m_adInstQueue.ForEach(instance => instance.Pause(paused));

    public bool RegisterAdInstance(QAdInterInstance instance)
    {
        const string here = "QAdInterInstanceManager::RegisterAdInstance";
        if (m_adInstQueue.isExist(instance))
        {
            Log.Info($"{here}, should not register duplicate ad instance to queue");
            return false;
        }
        Log.Info($"{here}, register ad instance: {instance.GetAdUnitId()} (ecpm: {instance.GetEcpm()})");
        m_adInstQueue.push(instance);
        Log.Info($"{here}, current ad stack is:\n {Dump()}");
        return true;
    }

    /// <summary>Restores the ranking after eCPMs have changed.</summary>
    public void UpdateQueueSequence()
    {
        m_adInstQueue.remake();
        Log.Info($"After remake queue, stack state is:\n {Dump()}");
    }

    /// <summary>The instance whose show has started. Null when there is none, or when no network has an ad for it.</summary>
    public QAdInterInstance? ShowAd(QADTYPE type, string? slot, ReportParameters? biInfo)
    {
        if (GetTopEcpmInstance() is not { } instance)
        {
            Log.Warning("QAdInterManager::ShowAd, Failed to pick ad instance");
            return null;
        }
        Log.Info($"QAdInterInstance ShowAd{slot}");
        // This result decides whether a show has started. The instance's own Show below only
        // affects the event and the record, so an instance can be returned although its result was
        // false.
        if (!Display(type, instance))
        {
            QEventManager.Instance.Send(QAdInterShowEvent.Create(false));
            return null;
        }
        instance.SetShowTiming(slot);
        bool isShown = instance.Show();
        QEventManager.Instance.Send(QAdInterShowEvent.Create(isShown));
        // The caller's parameters go in first, so the fixed ones win where names are equal. A null
        // slot is left out.
        new QAdTracker(type).SetParam(biInfo).SetParam("matched", true).SetParam("slot", slot).SetParam("result", isShown)
            .ApplyAdUnitParam(instance.GetInterAdUnit())
            .Send();
        return instance;
    }

    static bool Display(QADTYPE type, QAdInterInstance instance)
    {
        GoogleMobileAdsScript networks = GoogleMobileAdsScript.instance;
        if (type == QADTYPE.REWARD_VIDEO) return networks.ShowRewardBasedVideo(() => Complete("ImplAdCompleted"), instance.ImplAdClose);
        // An interstitial has a single callback, so completion and close are both reported from
        // it, in that order. A rewarded video has one for each.
        return networks.ShowInterstitialWithCallback(() =>
        {
            Complete("ImplinterAdCompleted");
            instance.ImplAdClose();
        });

        void Complete(string logLine)
        {
            Log.Info(logLine);
            instance.ImplAdCompleted();
        }
    }

    public string Dump() => string.Concat(m_adInstQueue.ToArray().Select(ad =>
        $"[{ad.GetPartner()}]ID:{ad.GetAdUnitId()} - Ecpm: {ad.GetEcpm()} - ValidTime: {ad.GetLeftValidSeconds()}\n"));
}

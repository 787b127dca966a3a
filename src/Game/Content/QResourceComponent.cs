/*
 * Ties the shared QResourceManagerEx to the life of this component: OnCreated gives it paths,
 * helpers and callbacks, Update drives it, and OnDestroyed shuts it down. Load agents come from a
 * callback left with the resource loader, download agents only when useOTA is set. Low memory
 * makes the manager unload unused assets.
 */
namespace FernWick.Game;

/// <summary>Sets the bundle manager up, updates it in each frame, and shuts it down. Agents are made only when they are needed.</summary>
public sealed class QResourceComponent : Component
{
    /// <summary>So many assets load, so many bundles download and so many open at once.</summary>
    const int AgentsOfEachKind = 3;

    readonly QResourceManagerEx _manager = QResourceManagerEx.Instance;

    protected override void OnCreated()
    {
        _manager.SetReadOnlyPath(QPath.GetCombinePath(World.Get<ContentFiles>().Root, QGameConfig.OtaName));
        _manager.SetReadWritePath(World.Get<DataFolder>().Root);
        // A helper that is already there is used; the default is added only without one.
        _manager.SetResourceHelper(Get<QResourceHelperBase>() ?? Node.Add<QResourceHelper>());
        _manager.AddLoadSyncResourceHelper(Make<QLoadResourceAgentHelper>("Load Resource Sync", 0));
        // Hands over the method without calling it, so these agents wait until the loader asks.
        _manager.ResourceLoader.MakeAgents = MakeLoadAgents;
        if (QOTAConfig.useOTA) PrepareDownloads();
        World.Get<Platform>().LowMemory += OnLowMemory;
    }

    public override void Update(float dt) => _manager.Update(dt, World.Time.RealDelta);

    protected override void OnDestroyed()
    {
        // Otherwise the event would still reach this component and use the manager after its
        // shutdown.
        World.Get<Platform>().LowMemory -= OnLowMemory;
        _manager.Shutdown();
    }

    void OnLowMemory()
    {
        Log.Warning("Low memory reported...");
        _manager.UnloadUnusedAssets(isGc: true);
    }

    void MakeLoadAgents()
    {
        for (int i = 0; i < AgentsOfEachKind; i++)
        {
            _manager.AddLoadResourceAgentHelper(Make<QLoadResourceAgentHelper>("Load Resource", i));
            _manager.AddLoadBundleAgentHelper(Make<QLoadResourceAgentHelper>("Load Bundle", i));
        }
    }

    void PrepareDownloads()
    {
        _manager.SetDownloadManager(QDownloadManager.Instance);
        _manager.UpdatePrefixUri = QOTAConfig.OTAServer;
        for (int i = 0; i < AgentsOfEachKind; i++) _manager.AddUpdaterAgentHelper(Make<QUpdateAgentHelper>("Resource Updater", i));
    }

    /// <summary>
    /// Each helper gets a node of its own, such as "Load Bundle Agent Helper - 2".
    /// </summary>
    T Make<T>(string kind, int number) where T : Component, new() => new Node($"{kind} Agent Helper - {number}", Node).Add<T>();
}

/*
 * Carries a content update from the choice of a version to the opening of what arrives, driven by
 * events. A readable server config passes through ReadConfig and CheckNeedOta, a failed login
 * through UseDefaultOtaVersion; both end in ApplyVersion, whose ResourceCheckResourceVersion event
 * also comes back here and starts the network poll. Finished bundles return as
 * ResourceBundleDownloadDone, and the tables bundle, once reopened, leads on to
 * DownloadAllResources. currentOtaVersion must be set before ApplyVersion, which hands it on.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using GameEvents;
using KeshSDK;

namespace FernWick.Game;

/// <summary>Steers the update of the content: chooses its version, and activates what has been downloaded.</summary>
public sealed partial class QResourceLogic : QLogicBase
{
    /// <summary>
    /// Saved under this key on the device, so a changed key loses the version that players have
    /// stored.
    /// </summary>
    public const string CURRENT_OTA_VER_KEY = "CURRENT_OTA_VERSION";
    const float NetworkPollSeconds = 30;

    LoopedCallback? _updatePerSecHdl;

    public int currentOtaVersion { get; private set; } = -1;

    /// <summary>The oldest program that the server's content is meant for.</summary>
    public int currentOtaSupportNativeVersion { get; private set; } = -1;

    int StoredVersion => World.Get<Preferences>().GetInt(CURRENT_OTA_VER_KEY, QOTAConfig.OTAVersion);
    static QResourceManagerEx Bundles => QResourceManagerEx.Instance;

    protected override void registerEvents()
    {
        Listen<ResourceUseDefaultOtaConfig>(_ => UseDefaultOtaVersion());
        Listen<ResourceOtaConfigGot>(got => ReadConfig(got.gameConfig));
        Listen<ResourceCheckResourceVersion>(_ => StartNetworkPoll());
        Listen<ResourceBundleDownloadDone>(done => OnBundleDownloaded(done.bundleName));
        RegisterRoomEvents();
        RegisterPriorityEvents();
        // The bundle manager is a singleton, so it would go on calling this object unless
        // OnDestroyed removes the same handlers.
        Bundles.ResourceUpdateChange += OnResourceUpdateChange;
        Bundles.DownloadRemoteListCallBack += OnDownloadRemoteList;
        QLocalizationManager.Instance.LanguangeChangeEvent += OnLanguageChanged;
    }

    protected override void OnDestroyed()
    {
        Bundles.ResourceUpdateChange -= OnResourceUpdateChange;
        Bundles.DownloadRemoteListCallBack -= OnDownloadRemoteList;
        QLocalizationManager.Instance?.LanguangeChangeEvent -= OnLanguageChanged;
    }

    // ---- The version

    void ReadConfig(JsonObject config)
    {
        // Both numbers must be readable: a version without its native minimum couldn't be judged
        // by CheckNeedOta.
        if (ReadNumber(config, "ota_version_android") is { } version && ReadNumber(config, "min_native_version_android") is { } native)
        {
            (currentOtaVersion, currentOtaSupportNativeVersion) = (version, native);
            CheckNeedOta();
            return;
        }
        (currentOtaVersion, currentOtaSupportNativeVersion) = (QOTAConfig.OTAVersion, QGameConfig.NativeVersion);
        Log.Error("The server names no version of the content.");
    }

    /// <summary>
    /// Going through text accepts 41 and "41" alike. A missing key, a fraction or an overflowing
    /// number gives null.
    /// </summary>
    static int? ReadNumber(JsonObject config, string key) =>
        int.TryParse(config[key]?.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : null;

    /// <summary>Content for a newer program than this one is left alone.</summary>
    public void CheckNeedOta()
    {
        // With program 5, a required 6, a server version of 40 and a stored 32, the result is 32.
        // If QOTAConfig.OTAVersion is 35, the next line raises that to 35.
        if (currentOtaSupportNativeVersion > QGameConfig.NativeVersion) currentOtaVersion = StoredVersion;
        currentOtaVersion = Math.Max(currentOtaVersion, QOTAConfig.OTAVersion);
        Log.Info($"OTA Procedure >> check ota version {currentOtaVersion}");
        World.Get<Preferences>().Set(CURRENT_OTA_VER_KEY, currentOtaVersion);
        ApplyVersion();
    }

    public void UseDefaultOtaVersion()
    {
        Log.Info("OTA Procedure >> login failed, user default ota config");
        currentOtaVersion = StoredVersion;
        ApplyVersion();
    }

    void ApplyVersion()
    {
        QOTAConfig.ApplyOTAVersion(currentOtaVersion);
        // Set before the event goes out, so that the check it asks for finds the address. The
        // setter also makes the updater renew its own addresses.
        Bundles.UpdatePrefixUri = QOTAConfig.OTAServer;
        Send(ResourceCheckResourceVersion.Create((uint)currentOtaVersion));
    }

    // ---- The network

    void StartNetworkPoll()
    {
        // Each version check comes through here, and without this an earlier poll would run on
        // beside the new one.
        _updatePerSecHdl?.Stop();
        if (QOTAConfig.useOTA) _updatePerSecHdl = QTimerManager.ScheduleTimedCallback(Node, NetworkPollSeconds, PollNetwork);
        Log.Info("OTA Procedure >> start download bundle manifest");
    }

    /// <summary>Resumes the downloads when the network is back.</summary>
    bool PollNetwork()
    {
        bool isOnline = World.Get<Platform>().IsOnline;
        // InternetReachability still holds the previous poll's answer, so this is true only on the
        // change from offline to online. It must be read before it is overwritten below.
        if (isOnline && !Bundles.InternetReachability)
        {
            Log.Info("QResourceManager NetWork Connect.");
            SetResourceInitPriority();
        }
        Bundles.InternetReachability = QDownloadManager.Instance.InternetReachability = isOnline;
        return false;
    }

    // ---- What has been downloaded

    public void OnResourceUpdateChange(QUpdateTask task, string? error)
    {
        string name = task.Info.AssetBundleName.FullName;
        if (task.Status == QTaskStatus.Done)
        {
            Log.Info($"Bundle {name} Downloaded");
            Send(ResourceBundleDownloadDone.Create(name));
        }
        Report(task, error, name, Bundles.ResourceRecord.Version, task.Info.RetryCount);
    }

    /// <summary>
    /// The name is what follows the last slash: "a/b/list" gives "list". Without a slash, -1 + 1 =
    /// 0 keeps the whole text.
    /// </summary>
    public void OnDownloadRemoteList(QDownloadTask task, int retryCount, string? error) =>
        Report(task, error, task.DownloadUri[(task.DownloadUri.LastIndexOf('/') + 1)..], (uint)currentOtaVersion, retryCount);

    static void Report(DownloadTask task, string? error, string name, uint version, int retryCount)
    {
        // Tasks that are waiting or running are not reported, only ended ones.
        if (task.Status is QTaskStatus.Done or QTaskStatus.Error)
            Send(QGB_DownloadAssets.Create(task.Status == QTaskStatus.Done, task.ElapseSeconds, error ?? "", name, version, retryCount));
    }

    void OnBundleDownloaded(string name)
    {
        if (name == QLocalizationManager.Instance.GetCurrentLanBundleName()) Bundles.LoadBundle(new(name));
        if (name != QAssetBundleDesc.Tables) return;
        Log.Info("OTA Procedure >> table bundle downloaded, start download proc");
        var tables = new QAssetBundleName(name);
        // Reloading first closes the open tables with their objects. If the new build won't open,
        // GiveUpDownloaded drops it from the cache and tries the packaged one.
        Bundles.ReloadBundle(tables, new((_, _, _, _) => OnNewTablesOpen(), (_, _, _, _) => Bundles.GiveUpDownloaded(tables)));
    }

    /// <summary>The tables name all other content, so the rest follows only now.</summary>
    void OnNewTablesOpen()
    {
        Log.Info("OTA Procedure >> new table bundle loaded, start reload tables");
        QGameTableTools.ReloadTables(QGameConfig.TABLE_ROOT_PATH, QGameRuntime.Instance.currentABTestGroup);
        QLocalizationManager.UpdateStringTable();
        // The updater is null once the queue has emptied, and UpdateResources would then only log
        // a warning.
        if (Bundles.ResourceUpdater is not null) DownloadAllResources();
    }

    /// <summary>
    /// UpdateResources keeps the first callback it gets; a repeated call logs a warning and changes
    /// nothing.
    /// </summary>
    public void DownloadAllResources() => Bundles.UpdateResources(() =>
    {
        Log.Info("资源下载完成");
        _updatePerSecHdl?.Stop();
    });
}

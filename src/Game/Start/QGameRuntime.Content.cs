namespace FernWick.Game;

// The steps of the start that open bundles.
public sealed partial class QGameRuntime
{
    const int FirstRoom = 1;

    static QResourceManagerEx Bundles => QResourceManagerEx.Instance;

    public void AddGameCompoent()
    {
        new Node(nameof(QResourceComponent), World.Kept).Add<QResourceComponent>();
        if (QOTAConfig.useOTA) new Node(nameof(QDownloadComponent), World.Kept).Add<QDownloadComponent>();
    }

    /// <summary>Finds out which builds are in force, removes earlier ones, and opens the bundles that are read without waiting.</summary>
    void LoadBundles(InitTask task) => Bundles.InitCheckResources(() =>
    {
        if (Bundles.ResourceRecord.IsEmpty) task.Done();
        else OpenInstalled(task.Done, task.SetProgress);
    });

    void OpenInstalled(Action done, Action<float> setProgress) => StartRoutine(Bundles.ClearOtherCachedVersionsBundle(
        end: () =>
        {
            setProgress(0.5f);
            Bundles.PreloadResources(BundlesOfTheStart(), done, share => setProgress(0.5f + 0.25f * share));
        },
        progress: share => setProgress(0.25f * share)));

    static List<string> BundlesOfTheStart()
    {
        List<string> names = [];
        foreach (QAssetBundleDesc desc in QAssetBundleDesc.descs)
            if (!desc.isRemote) names.Add(desc.bundle);
        foreach (QAssetBundleName language in QLocalizationManager.AllBundles) names.Add(language.Name);
        names.Add(QLocalizationManager.LOCALIZE_BUNDLE_PFX + "common");
        names.Add(QAssetBundleDesc.Music);
        return names;
    }

    /// <summary>
    /// Downloaded tables that turn out damaged or incomplete give way to the packaged ones, all of them together. When tables are still
    /// missing then, the downloaded list is at fault, and gives way too.
    /// </summary>
    void LoadTables(InitTask task)
    {
        Log.Warning($"TableManager AddLoadTableTasks {currentABTestGroup}");
        var bundle = new QAssetBundleName(QAssetBundleDesc.Tables);
        QAssetBundleInfo? before = Bundles.ResourceRecord.GetABInfo(bundle);
        QTableManager.Instance.AddLoadTableTasks(QGameConfig.TABLE_ROOT_PATH, currentABTestGroup, task.SetProgress, () =>
        {
            bool isWhole = QTableManager.Instance.IsComplete && !QTableManager.Instance.Missing.Any();
            if (!isWhole) Bundles.GiveUpDownloaded(bundle);
            if (Bundles.ResourceRecord.GetABInfo(bundle) != before) LoadTables(task);
            else if (!isWhole && Bundles.GiveUpDownloadedList()) OpenInstalled(() => LoadTables(task), _ => { });
            else OnTablesLoaded(task);
        });
    }

    void PreloadRoom(InitTask task)
    {
        Log.Info("QResourceManagere  initTask Preload room");
        if (GetLogic<QResourceLogic>() is null || GetLogic<QGameHomeLogic>() is not { } home)
        {
            Log.Info("QResourceManagere initTask error");
            task.Done();
            return;
        }
        QTableRoom.Entry? room = userData.ownedHouses.GetCurHouse()?.currentRoom?.entry;
        if (room is not null && !home.CheckRoomBundleIsReady(room))
        {
            Log.Info("QResourceManagere initTask CheckRoomBundleIsReady not ready");
            room = null;
        }
        if (room is not null) RoomArt.Prepare(userData.ownedHouses.GetCurHouse()!.currentRoom!); // decoded beside the remaining steps
        int roomId = room?.Id ?? FirstRoom;
        Log.Info($"QResourceManagere initTask roomId:{roomId}");
        if (Bundles.ResourceRecord.IsEmpty) End();
        else Bundles.PreloadResourcesForAssetNames(QResourceLogic.GetEnterRoomPreloadAssetNames(roomId), End, task.SetProgress);

        void End()
        {
            Log.Info("QResourceManagere initTask done");
            task.Done();
        }
    }
}

using GameEvents;

namespace FernWick.Game;

// A room needs two bundles: its own, and that of its house.
public sealed partial class QRoomChapterLogic
{
    const int NoRoom = -1;

    /// <summary>A room whose card shows a download: the bundles that are still missing, and the callback for their progress.</summary>
    sealed class QRoomPanelUpdate(int roomId, Action<QResourceStatus, float>? updaterCallback)
    {
        public readonly int RoomId = roomId;
        public Action<QResourceStatus, float>? UpdaterCallback = updaterCallback;
        public QAssetBundleInfo? RoomBundleInfo, HouseBundleInfo;
    }

    readonly Dictionary<int, QRoomPanelUpdate> updateRooms = [];

    /// <summary>The rooms whose download the player has asked for.</summary>
    readonly HashSet<int> clickDownLoad = [];

    /// <summary>The room whose bundles are kept open.</summary>
    int lastFilterId = NoRoom;

    static QResourceManagerEx Bundles => QResourceManagerEx.Instance;

    void RegisterDownloadEvents()
    {
        Listen<InitRoomDownloadState>(e => TellFirstState(e.entry, e.callBack, e.updaterCallback));
        Listen<ForgetRoomUpdater>(e => Forget(e.updaterCallback));
        Listen<DownloadRoom>(e => Download(e.entry, e.callBack));
        Listen<CheckRoomIsLoad>(e => TellIfUsable(e.roomId, e.callBack));
        Listen<ClearRoomCache>(e => KeepOnly(e.filterId));
        Bundles.ResourceUpdateChange += OnResourceUpdateChange;
    }

    protected override void OnDestroyed() => Bundles.ResourceUpdateChange -= OnResourceUpdateChange;

    public static QResourceStatus GetRoomBundleState(QTableRoom.Entry? room) =>
        room is null ? QResourceStatus.None : Bundles.CheckAssetState(QResourceManager.GetRoomAssetName(room));

    public static QResourceStatus GetHouseBundleState(QTableRoom.Entry? room) =>
        HouseBundleOf(room) is { } house ? Bundles.CheckAssetState(house) : QResourceStatus.None;

    /// <summary>True when neither of the room's two bundles is waiting for its download.</summary>
    public static bool IsUsable(QTableRoom.Entry? room) => !GetRoomBundleState(room).IsAwaited() && !GetHouseBundleState(room).IsAwaited();

    static QAssetBundleName? HouseBundleOf(QTableRoom.Entry? room) =>
        room is not null && QResourceManager.GetRoomHouseABName(room) is { } name ? new(name) : null;

    static void TellIfUsable(int roomId, Action<bool>? answer)
    {
        Log.Info($"CheckRoomIsLoad Asset roomId:{roomId}");
        answer?.Invoke(IsUsable(QTableManager.Instance.GetRoomByID(roomId)));
    }

    /// <summary>Tells a new card what to show, and follows the room's bundles for it.</summary>
    void TellFirstState(QTableRoom.Entry? room, Action<QResourceStatus>? answer, Action<QResourceStatus, float>? updater)
    {
        if (room is null || answer is null) return;
        Log.Info($"QRoomChapterLogic InitRoomDownloadState roomId:{room.Id}");
        QResourceStatus state = GetRoomBundleState(room);
        bool awaitsHouse = GetHouseBundleState(room).IsAwaited();
        if (!state.IsAwaited() && !awaitsHouse)
        {
            ClearRoomDoneUpdate(room.Id);
            answer(state);
            return;
        }
        updateRooms[room.Id] = new QRoomPanelUpdate(room.Id, updater)
        {
            RoomBundleInfo = state.IsAwaited() ? Bundles.GetResourceInfoForAssetName(QResourceManager.GetRoomAssetName(room)) : null,
            HouseBundleInfo = awaitsHouse ? Bundles.GetABInfoForBundleName(HouseBundleOf(room)!) : null,
        };
        bool canBeAskedFor = state == QResourceStatus.DownloadWait && !clickDownLoad.Contains(room.Id);
        answer(canBeAskedFor ? QResourceStatus.DownloadWait : QResourceStatus.Downloading);
    }

    void Forget(Action<QResourceStatus, float> updater)
    {
        foreach (QRoomPanelUpdate followed in updateRooms.Values)
            if (followed.UpdaterCallback == updater) followed.UpdaterCallback = null;
    }

    void Download(QTableRoom.Entry room, Action<QResourceStatus>? answer)
    {
        QResourceStatus state = GetRoomBundleState(room), house = GetHouseBundleState(room);
        Log.Info($"QRoomChapterLogic DownloadRoom QResourceStatus:{state} roomId:{room.Id}");
        if (state == QResourceStatus.Downloading || house == QResourceStatus.DownloadWait) state = house;
        if (state == QResourceStatus.DownloadWait)
        {
            Send(ResourceSetRoomBundlesToTop.Create(room.Id));
            clickDownLoad.Add(room.Id);
        }
        answer?.Invoke(state);
    }

    /// <summary>The progress bar shows the room's own bundle; of the house's bundle only the completion counts.</summary>
    public void OnResourceUpdateChange(QUpdateTask task, string? error)
    {
        if (updateRooms.Count == 0 || QUIManager.Instance.FindDialog(Dialogs.Main_Room_Chapter_Dialog) is null) return;
        QAssetBundleName bundle = task.Info.AssetBundleName;
        foreach (QRoomPanelUpdate room in updateRooms.Values.ToArray())
        {
            bool isOwn = room.RoomBundleInfo?.AssetBundleName == bundle, isOfHouse = room.HouseBundleInfo?.AssetBundleName == bundle;
            if (task.Status == QTaskStatus.Done && (isOwn || isOfHouse)) OnArrived(room, bundle, isOwn, isOfHouse);
            else if (isOwn && task.Status == QTaskStatus.Error) room.UpdaterCallback?.Invoke(QResourceStatus.None, 0);
            else if (isOwn) room.UpdaterCallback?.Invoke(QResourceStatus.Downloading, task.Progress);
        }
    }

    void OnArrived(QRoomPanelUpdate room, QAssetBundleName bundle, bool isOwn, bool isOfHouse)
    {
        if (isOwn) room.RoomBundleInfo = null;
        if (isOfHouse) room.HouseBundleInfo = null;
        bool isWhole = room is { RoomBundleInfo: null, HouseBundleInfo: null };
        string step = isWhole ? "EnterRoom" : isOwn ? "clearRoomInfo" : "clearHouseInfo";
        Log.Info($"QRoomChapterLogic {bundle} done roomId {room.RoomId} {step}");
        if (!isWhole) return;
        ClearRoomDoneUpdate(room.RoomId);
        RoomDownloadDone(room.UpdaterCallback);
    }

    public static void RoomDownloadDone(Action<QResourceStatus, float>? updater) => updater?.Invoke(QResourceStatus.BundleUnuse, 1);

    public void ClearRoomDoneUpdate(int roomId)
    {
        updateRooms.Remove(roomId);
        clickDownLoad.Remove(roomId);
    }

    /// <summary>Closes the bundles of the room that was shown before.</summary>
    void KeepOnly(int roomId)
    {
        if (lastFilterId != NoRoom && lastFilterId != roomId)
        {
            Log.Info($"QRoomChapterLogic Asset ClearRoomCacahe curRoomId:{roomId} clearId:{lastFilterId}");
            Send(ResourceUnloadRoomBundles.Create(lastFilterId));
        }
        lastFilterId = roomId;
    }
}

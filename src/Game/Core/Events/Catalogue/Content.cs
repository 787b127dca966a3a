using System.Text.Json.Nodes;

namespace GameEvents;

// ---- Which content is in force

[Event] public partial class ResourceOtaConfigGot(JsonObject gameConfig);
[Event] public partial class ResourceUseDefaultOtaConfig;
[Event] public partial class ResourceCheckResourceVersion(uint version);
[Event] public partial class ResourceBundleDownloadDone(string bundleName);

// ---- What is fetched first

[Event] public partial class ResourceInitPriority;
[Event] public partial class ResourcePrintUpdatePriority;
[Event] public partial class ResourceSetRoomBundlesToTop(int roomId);
[Event] public partial class ResourceSetFurnitureGroupBundlesToTop(int furGroupId);
[Event] public partial class ResourceUnloadRoomBundles(int roomId);
[Event] public partial class ResourcePreloadBundle(List<string> assetNames, Action? doneCallback, Action<float>? callbackProgress);
[Event] public partial class ResourcePreloadRoomBundle(int roomId, Action? doneCallback);
[Event] public partial class ResourceCheckRoomBundlePreloadDone(int RoomId, Action<bool> CallBack);

// ---- The rooms of the room list

[Event] public partial class CheckRoomIsLoad(int roomId, Action<bool>? callBack);
[Event]
public partial class InitRoomDownloadState(QTableRoom.Entry? entry, Action<QResourceStatus>? callBack,
    Action<QResourceStatus, float>? updaterCallback);
[Event] public partial class ForgetRoomUpdater(Action<QResourceStatus, float> updaterCallback);
[Event] public partial class DownloadRoom(QTableRoom.Entry entry, Action<QResourceStatus>? callBack);
[Event] public partial class ClearRoomCache(int filterId);                      // of all rooms but this one

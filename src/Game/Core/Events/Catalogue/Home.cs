/*
 * Declares the messages of the home: arriving and leaving, buying and choosing furniture, unlocks,
 * what the main screen shows, and the camera. Most are plain notices or requests, but
 * IsInQuillmoor, QueryRoomRootNode, QGH_CheckNewRoomHint and QGH_IsInPhotoMode are questions whose
 * answer comes through the callback they carry. Some states use a pair of events, such as entering
 * and exiting photo mode, while others use one event with a flag, such as CameraControlEnable. The
 * previous furniture, room or house may be null in the change and unlock events, so a listener
 * must check it before reading from it.
 */
namespace GameEvents;

// ---- Coming and going

[Event] public partial class CurrentlyEnterHome;
[Event] public partial class FirstEnterMain;
[Event] public partial class GoBackToQuillmoor;                                 // from a friend's home
[Event] public partial class IsInQuillmoor(Action<bool, QOwnedHousesData?> callback);
[Event] public partial class HomeToMatch;
[Event] public partial class ClearCurrentRoomData;

// ---- Buying and choosing furniture

[Event] public partial class HomeSelectFurnitureGroup(QFurnitureGroupView view);
[Event] public partial class TryBuyFurnitureGroup(bool confirmed, QFurnitureGroupView furnitureGroupView);
[Event] public partial class FinishDecorationSelect(bool confirmed, QFurnitureGroupView furnitureGroupView, int selectShowId, Node panel);
[Event] public partial class MainDecorationSelectOpened;
[Event] public partial class AdjustMainDialogUiAccordingToDecorationSelectPanelVisibility(bool decorationSelectPanelVisible);
[Event] public partial class BeautyChangedDueToFurnitureGroupSelection(int beautyValueDelta);
[Event] public partial class ForceBeautyAnim(QTableFurniture.Entry newFur);
[Event]
public partial class QGH_ChangeFurniture(QTableFurniture.Entry? previousFurnitureEntry,
    QTableFurniture.Entry currentFurnitureEntry, int currentRoomBeauty);
[Event] public partial class QGH_FirstFurnitureSetInFurnitureGroup(QTableFurniture.Entry furnitureEntry);
[Event] public partial class ObtainFurniture(int furnitureId, bool isSpecial);  // special: a reward, not unlocked by decorating
[Event] public partial class ObtainFurnitureGroup(int furnitureGroupId, bool isSpecial);

// ---- Unlocks

[Event] public partial class FurnitureGroupUnlocked(QFurnitureGroupData furnitureGroupData);
[Event] public partial class RoomDecoratedMark(QRoomData data);                 // the room is complete
[Event] public partial class RoomDecoratedDebug;
[Event] public partial class NewRoomUnlocked(QRoomData roomData, QRoomData? previousRoomData);
[Event] public partial class NewHouseUnlocked(QHouseData houseData, QHouseData? previousHouseData);
[Event] public partial class QGH_UnlockANewRoom(int roomId);
[Event] public partial class QGH_NewRoomHintChanged(QGameHomeLogic.NewRoomHint newRoomHint);
[Event] public partial class QGH_CheckNewRoomHint(Action<QGameHomeLogic.NewRoomHint> callback);
[Event] public partial class QGH_TryClearNewRoomHintWhenEnterRoom(int roomId);
[Event] public partial class QGH_EnterMainRoomChapterDialog(int roomId, bool isEnterFromEvent);
[Event] public partial class QGH_EnterHomeAndOpenFurniturePanel(int itemId);

// ---- What the home screen shows

[Event] public partial class QGH_ProtectMainDialogFromInterrupting(bool protecting);
[Event] public partial class QGH_AllMainDialogUiElementAnimationCompleted(bool isVisible);
[Event] public partial class QGH_MainDialogDestroyed;
[Event] public partial class QGH_EnterPhotoMode;
[Event] public partial class QGH_ExitPhotoMode;
[Event] public partial class QGH_IsInPhotoMode(Action<bool> isInPhotoMode);
[Event] public partial class HomeEnterViewMode;
[Event] public partial class HomeExitViewMode;
[Event] public partial class HideAllRoomUis;
[Event] public partial class UpdateAllRoomUis;
[Event] public partial class QueryRoomRootNode(Action<Node> callback);
[Event] public partial class MainAnimHintPlay;
[Event] public partial class ShowSettingDialog;

// ---- The camera

[Event] public partial class RefreshShadow;
[Event] public partial class CameraControlEnable(bool enable);

[Event]
public partial class CameraSetState(CameraSetState.OPType opType, Vector2 pos, Vector2 forward, float distance,
    float duration, Action? callback)
{
    /// <summary>
    /// Both operations share one payload: a sender of Reset must still supply a position, a forward
    /// vector, a distance and a duration, since only the callback may be null. Reset is 0 and so
    /// the default value of the type; a member put before it would change that.
    /// </summary>
    public enum OPType { Reset, LookAt }
}

[Event]
public partial class SceneTargetMove(SceneTargetMove.MoveAction action)
{
    /// <summary>
    /// Tells the phase of a move and nothing else: the event carries neither the target nor a
    /// position, so a listener that needs them must get them another way. The values run from START
    /// as 0 to END as 2.
    /// </summary>
    public enum MoveAction { START, MOVED, END }
}

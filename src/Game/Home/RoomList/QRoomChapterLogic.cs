using GameEvents;

namespace FernWick.Game;

/// <summary>Handles the rooms that can't be entered yet: some wait for their download, and some for the player's level.</summary>
public sealed partial class QRoomChapterLogic : QLogicBase
{
    protected override void registerEvents()
    {
        RegisterDownloadEvents();
        Listen<ShowLockLevelTip>(sent => OnShowLockLevelTip(sent.roomData, sent.lockEntry));
    }

    /// <summary>Tells which level opens the room, and leads to the next one to play.</summary>
    void OnShowLockLevelTip(QRoomData? before, QTableRoom.Entry? locked)
    {
        if (before?.entry is not { } row || locked is null) return;
        QLocalizationManager texts = QLocalizationManager.Instance;
        QCommonMessageImageDialog.Show().SetTitle("TID_UI_KEEP_PLAY_LEVEL")
            .SetDesc(texts.Translate("TID_CODE_KEEP_PLAY_LEVEL_DESC", row.LevelNextRoom, texts.Translate(locked.Title)))
            .SetButtonText("TID_CODE_GO").SetImage("Icon/common/pic_go_m3")
            .SetDoneAction(() =>
            {
                QUIManager.Instance.PopDialog(Dialogs.Main_Room_Chapter_Dialog);
                Send(ErasePrepare.Create(Player.GetLevel()));
            });
    }
}

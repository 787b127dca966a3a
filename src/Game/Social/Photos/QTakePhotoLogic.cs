using GameEvents;
using SDKManagerEvents;

namespace FernWick.Game;

/// <summary>Opens the dialog of a room's photo, and finishes saving a photo to the gallery even after that dialog has closed.</summary>
public sealed class QTakePhotoLogic : QLogicBase
{
    public const string KEY_FTUE_SHOWN = "qltp.ftue.shown";

    /// <summary>The files on their way into the gallery, which answers in this order.</summary>
    readonly Queue<string> _keptCopies = [];

    protected override void registerEvents()
    {
        Listen<QGTP_ShowFtueWhenFirstEnterPhotoMode>(_ => ExplainOnce());
        Listen<QGTP_ShowMainRoomPhotoDialog>(_ => ShowPhotoDialog());
        Listen<SaveImageToGalleryDone>(e => OnGalleryAnswer(e.successful ? "TID_CODE_SUCCESSFUL_SAVED" : "TID_CODE_FAILED_TO_SAVE"));
        Listen<SucceedInGrantingPermissionToGallery>(_ => OnGalleryAllowed());
        Listen<FailedToGrantPermissionToGallery>(_ => OnGalleryAnswer("TID_CODE_NEED_PHOTO_ALBUM_ACCESS"));
        Listen<QGTP_CloseRoomPhotoDialog>(_ => Send(QGTP_ExitPhotoMode.Create()));
    }

    void ExplainOnce()
    {
        var preferences = World.Get<Preferences>();
        if (preferences.Has(KEY_FTUE_SHOWN)) return;
        preferences.Set(KEY_FTUE_SHOWN, 1);
        QCommonMessageDialog tip = QCommonMessageDialog.Show(isTwoButton: false, null);
        QLocalizeLabel.SetText(tip.titleLabel, "TID_UI_TIPS");
        QLocalizeLabel.SetText(tip.messageLabel, "TID_UI_PHOTO_MODE_SHOW_UI_DESC");
        QLocalizeLabel.SetText(tip.buttonOneLabel, "TID_UI_OK");
    }

    /// <summary>A finished room waits for the dialog to close, so that is reported also when the dialog can't open.</summary>
    static void ShowPhotoDialog()
    {
        if (QUIManager.Instance.PushDialog(Dialogs.Main_Room_Photo_Dialog) is { } dialog) dialog.init();
        else Send(QGTP_CloseRoomPhotoDialog.Create());
    }

    /// <summary>Takes the file over, and deletes it when the gallery has answered.</summary>
    public void SaveToGallery(string file)
    {
        _keptCopies.Enqueue(file);
        QPlatformUtils.Instance.SaveImageToGallery(QPlatformUtils.Album, file);
    }

    void OnGalleryAllowed()
    {
        if (_keptCopies.TryPeek(out string? file)) QPlatformUtils.Instance.SaveImageToGallery(QPlatformUtils.Album, file);
    }

    void OnGalleryAnswer(string tip)
    {
        Prompt(tip);
        if (_keptCopies.TryDequeue(out string? file)) File.Delete(file);
    }
}

/*
 * Passes reports of a native library into the game. Each method of the nested listener makes one
 * call on the QSDKManager singleton, which logs the report and turns it into an event or a consent
 * callback; the listener itself holds no state. The platform class adds nothing else to its base.
 */
namespace FernWick.Game;

/// <summary>The platform of the game as players run it.</summary>
public sealed class QPlatformUtilsAndroid : DesktopPlatformUtils
{
    /// <summary>Receives what a native library reports and passes it on to the game.</summary>
    public sealed class UtilsListener
    {
        /// <summary>
        /// Looked up anew at each report, so the listener keeps no reference to a manager, and the
        /// first report makes the manager if none exists yet.
        /// </summary>
        static QSDKManager Bridge => QSDKManager.Instance;

        public void onShareResult(string shareRetParam)
        {
            Log.Info($"UtilsListener.onShareResult with param: {shareRetParam}");
            Bridge.KeshSDK_NativeShareDone(shareRetParam);
        }

        public void onSucceedInSavingToGallery(bool isImage)
        {
            // The flag only picks the method: true reports an image, false a video.
            if (isImage) Bridge.KeshSDK_SucceedInSavingImageToGallery();
            else Bridge.KeshSDK_SucceedInSavingVideoToGallery();
        }

        public void onFailedToSaveToGallery(bool isImage)
        {
            if (isImage) Bridge.KeshSDK_FailedToSaveImageToGallery();
            else Bridge.KeshSDK_FailedToSaveVideoToGallery();
        }

        public void onSucceedInGrantingPermissionToGallery() => Bridge.KeshSDK_SucceedInGrantingPermissionToGallery();
        public void onFailedToGrantPermissionToGallery() => Bridge.KeshSDK_FailedToGrantPermissionToGallery();
        public void onFailedToShareFbm(string errorMessage) => Bridge.KeshSDK_FailedToShareFbm(errorMessage);
        public void onSucceedInSharingFbm() => Bridge.KeshSDK_SucceedInSharingFbm();
        public void onCancelShareFbm() => Bridge.KeshSDK_CancelShareFbm();
        public void onGdprAgree() => Bridge.KeshSDK_GdprAgree();
        public void onGdprCancel() => Bridge.KeshSDK_GdprCancel();
        public void onOpenGdprUrl() => Bridge.KeshSDK_OpenGdprUrl();
    }
}

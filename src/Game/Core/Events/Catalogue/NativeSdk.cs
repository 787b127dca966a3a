namespace SDKManagerEvents;

// What the platform's own services answer.

public enum CBType { KeshSDK_RequestIosNotificationAuthorization, KeshSDK_GetNotificationSettings, KeshSDK_NativeShareDone }

[Event] public partial class SDKManagerCB(CBType cbType, string cbStr);
[Event] public partial class SaveImageToGalleryDone(bool successful);
[Event] public partial class SaveVideoToGalleryDone(bool successful);
[Event] public partial class SucceedInGrantingPermissionToGallery;
[Event] public partial class FailedToGrantPermissionToGallery;
[Event] public partial class SucceedInSharingFbm;
[Event] public partial class CancelShareFbm;
[Event] public partial class FailedToShareFbm(string errorMessage);

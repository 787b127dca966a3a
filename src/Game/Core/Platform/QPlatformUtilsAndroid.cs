namespace FernWick.Game;

/// <summary>
/// The platform outside the editor. It has no native services: notices, the share sheet, the gallery and the messenger do nothing
/// and report nothing.
/// </summary>
public sealed class QPlatformUtilsAndroid : QPlatformUtils
{
    const string KEY_UUID = "udid";

    string _uuid = "";

    /// <summary>The store's page of an application, {0} being its identifier. Empty: there is none.</summary>
    public string StorePage { get; set; } = "";

    static Platform Platform => World.Current.Get<Platform>();

    public override string GetUUID()
    {
        var preferences = World.Current.Get<Preferences>();
        _uuid = preferences.GetText(KEY_UUID);
        // Where only the preferences were lost, the player's record is still there.
        if (_uuid == "") preferences.Set(KEY_UUID, _uuid = RecordFile.FindDevice(QUserDataLogic.FileName, World.Current.Get<DataFolder>().Root) ?? NewDeviceId());
        return _uuid;
    }

    public override string GetSystemLanguage() => Platform.Language switch
    {
        "zh" => "CH",
        "fr" => "FR",
        "de" => "DE",
        "it" => "IT",
        "ja" => "JP",
        "ko" => "KR",
        _ => DefaultLanguage,
    };

    public override long GetTotalMemory() => 0;
    public override string GetDeviceName() => OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "MacOS" : "Linux";
    public override string GetPlatform() => "Editor";
    public override string GetPlatformVersion() => "";
    public override string GetCountryCode() => "US";
    public override long GetSystemUpTime() => (World.Current.Clock.UtcNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public override void SendEmail(string title, string body, string address) =>
        Platform.Open($"mailto:{address}?subject={MyEscapeURL(title)}&body={MyEscapeURL(body)}");

    public override void RateApp(string applicationId)
    {
        if (StorePage != "") Platform.Open(string.Format(StorePage, MyEscapeURL(applicationId)));
    }

    public static string MyEscapeURL(string url) => Uri.EscapeDataString(url);

    public override void ScheduleNotifications(IReadOnlyList<sNotification> notifications) { }
    public override void ClearNotifications() { }
    public override void NativeShare(string title, string content, string url, string image) { }
    public override void SaveImageToGallery(string folder, string imagePath) { }
    public override void SaveVideoToGallery(string folder, string videoPath) { }
    public override bool IsFbMessengerInstalled() => false;
    public override void ShareToFbMessenger(string title, string subtitle, string imageUrl, string url) { }

    public override void ShowSystemGdpr(
        string title, string message, string linkTitle, string linkUrl, string agreeTitle, string cancelTitle)
    { }

    public override Rect GetSafeArea() => base.GetSafeArea() switch
    {
        { Width: 2436, Height: 1125 } notched => notched with { X = 100, Width = notched.Width - 200 },
        { Width: 1125, Height: 2436 } notched => notched with { Y = 100, Height = notched.Height - 200 },
        var whole => whole,
    };

    /// <summary>Receives what a native library reports and passes it on to the game.</summary>
    public sealed class UtilsListener
    {
        static QSDKManager Bridge => QSDKManager.Instance;

        public void onShareResult(string shareRetParam)
        {
            Log.Info($"UtilsListener.onShareResult with param: {shareRetParam}");
            Bridge.KeshSDK_NativeShareDone(shareRetParam);
        }

        public void onSucceedInSavingToGallery(bool isImage)
        {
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

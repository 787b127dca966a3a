namespace FernWick.Game;

/// <summary>
/// What both variants of the platform do. A desktop has no native services: notifications, videos and the messenger do nothing and report
/// nothing; pictures go to the <see cref="IGallery"/>.
/// </summary>
public abstract class DesktopPlatformUtils : QPlatformUtils
{
    public const string KEY_UUID = "udid";

    /// <summary>A longer id counts as damaged: it would not fit into the name of the record's file.</summary>
    const int LongestUuid = 128;

    string _uuid = "";

    static Platform Platform => World.Current.Get<Platform>();

    public override string GetUUID()
    {
        var preferences = World.Current.Get<Preferences>();
        _uuid = preferences.GetText(KEY_UUID);
        if (_uuid.Length is > 0 and <= LongestUuid) return _uuid;

        // Where only the preferences were lost, the player's record is still there.
        _uuid = RecordFile.FindDevice(QUserDataLogic.FileName, World.Current.Get<DataFolder>().Root) ?? NewDeviceId();
        preferences.Set(KEY_UUID, _uuid);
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
        string page = World.Current.Get<GameSettings>().StorePage;
        if (page != "") Platform.Open(page.Replace("{0}", MyEscapeURL(applicationId), StringComparison.Ordinal));
    }

    public static string MyEscapeURL(string url) => Uri.EscapeDataString(url);

    public override bool ShowsNotifications => false;
    public override void ScheduleNotifications(IReadOnlyList<sNotification> notifications) { }
    public override void ClearNotifications() { }

    public override void NativeShare(string title, string content, string url, string image) => World.Current.Get<IGallery>()
        .Share(Album, image, url, isShared => QSDKManager.Instance.KeshSDK_NativeShareDone(isShared ? "0,done" : "1,not saved"));

    public override void SaveImageToGallery(string folder, string imagePath) =>
        World.Current.Get<IGallery>().Save(folder, imagePath, isSaved =>
    {
        if (isSaved) QSDKManager.Instance.KeshSDK_SucceedInSavingImageToGallery();
        else QSDKManager.Instance.KeshSDK_FailedToSaveImageToGallery();
    });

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
}

using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace FernWick.Game;

/// <summary>What differs from platform to platform: the identity of the device, its language, its clock and its own services.</summary>
public abstract partial class QPlatformUtils
{
    public const string DefaultLanguage = "EN";

    /// <summary>The gallery's album for the game's pictures.</summary>
    public const string Album = "FernWick";

    const string Letters = "abcdefghijklmnopqrstuvwxyz";

    /// <summary>The game's language code for each system code. Where several map to one, the reverse lookup takes the last.</summary>
    public static readonly IReadOnlyDictionary<string, string> LangMap = new OrderedDictionary<string, string>
    {
        ["zhs"] = "CHS",
        ["zh"] = "CH",
        ["en"] = "EN",
        ["de"] = "DE",
        ["fr"] = "FR",
        ["it"] = "IT",
        ["ja"] = "JP",
        ["ko"] = "KR",
        ["es"] = "ES",
        ["ru"] = "RU",
        ["th"] = "TH",
        ["pt"] = "PT",
        ["in"] = "IN",
        ["id"] = "IN",
        ["nl"] = "DU",
        ["tr"] = "TR",
    };

    public static QPlatformUtils Instance
    {
        get
        {
            if (World.Current.Find<QPlatformUtils>() is { } known) return known;
            bool isEditor = World.Current.Get<Platform>().IsEditor;
            Log.Info(isEditor ? "platform utils editor" : "platform utils android");
            QPlatformUtils made = isEditor ? new QPlatformUtilsEditor() : new QPlatformUtilsAndroid();
            World.Current.Provide(made);
            return made;
        }
    }

    /// <summary>Random letters. Not cryptographically secure, so never use them as a secret.</summary>
    public static string GenUUID(int len) => string.Create(len, 0, static (text, _) => Random.Shared.GetItems(Letters, text));

    public static string SystemLangToLanguageCode(string code) => LangMap.GetValueOrDefault(code, DefaultLanguage);

    /// <summary>The identity of this installation, made at its first start.</summary>
    public abstract string GetUUID();

    /// <summary>The system's language as the game's own code.</summary>
    public abstract string GetSystemLanguage();

    public abstract long GetTotalMemory();
    public abstract string GetDeviceName();
    public abstract string GetPlatform();
    public abstract string GetPlatformVersion();
    public abstract void SendEmail(string title, string body, string address);
    public abstract void RateApp(string applicationId);
    public abstract string GetCountryCode();

    /// <summary>Milliseconds since 1970 on the clock of the device.</summary>
    public abstract long GetSystemUpTime();

    public virtual void RequestNotificationAuthorization(string? cbParam) { }
    public virtual void GetNotificationAuthorization(string? cbParam) { }
    public virtual void OpenNotificationSettings() { }

    /// <summary>Whether the system shows what is scheduled.</summary>
    public virtual bool ShowsNotifications => true;
    public abstract void ScheduleNotifications(IReadOnlyList<sNotification> notifications);
    public abstract void ClearNotifications();

    public abstract void NativeShare(string title, string content, string url, string image);
    public abstract void SaveImageToGallery(string folder, string imagePath);
    public abstract void SaveVideoToGallery(string folder, string videoPath);

    /// <summary>The last IPv4 address of this machine, "?" when it has none.</summary>
    public virtual string GetIpAddress()
    {
        try { return Dns.GetHostAddresses(Dns.GetHostName(), AddressFamily.InterNetwork).LastOrDefault()?.ToString() ?? "?"; }
        catch (SocketException e)
        {
            Log.Error(e.Message);
            return "?";
        }
    }

    /// <summary>Like "UTC+5"; minutes are dropped.</summary>
    public virtual string GetTimeZone()
    {
        IClock clock = World.Current.Clock;
        return "UTC" + clock.Zone.GetUtcOffset(clock.UtcNow).Hours.ToString("+#;-#;+0", CultureInfo.InvariantCulture);
    }

    public abstract bool IsFbMessengerInstalled();
    public abstract void ShareToFbMessenger(string title, string subtitle, string imageUrl, string url);

    /// <summary>Whether <see cref="ShowSystemGdpr"/> shows a prompt and reports the answer.</summary>
    public virtual bool HasConsentPrompt => false;

    public abstract void ShowSystemGdpr(
        string title, string message, string linkTitle, string linkUrl, string agreeTitle, string cancelTitle);

    /// <summary>The part of the screen that no notch covers, in pixels.</summary>
    public virtual Rect GetSafeArea()
    {
        Vector2 screen = World.Current.Get<Platform>().ScreenSize;
        return new Rect(0, 0, screen.X, screen.Y);
    }

    /// <summary>An identity that nobody can guess.</summary>
    private protected static string NewDeviceId() => RandomNumberGenerator.GetString(Letters, 28);
}

/*
 * Turns reports from native code into game events. Most methods build an event and hand it to
 * Tell, which logs a line and sends it on the bus; the three consent methods go through Call
 * instead, which runs an action registered beforehand with SetGdprCallbacks. The two notification
 * methods also update SysNotificationSwitch, the state that other code can read between events.
 */
using SDKManagerEvents;

namespace FernWick.Game;

/// <summary>
/// Where the results of the platform's own services come in. A native library calls these methods by their names; each becomes an
/// event or, for the consent to data processing, a call of the runtime.
/// </summary>
public sealed class QSDKManager : Singleton<QSDKManager>
{
    const string Authorized = "authorized";

    /// <summary>
    /// Null until SetGdprCallbacks has run; a consent report that comes earlier is logged and has
    /// no further effect.
    /// </summary>
    Action? m_onGdprAgree, m_onGdprCancel, m_onGdprOpenUrl;

    /// <summary>Whether the system shows the game's notifications, as far as it was asked.</summary>
    public bool SysNotificationSwitch { get; set; }

    /// <summary>
    /// Replaces all three actions together, so a later caller displaces the earlier one entirely.
    /// They stay registered after a report and can run again.
    /// </summary>
    public void SetGdprCallbacks(Action onGdprAgree, Action onGdprCancel, Action onGdprOpenUrl) =>
        (m_onGdprAgree, m_onGdprCancel, m_onGdprOpenUrl) = (onGdprAgree, onGdprCancel, onGdprOpenUrl);

    public void KeshSDK_RequestIosNotificationAuthorization(string param)
    {
        // Only the exact, case-sensitive text counts: "authorized" gives true, while "Authorized",
        // an empty text or null gives false. The switch is set before the event goes out, so a
        // handler that reads it sees the new value.
        SysNotificationSwitch = param == Authorized;
        Tell($"[IOS NOTIFY] request cb {param}", SDKManagerCB.Create(CBType.KeshSDK_RequestIosNotificationAuthorization, param));
    }

    public void KeshSDK_GetNotificationSettings(string param)
    {
        SysNotificationSwitch = param == Authorized;
        Tell($"[IOS NOTIFY] get cb {param}", SDKManagerCB.Create(CBType.KeshSDK_GetNotificationSettings, param));
    }

    public void KeshSDK_NativeShareDone(string param) =>
        Tell($"[NativeShare] get cb {param}", SDKManagerCB.Create(CBType.KeshSDK_NativeShareDone, param));

    /// <summary>
    /// Success and failure share one event type and differ only in its flag, so a single listener
    /// hears both outcomes. The video pair below works likewise.
    /// </summary>
    public void KeshSDK_SucceedInSavingImageToGallery() =>
        Tell("KeshSDK_SucceedInSavingImageToGalleryDone", SaveImageToGalleryDone.Create(true));

    public void KeshSDK_FailedToSaveImageToGallery() =>
        Tell("KeshSDK_FailedToSaveImageToGalleryDone", SaveImageToGalleryDone.Create(false));

    public void KeshSDK_SucceedInSavingVideoToGallery() =>
        Tell("KeshSDK_SucceedInSavingVideoToGalleryDone", SaveVideoToGalleryDone.Create(true));

    public void KeshSDK_FailedToSaveVideoToGallery() =>
        Tell("KeshSDK_FailedToSaveVideoToGalleryDone", SaveVideoToGalleryDone.Create(false));

    public void KeshSDK_SucceedInGrantingPermissionToGallery() =>
        Tell("KeshSDK_SucceedInGrantingPermissionToGallery", SucceedInGrantingPermissionToGallery.Create());

    public void KeshSDK_FailedToGrantPermissionToGallery() =>
        Tell("KeshSDK_FailedToGrantPermissionToGallery", FailedToGrantPermissionToGallery.Create());

    public void KeshSDK_FailedToShareFbm(string errorMessage) =>
        Tell($"KeshSDK_FailedToShareFbm(errorMessage: {errorMessage})", FailedToShareFbm.Create(errorMessage));

    public void KeshSDK_SucceedInSharingFbm() => Tell("KeshSDK_SucceedInSharingFbm", SucceedInSharingFbm.Create());
    public void KeshSDK_CancelShareFbm() => Tell("KeshSDK_CancelShareFbm", CancelShareFbm.Create());
    public void KeshSDK_GdprAgree() => Call("KeshSDK_GdprAgree", m_onGdprAgree);
    public void KeshSDK_GdprCancel() => Call("KeshSDK_GdprCancel", m_onGdprCancel);
    public void KeshSDK_OpenGdprUrl() => Call("KeshSDK_OpenGdprUrl", m_onGdprOpenUrl);

    void Tell(string line, QGameEvent news)
    {
        Log.Info(line);
        Send(news);
    }

    /// <summary>
    /// Unlike Tell this reaches one registered action and not the bus, so listeners to events hear
    /// nothing of consent.
    /// </summary>
    static void Call(string line, Action? consent)
    {
        Log.Info(line);
        consent?.Invoke();
    }
}

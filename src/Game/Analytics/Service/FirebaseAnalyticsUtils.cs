namespace FernWick.Game;

/// <summary>Direct reports that are dropped until the analytics service has been found usable.</summary>
public static class FirebaseAnalyticsUtils
{
    public static void LogCustomEvent(string eventName, params ReadOnlySpan<(string, object)> extraParameters)
    {
        if (SdkManager.firebaseInitSuccess) DirectReport.Send(eventName, [.. DirectReport.Standard, .. extraParameters]);
    }
}

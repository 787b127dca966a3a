/*
 * Asks the analytics service, when this singleton is created, whether it can be used, and keeps
 * the answer in one flag that gates FirebaseAnalyticsUtils. The flag stays false until a good
 * answer comes, so custom events sent before that are dropped.
 */
namespace FernWick.Game;

/// <summary>Finds out at the start whether the analytics service can be used.</summary>
public sealed class SdkManager : Singleton<SdkManager>
{
    /// <summary>Written by whichever thread the service answers on.</summary>
    volatile bool _isUsable;

    public static bool firebaseInitSuccess => Instance is { _isUsable: true };

    protected override void OnCreated() => CheckFirebase();

    void CheckFirebase()
    {
        Log.Info("check firebase");
        if (World.Find<IAnalyticsService>() is not { } service) return;
        // The interface's default CheckDependencies answers inside this call, so an exception from
        // OnChanged can land in this catch too.
        try { service.CheckDependencies(lack => OnChecked(service, lack)); }
        catch (Exception e) { Log.Error($"FireBase初始化报错！{e}"); }
    }

    void OnChecked(IAnalyticsService service, string? lack)
    {
        _isUsable = lack is null;
        if (_isUsable)
        {
            Log.Info("check firebase dependencies success, firebase can be used");
            service.ReportCrashesAsFatal();
            return;
        }
        Log.Error($"Could not resolve all Firebase dependencies: {lack}");
        Log.Error("check firebase dependencies failed, do not use firebase");
    }
}

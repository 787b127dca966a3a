using KeshSDK;

namespace FernWick.Game;

/// <summary>Where the game hands in its analytics records.</summary>
public sealed class QTrackingManager : Singleton<QTrackingManager>
{
    const string FreshPrefix = "tracking.fresh.";

    /// <summary>The first thing that a starting game does for its analytics.</summary>
    public void RegisterProviders()
    {
        _ = SdkManager.Instance;
        RegisterProvider<QTrackingProviderFB>();
        RegisterProvider<QTrackingProviderFirebase>().SetUselessParams(QBiLogic.FIREBASE_USELESS_PARAMS);
        RegisterProvider<QTrackingProviderInHouse>();
    }

    public T RegisterProvider<T>() where T : QTrackingProvider, new()
    {
        var provider = new T();
        provider.Init();
        AddProvider(provider);
        return provider;
    }

    public void AddProvider(QTrackingProvider provider) => QTracking.Instance.AddProvider(provider);

    public void LogEvent(string name, float valueToSum, ReportParameters? parameters) =>
        QTracking.Instance.LogEvent(name, valueToSum, parameters);

    public void LogPurchase(float amount, string currency, ReportParameters? parameters) =>
        QTracking.Instance.LogPurchase(amount, currency, parameters);

    /// <summary>Logs a record of that name at most once in the life of the installation.</summary>
    public void LogFreshEvent(string name, ReportParameters? parameters = null)
    {
        Preferences stored = World.Get<Preferences>();
        if (stored.GetInt(FreshPrefix + name) == 1) return;
        stored.Set(FreshPrefix + name, 1);
        LogEvent(name, 0, parameters);
    }
}

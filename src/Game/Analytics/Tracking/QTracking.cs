/*
 * Fans each event or purchase out to the registered providers, one after another on the caller's
 * thread. QTrackingManager fills the list and forwards records to it; with an empty list a record
 * goes nowhere.
 */
namespace KeshSDK;

/// <summary>Hands each analytics record to every provider, in the order in which they were added.</summary>
public sealed class QTracking : Singleton<QTracking>
{
    readonly List<QTrackingProvider> providers = [];

    public void AddProvider(QTrackingProvider provider) => providers.Add(provider);
    /// <summary>
    /// Gives the first provider added under that name, or null.
    /// </summary>
    public QTrackingProvider? GetProvider(string name) => providers.Find(provider => provider.Name == name);

    public void LogEvent(string name, float valueToSum, ReportParameters? parameters)
    {
        foreach (QTrackingProvider provider in providers) provider.LogEvent(name, valueToSum, parameters);
    }

    public void LogPurchase(float amount, string currency, ReportParameters? parameters)
    {
        foreach (QTrackingProvider provider in providers) provider.LogPurchase(amount, currency, parameters);
    }
}

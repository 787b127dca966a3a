namespace KeshSDK;

/// <summary>
/// Turns analytics records into what one service takes. All providers get the same parameters and leave them as they are.
/// </summary>
public abstract class QTrackingProvider
{
    public abstract string Name { get; }

    /// <summary>Runs once, when the provider is registered.</summary>
    public abstract void Init();

    /// <summary>Adds the amount and the currency to the caller's parameters.</summary>
    public virtual void LogPurchase(float amount, string currency, ReportParameters? parameters) =>
        LogEvent("purchases", 0, (parameters ?? []).With(("logPurchase", amount), ("currency", currency)));

    public abstract void LogEvent(string name, float valueToSum, ReportParameters? parameters);
}

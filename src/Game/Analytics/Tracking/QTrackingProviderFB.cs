using KeshSDK;

namespace FernWick.Game;

/// <summary>The social network's place among the providers. No service stands behind it: what is addressed to it goes nowhere.</summary>
public sealed class QTrackingProviderFB : QTrackingProvider
{
    public const string ProviderName = "Facebook";

    public override string Name => ProviderName;

    public override void Init() => Log.Info("Init tracking provider FB");
    public override void LogPurchase(float amount, string currency, ReportParameters? parameters) { }
    public override void LogEvent(string name, float valueToSum, ReportParameters? parameters) { }
}

namespace FernWick.Game;

/// <summary>One full-screen format at the network of <see cref="EngineAdsInitializer"/>, which stands on the same object.</summary>
/// <param name="loadFailureReport">The name of the analytics event that tells of a failed load.</param>
public abstract class EngineAdsPlacement(AdFormat format, string _adUnitId, string loadFailureReport) : Component
{
    EngineAdsInitializer _initializer = null!;

    /// <summary>An ad has loaded and its show hasn't begun.</summary>
    public bool isReady => _initializer.Network.IsReady(format);

    protected override void OnCreated() => _initializer = Get<EngineAdsInitializer>()!;

    public void LoadAd()
    {
        if (!isReady) _initializer.WhenInitialised(Load);
    }

    void Load() => _initializer.Network.Load(format, _adUnitId, error =>
    {
        Log.Info(error is null ? $"Ad Loaded: {_adUnitId}" : $"Error loading Ad Unit {_adUnitId}: {error}");
        if (error is not null) DirectReport.Send(loadFailureReport, ("reason", $"{error}"));
    });

    /// <param name="ended">Hears whether there was an ad at all.</param>
    protected void Show(Action? rewarded, Action<bool> ended) => _initializer.Network.Show(format, signal =>
    {
        if (signal is AdSignal.FailedToOpen failed) Log.Info($"Error showing Ad Unit {_adUnitId}: {failed.Error}");
        if (signal is AdSignal.Rewarded) rewarded?.Invoke();
        else if (signal is AdSignal.Closed or AdSignal.FailedToOpen) ended(signal is AdSignal.Closed);
    });
}

public sealed class EngineAdsInterstitial() : EngineAdsPlacement(AdFormat.Interstitial, "Interstitial_Android", "engineads_inter_failed")
{
    /// <param name="closeCallBack">Also runs when the ad fails to show.</param>
    public void ShowAd(Action closeCallBack) => Show(null, _ => closeCallBack());
}

public sealed class EngineAdsRewardedAd() : EngineAdsPlacement(AdFormat.Rewarded, "Rewarded_Android", "engineads_reward_failed")
{
    public void ShowAd(Action rewardCallBack, Action<bool> ended) => Show(rewardCallBack, ended);
}

namespace FernWick.Game;

/// <summary>Starts the network that <see cref="EngineAdsInterstitial"/> and <see cref="EngineAdsRewardedAd"/> share.</summary>
public sealed class EngineAdsInitializer : Component
{
    const bool _testMode = true;

    /// <summary>The loads that wait for the network's start.</summary>
    Action? _waiting;

    public bool _isInited { get; private set; }
    internal AdConnection Network { get; private set; } = null!;

    protected override void OnCreated()
    {
        Network = new AdConnection(AdNetworks.Current.EngineAds, this);
        Initialise();
    }

    /// <summary>Runs the action once the network has started. A network that hasn't is asked again.</summary>
    public void WhenInitialised(Action action)
    {
        if (_isInited)
        {
            action();
            return;
        }
        _waiting -= action;
        _waiting += action;
        Initialise();
    }

    void Initialise() => Network.Initialise(QGameConfig.ENGINE_ADS_GAME_ID_ANDROID, _testMode, error =>
    {
        Log.Info($"Engine ads initialization: {error?.ToString() ?? "complete"}");
        if (error is not null) return;
        _isInited = true;
        Action? waiting = _waiting;
        _waiting = null;
        waiting?.Invoke();
    });
}

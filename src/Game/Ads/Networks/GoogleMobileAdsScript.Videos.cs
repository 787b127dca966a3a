namespace FernWick.Game;

/// <summary>Loading and showing rewarded videos.</summary>
public sealed partial class GoogleMobileAdsScript
{
    Action? rewardVideoAction, _onVideoEnded;

    public bool CheckRewardBasedVideo() => _admob.IsReady(AdFormat.Rewarded) || _engineRewarded.isReady || _ironSource.IsRewardedAdLoaded();

    /// <summary>Has every network load a rewarded video.</summary>
    public void RequestRewardBasedVideo()
    {
        if (!AdNetworks.Current.Exist) return;
        if (!_admob.IsReady(AdFormat.Rewarded)) RequestAdmobRewardBasedVideo();
        Delay(OtherLoadsSeconds, () =>
        {
            _engineRewarded.LoadAd();
            _ironSource.LoadRewardedAd();
        });
    }

    void RequestAdmobRewardBasedVideo()
    {
        Log.Info("RequestRewardBasedVideo");
        _admob.Load(AdFormat.Rewarded, QGameConfig.Admob_Reward_ANDROID_ID, error =>
        {
            if (error is null) Log.Info("Rewarded ad loaded");
            else Log.Error($"Rewarded ad failed to load an ad with error : {error}");
        });
    }

    /// <summary>Whether a show has started; if not, neither callback ever runs. A player who gets no video is told so.</summary>
    /// <param name="action">Runs once when the player has earned the reward.</param>
    /// <param name="ended">Runs once when the show is over, however it went, and after the reward if there is one.</param>
    public bool ShowRewardBasedVideo(Action? action, Action? ended = null)
    {
        if (IsShowing) return false;
        if (!CheckRewardBasedVideo())
        {
            RequestRewardBasedVideo();
            TellNoVideo();
            return false;
        }
        rewardVideoAction = action;
        _onVideoEnded = ended;
        BeginShow(ShowVideo);
        return true;
    }

    void ShowVideo()
    {
        if (!_admob.IsReady(AdFormat.Rewarded))
        {
            ShowOtherRewardedAd();
            return;
        }
        _admob.Show(AdFormat.Rewarded, signal =>
        {
            LogSignal(AdFormat.Rewarded, signal);
            if (signal is AdSignal.Rewarded) DeliverReward();
            else if (signal is AdSignal.Closed or AdSignal.FailedToOpen) EndVideo(wasShown: signal is AdSignal.Closed);
        });
        DirectReport.SendStandard("rewarded_ad_admob");
    }

    /// <summary>The other networks' videos are reported when they have been watched, not when they start.</summary>
    void ShowOtherRewardedAd()
    {
        if (!CheckRewardBasedVideo()) EndVideo(wasShown: false);
        else if (PrefersIronSource(_ironSource.IsRewardedAdLoaded(), _engineRewarded.isReady))
            _ironSource.ShowRewardedAd(() => OnRewarded("rewarded_ad_ironsource"), EndVideo);
        else _engineRewarded.ShowAd(() => OnRewarded("rewarded_ad_engineads"), EndVideo);

        void OnRewarded(string report)
        {
            DirectReport.SendStandard(report);
            DeliverReward();
        }
    }

    void DeliverReward()
    {
        Action? action = rewardVideoAction;
        rewardVideoAction = null;
        action?.Invoke();
    }

    void EndVideo(bool wasShown)
    {
        EndShow();
        rewardVideoAction = null;
        if (!wasShown) TellNoVideo();
        RequestRewardBasedVideo();
        Action? ended = _onVideoEnded;
        _onVideoEnded = null;
        ended?.Invoke();
    }

    static void TellNoVideo() => Prompt("TID_CODE_NO_VIDEO");
}

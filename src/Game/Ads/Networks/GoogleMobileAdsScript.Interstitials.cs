/*
 * Keeps interstitials loaded and shows one on request, at the earliest 45 seconds after the
 * previous start. An accepted request stores its callback, covers the game through BeginShow and,
 * after that delay, picks a network in ShowInterstitial. Every path from there finishes in
 * EndInterstitial, which frees the screen, loads the next ad and runs the callback.
 */
namespace FernWick.Game;

/// <summary>Loading and showing interstitials.</summary>
public sealed partial class GoogleMobileAdsScript
{
    /// <summary>Seconds of game time that must have passed between the starts of two interstitials.</summary>
    const double minDelayBetweenAds = 45;

    /// <summary>
    /// Starts far enough back that the first ad needn't wait: at time 0 the difference is 60, above
    /// 45.
    /// </summary>
    double adDisplayedTime = -60;
    Action? interstitialCallback;

    public bool CanShowInterstitial() =>
        _admob.IsReady(AdFormat.Interstitial) || _engineInterstitial.isReady || _ironSource.IsInterstitailAdLoaded();

    /// <summary>Has every network load an interstitial, unless a purchase has removed interstitials.</summary>
    public void RequestInterstitial()
    {
        if (!AdNetworks.Current.Exist || QAdLogic.HasPaidAdsAway) return;
        if (!_admob.IsReady(AdFormat.Interstitial)) RequestAdmobInterstitial();
        Delay(OtherLoadsSeconds, () =>
        {
            _engineInterstitial.LoadAd();
            _ironSource.LoadInterstitialAd();
        });
    }

    void RequestAdmobInterstitial()
    {
        Log.Info("RequestInterstitial");
        _admob.Load(AdFormat.Interstitial, QGameConfig.Admob_Interstitial_ANDROID_ID, error =>
        {
            if (error is null)
            {
                Log.Info("Interstitial ad loaded");
                return;
            }
            Log.Error($"Interstitial ad failed to load an ad with error : {error}");
            DirectReport.Send("admob_load_failed",
                DirectReport.GameVersion, ("error", (int)error), DirectReport.Uuid, DirectReport.Region, DirectReport.LocalTime);
        });
    }

    /// <summary>Whether a show has started. If so, the callback runs once when it is over; if not, never.</summary>
    public bool ShowInterstitialWithCallback(Action? callback)
    {
        Log.Info("ShowInterstitialWithCallback");
        // Exactly 45 seconds is still too early: after a start at 100, requests are refused up to
        // and including 145.
        if (IsShowing || World.Time.Total - adDisplayedTime <= minDelayBetweenAds) return false;
        if (!CanShowInterstitial())
        {
            Log.Info("Interstitial is not ready yet.");
            RequestInterstitial();
            return false;
        }
        interstitialCallback = callback;
        // Counted from acceptance, so a show that then fails to open also starts the wait.
        adDisplayedTime = World.Time.Total;
        BeginShow(ShowInterstitial);
        return true;
    }

    void ShowInterstitial()
    {
        // Readiness is asked again because the covering delay lies between the request and this
        // call.
        if (!_admob.IsReady(AdFormat.Interstitial))
        {
            ShowOtherInterstitialAd();
            return;
        }
        _admob.Show(AdFormat.Interstitial, signal =>
        {
            LogSignal(AdFormat.Interstitial, signal);
            if (signal is AdSignal.Closed or AdSignal.FailedToOpen) EndInterstitial();
        });
        DirectReport.SendStandard("inter_ad_admob");
    }

    void ShowOtherInterstitialAd()
    {
        // With no ad left by now, the show still has to end, or the game would stay covered and
        // the callback would never run.
        if (!CanShowInterstitial()) EndInterstitial();
        else if (PrefersIronSource(_ironSource.IsInterstitailAdLoaded(), _engineInterstitial.isReady))
        {
            DirectReport.SendStandard("inter_ad_ironsource");
            _ironSource.ShowInterstitialAd(EndInterstitial);
        }
        else
        {
            DirectReport.SendStandard("inter_ad_engineads");
            _engineInterstitial.ShowAd(EndInterstitial);
        }
    }

    void EndInterstitial()
    {
        EndShow();
        RequestInterstitial();
        // The field is emptied before the call, so a callback that starts another show doesn't
        // have its new callback wiped.
        Action? callback = interstitialCallback;
        interstitialCallback = null;
        callback?.Invoke();
    }
}

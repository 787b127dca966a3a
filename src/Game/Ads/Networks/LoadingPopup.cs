namespace FernWick.Game;

/// <summary>Covers the whole game while an ad is brought up. It is made when the first one is.</summary>
public sealed class LoadingPopup : Component
{
    /// <summary>Whatever happens, the game isn't locked for longer.</summary>
    const float LongestSeconds = 20;
    const float FadeSeconds = 0.4f;

    public Node uiRoot = null!, adloadRoot = null!, normalLoadingLb = null!;

    public static LoadingPopup Instance
    {
        get
        {
            if (World.Current.Find<LoadingPopup>() is { IsAlive: true } made) return made;
            LoadingPopup popup = Templates.Make("Dialogs/Ad_Loading", QUIManager.Instance.Node).Get<LoadingPopup>()!;
            World.Current.Provide(popup);
            return popup;
        }
    }

    Routine? _timeOut;

    public void Show(bool loadingAd)
    {
        Log.Info($"loadingAd :{loadingAd}");
        Node.MoveToFront();
        adloadRoot.SetActive(loadingAd);
        normalLoadingLb.SetActive(!loadingAd);
        uiRoot.KillTweens();
        uiRoot.SetActive(true);
        uiRoot.Touchable = true;
        uiRoot.Alpha = 0;
        uiRoot.FadeTo(1, FadeSeconds, Ease.Linear);

        // The time-out of an earlier ad must not uncover the game under this one.
        _timeOut?.Stop();
        _timeOut = StartRoutine(ComponentExt.DoDelay(LongestSeconds, Hide));
    }

    /// <summary>Uncovers the game.</summary>
    public void Hide()
    {
        _timeOut?.Stop();
        uiRoot.KillTweens();
        uiRoot.Touchable = false;
        uiRoot.FadeTo(0, FadeSeconds, Ease.Linear).Then(GiveWay);
    }

    /// <summary>Goes at once, for an ad now covers the game.</summary>
    public void GiveWay() => uiRoot.SetActive(false);
}

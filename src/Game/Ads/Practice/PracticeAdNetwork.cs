namespace FernWick.Game;

/// <summary>
/// An ad network that needs neither set-up nor internet: its ads are posters from the village. It always has one for a player who asks
/// for a video, but interstitials earn nobody anything, so they are rare.
/// </summary>
public sealed class PracticeAdNetwork : IAdNetwork
{
    const string LastInterstitialKey = "ads.practice.interstitial";

    static readonly TimeSpan BetweenInterstitials = TimeSpan.FromMinutes(15);

    readonly HashSet<AdFormat> _loaded = [];

    public bool NeedsInternet => false;

    static DateTime Now => QTimeUtils.GetLocalStableDateTime();

    public void Initialise(string appKey, bool testMode, Action<AdError?> done) => done(null);

    public bool IsReady(AdFormat format) => _loaded.Contains(format) && (format != AdFormat.Interstitial || IsInterstitialDue());

    public void Load(AdFormat format, string unitId, Action<AdError?> done)
    {
        _loaded.Add(format);
        done(null);
    }

    public void Show(AdFormat format, Action<AdSignal> tell)
    {
        if (!_loaded.Remove(format))
        {
            tell(new AdSignal.FailedToOpen(AdError.NO_FILL));
            return;
        }
        if (format == AdFormat.Interstitial) QTimeUtils.SaveDateTime(LastInterstitialKey, Now);
        if (QUIManager.LoadTemplateToFront("Dialogs/Practice_Ad")?.Get<PracticeAd>() is { } ad) ad.Play(format, tell);
        else tell(new AdSignal.FailedToOpen(AdError.INTERNAL_ERROR));
    }

    /// <summary>A last one in the future means that the clock was set back, and doesn't hold up the next.</summary>
    static bool IsInterstitialDue() => (Now - QTimeUtils.LoadDateTime(LastInterstitialKey, default)).Duration() >= BetweenInterstitials;
}

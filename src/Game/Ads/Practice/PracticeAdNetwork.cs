namespace FernWick.Game;

/// <summary>An ad network that needs neither set-up nor internet: it always has an ad, and that is a poster from the village.</summary>
public sealed class PracticeAdNetwork : IAdNetwork
{
    readonly HashSet<AdFormat> _loaded = [];

    public bool NeedsInternet => false;

    public void Initialise(string appKey, bool testMode, Action<AdError?> done) => done(null);
    public bool IsReady(AdFormat format) => _loaded.Contains(format);

    public void Load(AdFormat format, string unitId, Action<AdError?> done)
    {
        _loaded.Add(format);
        done(null);
    }

    public void Show(AdFormat format, Action<AdSignal> tell)
    {
        if (!_loaded.Remove(format)) tell(new AdSignal.FailedToOpen(AdError.NO_FILL));
        else if (QUIManager.LoadTemplateToFront("Dialogs/Practice_Ad")?.Get<PracticeAd>() is { } ad) ad.Play(format, tell);
        else tell(new AdSignal.FailedToOpen(AdError.INTERNAL_ERROR));
    }
}

namespace FernWick.Game;

/// <summary>Fetches a bundle into the cache. It is complete only when the cache has found it to be what the manifest says.</summary>
public sealed class QUpdateAgentHelper : QDownloadAgentHelperBase
{
    const float TimeOutSeconds = 1800;

    QUpdateInfo _bundle = null!;

    public override void Download(string downloadUri, QUpdateInfo bundle)
    {
        if (!IsHeard) throw new InvalidOperationException(NotHeard);
        if (string.IsNullOrEmpty(downloadUri)) throw new ArgumentException("Download agent helper downloadUri is null.");
        if (!bundle.ResourceHash128.IsValid) throw new ArgumentException("Download agent helper hash is invalid.");
        _bundle = bundle;
        string file = World.Get<BundleCache>().ArrivalOf(bundle.AssetBundleName.FullName, bundle.ResourceHash128);
        Running = World.Get<Requests>().Download(downloadUri, file, timeOut: TimeOutSeconds, largestFile: bundle.Length);
    }

    protected override void OnArrived(Request request)
    {
        BundleCache cache = World.Get<BundleCache>();
        QUpdateInfo bundle = _bundle;
        World.Get<BackgroundWork>().Run(() => Admit(cache, bundle), fault =>
        {
            if (Running != request) return;
            if (fault is null) base.OnArrived(request);
            else Fail(fault);
        });
    }

    /// <summary>Gives the reason why the cache refuses it, or null.</summary>
    static string? Admit(BundleCache cache, QUpdateInfo bundle)
    {
        try { cache.Admit(bundle.AssetBundleName.FullName, bundle.ResourceHash128, bundle.Length); }
        catch (Exception e) { return e.Message; }
        return null;
    }
}

/*
 * Connects a banner unit to the world's IBannerNetwork, passing on each call with the unit's id.
 * Load answers go back through the base class, which hands them to the manager.
 */
namespace KeshSDK.Ad;

/// <summary>A banner of the <see cref="IBannerNetwork"/>. Without one it never loads.</summary>
public sealed class QAdBannerInstanceAdmob(QAdUnitItem item, QAdBannerManager manager) : QAdBannerInstance(item, manager)
{
    /// <summary>
    /// Looked up once, at construction, so a network added to the world later is not picked up by
    /// this banner.
    /// </summary>
    readonly IBannerNetwork? _network = World.Current.Find<IBannerNetwork>();

    public override void load()
    {
        Log.Info($"[QAdBannerInstanceAdmob.load]: [{GetAdUnitId()}] starts to load.");
        _network?.Load(GetAdUnitId(), HandleOnAdLoaded);
    }

    public override void show()
    {
        Log.Info($"[QAdBannerInstanceAdmob.show]: [{GetAdUnitId()}] shows.");
        _network?.Show(GetAdUnitId());
    }

    public override void hide()
    {
        Log.Info($"[QAdBannerInstanceAdmob.hide]: [{GetAdUnitId()}] hides.");
        _network?.Hide(GetAdUnitId());
    }

    public override void setAdPositionBottom() => _network?.SetPosition(GetAdUnitId(), QAdBannerManager.Position.Bottom);
    public override void setAdPositionTop() => _network?.SetPosition(GetAdUnitId(), QAdBannerManager.Position.Top);
    /// <summary>
    /// A fixed height, which the manager publishes while this banner is the one showing.
    /// </summary>
    public override int getHeightInPixels() => 100;

    /// <summary>
    /// May run on any thread; both reports switch to the main thread before they reach the manager.
    /// </summary>
    void HandleOnAdLoaded(bool isLoaded)
    {
        if (isLoaded) onLoadedImpl();
        else onFailedToLoadImpl();
    }
}

using KeshSDK.Ad;

namespace FernWick.Game;

/// <summary>Tells a banner network, where there is one, where this partner's banner belongs. Nothing loads or shows that banner.</summary>
public sealed class EngineAdsBanner : Component
{
    const string _adUnitId = "Banner_Android";
    const QAdBannerManager.Position _bannerPosition = QAdBannerManager.Position.Bottom;

    protected override void OnStarted() => World.Find<IBannerNetwork>()?.SetPosition(_adUnitId, _bannerPosition);
}

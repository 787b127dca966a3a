namespace KeshSDK.Ad;

/// <summary>An outside network that displays banners. The game provides none, as it shows no banners.</summary>
public interface IBannerNetwork
{
    /// <summary>Answers on any thread whether the unit has a banner now.</summary>
    void Load(string unitId, Action<bool> done);

    void Show(string unitId);
    void Hide(string unitId);
    void SetPosition(string unitId, QAdBannerManager.Position position);
}

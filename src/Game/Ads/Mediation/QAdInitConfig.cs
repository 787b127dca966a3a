namespace KeshSDK.Ad;

/// <summary>What the mediation is started with.</summary>
public sealed record QAdInitConfig
{
    public bool BannerEnabled { get; init; } = true;

    /// <summary>The whole address of the floors service; empty for none.</summary>
    public string AdMediationServerUrl { get; init; } = "";

    // The game's ids at the partners
    public string EngineAdsGameID { get; init; } = "";
    public string VungleAppID { get; init; } = "";
    public string FBAppID { get; init; } = "";
    public string AdmobAppID { get; init; } = "";
    public string InMobiAccountID { get; init; } = "";
    public string AolSiteID { get; init; } = "";

    public int AdGroupID { get; init; }
    public Configuration Conf { get; init; } = new();
}

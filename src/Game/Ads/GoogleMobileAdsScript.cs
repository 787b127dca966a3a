namespace FernWick.Game;

/// <summary>Shows advertisements. There are none to be had yet: the player is told so, and nothing is granted.</summary>
public sealed partial class GoogleMobileAdsScript : Singleton<GoogleMobileAdsScript>
{
    public static GoogleMobileAdsScript instance => Instance;

    /// <param name="action">Runs once the player has earned the reward.</param>
    public void ShowRewardBasedVideo(Action? action) => GameUtils.Prompt("TID_CODE_NO_VIDEO");
}

namespace FernWick.Game;

/// <summary>Shows advertisements. There are none to be had: whoever asks for one hears nothing, and nothing is granted.</summary>
public sealed partial class GoogleMobileAdsScript : Singleton<GoogleMobileAdsScript>
{
    public static GoogleMobileAdsScript instance => Instance;

    /// <param name="action">Runs once the player has earned the reward.</param>
    public void ShowRewardBasedVideo(Action? action) => Log.Info("There is no rewarded video to show.");
}

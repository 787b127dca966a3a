namespace FernWick.Game;

/// <summary>How far a bundle is: in no manifest, queued, on its way, installed, or open.</summary>
public enum QResourceStatus { None = -1, DownloadWait, Downloading, BundleUnuse, BundleReady }

public static class ResourceStatusExtensions
{
    /// <summary>
    /// Whether the bundle is queued or downloading. Only those can't be used: an asset in no manifest comes with the game.
    /// </summary>
    public static bool IsAwaited(this QResourceStatus status) => status is QResourceStatus.DownloadWait or QResourceStatus.Downloading;
}

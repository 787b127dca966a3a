namespace FernWick.Game;

/// <summary>How far a content bundle is.</summary>
public enum QResourceStatus { None = -1, DownloadWait, Downloading, BundleUnuse, BundleReady }

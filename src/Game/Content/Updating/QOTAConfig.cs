namespace FernWick.Game;

/// <summary>Where the content of each version lies on the content server.</summary>
public static class QOTAConfig
{
    /// <summary>The content that the game comes with.</summary>
    public const int OTAVersion = 82;

    /// <summary>All platforms share one content, which lies under the name of the first.</summary>
    public const string OTAServerUrlPlatform = "android";

    sealed class Applied
    {
        public int Version = OTAVersion;
    }

    /// <summary>Empty when the settings name no server; then no request is sent.</summary>
    public static string OTAServerUrlRoot => World.Current.Get<GameSettings>().ContentServer.TrimEnd('/');

    public static bool useOTA => OTAServerUrlRoot.Length > 0;
    public static int CurrentOTAVersion => World.Current.Get<Applied>().Version;

    /// <summary>The folder of the version in force, which holds its list and its bundles.</summary>
    public static string OTAServer => $"{OTAServerUrlRoot}/{CurrentOTAVersion}/{OTAServerUrlPlatform}";

    public static void ApplyOTAVersion(int version) => World.Current.Get<Applied>().Version = version;
}

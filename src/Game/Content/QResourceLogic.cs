using System.Globalization;
using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game;

/// <summary>Chooses the version of the content. All of it comes with the game, so nothing has to be fetched for another one.</summary>
public sealed class QResourceLogic : QLogicBase
{
    public const string CURRENT_OTA_VER_KEY = "CURRENT_OTA_VERSION";

    /// <summary>The content that the game comes with.</summary>
    const int OTAVersion = 82;

    public int currentOtaVersion { get; private set; } = -1;

    /// <summary>The oldest program that the server's content is meant for.</summary>
    public int currentOtaSupportNativeVersion { get; private set; } = -1;

    int StoredVersion => World.Get<Preferences>().GetInt(CURRENT_OTA_VER_KEY, OTAVersion);

    protected override void registerEvents()
    {
        Listen<ResourceUseDefaultOtaConfig>(_ => UseDefaultOtaVersion());
        Listen<ResourceOtaConfigGot>(got => ReadConfig(got.gameConfig));
    }

    void ReadConfig(JsonObject config)
    {
        if (ReadNumber(config, "ota_version_android") is { } version && ReadNumber(config, "min_native_version_android") is { } native)
        {
            (currentOtaVersion, currentOtaSupportNativeVersion) = (version, native);
            CheckNeedOta();
            return;
        }
        (currentOtaVersion, currentOtaSupportNativeVersion) = (OTAVersion, QGameConfig.NativeVersion);
        Log.Error("The server names no version of the content.");
    }

    static int? ReadNumber(JsonObject config, string key) =>
        int.TryParse(config[key]?.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : null;

    /// <summary>Content for a newer program than this one is left alone.</summary>
    public void CheckNeedOta()
    {
        if (currentOtaSupportNativeVersion > QGameConfig.NativeVersion) currentOtaVersion = StoredVersion;
        currentOtaVersion = Math.Max(currentOtaVersion, OTAVersion);
        Log.Info($"OTA Procedure >> check ota version {currentOtaVersion}");
        World.Get<Preferences>().Set(CURRENT_OTA_VER_KEY, currentOtaVersion);
        Send(ResourceCheckResourceVersion.Create((uint)currentOtaVersion));
    }

    public void UseDefaultOtaVersion()
    {
        Log.Info("OTA Procedure >> login failed, user default ota config");
        currentOtaVersion = StoredVersion;
        Send(ResourceCheckResourceVersion.Create((uint)currentOtaVersion));
    }
}

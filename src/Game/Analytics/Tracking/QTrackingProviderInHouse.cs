using System.Text.Json;
using System.Text.Json.Nodes;
using KeshSDK;

namespace FernWick.Game;

/// <summary>Posts each record as one JSON object to the collector that the settings name. Without an address it does nothing.</summary>
public sealed class QTrackingProviderInHouse : QTrackingProvider
{
    public const string KEY_TYPE = "type";

    public override string Name => "InHouse";

    public override void Init() => Log.Info("Init tracking provider InHouse.");

    public override void LogEvent(string name, float valueToSum, ReportParameters? parameters)
    {
        if (name.Length == 0 || QGameConfig.BIServer.Length == 0) return;
        var record = new JsonObject();
        foreach ((string key, object? value) in parameters ?? [])
            if (value is not null) record[key] = AsJson(ReportParameters.TextOf(value));
        record[KEY_TYPE] = name;
        SendData(record, null);
    }

    /// <summary>Without the session's token, which would identify the player to the collector.</summary>
    public static void SendData(JsonObject data, Action<bool, string>? callback) =>
        QHttpManager.Post(QGameConfig.BIServer, data.ToJsonString(), token: "", callback);

    /// <summary>A text that reads as JSON becomes that value, so that the collector gets numbers as numbers.</summary>
    static JsonNode AsJson(string text)
    {
        bool mayBeJson = text is "true" or "false" or ['{' or '[' or '"' or '-' or (>= '0' and <= '9'), ..];
        try { return (mayBeJson ? JsonNode.Parse(text) : null) ?? text; }
        catch (JsonException) { return text; }
    }
}

using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>Turns the game's events into analytics records. Features send an event; what its record is called stands here alone.</summary>
public sealed partial class QBiLogic : QLogicBase
{
    /// <summary>Common parameters that the analytics service doesn't get.</summary>
    public static readonly IReadOnlyList<string> FIREBASE_USELESS_PARAMS =
    [
        "deviceOsVersion", "mnc", "clientId", "device", "idfv", "idfs", "gps_adid", "android_id", "game_version", "logId", "mcc",
        "platform", "nation", "device_id", "deploy_platform", "client_time", "client_utc_time", "language",
    ];

    /// <summary>The common parameters of nearly every record, made anew for each. None of them identifies the player.</summary>
    public static ReportParameters basicBiInfo
    {
        get
        {
            QUserData? player = Player;
            QPlatformUtils device = QPlatformUtils.Instance;
            var info = new ReportParameters();
            foreach ((string name, object? value) in QGameNetwork.Instance.GetCommonInfo()) info[name] = value;
            info["platform"] = device.GetPlatform();
            info["version"] = $"{QGameConfig.NativeVersion}";
            if (player is not null) info["clientId"] = "";
            info["serverTIme"] = ReportParameters.TextOf(QTimeUtils.GetServerUTCTime());
            info["logId"] = Guid.NewGuid().ToString();
            info["device"] = device.GetDeviceName();
            info["memory"] = device.GetTotalMemory();
            info["deviceOsVersion"] = device.GetPlatformVersion();
            info["buildEnv"] = QGameConfig.BuildEnv;
            if (player is not null) info.With(("level", $"{player.GetLevel()}"), ("fixedLevel", $"{player.GetLevel()}"));
            return info;
        }
    }

    /// <summary>The same with every value as a text, for the records of advertisements.</summary>
    public static ReportParameters basicAdBiInfo
    {
        get
        {
            var info = new ReportParameters();
            foreach ((string name, object? value) in basicBiInfo)
                if (value is not null) info[name] = ReportParameters.TextOf(value);
            return info;
        }
    }

    Preferences Stored => World.Get<Preferences>();

    /// <param name="name">The step of asking for consent: "show", "confirm" or "open_url".</param>
    public static void sendGdprProvisionBi(string name) => Report("gdpr_provision", ("name", name), ("ver", 1));

    protected internal override void OnMade()
    {
        m_showBeginnerTimes = Stored.GetInt(BeginnerTimesKey);
        LoadFacebookIds();
    }

    protected override void registerEvents()
    {
        ListenToSession();
        ListenToBalances();
        ListenToLevels();
        ListenToHome();
        ListenToRewards();
    }

    /// <summary>Logs a record with the common parameters and then these. A parameter without a value is left out.</summary>
    static void Report(string name, params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        ReportParameters record = basicBiInfo;
        foreach ((string key, object? value) in parameters)
            if (value is not null) record[key] = value;
        QTrackingManager.Instance.LogEvent(name, 0, record);
    }

    /// <summary>Like {"3":"1","5":"20"}: item ids with their counts.</summary>
    static string ItemsAsJson(Dictionary<int, int>? items)
    {
        var json = new JsonObject();
        foreach ((int id, int count) in items ?? []) json[$"{id}"] = $"{count}";
        return json.ToJsonString();
    }
}

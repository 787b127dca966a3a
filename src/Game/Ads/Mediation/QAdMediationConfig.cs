/*
 * Holds the floors by kind of ad, partner and unit, and answers HasEcpm and QueryEcpm from them.
 * Init loads the stored answer and then posts a request; OnAnswer puts the reply through the same
 * UpdateMapByConfig, stores it and sends QAdMediationConfigUpdated. Loading the stored answer
 * sends no event, so units that are to start from it must be made after Init.
 */
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using KeshSDK.Ad.GameEvents;

namespace KeshSDK.Ad;

/// <summary>The eCPM that the floors service gives each ad unit. It is asked once in a run; its last good answer is kept.</summary>
public sealed class QAdMediationConfig : QComponentBase
{
    const string KEY_CONTENT = "content", KEY_FLOORS = "floors";
    const string KEY_FULLSCREEN = "fullscreen", KEY_BANNER = "banner", KEY_VIDEOINTERSTITIAL = "rewarded_video";
    const string KEY_ECPM = "ecpm", KEY_PARNTER = "partner", KEY_UNIT = "unit";
    const int TimeOutSeconds = 60;

    /// <summary>The answer goes into the preferences, which are written whole at every change.</summary>
    public const int LargestAnswerBytes = 64 * 1024;

    /// <summary>
    /// Pairs each list's name in the answer with its kind of ad. Each list must be present, though
    /// it may be empty: a missing one makes the whole answer unreadable, so a new entry here also
    /// rejects stored answers without it.
    /// </summary>
    static readonly (string Key, QADTYPE Type)[] Lists =
        [(KEY_FULLSCREEN, QADTYPE.INTERSTITIAL), (KEY_BANNER, QADTYPE.BANNER), (KEY_VIDEOINTERSTITIAL, QADTYPE.REWARD_VIDEO)];

    readonly record struct QAdUnit(QADTYPE Type, string adPartner, string adUnitId, float adECPM);

    readonly Dictionary<(QADTYPE, string), float> _floors = [];

    Preferences Stored => World.Get<Preferences>();

    /// <summary>
    /// Writing and lookup must both build their keys here. Partner "admob" and unit "u1" give
    /// "admob:u1", and case matters.
    /// </summary>
    public static string MakeKey(string partner, string adUnitId) => $"{partner}:{adUnitId}";

    public bool HasEcpm(QADTYPE type, string partner, string adUnitId) => _floors.ContainsKey((type, MakeKey(partner, adUnitId)));
    /// <summary>
    /// Gives 0 for an unknown unit; HasEcpm tells that apart from a floor of 0.
    /// </summary>
    public float QueryEcpm(QADTYPE type, string partner, string adUnitId) => _floors.GetValueOrDefault((type, MakeKey(partner, adUnitId)));

    /// <summary>Applies the stored answer at once and asks for a fresh one, if there is an address.</summary>
    public void Init(string mediationServerUrl)
    {
        _floors.Clear();
        // An unreadable stored answer is only logged, and the map stays empty until a reply comes.
        if (Stored.GetText(QAdConstant.AD_CONFIG_MEDIATION_ECPM_MAP_KEY) is { Length: > 0 } answer) UpdateMapByConfig(answer);
        if (mediationServerUrl.Length == 0) return;
        World.Get<Requests>().Post(mediationServerUrl, Encoding.UTF8.GetBytes(_genFetchAdConfigInput()), "application/json; charset=UTF-8",
            OnAnswer, TimeOutSeconds, largestReply: LargestAnswerBytes);
    }

    string _genFetchAdConfigInput() => new JsonObject
    {
        [KEY_CONTENT] = new JsonObject
        {
            ["data"] = new JsonObject { ["appId"] = QGameConfig.kProjectName, ["countryCode"] = QPlatformUtils.Instance.GetCountryCode() },
            ["deployPlatform"] = QPlatformUtils.Instance.GetPlatform().ToLowerInvariant(),
            ["engineadsVersion"] = typeof(World).Assembly.GetName().Version?.ToString(),
            ["version"] = World.Get<Platform>().Version,
        },
        ["debug"] = true,
    }.ToJsonString();

    void OnAnswer(Request reply)
    {
        Log.Info($"Mediation server resp: {reply.IsOk} {reply.Bytes.Length} ");
        if (!reply.IsOk || !UpdateMapByConfig(reply.Text))
        {
            Log.Error($"Failed to get mediation server config, with error: {(reply.IsOk ? "the answer holds no floors" : reply.Error)}");
            return;
        }
        // Stored only once it has been read, so a bad reply can't displace the last good one.
        // Floors kept in the map from earlier answers aren't in this text and are gone in the next
        // run.
        Stored.Set(QAdConstant.AD_CONFIG_MEDIATION_ECPM_MAP_KEY, reply.Text);
        Send(QAdMediationConfigUpdated.Create(this));
    }

    /// <summary>Takes over all floors of an answer, or none. Floors that it doesn't name stay.</summary>
    public bool UpdateMapByConfig(string jsonConfig)
    {
        try
        {
            using JsonDocument answer = JsonDocument.Parse(jsonConfig);
            // A missing "content" or "floors" ends up as Undefined and gives false without an
            // exception.
            JsonElement floors = Member(Member(answer.RootElement, KEY_CONTENT), KEY_FLOORS);
            if (floors.ValueKind == JsonValueKind.Undefined) return false;
            // Reads all entries into an array before the map is touched. The entries are checked
            // while they are enumerated, so writing them one by one would leave half an answer
            // behind when a later one throws.
            QAdUnit[] units = [.. Lists.SelectMany(list => RetriveFloorEntries(Member(floors, list.Key), list.Type))];
            // If a unit is named twice within one kind, the later entry wins.
            foreach (QAdUnit unit in units) _floors[(unit.Type, MakeKey(unit.adPartner, unit.adUnitId))] = unit.adECPM;
            return true;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Warning($"The floors can't be read: {e.Message}");
            return false;
        }
    }

    static IEnumerable<QAdUnit> RetriveFloorEntries(JsonElement list, QADTYPE type)
    {
        if (list.ValueKind != JsonValueKind.Array) throw new JsonException("Invalid Input data error");
        foreach (JsonElement entry in list.EnumerateArray())
        {
            // One bad entry rejects the whole answer. A number too large for a float, such as
            // 1e50, is refused whether the read fails or yields infinity; zero and negative floors
            // pass.
            if (Member(entry, KEY_ECPM) is not { ValueKind: JsonValueKind.Number } ecpm
                || Member(entry, KEY_PARNTER) is not { ValueKind: JsonValueKind.String } partner
                || Member(entry, KEY_UNIT) is not { ValueKind: JsonValueKind.String } unit
                || !ecpm.TryGetSingle(out float floor) || !float.IsFinite(floor))
                throw new JsonException("Invalid AdRemoteConfig Json");
            yield return new QAdUnit(type, partner.GetString()!, unit.GetString()!, floor);
        }
    }

    /// <summary>Undefined where there is no such member, or no object.</summary>
    static JsonElement Member(JsonElement of, string key) =>
        of.ValueKind == JsonValueKind.Object && of.TryGetProperty(key, out JsonElement member) ? member : default;
}

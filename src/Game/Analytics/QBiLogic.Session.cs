/*
 * Turns game start, logins, profile errors, downloads, system taps and shares into records.
 * ListenToSession subscribes to the events, and the handlers shape values before they call Report.
 * The Facebook ids are the only state: OnMade fills them through LoadFacebookIds, and
 * OnSocialLoggedIn checks and extends them. They must be loaded before a login arrives, or a known
 * account would be reported again and the stored list overwritten.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using GameEvents;

namespace FernWick.Game;

/// <summary>The analytics records of starting, logging in, downloading and sharing.</summary>
public sealed partial class QBiLogic
{
    const string FacebookIdsKey = "qgb.ls.facebook.ids";

    /// <summary>Ids that aren't listed are reported as they are.</summary>
    static readonly Dictionary<string, string> FROM_SHARE_ENTRY_ID_TO_SHARE_TYPE = new()
    {
        ["get_furniture_1"] = "get_furniture",
        ["get_group_furniture_1"] = "get_furniture_group",
        ["room_photo_share"] = "photo",
    };

    /// <summary>The accounts whose first login was reported. The ids stay on this computer.</summary>
    readonly List<string> m_facebookIds = [];

    void ListenToSession()
    {
        Listen<UserDataStableFromServer>(_ => ReportGameStart());
        Listen<QGB_SendLoginNetwork>(e => Report("login",
            ("url", e.url), ("result", $"{e.res}"), ("elpased_secs", ReportParameters.TextOf(e.elapsedSecs)),
            ("retry_times", $"{e.retryCount}")));
        // Here the origin is the parameter's name, not its value: the snapshot stands under either
        // local or server.
        Listen<UserProfileExceptionGot>(e => Report("profile_err", (e.isLocal ? "local" : "server", e.profileSnap)));
        // WithoutNames cuts at the first single quote, so "Could not find file '/home/x/a.png'" is
        // sent as "Could not find file". A null message becomes an empty text, which Report keeps.
        Listen<QGB_DownloadAssets>(e => Report("download_assets",
            ("result", e.isSuccess), ("elapsedSeconds", e.elapsedSeconds), ("errorMessage", WithoutNames(e.errorMessage ?? "")),
            ("assetsName", e.assetsName), ("assetsVersion", e.assetsVersion), ("retryTimes", e.retryTimes)));
        Listen<QGB_SendSystemTapBi>(e => Report("sys_tap", ("sys_type", e.systemType)));
        Listen<SocialLoggedIn>(OnSocialLoggedIn);
        Listen<QGB_SendShareSendBi>(e => ReportShare("share_send", e.shareEntryId));
        Listen<ShareCompleted>(e =>
        {
            if (e.success) ReportShare("share_back", e.id);
        });
    }

    /// <summary>
    /// Reads the balances from Player directly, so it needs a player, which the common parameters
    /// can do without.
    /// </summary>
    static void ReportGameStart() => Report("game_start",
        ("coin", $"{Player.GetCoins()}"), ("gem", $"{Player.GetGems()}"), ("allBeauty", $"{Player.ownedHouses.beautyValue}"),
        ("notificationGame", $"{QGameSettings.Instance.notificationEnabled}"),
        ("notificationSystem", $"{QSDKManager.Instance.SysNotificationSwitch}"));

    /// <summary>The text up to the first quoted name, which may be a path with the name of the computer's user in it.</summary>
    static string WithoutNames(string error) => error.Split('\'')[0].TrimEnd();

    static void ReportShare(string name, string entryId) =>
        Report(name, ("share_type", FROM_SHARE_ENTRY_ID_TO_SHARE_TYPE.GetValueOrDefault(entryId, entryId)));

    void OnSocialLoggedIn(SocialLoggedIn login)
    {
        if (login.platform != "facebook" || m_facebookIds.Contains(login.fbId)) return;
        m_facebookIds.Add(login.fbId);
        // Rewrites the whole list, and does so before the report: if the game stops in between,
        // the record is lost rather than sent twice. The record itself carries the slot, not the
        // id.
        Stored.Set(FacebookIdsKey, new JsonArray([.. m_facebookIds.Select(id => (JsonNode)id)]).ToJsonString());
        Report("fb_first_login", ("slot", login.slot));
    }

    void LoadFacebookIds()
    {
        if (!Stored.Has(FacebookIdsKey)) return;
        try
        {
            // Valid JSON of another kind, such as an object, gives an empty list without a
            // warning, and entries that aren't texts are skipped. Only text that can't be parsed
            // reaches the catch.
            foreach (JsonNode? entry in JsonNode.Parse(Stored.GetText(FacebookIdsKey)) as JsonArray ?? [])
                if (entry is JsonValue value && value.TryGetValue(out string? id)) m_facebookIds.Add(id);
        }
        catch (JsonException) { Log.Warning($"The preference '{FacebookIdsKey}' holds no JSON array and counts as empty."); }
    }
}

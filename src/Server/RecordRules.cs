using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace FernWick.Server;

/// <summary>What the server knows of a player's record: whose it is, what can't be true in it, and what others may see.</summary>
static class RecordRules
{
    const string Home = "_ownedHouses";
    const int MaxShortFieldBytes = 1024;

    static readonly string[] Balances = ["_coins", "_gems", "_tickets", "_level", "_finishedLevel"];

    // The rest of a record is private; its version map holds the ids that devices log in with.
    static readonly HashSet<string> Public =
    [
        "_userId", "_facebookId", "_userName", "_level", Home,
        "_ownedHouses.newestRoomBeautyValue", "_ownedHouses.newestHouseId", "_ownedHouses.newestRoomId",
    ];

    public static bool MayOthersRead(string field) => Public.Contains(field);

    public static void Check(JsonElement data, string accountId, int maxHomeBytes)
    {
        string owner = data.OptionalText("_userId");
        if (owner.Length > 0 && owner != accountId) throw new Refusal(ReplyCode.GeneralError, "The record belongs to another player.", 403);
        foreach (string field in Public)
        {
            int limit = field == Home ? maxHomeBytes : MaxShortFieldBytes;
            if (Find(data, field) is { } value && JsonMarshal.GetRawUtf8Value(value).Length > limit)
                throw new Refusal(ReplyCode.GeneralError, $"\"{field}\" is too large.", 413);
        }
        foreach (string key in Balances)
            if (data.TryGetProperty(key, out _)) CheckCount(data.Text(key), key);
        if (data.TryGetProperty("_m3UserData", out _) && data.Object("_m3UserData").TryGetProperty("_booster", out _))
        {
            var boosters = data.Object("_m3UserData").Object("_booster");
            foreach (var booster in boosters.EnumerateObject()) CheckCount(boosters.Text(booster.Name), "_booster");
        }
    }

    static void CheckCount(string text, string key)
    {
        if (!long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long count) || count < 0)
            throw new Refusal(ReplyCode.GeneralError, $"\"{key}\" is no count.");
    }

    /// <summary>Reads how many changes each device has made.</summary>
    public static Dictionary<string, int> ReadVersionMap(JsonElement json)
    {
        var versions = new Dictionary<string, int>();
        foreach (var device in json.EnumerateObject())
        {
            if (device.Value.ValueKind != JsonValueKind.Number || !device.Value.TryGetInt32(out int version) || version < 0)
                throw new Refusal(ReplyCode.GeneralError, "A version is no count.");
            versions[device.Name] = version;
        }
        return versions;
    }

    /// <summary>Whether some device's changes are stored that <paramref name="sent"/> doesn't hold yet.</summary>
    public static bool HasNewerThan(string storedMap, Dictionary<string, int> sent)
    {
        if (!JsonText.IsObject(storedMap)) return false;
        using var stored = JsonDocument.Parse(storedMap);
        return stored.RootElement.EnumerateObject().Any(device => device.Value.ValueKind == JsonValueKind.Number
            && device.Value.TryGetInt32(out int version) && version > sent.GetValueOrDefault(device.Name));
    }

    /// <summary>The value at a path like "_ownedHouses.newestRoomId", or null.</summary>
    public static JsonElement? Find(JsonElement record, string path)
    {
        foreach (string key in path.Split('.'))
            if (record.ValueKind != JsonValueKind.Object || !record.TryGetProperty(key, out record)) return null;
        return record;
    }
}

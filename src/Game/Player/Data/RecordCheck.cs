using System.Globalization;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>
/// Finds what no game can have written into a record. Such a record parses, but counts as damaged: taking it would replace
/// the good copies within seconds.
/// </summary>
public static class RecordCheck
{
    // Far beyond what play can reach, and far enough from the end of their type that counting on can't overflow.
    const long MaxLevel = 1_000_000;
    const long MaxCount = 2_000_000_000;
    const long MaxTime = 100_000_000_000;

    /// <summary>The numbers that have limits, by their path in the record; * stands for every member. A missing one is no fault.</summary>
    static readonly (string Path, long Min, long Max)[] Limits =
    [
        ("_coins", 0, long.MaxValue),
        ("_gems", 0, long.MaxValue),
        ("_tickets", 0, long.MaxValue),
        ("_level", 0, MaxLevel),
        ("_finishedLevel", 0, MaxLevel),
        ("_versionMap.*", 0, MaxCount),
        ("_m3UserData._booster.*", 0, int.MaxValue),
        ($"_energy.{EnergyData.KEY_CUR_VALUE}", 0, MaxCount),
        ($"_energy.{EnergyData.KEY_CD_START}", -MaxTime, MaxTime),
        ($"_energy.{EnergyData.KEY_UNLIMITED_TIME_STAMP}", -MaxTime, MaxTime),
    ];

    /// <summary>Members that are objects. Anything else would be read as empty: no boosters, no purchases, older than any copy.</summary>
    static readonly string[] Objects =
        ["_versionMap", "_energy", "_m3UserData", "_iapData", "_passedStories", "_userMailData", "_challengeData"];

    /// <exception cref="FormatException">Names the first fault, and nothing of the record's values.</exception>
    public static void Require(JsonObject record)
    {
        if (Find(record, ["_ownedHouses", "houses"]).FirstOrDefault() is not JsonArray { Count: > 0 })
            throw new FormatException("The record has no houses.");
        foreach (string name in Objects)
            if (record.TryGetPropertyValue(name, out JsonNode? member) && member is not JsonObject)
                throw new FormatException($"\"{name}\" is no object.");
        foreach (var (path, min, max) in Limits)
            if (Find(record, path.Split('.')).Any(value => !IsNumberWithin(value, min, max)))
                throw new FormatException($"\"{path}\" is no number from {min} to {max}.");
    }

    static IEnumerable<JsonNode?> Find(JsonNode? node, string[] path)
    {
        if (path.Length == 0) return [node];
        if (node is not JsonObject members) return [];
        return members.Where(member => path[0] == "*" || path[0] == member.Key).SelectMany(member => Find(member.Value, path[1..]));
    }

    /// <summary>A record holds some of its numbers as texts.</summary>
    static bool IsNumberWithin(JsonNode? value, long min, long max) =>
        long.TryParse(value.AsText() ?? value?.ToJsonString(), CultureInfo.InvariantCulture, out long number)
        && number >= min && number <= max;
}

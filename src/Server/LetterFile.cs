using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Server;

/// <summary>
/// Reads letters from a text with one of them on each line, as a JSON object. A line with a fault is named, and the others count all the
/// same. docs/letters.md tells how to write one.
/// </summary>
public static class LetterFile
{
    const string OwnFile = "own_letters.txt";
    const int MaxIdLength = 40;

    static readonly string[] Members =
        ["id", "date", "day", "level", "face", "title", "title_id", "message", "message_id", "items", "update"];

    static readonly string[] ItemMembers = ["id", "count"];

    static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false };

    /// <summary>The types of everything that can be given to a player, by id.</summary>
    static readonly Lazy<Dictionary<int, string>> KnownItems = new(() =>
    {
        using var table = JsonDocument.Parse(Resources.ReadText("items.json"));
        return table.RootElement.EnumerateArray()
            .ToDictionary(row => row.GetProperty("id").GetInt32(), row => row.GetProperty("type").GetString()!);
    });

    /// <summary>The place of each style that comes with its place: the first one there.</summary>
    static readonly Lazy<Dictionary<int, int>> PlacesOfFirstStyles = new(() =>
    {
        using var table = JsonDocument.Parse(Resources.ReadText("places.json"));
        return table.RootElement.EnumerateArray()
            .ToDictionary(row => row.GetProperty("select_show_1").GetInt32(), row => row.GetProperty("id").GetInt32());
    });

    /// <summary>The ids that "title_id" and "message_id" may name.</summary>
    static readonly Lazy<HashSet<string>> KnownTexts = new(() =>
    {
        using var table = JsonDocument.Parse(Resources.ReadText("texts.json"));
        return [.. table.RootElement.EnumerateArray().Select(row => row.GetProperty("id").GetString()!)];
    });

    /// <summary>The file names of the cast's avatars, which the build notes in the assembly.</summary>
    static readonly Lazy<string[]> KnownFaces = new(() =>
        [.. typeof(LetterFile).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Where(about => about.Value == "face").Select(about => about.Key)]);

    static readonly Lazy<IReadOnlyList<Letter>> Own = new(() => ReadOwnLetters(fault => throw new FormatException(fault)));

    /// <summary>The letters that come with the game.</summary>
    public static IReadOnlyList<Letter> OwnLetters => Own.Value;

    /// <summary>Reads them anew. --check-content looks for their texts and faces, not each start of a game.</summary>
    public static List<Letter> ReadOwnLetters(Action<string> tellFault) =>
        Read(Resources.ReadText(OwnFile), fault => tellFault($"{OwnFile}, {fault}"), [], checksNames: false);

    /// <summary>Reads the letters of whoever runs the server; they come besides those of the game.</summary>
    /// <param name="text">Empty lines, and those that begin with #, say nothing.</param>
    /// <param name="tellFault">Gets the place and the fault of each line that can't be used.</param>
    public static List<Letter> Read(string text, Action<string> tellFault) => Read(text, tellFault, OwnLetters, checksNames: true);

    static List<Letter> Read(string text, Action<string> tellFault, IReadOnlyList<Letter> others, bool checksNames)
    {
        var letters = new List<Letter>();
        var ids = others.Select(letter => letter.Id).ToHashSet();
        foreach (var (index, line) in text.Split('\n').Index())
        {
            if (line.AsSpan().Trim() is [] or ['#', ..]) continue;
            try
            {
                Letter letter = ReadLine(line, checksNames);
                if (!ids.Add(letter.Id)) throw new FormatException($"another letter has the id '{letter.Id}'");
                letters.Add(letter);
            }
            catch (FormatException fault)
            {
                tellFault($"line {index + 1}: {fault.Message}.");
            }
            catch (JsonException fault)
            {
                tellFault($"line {index + 1}, column {fault.BytePositionInLine + 1}: this is no JSON object. A letter stands on one line.");
            }
        }
        return letters;
    }

    static Letter ReadLine(string line, bool checksNames)
    {
        using var document = JsonDocument.Parse(line, Strict);
        JsonElement json = document.RootElement;
        if (json.ValueKind != JsonValueKind.Object) throw new FormatException("a letter begins with { and ends with }");
        CheckMembers(json, "a letter", Members);
        if (checksNames) CheckNames(json);
        string id = Text(json, "id");
        if (id.Length is 0 or > MaxIdLength || !id.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_'))
            throw new FormatException($"\"id\" must be 1 to {MaxIdLength} letters, digits, - and _");
        return new Letter(id, WriteContent(json), ReadDate(json), Number(json, "day", 1), Number(json, "level", 1));
    }

    static string WriteContent(JsonElement json)
    {
        JsonArray items = ReadItems(json);
        bool hasMessage = Text(json, "message") + Text(json, "message_id") != "";
        if (Text(json, "title") + Text(json, "title_id") == "") throw new FormatException("there is no \"title\" and no \"title_id\"");
        if (!hasMessage && items.Count == 0) throw new FormatException("there is no \"message\", no \"message_id\" and no \"items\"");

        var content = new JsonObject { ["type"] = "system" };
        foreach (string name in (string[])["title", "title_id", "message", "message_id"])
            if (Text(json, name) is not "" and var text) content[name] = text;
        if (Text(json, "face") is not "" and var face) content["from"] = new JsonObject { ["img"] = EnergyGift.OwnFaces + face };
        content["data"] = new JsonObject { ["rewards"] = items };
        return content.ToJsonString();
    }

    /// <summary>
    /// Furniture comes first, because older games celebrate the first item only. With "update", an item may be one that only newer games
    /// know.
    /// </summary>
    static JsonArray ReadItems(JsonElement json)
    {
        var items = new List<(int Id, int Count)>();
        if (!json.TryGetProperty("items", out var list)) return [];
        bool isForNewerGames = json.TryGetProperty("update", out var update) && update.ValueKind == JsonValueKind.True;
        if (list.ValueKind != JsonValueKind.Array) throw new FormatException("\"items\" must be like [{ \"id\": 1, \"count\": 100 }]");
        foreach (JsonElement item in list.EnumerateArray())
        {
            if (item.ValueKind != JsonValueKind.Object) throw new FormatException("an item must be like { \"id\": 1, \"count\": 100 }");
            CheckMembers(item, "an item", ItemMembers);
            int id = Number(item, "id", 0);
            if (!isForNewerGames && !KnownItems.Value.ContainsKey(id)) throw new FormatException($"the table item has no {id}");
            if (PlacesOfFirstStyles.Value.TryGetValue(id, out int place))
                throw new FormatException($"the style {id} comes with its place, so alone it is no present: give the place, {place}");
            items.Add((id, Number(item, "count", 1)));
        }
        var sorted = items.OrderByDescending(item => IsFurniture(item.Id));
        return [.. sorted.Select(item => new JsonObject { ["id"] = item.Id, ["count"] = item.Count })];
    }

    static bool IsFurniture(int itemId) => KnownItems.Value.GetValueOrDefault(itemId) is "furniture" or "furniture_group";

    /// <summary>A date begins with the game's day.</summary>
    static long ReadDate(JsonElement json)
    {
        if (Text(json, "date") is not "" and var text)
        {
            if (!DateOnly.TryParseExact(text, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date))
                throw new FormatException($"there is no date '{text}'; write it like 2027-03-20");
            return new DateTimeOffset(date, TimeOnly.MinValue, TimeSpan.Zero).ToUnixTimeSeconds() + GameServer.DayStartSeconds;
        }
        return 0;
    }

    /// <summary>A misspelt member would be ignored in silence, and a letter for next year come at once.</summary>
    static void CheckMembers(JsonElement json, string what, string[] known)
    {
        foreach (var member in json.EnumerateObject())
            if (!known.Contains(member.Name))
                throw new FormatException($"{what} has no \"{member.Name}\", only {string.Join(", ", known)}");
    }

    /// <summary>A misspelt text would be shown as its id, and a misspelt face as the cat.</summary>
    static void CheckNames(JsonElement json)
    {
        foreach (string name in (string[])["title_id", "message_id"])
            if (Text(json, name) is not "" and var id && !KnownTexts.Value.Contains(id))
                throw new FormatException($"the table string has no {id}");
        if (Text(json, "face") is not "" and var face && !KnownFaces.Value.Contains(face))
            throw new FormatException($"there is no \"face\" {face}, only {string.Join(", ", KnownFaces.Value)}");
    }

    static string Text(JsonElement json, string name)
    {
        if (!json.TryGetProperty(name, out var value)) return "";
        return value.ValueKind == JsonValueKind.String ? value.GetString()! : throw new FormatException($"\"{name}\" must be a text");
    }

    static int Number(JsonElement json, string name, int otherwise)
    {
        if (!json.TryGetProperty(name, out var value)) return otherwise;
        return value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number) && number > 0
            ? number
            : throw new FormatException($"\"{name}\" must be a whole number above 0");
    }
}

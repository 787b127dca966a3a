/*
 * Turns the JSON text of a page into a QEraseMapData and back, with the same options both ways.
 * Read parses, collects the faults from LevelPageFaults and only then updates the page; each
 * refusal is a FormatException that names the source. Write builds a node tree and lets Append lay
 * it out, which breaks up whatever Flat can't fit on one line.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using QMatch3;

namespace FernWick.Game;

/// <summary>Reads and writes level pages, for the game, the editor, the bot and the scripts alike.</summary>
public static class LevelPages
{
    const int LineLength = 110;

    /// <summary>
    /// IncludeFields is essential, as the page keeps its data in fields. A null for a field that
    /// doesn't allow it, or a repeated property, raises a JsonException, which Read passes on as a
    /// FormatException.
    /// </summary>
    static readonly JsonSerializerOptions Format = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        RespectNullableAnnotations = true,
        AllowDuplicateProperties = false,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>Reads a page and brings it up to date. One that can't be played is refused with all its faults.</summary>
    /// <param name="source">The name of the file, for the message.</param>
    public static QEraseMapData Read(string text, string source)
    {
        QEraseMapData? page;
        try
        {
            // The parser doesn't accept a byte order mark at the start of a string.
            page = JsonSerializer.Deserialize<QEraseMapData>(text.TrimStart('\uFEFF'), Format);
        }
        catch (JsonException e)
        {
            throw new FormatException($"{source}: {e.Path ?? "the page"} can't be read. {e.Message}", e);
        }
        if (page == null) throw new FormatException($"{source}: there is no page.");
        var faults = LevelPageFaults.Of(page);
        if (faults.Count > 0) throw new FormatException(string.Join('\n', faults.Select(fault => $"{source}: {fault}")));
        // This must follow the check for faults, because updating an old jam page uses its OBJECT
        // and SAND layers without a null check.
        page.VersionFix();
        return page;
    }

    /// <summary>Writes all fields of a page for people to read: boards keep their rows.</summary>
    public static string Write(QEraseMapData page)
    {
        var text = new StringBuilder();
        Append(text, JsonSerializer.SerializeToNode(page, Format), page.width, 0);
        return text.Append('\n').ToString();
    }

    static void Append(StringBuilder text, JsonNode? node, int rowLength, int indent)
    {
        string flat = Flat(node);
        // At indent 8, a value of 101 characters stays on one line and one of 102 is broken up.
        if (node is not (JsonObject or JsonArray) || flat.Length + indent < LineLength)
        {
            text.Append(flat);
            return;
        }
        var isObject = node is JsonObject;
        text.Append(isObject ? '{' : '[');
        string separator = "\n" + new string(' ', indent + 2);
        if (node is JsonObject fields)
            foreach (var (key, value) in fields)
            {
                Next();
                text.Append(Flat(key)).Append(": ");
                Append(text, value, rowLength, indent + 2);
            }
        else if (node is JsonArray items && items[0]?.GetValueKind() == JsonValueKind.String)
            foreach (var row in items.Chunk(rowLength))
            {
                // Lists of names break after each page.width items, so 81 names at width 9 make 9
                // lines.
                Next();
                text.AppendJoin(", ", row.Select(Flat));
            }
        else
            foreach (var item in (JsonArray)node)
            {
                Next();
                Append(text, item, rowLength, indent + 2);
            }
        text.Append('\n').Append(' ', indent).Append(isObject ? '}' : ']');

        void Next()
        {
            // The separator gains its comma after the first use, so no comma precedes the first
            // item or follows the last.
            text.Append(separator);
            if (separator[0] != ',') separator = "," + separator;
        }
    }

    static string Flat(JsonNode? node) => node switch
    {
        JsonObject fields => "{" + string.Join(", ", fields.Select(field => $"{Flat(field.Key)}: {Flat(field.Value)}")) + "}",
        JsonArray items => "[" + string.Join(", ", items.Select(Flat)) + "]",
        null => "null",
        _ => node.ToJsonString(Format),
    };
}

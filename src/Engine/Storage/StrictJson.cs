using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Engine;

/// <summary>
/// Parses JSON that comes from outside. <see cref="JsonNode"/> alone is lazy: some faults throw only when a value is read.
/// </summary>
public static class StrictJson
{
    /// <exception cref="JsonException">The text is no object, names a key twice, or holds half a surrogate pair.</exception>
    public static JsonObject ParseObject(string text, JsonDocumentOptions options = default)
    {
        try
        {
            var json = JsonNode.Parse(text, documentOptions: options) as JsonObject ?? throw new JsonException("It holds no object.");
            ReadAll(json);
            return json;
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException)
        {
            throw new JsonException("It names a key twice, or holds a broken text.", e);
        }
    }

    static void ReadAll(JsonNode? node)
    {
        if (node is JsonObject members)
            foreach (var member in members) ReadAll(member.Value);
        else if (node is JsonArray items)
            foreach (JsonNode? item in items) ReadAll(item);
        else if (node?.GetValueKind() == JsonValueKind.String)
            node.GetValue<string>();
    }
}

using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>Reads what is only kept for convenience, and can be fetched or counted anew.</summary>
static class StoredJson
{
    /// <summary>Any text that is no JSON object counts as an empty one.</summary>
    public static JsonObject Parse(string? text)
    {
        try
        {
            return string.IsNullOrEmpty(text) ? [] : StrictJson.ParseObject(text);
        }
        catch (JsonException)
        {
            return [];
        }
    }
}

using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>Reads single values of saved records. A value of another kind counts as missing.</summary>
static class JsonValues
{
    public static string? AsText(this JsonNode? node) => node?.GetValueKind() == JsonValueKind.String ? node.GetValue<string>() : null;

    public static int AsInt(this JsonNode? node) => (int)node.AsLong();

    public static long AsLong(this JsonNode? node)
    {
        if (node is not JsonValue value || value.GetValueKind() != JsonValueKind.Number) return 0;
        // A parsed JSON value converts to any numeric type, but one made in code only to its own type.
        if (value.TryGetValue(out long whole)) return whole;
        if (value.TryGetValue(out int small)) return small;
        return value.TryGetValue(out double real) ? (long)real : 0;
    }

    public static bool AsBool(this JsonNode? node) => node?.GetValueKind() == JsonValueKind.True;

    /// <summary>Whole numbers of an array. What is none is passed to <paramref name="onError"/> and left out.</summary>
    public static IEnumerable<int> AsInts(this JsonArray array, Action<string> onError)
    {
        foreach (var item in array)
        {
            string text = item?.ToJsonString() ?? "null";
            if (int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out int number)) yield return number;
            else onError($"An id of {text.Length} letters is no number.");
        }
    }
}

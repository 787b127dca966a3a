using System.Text.Json;

namespace FernWick.Server;

/// <summary>The JSON object that a game has sent. No body reads as an empty object.</summary>
sealed class RequestBody(JsonDocument document) : IDisposable
{
    static readonly JsonDocumentOptions Strict = new() { MaxDepth = 32, AllowDuplicateProperties = false };

    public JsonElement Root => document.RootElement;

    public static RequestBody Parse(ReadOnlyMemory<byte> body)
    {
        if (body.IsEmpty) body = "{}"u8.ToArray();
        if (!JsonText.IsObject(body.Span)) throw new Refusal(ReplyCode.GeneralError, "The body is no valid JSON object.");
        try
        {
            return new RequestBody(JsonDocument.Parse(body, Strict));
        }
        catch (JsonException)
        {
            throw new Refusal(ReplyCode.GeneralError, "The body is nested too deeply or names a member twice.");
        }
    }

    public void Dispose() => document.Dispose();
}

/// <summary>Reads members of what was sent. A missing member or one of another kind refuses the request.</summary>
static class JsonMembers
{
    public static JsonElement Object(this JsonElement json, string key) => json.Member(key, JsonValueKind.Object);

    public static JsonElement Array(this JsonElement json, string key) => json.Member(key, JsonValueKind.Array);

    public static string Text(this JsonElement json, string key) => json.Member(key, JsonValueKind.String).GetString()!;

    public static string OptionalText(this JsonElement json, string key) =>
        json.TryGetProperty(key, out var value) && value.ValueKind != JsonValueKind.Null ? json.Text(key) : "";

    public static int Number(this JsonElement json, string key) =>
        json.Member(key, JsonValueKind.Number).TryGetInt32(out int number) ? number : throw Wrong(key);

    public static List<string> Texts(this JsonElement json, string key)
    {
        var texts = new List<string>();
        foreach (var item in json.Array(key).EnumerateArray())
            texts.Add(item.ValueKind == JsonValueKind.String ? item.GetString()! : throw Wrong(key));
        return texts;
    }

    static JsonElement Member(this JsonElement json, string key, JsonValueKind kind) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(key, out var value) && value.ValueKind == kind
            ? value
            : throw Wrong(key);

    static Refusal Wrong(string key) => new(ReplyCode.GeneralError, $"\"{key}\" is missing or of a wrong kind.");
}

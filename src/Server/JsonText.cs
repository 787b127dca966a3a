using System.Text;
using System.Text.Json;

namespace FernWick.Server;

/// <summary>Checks JSON more strictly than the parser, which lets broken UTF-8 and half surrogate pairs pass until they are read.</summary>
static class JsonText
{
    public static bool IsObject(string json) => IsObject(Encoding.UTF8.GetBytes(json));

    public static bool IsObject(ReadOnlySpan<byte> json)
    {
        if (!System.Text.Unicode.Utf8.IsValid(json)) return false;
        try
        {
            var reader = new Utf8JsonReader(json);
            if (!reader.Read() || reader.TokenType != JsonTokenType.StartObject) return false;
            while (reader.Read())
                if (reader.ValueIsEscaped) reader.GetString();
            return true;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return false;
        }
    }
}

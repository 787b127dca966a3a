using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace QJson;

/// <summary>Who has sent a mail. Name and picture are escaped once more than JSON asks: mails have always been stored so.</summary>
public sealed partial class MailFromData
{
    public string id = "", name = "";
    public string img = "";             // address of the picture

    public void ReadJson(JsonNode? node)
    {
        var json = node as JsonObject;
        id = json?["id"].AsText() ?? "";
        name = Unescape(json?["name"].AsText() ?? "");
        img = Unescape(json?["img"].AsText() ?? "");
    }

    public JsonObject WriteJson() => new() { ["id"] = id, ["name"] = Escape(name), ["img"] = Escape(img) };

    static string Escape(string text) => text.Replace("\\", "\\\\").Replace("\"", "\\\"");

    static string Unescape(string text) => Escapes().Replace(text, match => match.Value[1] switch
    {
        'n' => "\n",
        'r' => "\r",
        't' => "\t",
        'u' when match.Length == 6 => ((char)Convert.ToUInt16(match.Value[2..], 16)).ToString(),
        _ => match.Value[1..],
    });

    [GeneratedRegex(@"\\(u[0-9a-fA-F]{4}|.)", RegexOptions.Singleline)]
    private static partial Regex Escapes();
}

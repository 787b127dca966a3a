using System.Text.Json.Nodes;

namespace QJson;

/// <summary>A mail in the player's inbox. It always has a content, with a sender and attachments, even if those are empty.</summary>
public sealed class Mail
{
    public string id = "";
    public MailContent content = new();
    public string to = "";
    public int createdTime;             // seconds since 1970

    public void ReadJson(JsonNode? node)
    {
        var json = node as JsonObject;
        id = json?["_id"].AsText() ?? "";
        content = new MailContent();
        content.ReadJson(json?["content"]);
        to = json?["to"].AsText() ?? "";
        createdTime = json?["created_time"].AsInt() ?? 0;
    }

    public JsonObject WriteJson() => new()
    {
        ["_id"] = id,
        ["content"] = content.WriteJson(),
        ["to"] = to,
        ["created_time"] = createdTime,
    };
}

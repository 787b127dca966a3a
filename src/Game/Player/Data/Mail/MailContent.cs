using System.Text.Json.Nodes;

namespace QJson;

/// <summary>What a mail says. Texts stand there as they are, or as ids of translated texts with their arguments.</summary>
public sealed class MailContent
{
    public string type = "";
    public MailFromData? from;
    public string message = "", message_id = "";
    public JsonObject? message_params;  // {"p": [the arguments]}
    public string title = "", title_id = "";
    public JsonObject? title_params;
    public MailData? data;

    public void ReadJson(JsonNode? node)
    {
        var json = node as JsonObject ?? [];
        type = json["type"].AsText() ?? "";
        from = new MailFromData();
        from.ReadJson(json["from"]);
        message = json["message"].AsText() ?? "";
        message_id = json["message_id"].AsText() ?? "";
        message_params = json["message_params"]?.DeepClone() as JsonObject;
        title = json["title"].AsText() ?? "";
        title_id = json["title_id"].AsText() ?? "";
        title_params = json["title_params"]?.DeepClone() as JsonObject;
        data = new MailData();
        data.ReadJson(json["data"]);
    }

    public JsonObject WriteJson()
    {
        var json = new JsonObject { ["type"] = type };
        if (from != null) json["from"] = from.WriteJson();
        json["message"] = message;
        json["message_id"] = message_id;
        if (message_params != null) json["message_params"] = message_params.DeepClone();
        json["title"] = title;
        json["title_id"] = title_id;
        if (title_params != null) json["title_params"] = title_params.DeepClone();
        if (data != null) json["data"] = data.WriteJson();
        return json;
    }
}

using System.Text.Json.Nodes;

namespace QJson;

/// <summary>What is attached to a mail.</summary>
public sealed class MailData
{
    public List<MailDataReward> rewards = [];
    public JsonObject? extra = [];

    public void ReadJson(JsonNode? node)
    {
        rewards = [];
        extra = [];
        if (node is not JsonObject json) return;
        foreach (var reward in json["rewards"] as JsonArray ?? [])
            rewards.Add(new MailDataReward
            {
                itemId = (reward as JsonObject)?["id"].AsInt() ?? 0,
                itemCount = (reward as JsonObject)?["count"].AsInt() ?? 0
            });
        extra = json["extra"]?.DeepClone() as JsonObject;
    }

    public JsonObject WriteJson()
    {
        var json = new JsonObject();
        if (rewards.Count > 0)
            json["rewards"] =
                new JsonArray([.. rewards.Select(reward => new JsonObject { ["id"] = reward.itemId, ["count"] = reward.itemCount })]);
        if (extra != null) json["extra"] = extra.DeepClone();
        return json;
    }
}

/// <summary>One attachment: an item and how many of it.</summary>
public sealed class MailDataReward
{
    public int itemId, itemCount;
}

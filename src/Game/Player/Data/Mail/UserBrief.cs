using System.Text.Json.Nodes;

namespace QJson;

/// <summary>What the server tells of another player: the fields of the record that were asked for.</summary>
public sealed class UserBrief
{
    public string Uid = "";
    public JsonObject? Data;
}

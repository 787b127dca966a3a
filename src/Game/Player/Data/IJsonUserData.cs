using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>The player's record, or a part of it that has a JSON form of its own.</summary>
public interface IJsonUserData
{
    /// <summary>Writes everything into a new object.</summary>
    JsonObject ToJson();

    /// <summary>Takes over what the object holds; keys that are absent leave their values. Null changes nothing.</summary>
    void FromJson(JsonObject? json);
}

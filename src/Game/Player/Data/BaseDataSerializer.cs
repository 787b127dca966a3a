using System.Reflection;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>Saves and reads a field that holds a sub-record. The sub-record stays the same object and reads its own JSON.</summary>
public static class BaseDataSerializer
{
    public static void SaveField(FieldInfo field, object data, JsonObject json)
    {
        if (field.GetValue(data) is IJsonUserData part) json[field.Name] = part.ToJson();
    }

    public static void ReadField(FieldInfo field, object data, JsonObject json)
    {
        if (field.GetValue(data) is IJsonUserData part && json.TryGetPropertyValue(field.Name, out var member))
            part.FromJson(member as JsonObject);
    }
}

using System.Reflection;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>
/// Writes and reads the fields of a record that are marked with <see cref="QUserDataField"/>, in the order of their
/// declaration. Each record has its own, which also keeps members that this version of the game doesn't know: another
/// version may have written them, and the player would miss them.
/// </summary>
public sealed class QUserDataSerializer<T> where T : class
{
    static readonly FieldInfo[] Fields = FindFields();
    static readonly HashSet<string> Names = [.. Fields.Select(field => field.Name)];

    readonly Dictionary<string, JsonNode?> _unknown = [];

    public JsonObject ToJson(T data, JsonObject? json = null)
    {
        json ??= [];
        foreach (var field in Fields) DataSerializer.SaveField(field, data, json);
        foreach (var (key, value) in _unknown) json[key] = value?.DeepClone();
        return json;
    }

    public void FromJson(T data, JsonObject json)
    {
        foreach (var field in Fields) DataSerializer.ReadField(field, data, json);
        foreach (var (key, value) in json)
            if (!Names.Contains(key)) _unknown[key] = value?.DeepClone();
    }

    /// <summary>Resets the values that a complete record may lack: its texts, and the members that this version doesn't know.</summary>
    internal void Clear(T data)
    {
        _unknown.Clear();
        foreach (var field in Fields)
            if (field.FieldType == typeof(string)) field.SetValue(data, null);
    }

    static FieldInfo[] FindFields()
    {
        var fields = typeof(T).GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(field => field.IsDefined(typeof(QUserDataField)))
            .OrderBy(field => field.MetadataToken)
            .ToArray();
        foreach (var field in fields)
            if (!DataSerializer.CanSave(field.FieldType))
                throw new NotSupportedException($"can't save field of type: {field.FieldType.Name}, {typeof(T).Name}.{field.Name}");
        return fields;
    }
}

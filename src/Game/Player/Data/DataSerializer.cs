using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>
/// The JSON form of a saved field, by its type: plain values as their text, parts of the record as their own objects,
/// maps as objects, lists and arrays as arrays. Nothing is written for null.
/// </summary>
public static class DataSerializer
{
    public static void SaveField(FieldInfo field, object data, JsonObject json)
    {
        object? value = field.GetValue(data);
        if (value is IJsonUserData) BaseDataSerializer.SaveField(field, data, json);
        else if (value != null) json[field.Name] = Save(value, field.FieldType);
    }

    public static void ReadField(FieldInfo field, object data, JsonObject json)
    {
        if (!json.TryGetPropertyValue(field.Name, out var member)) return;
        try
        {
            object? old = field.GetValue(data);
            if (old is IJsonUserData) BaseDataSerializer.ReadField(field, data, json);
            else if (field.IsInitOnly && old is ICollection) Refill(old, Read(member, field.FieldType)!);
            else field.SetValue(data, Read(member, field.FieldType));
        }
        catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
        {
            throw new FormatException($"\"{field.Name}\" is no {field.FieldType.Name}.", e);
        }
    }

    /// <summary>Fills an existing list or map in place, because a record keeps the collections that it was made with.</summary>
    static void Refill(object collection, object values)
    {
        if (collection is IDictionary map)
        {
            map.Clear();
            foreach (DictionaryEntry entry in (IDictionary)values) map.Add(entry.Key, entry.Value);
            return;
        }
        var list = (IList)collection;
        list.Clear();
        foreach (object? value in (IList)values) list.Add(value);
    }

    public static JsonArray SaveArray(IEnumerable values)
    {
        var type = ElementType(values.GetType());
        var array = new JsonArray();
        foreach (object? value in values)
            if (value != null) array.Add(Save(value, type));
        return array;
    }

    public static JsonObject SaveDic(IDictionary map)
    {
        var type = map.GetType().GetGenericArguments()[1];
        var json = new JsonObject();
        foreach (DictionaryEntry entry in map)
            if (entry.Value != null) json[TextOf(entry.Key)] = Save(entry.Value, type);
        return json;
    }

    /// <summary>A new list or array of that type. What is no JSON array gives an empty one.</summary>
    public static object ReadArray(JsonNode? json, Type type)
    {
        var elementType = ElementType(type);
        var elements = json as JsonArray ?? [];
        if (type.IsArray)
        {
            var array = Array.CreateInstance(elementType, elements.Count);
            for (int i = 0; i < elements.Count; i++) array.SetValue(Read(elements[i], elementType), i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var element in elements) list.Add(Read(element, elementType));
        return list;
    }

    /// <summary>A new map of that type. JSON that is no object gives an empty map, but a non-empty array throws.</summary>
    public static object ReadDict(JsonNode? json, Type type)
    {
        if (json is JsonArray { Count: > 0 }) throw new FormatException("An array stands where a map should be.");
        var types = type.GetGenericArguments();
        var map = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var (key, value) in json as JsonObject ?? []) map.Add(ReadText(key, types[0])!, Read(value, types[1]));
        return map;
    }

    /// <summary>An array, or a list of one kind of elements.</summary>
    public static bool IsArrayOrList(Type? type) =>
        type != null && (type.IsArray
            || (type.IsGenericType && type.GetGenericArguments().Length == 1 && typeof(IEnumerable).IsAssignableFrom(type)));

    internal static bool CanSave(Type type) =>
        IsText(type) || type == typeof(JsonObject) || typeof(IJsonUserData).IsAssignableFrom(type) ||
        (IsMap(type) ? IsText(type.GetGenericArguments()[0]) && CanSave(type.GetGenericArguments()[1]) : IsArrayOrList(type)
            && CanSave(ElementType(type)));

    static bool IsText(Type type) => type.IsPrimitive || type == typeof(string);
    static bool IsMap(Type type) => typeof(IDictionary).IsAssignableFrom(type);
    static Type ElementType(Type type) => type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];

    static JsonNode Save(object value, Type type) => value switch
    {
        _ when IsText(type) => JsonValue.Create(TextOf(value)),
        IJsonUserData part => part.ToJson(),
        JsonObject json => json.DeepClone(),
        IDictionary map => SaveDic(map),
        IEnumerable list => SaveArray(list),
        _ => throw new NotSupportedException($"can't save field of type: {type.Name}"),
    };

    static object? Read(JsonNode? json, Type type)
    {
        if (IsText(type)) return ReadText(json.AsText(), type);
        if (type == typeof(JsonObject)) return json is JsonObject ? json.DeepClone() : null;
        if (IsMap(type)) return ReadDict(json, type);
        if (IsArrayOrList(type)) return ReadArray(json, type);
        var part = (IJsonUserData)Activator.CreateInstance(type)!;
        part.FromJson(json as JsonObject);
        return part;
    }

    static string TextOf(object value) => Convert.ToString(value, CultureInfo.InvariantCulture)!;

    static object? ReadText(string? text, Type type)
    {
        if (type == typeof(string)) return text;
        if (text == null) throw new FormatException("A text was expected.");
        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }
}

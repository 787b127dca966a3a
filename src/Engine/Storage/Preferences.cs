using System.Text.Json;
using System.Text.Json.Nodes;

namespace FernWick.Engine;

/// <summary>
/// Small values by key: numbers and texts. Each change is saved at once. A text where a number is asked for counts as missing, and so
/// does a fraction where a whole number is.
/// </summary>
public sealed class Preferences
{
    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };

    readonly string? _file;
    readonly JsonObject _values = [];
    bool _isFileBehind; // the last write has failed

    /// <summary>Kept in memory only.</summary>
    public Preferences() { }

    /// <summary>Kept in a file. One that can't be read is set aside with the extension "damaged".</summary>
    public Preferences(string file)
    {
        _file = file;
        try
        {
            if (WholeFile.ReadText(file) is not { } text) return;
            _values = StrictJson.ParseObject(text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences can't be read: {e.Message}");
        }
        catch (JsonException e)
        {
            Log.Warning($"The preferences are damaged and are set aside as '{Path.GetFileName(file)}.damaged': {e.Message}");
            SetAside(file);
        }
    }

    static void SetAside(string file)
    {
        try { File.Move(file, file + ".damaged", overwrite: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error($"That has failed: {e.Message}"); }
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) => Number(key) is { } number && number == (int)number ? (int)number : fallback;
    public float GetFloat(string key, float fallback = 0) => (float?)Number(key) ?? fallback;
    public string GetText(string key, string fallback = "") =>
        _values[key] is JsonValue value && value.TryGetValue(out string? text) ? text : fallback;

    public void Set(string key, int value) => Set(key, JsonValue.Create(value));
    public void Set(string key, float value) => Set(key, JsonValue.Create(value));
    public void Set(string key, string value) => Set(key, JsonValue.Create(value));

    public void Delete(string key)
    {
        if (_values.Remove(key)) Save();
    }

    double? Number(string key)
    {
        if (_values[key] is not JsonValue value || value.GetValueKind() != JsonValueKind.Number) return null;
        return value.TryGetValue(out int whole) ? whole : value.TryGetValue(out float fraction) ? fraction : null;
    }

    void Set(string key, JsonValue value)
    {
        if (JsonNode.DeepEquals(_values[key], value)) return;
        _values[key] = value;
        Save();
    }

    void Save() => _isFileBehind = _file is not null && !WholeFile.WriteText(_file, _values.ToJsonString(Readable));

    /// <summary>Tries again if the last write has failed, as on a full disk.</summary>
    public void SaveWhatFailed()
    {
        if (_isFileBehind) Save();
    }
}

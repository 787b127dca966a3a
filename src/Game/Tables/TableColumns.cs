namespace FernWick.Game;

/// <summary>The JSON keys of a table in the order of its columns.</summary>
public sealed class TableColumns
{
    readonly Dictionary<string, int> _positions = [];

    public TableColumns(params string[] keys)
    {
        Keys = keys;
        for (int i = 0; i < keys.Length; i++) _positions.Add(keys[i], i);
    }

    public string[] Keys { get; }

    /// <summary>Position of the column, -1 for a key that is none.</summary>
    public int Find(string key) => _positions.GetValueOrDefault(key, -1);
}

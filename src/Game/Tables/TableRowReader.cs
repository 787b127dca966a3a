using System.Text.Json;

namespace FernWick.Game;

/// <summary>
/// Reads one JSON row after the other, by the positions of the columns. Whatever is missing or of another kind
/// reads as 0 or as the empty text.
/// </summary>
public sealed class TableRowReader(TableColumns columns, string table, Action<string> logError)
{
    readonly JsonElement[] _cells = new JsonElement[columns.Keys.Length];

    public TableColumns Columns { get; } = columns;

    public void Take(JsonElement row)
    {
        Array.Clear(_cells);
        if (row.ValueKind != JsonValueKind.Object) return;

        int next = 0; // Files keep the order of the columns, so the next key is nearly always the expected one.
        foreach (var cell in row.EnumerateObject())
        {
            int position = next < _cells.Length && cell.NameEquals(Columns.Keys[next]) ? next : Columns.Find(cell.Name);
            if (position < 0) continue;
            _cells[position] = cell.Value;
            next = position + 1;
        }
    }

    /// <summary>Puts a number in place of what the file says.</summary>
    public void Replace(int position, int value) => _cells[position] = JsonSerializer.SerializeToElement(value);

    /// <summary>Whole numbers only: one that is written with a decimal point reads as 0.</summary>
    public int Int(int position) =>
        _cells[position] is { ValueKind: JsonValueKind.Number } cell && cell.TryGetInt64(out long value) ? unchecked((int)value) : 0;

    public float Float(int position) =>
        _cells[position] is { ValueKind: JsonValueKind.Number } cell && cell.TryGetSingle(out float value) ? value : 0;

    public T Member<T>(int position) where T : struct, Enum
    {
        string text = Text(position);
        if (Enum.TryParse(text, true, out T member)) return member;
        logError($"{table}, row {_cells[0]}, {Columns.Keys[position]}: '{text}' is no {typeof(T).Name}.");
        return default;
    }

    public int[] Ints(params ReadOnlySpan<int> positions)
    {
        var values = new int[positions.Length];
        for (int i = 0; i < values.Length; i++) values[i] = Int(positions[i]);
        return values;
    }

    /// <summary>Texts of an array column: as they are written, escapes included, and null where there is none.</summary>
    public string?[] RawTexts(params ReadOnlySpan<int> positions)
    {
        var values = new string?[positions.Length];
        for (int i = 0; i < values.Length; i++)
            if (_cells[positions[i]] is { ValueKind: JsonValueKind.String } cell) values[i] = cell.GetRawText()[1..^1];
        return values;
    }

    public string[] Texts()
    {
        var texts = new string[_cells.Length];
        for (int i = 0; i < texts.Length; i++) texts[i] = Text(i);
        return texts;
    }

    string Text(int position) => _cells[position] is { ValueKind: JsonValueKind.String } cell ? cell.GetString()! : "";
}

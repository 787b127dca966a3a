using System.Text.Json;

namespace FernWick.Game;

/// <summary>A configuration table, whatever its rows.</summary>
public abstract class Table(string file, TableColumns columns) : QTableInterface
{
    string? _loaded; // the text that the rows came from

    public string File { get; } = file;

    public TableColumns Columns { get; } = columns;

    public abstract int Count { get; }

    public abstract IEnumerable<TableRow> Rows { get; }

    /// <summary>Rows that can't be found, because a later one has taken their key.</summary>
    public abstract IEnumerable<TableRow> HiddenRows { get; }

    /// <summary>Reports every cell that is missing or of the wrong kind, where the game is content with 0 or an empty text.</summary>
    public bool IsStrict { get; set; }

    /// <summary>Is told of everything in a file that can't be used.</summary>
    public Action<string> LogError { get; set; } = Console.Error.WriteLine;

    public void LoadTable(string content)
    {
        _loaded = null;
        Clear();
        try
        {
            Replace(content);
        }
        catch (JsonException e)
        {
            LogError($"{File}: {e.Message}");
        }
    }

    /// <summary>
    /// Replaces all rows, or throws and leaves them as they are when the text is no table. An unchanged text keeps the old row objects, so
    /// that references to them stay valid.
    /// </summary>
    internal void Replace(string content)
    {
        if (content == _loaded) return;

        using var document = LoadFromStr(content);
        var kind = document?.RootElement.ValueKind ?? JsonValueKind.Null;
        if (kind != JsonValueKind.Array)
            throw QTableException.ErrorReader("Invalid Input data error, not valid json array! type is {0}", NameOf(kind));
        Clear();
        ReadRows(document!.RootElement);
        _loaded = content;
    }

    protected abstract void Clear();
    protected abstract void ReadRows(JsonElement rows);

    static JsonDocument? LoadFromStr(string content) =>
        string.IsNullOrWhiteSpace(content) ? null : JsonDocument.Parse(content.TrimStart('\uFEFF'), Lenient);

    static readonly JsonDocumentOptions Lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    static string NameOf(JsonValueKind kind) =>
        kind is JsonValueKind.True or JsonValueKind.False ? "BOOL" : kind.ToString().ToUpperInvariant();
}

/// <summary>A configuration table: its rows in the order of the file, and by their key.</summary>
public abstract class Table<TKey, TRow>(string file, TableColumns columns) : Table(file, columns)
    where TKey : notnull
    where TRow : TableRow
{
    readonly List<TRow> _entries = [];
    readonly Dictionary<TKey, TRow> _entryByID = [];

    /// <summary>All rows in the order of the file, also those whose key a later row has taken.</summary>
    public IReadOnlyList<TRow> entries => _entries;

    public override int Count => _entries.Count;
    public override IEnumerable<TableRow> Rows => _entries;
    public override IEnumerable<TableRow> HiddenRows => _entries.Where(row => _entryByID[KeyOf(row)] != row);

    public TRow? GetEntryByID(TKey? id) => id is null ? null : _entryByID.GetValueOrDefault(id);

    protected abstract TKey KeyOf(TRow row);
    protected abstract TRow Read(TableRowReader row);

    protected override void Clear()
    {
        _entries.Clear();
        _entryByID.Clear();
    }

    protected sealed override void ReadRows(JsonElement rows) => ReadRows(rows, new TableRowReader(Columns, File, IsStrict, LogError));

    protected virtual void ReadRows(JsonElement rows, TableRowReader reader)
    {
        foreach (var row in rows.EnumerateArray())
        {
            reader.Take(row);
            Add(reader);
        }
    }

    protected void Add(TableRowReader reader)
    {
        var row = Read(reader);
        _entries.Add(row);
        _entryByID[KeyOf(row)] = row;
    }
}

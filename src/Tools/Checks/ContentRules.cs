namespace FernWick.Tools;

/// <summary>
/// Checks of one kind of content. Each class that derives from this one is found and run by itself, so a feature
/// brings its own checks in a file of its own.
/// </summary>
public abstract class ContentRules
{
    List<string> _faults = [];

    /// <summary>All tables, loaded from the files that are checked.</summary>
    protected QTableManager Tables { get; private set; } = QTableManager.Instance;

    protected ContentFiles Files { get; private set; } = null!;

    internal void Prepare(QTableManager tables, ContentFiles files, List<string> faults) =>
        (Tables, Files, _faults) = (tables, files, faults);

    public abstract void Check();

    protected void Fault(string what) => _faults.Add(what);
    protected void Fault(TableRow row, string column, string what) => _faults.Add($"{row}, {column}: {what}");

    /// <summary>Something that a column names must be a row of that table. 0 and the empty text name nothing.</summary>
    protected void Refer<TKey, TRow>(TableRow row, string column, TKey? id, Table<TKey, TRow> target)
        where TKey : notnull
        where TRow : TableRow
    {
        if (id is not (null or 0 or "" or "_null") && target.GetEntryByID(id) is null)
            Fault(row, column, $"there is no {target.File} '{id}'");
    }

    /// <summary>The same for each element of an array column.</summary>
    protected void Refer<TKey, TRow>(TableRow row, string column, IReadOnlyList<TKey?> ids, Table<TKey, TRow> target)
        where TKey : notnull
        where TRow : TableRow
    {
        for (int i = 0; i < ids.Count; i++) Refer(row, $"{column}_{i + 1}", ids[i], target);
    }

    /// <summary>The same for a number that stands in a text.</summary>
    protected void ReferNumber<TRow>(TableRow row, string column, string? id, Table<int, TRow> target) where TRow : TableRow
    {
        if (!int.TryParse(id, out int number) || target.GetEntryByID(number) is null)
            Fault(row, column, $"there is no {target.File} '{id}'");
    }
}

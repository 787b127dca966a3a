namespace FernWick.Game;

/// <summary>What the rows of all tables have in common: the texts of their cells by position and by key.</summary>
public abstract class TableRow
{
    readonly TableColumns _columns;

    /// <summary>The text of each column by its position; empty where the file holds no text but a number.</summary>
    public readonly string[] strCol;

    private protected TableRow(TableRowReader row)
    {
        _columns = row.Columns;
        strCol = row.Texts;
    }

    /// <summary>The same texts by their JSON keys. Made at the first use, because few rows ever need it.</summary>
    public IReadOnlyDictionary<string, string> strDic => field ??= _columns.Keys.Zip(strCol).ToDictionary();

    /// <summary>The text under a JSON key, empty when the table has no such column.</summary>
    public string GetValue(string key) => _columns.Find(key) is >= 0 and var position ? strCol[position] : "";
}

namespace FernWick.Tools;

/// <summary>
/// Each file is loaded by a table, and each key is there once. The types of the cells were checked by the strict loading before.
/// </summary>
sealed class TableFileRules : ContentRules
{
    public override void Check()
    {
        foreach (var table in Tables.Missing) Fault($"{table.File}: empty, and the game can't start without it");
        foreach (var table in Tables.Tables)
            foreach (var row in table.HiddenRows) Fault(row, "id", "a later row has the same");
        FindUnloadedFiles();
    }

    /// <summary>A table's file has the name of its test group behind its own: 0/item_0.json.</summary>
    void FindUnloadedFiles()
    {
        string folder = Path.Combine(Files.Root, QGameConfig.TABLE_ROOT_PATH);
        if (!Directory.Exists(folder)) return; // a published game has the tables in a bundle
        var tables = Tables.Tables.Select(table => table.File).ToHashSet();
        foreach (string group in Directory.EnumerateDirectories(folder))
        {
            string ending = $"_{Path.GetFileName(group)}.json";
            foreach (string file in Directory.EnumerateFiles(group))
                if (!file.EndsWith(ending, StringComparison.Ordinal) || !tables.Contains(Path.GetFileName(file)[..^ending.Length]))
                    Fault($"{Path.GetRelativePath(Files.Root, file)}: no table of {nameof(QTableManager)} loads it");
        }
    }
}

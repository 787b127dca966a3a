namespace FernWick.Tools;

/// <summary>
/// Looks through everything that the game loads, and names file, row and column of each fault.
/// The checks themselves are the classes that derive from <see cref="ContentRules"/>.
/// </summary>
public static class ContentCheck
{
    /// <summary>Checks the content of this folder and prints the faults. The result is the program's exit code.</summary>
    public static int Run(string folder)
    {
        var faults = FindFaults(QAssetBundleDesc.OpenContent(folder));
        foreach (string fault in faults) Console.WriteLine(fault);
        Console.WriteLine(faults.Count == 0 ? "Everything fits." : $"Faults: {faults.Count}");
        return faults.Count == 0 ? 0 : 1;
    }

    public static IReadOnlyList<string> FindFaults(ContentFiles files)
    {
        var faults = new List<string>();
        var tables = new QTableManager { LogError = faults.Add };
        foreach (var table in tables.Tables) table.IsStrict = true;
        LoadTables(tables, files);
        if (QTableManager.Instance.Missing.Any()) LoadTables(QTableManager.Instance, files);
        new World().Provide(files);

        foreach (var type in typeof(ContentRules).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ContentRules))))
        {
            var rules = (ContentRules)Activator.CreateInstance(type)!;
            rules.Prepare(tables, files, faults);
            rules.Check();
        }
        return faults;
    }

    static void LoadTables(QTableManager tables, ContentFiles files)
    {
        tables.ReadText = path => files.ReadText(path + ".json");
        tables.ReloadTables(QGameConfig.TABLE_ROOT_PATH, 0);
    }
}

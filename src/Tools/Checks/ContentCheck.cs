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

    /// <summary>Of another group of tables only those faults are named that the first one doesn't have.</summary>
    public static IReadOnlyList<string> FindFaults(ContentFiles files)
    {
        List<string> faults = FindFaults(files, 0), all = [.. faults];
        foreach (int group in Enumerable.Range(1, byte.MaxValue).Where(group => HasTables(files, group)))
            all.AddRange(FindFaults(files, group).Except(faults).Select(fault => $"With {QGameConfig.TABLE_ROOT_PATH}/{group}: {fault}"));
        return all;
    }

    static bool HasTables(ContentFiles files, int group) =>
        QTableManager.Instance.Tables.Any(table => files.Exists($"{QGameConfig.TABLE_ROOT_PATH}/{group}/{table.File}_{group}.json"));

    static List<string> FindFaults(ContentFiles files, int group)
    {
        var faults = new List<string>();
        var tables = new QTableManager { LogError = faults.Add };
        foreach (var table in tables.Tables) table.IsStrict = true;
        LoadTables(tables, files, group);
        if (QTableManager.Instance.Missing.Any()) LoadTables(QTableManager.Instance, files, 0);
        new World().Provide(files);

        foreach (var type in typeof(ContentRules).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ContentRules))))
        {
            var rules = (ContentRules)Activator.CreateInstance(type)!;
            rules.Prepare(tables, files, faults);
            rules.Check();
        }
        return faults;
    }

    static void LoadTables(QTableManager tables, ContentFiles files, int group)
    {
        tables.ReadText = path => files.ReadText(path + ".json");
        tables.ReloadTables(QGameConfig.TABLE_ROOT_PATH, group);
    }
}

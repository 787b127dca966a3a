/*
 * Grows a few tables to fixed row counts in memory, then times how long QTableManager takes to
 * load them all and to find a row by id. All JSON is read and grown before the first stopwatch
 * starts, so neither disk nor growing counts. The manager filled by the first measurement also
 * serves the lookups, so that load has to come first.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using FernWick.Engine;
using FernWick.Game;

namespace FernWick.Bench;

/// <summary>How long the tables take to load when they have grown: first as at the start of the game, then again.</summary>
static class TableBench
{
    const int Repeats = 20, Lookups = 1_000_000;
    static readonly Dictionary<string, int> Rows = new() { ["m3_level"] = 300, ["string"] = 1500, ["furniture"] = 500 };

    public static int Run()
    {
        var files = new ContentFiles(ContentFiles.FindRoot());
        var names = Directory.GetFiles(Path.Combine(files.Root, "Tables/0"), "*_0.json").Select(Path.GetFileNameWithoutExtension);
        // The key is the path without ".json", as the manager asks for it. Cutting the last two
        // characters turns "string_0" into "string", the key in Rows.
        var texts = names.ToDictionary(name => $"Tables/0/{name}", name => Grow(name![..^2], files.ReadText($"Tables/0/{name}.json")!));

        var tables = new QTableManager { ReadText = path => texts.GetValueOrDefault(path) };
        Console.WriteLine(
            $"first time: {Measure(1, () => tables.ReloadTables("Tables", 0)):0.0} ms for {tables.Tables.Count} tables "
            + $"with {tables.Tables.Sum(table => table.Count)} rows");
        Console.WriteLine(
            $"later:      {Measure(Repeats, () => new QTableManager { ReadText = tables.ReadText }.ReloadTables("Tables", 0)):0.0} ms");

        long before = GC.GetAllocatedBytesForCurrentThread();
        double milliseconds = Measure(1, () =>
        {
            // The mask keeps the ids within 0 to 511, so the loop walks over the same ids again
            // and again.
            for (int i = 0; i < Lookups; i++) tables.GetItemByID(i & 511);
        });
        // The division is one of integers: the few objects that measuring itself allocates vanish
        // in a million lookups, and only what each lookup allocates shows.
        Console.WriteLine(
            $"a row by its id: {milliseconds * 1e6 / Lookups:0.0} ns, {(GC.GetAllocatedBytesForCurrentThread() - before) / Lookups} bytes");
        return 0;
    }

    /// <summary>Repeats the rows of a table under further ids.</summary>
    static string Grow(string table, string text)
    {
        if (!Rows.TryGetValue(table, out int count)) return text;
        var rows = JsonNode.Parse(text)!.AsArray();
        // Copies are appended to the list they are taken from, so i runs on into earlier copies
        // when the first rows are used up. The table needs at least one row.
        for (int i = 0; rows.Count < count; i++)
        {
            // A JSON node can have only one parent, so the row can't be added again without
            // cloning it.
            var row = rows[i]!.DeepClone();
            row["id"] = row["id"]!.GetValueKind() == System.Text.Json.JsonValueKind.Number ? 100_000 + i : $"more_{i}";
            rows.Add(row);
        }
        return rows.ToJsonString();
    }

    static double Measure(int times, Action action)
    {
        var watch = Stopwatch.StartNew();
        for (int i = 0; i < times; i++) action();
        return watch.Elapsed.TotalMilliseconds / times;
    }
}

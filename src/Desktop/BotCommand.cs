/*
 * Turns a list of page names into a table of win rates, with one row per page in the order given.
 * Run loads the tables and then all pages before the bot starts, so a missing page ends the
 * command with code 1 before any level is played. BotSeries plays the pages, and its results are
 * matched to the names by index.
 */
using System.Diagnostics;
using System.Globalization;
using FernWick.Engine;
using FernWick.Game;
using QMatch3;

/// <summary>
/// Plays levels without a window and prints how they went: <c>--bot 1-60 [--runs 200] [--seed 1]</c>.
/// Pages that are no number are named one by one: <c>--bot 1-10,20_1,w3</c>.
/// </summary>
static class BotCommand
{
    public static int Run(string[] args)
    {
        var content = new ContentFiles(ContentFiles.FindRoot());
        var tables = QTableManager.Instance;
        // Has to be set before ReloadTables, which reads through it. The manager's paths come
        // without the extension.
        tables.ReadText = path => content.ReadText(path + ".json");
        tables.ReloadTables("Tables", 0);

        int runs = int.Parse(Option(args, "--runs") ?? "200", CultureInfo.InvariantCulture);
        int seed = int.Parse(Option(args, "--seed") ?? "1", CultureInfo.InvariantCulture);
        string[] names = [.. NamesOf(Option(args, "--bot") ?? "1-60")];
        var pages = new List<QEraseMapData>();
        foreach (string name in names)
        {
            string path = $"Levels/{name}.json";
            if (content.ReadText(path) is not { } text)
            {
                Console.Error.WriteLine($"No page {path} in {content.Root}");
                return 1;
            }
            pages.Add(LevelPages.Read(text, path));
        }

        var watch = Stopwatch.StartNew();
        var results = BotSeries.Play(pages, runs, seed);
        watch.Stop();

        Console.WriteLine("level    won  moves left  shuffles  score");
        for (int i = 0; i < names.Length; i++)
        {
            var result = results[i];
            // In a page played against the clock, MovesLeft holds seconds.
            string left = pages[i].mode == QMapMode.TIME ? $"{result.MovesLeft,8:0.0} s" : $"{result.MovesLeft,8:0.0}  ";
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{names[i],-5}{result.WinRate * 100,5:0} %{left}{result.Shuffles,10:0.00}{result.Score,7:0}"));
        }
        // Counts single games: 60 pages with 200 runs in 8 s make 1500 per second.
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{runs * names.Length / watch.Elapsed.TotalSeconds:0} levels per second"));
        return 0;
    }

    /// <summary>
    /// "1-3,w3" gives 1, 2, 3 and w3. A range that runs backwards gives nothing, and a page named
    /// twice is played twice.
    /// </summary>
    static IEnumerable<string> NamesOf(string list)
    {
        foreach (string part in list.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] ends = part.Split('-');
            if (ends.Length != 2) yield return part;
            else
                for (int level = int.Parse(ends[0]), last = int.Parse(ends[1]); level <= last; level++)
                    yield return level.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>
    /// Null when the option is missing, comes last or is followed by another option, so that the
    /// caller's default holds. A single dash may begin a value.
    /// </summary>
    static string? Option(string[] args, string name)
    {
        int at = Array.IndexOf(args, name);
        return at >= 0 && at + 1 < args.Length && !args[at + 1].StartsWith("--", StringComparison.Ordinal) ? args[at + 1] : null;
    }
}

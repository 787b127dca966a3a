/*
 * Plays every listed page a number of times with the bot and prints one row of averages for each.
 * Run opens the content and loads the tables, expands the list with NamesOf and reads all pages
 * before the first is played, so a wrong name ends the command before the table begins. BotSeries
 * then plays page after page, each from the same seed. The result is 0, or 1 if a page can't be
 * read or the rules throw.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using QMatch3;

namespace FernWick.Tools;

/// <summary>
/// Plays levels without a window and prints how they went. Pages that are no number are named one by one: "1-10,20_1,w1-15".
/// </summary>
public static partial class BotCommand
{
    public static int Run(string list, int runs, int seed)
    {
        var content = QAssetBundleDesc.OpenContent(ContentFiles.FindRoot());
        var tables = QTableManager.Instance;
        // Set before ReloadTables, which needs a way to read; the table paths come without their
        // extension.
        tables.ReadText = path => content.ReadText(path + ".json");
        tables.ReloadTables("Tables", 0);

        string[] names = [.. NamesOf(list)];
        QEraseMapData[] pages;
        try
        {
            pages = Array.ConvertAll(names, new LevelFiles(content.ReadText).Read);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine(e.Message);
            // Helps whoever typed a level number where the page has another name: if level 25 has
            // the page 20_1, asking for 25 prints that 20_1 is the one to ask for.
            var later = tables.GetM3Level().entries.FirstOrDefault(row => row.LevelFile != $"{row.Id}" && names.Contains($"{row.Id}"));
            if (later is not null) Console.Error.WriteLine($"The bot plays pages, and that of level {later.Id} is {later.LevelFile}.");
            return 1;
        }

        var watch = Stopwatch.StartNew();
        Console.WriteLine("level    won  moves left  narrow  missing when lost  shuffles  score  first goal");
        for (int i = 0; i < names.Length; i++)
        {
            BotSeries.Result result;
            try
            {
                result = BotSeries.Play(pages[i], runs, seed, LevelFiles.HasPlaneMeter(names[i]));
            }
            catch (AggregateException e)
            {
                // Ends the whole command, not just this page; the rows printed before it stand.
                Console.Error.WriteLine($"{names[i]}: the rules have failed: {e.InnerException}");
                return 1;
            }
            // Left blank when every run was won, since there is no lost run to describe.
            string missing = result.Wins == result.Runs ? ""
                : string.Create(CultureInfo.InvariantCulture, $"{result.Missing:0.0} of {result.Wanted:0}");
            // Timed levels show seconds left instead of moves; the two blanks in the other case
            // keep the columns aligned.
            string left = pages[i].mode == QMapMode.TIME ? $"{result.MovesLeft,8:0.0} s" : $"{result.MovesLeft,8:0.0}  ";
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{names[i],-5}{result.WinRate * 100,5:0} %{left}{result.Narrow * 100,6:0} %{missing,19}"
                + $"{result.Shuffles,10:0.00}{result.Score,7:0}{result.Collected,12:0}"));
        }
        // Counts single runs: 3 pages with 100 runs each in 2 seconds give 150.
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{runs * names.Length / watch.Elapsed.TotalSeconds:0} levels per second"));
        return 0;
    }

    /// <summary>
    /// "1-3,20_1,w1-2" gives 1, 2, 3, 20_1, w1, w2. A part that is no range passes unchanged, and a
    /// backward range such as 5-3 gives nothing.
    /// </summary>
    static IEnumerable<string> NamesOf(string list)
    {
        foreach (string part in list.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var range = Range().Match(part);
            if (!range.Success) yield return part;
            else
            {
                int last = int.Parse(range.Groups[3].ValueSpan, CultureInfo.InvariantCulture);
                for (int level = int.Parse(range.Groups[2].ValueSpan, CultureInfo.InvariantCulture); level <= last; level++)
                    yield return range.Groups[1].Value + level.ToString(CultureInfo.InvariantCulture);
            }
        }
    }

    /// <summary>
    /// Four digits at most on each side keep int.Parse from overflowing.
    /// </summary>
    [GeneratedRegex(@"^(w?)(\d{1,4})-(\d{1,4})$")]
    private static partial Regex Range();
}

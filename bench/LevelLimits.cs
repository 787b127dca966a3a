using System.Globalization;
using System.Text.RegularExpressions;
using FernWick.Game;
using QMatch3;

namespace FernWick.Bench;

/// <summary>
/// Finds the limit with which the bot comes closest to the win rate that a page aims at in <c>design/levels/curve.md</c>.
/// It only tells the number; the page is changed in the level editor.
/// </summary>
static partial class LevelLimits
{
    const int Runs = 200, Seed = 1;                 // as in the table of the levels
    const int SecondsInAStep = 5;
    const int Least = 13;                           // players get 12 on top of the file, which can't hold less than one
    const int Most = 150;

    public static int Run(string[] names)
    {
        GameContent.LoadTables();
        string curve = File.ReadAllText(Path.Combine(GameContent.Files.Root, "..", "design", "levels", "curve.md"));
        var aims = AimRow().Matches(curve)
            .ToDictionary(row => row.Groups[1].Value, row => int.Parse(row.Groups[2].Value, CultureInfo.InvariantCulture));
        foreach (string name in names)
        {
            if (!aims.TryGetValue(name, out int aim))
            {
                Console.WriteLine($"{name,-5} has no aim in curve.md");
                continue;
            }
            var page = LevelPages.Read(File.ReadAllText(Path.Combine(GameContent.Files.Root, "Levels", name + ".json")), name);
            int now = page.limit + LevelFiles.ExtraLimit;
            var rates = new SortedDictionary<int, double>();
            int best = Closest(page, LevelFiles.HasPlaneMeter(name), aim, now, rates);
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{name,-5} aim {aim} %   limit {now - LevelFiles.ExtraLimit} in the file: {rates[now]:0} %   " +
                $"limit {best - LevelFiles.ExtraLimit}: {rates[best]:0} %"));
        }
        return 0;
    }

    // More moves are never worse but for luck, so the search walks up or down until it has passed the aim.
    static int Closest(QEraseMapData page, bool hasPlaneMeter, int aim, int start, SortedDictionary<int, double> rates)
    {
        int unit = page.mode == QMapMode.TIME ? SecondsInAStep : 1;
        int direction = Rate(start) < aim ? unit : -unit;
        for (int limit = start; (Rate(limit) < aim) == (direction > 0) && limit + direction is >= Least and <= Most;) limit += direction;
        return rates.MinBy(rate => Math.Abs(rate.Value - aim)).Key;

        double Rate(int limit)
        {
            if (rates.TryGetValue(limit, out double known)) return known;
            page.limit = limit;
            return rates[limit] = BotSeries.Play(page, Runs, Seed, hasPlaneMeter).WinRate * 100;
        }
    }

    [GeneratedRegex(@"^\| (\w+) \|.*\| (\d+) % \|", RegexOptions.Multiline)]
    private static partial Regex AimRow();
}

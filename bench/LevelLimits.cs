using System.Globalization;
using System.Text.RegularExpressions;
using FernWick.Game;
using QMatch3;

namespace FernWick.Bench;

/// <summary>
/// Gives levels the moves or seconds with which the bot comes closest to the win rate that their design aims at, and
/// writes them into the design. <c>build_levels.py</c> makes the pages anew afterwards.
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
        string designs = Path.Combine(GameContent.Files.Root, "..", "design", "levels", "designs");
        foreach (string name in names)
        {
            string path = Path.Combine(designs, name + ".txt");
            string text = File.ReadAllText(path);
            int aim = int.Parse(AimLine().Match(text).Groups[1].Value, CultureInfo.InvariantCulture);
            var limitLine = LimitLine().Match(text);
            int now = int.Parse(limitLine.Groups[2].Value, CultureInfo.InvariantCulture);
            var page = LevelPages.Read(File.ReadAllText(Path.Combine(GameContent.Files.Root, "Levels", name + ".json")), name);
            if (page.IsCoinLevel()) continue;

            var rates = new SortedDictionary<int, double>();
            int best = Closest(page, aim, now, rates);
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{name,-5} aim {aim} %   {now} {limitLine.Groups[1].Value}: {rates[now]:0} %   {best}: {rates[best]:0} %"));
            File.WriteAllText(path, LimitLine().Replace(text, $"$1: {best}"));
        }
        return 0;
    }

    // More moves are never worse but for luck, so the search walks up or down until it has passed the aim.
    static int Closest(QEraseMapData page, int aim, int start, SortedDictionary<int, double> rates)
    {
        int unit = page.mode == QMapMode.TIME ? SecondsInAStep : 1;
        int direction = Rate(start) < aim ? unit : -unit;
        for (int limit = start; (Rate(limit) < aim) == (direction > 0) && limit + direction is >= Least and <= Most;) limit += direction;
        return rates.MinBy(rate => Math.Abs(rate.Value - aim)).Key;

        double Rate(int limit)
        {
            if (rates.TryGetValue(limit, out double known)) return known;
            page.limit = limit;
            return rates[limit] = BotSeries.Play([page], Runs, Seed)[0].WinRate * 100;
        }
    }

    [GeneratedRegex(@"^aim: (\d+)", RegexOptions.Multiline)]
    private static partial Regex AimLine();

    [GeneratedRegex(@"^(moves|seconds): (\d+)", RegexOptions.Multiline)]
    private static partial Regex LimitLine();
}

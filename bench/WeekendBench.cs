/*
 * Simulates many weekends of the weekly challenge with seeded dice, once without rests and once
 * with them, and prints averages. Play carries one purse of moves from stage to stage until it is
 * empty and no rest is left, or all stages are won. Two further checks look at the tables
 * themselves: FindRepeats compares the paths of successive weeks, CheckRecommended the moves that
 * the bot needs with those recommended. The exit code is 0 only when both checks and both
 * simulations stay within the limits below.
 */
using System.Globalization;
using FernWick.Game;
using QMatch3;

namespace FernWick.Bench;

/// <summary>
/// Lets the bot play weekends of the weekly challenge without boosters or gems, and looks whether it gets about as far as
/// <c>design/tables/economy.md</c> intends. It also looks whether the recommended moves are true, and each path a new one.
/// </summary>
static class WeekendBench
{
    const int LeastStages = 11, MostStages = 14;    // on average from the first purse: in sight of the trophy
    const int Rests = 6;                            // two on each of the three days
    const double LeastFinished = 0.75;              // of the weekends with all rests

    const int Weekends = 26, MostMovesAstray = 3;
    const double MostOld = 1 / 6.0;                 // of the stages play a page that last week's path had, too

    /// <summary>
    /// Tickets is a fraction because chests add the amount to be expected, not one that was drawn.
    /// </summary>
    readonly record struct Weekend(int Stages, int Moves, double Tickets, int Rests);

    static QTableManager Tables => QTableManager.Instance;
    static QTableGameConfig.Entry Config => Tables.GetGameConfig().entries[0];

    public static int Run(string[] args)
    {
        GameContent.LoadTables();
        int count = args is [var given, ..] ? int.Parse(given, CultureInfo.InvariantCulture) : 200;
        int stages = Tables.GetM3StageWeekly().entries.Count;
        Weekend[] atOnce = Measure("from the first purse", 0), rested = Measure($"with up to {Rests} rests", Rests);
        // Both checks run before either result is looked at, so both always print their findings.
        bool isFresh = FindRepeats(), isTrue = CheckRecommended();
        return isFresh && isTrue && atOnce.Average(weekend => weekend.Stages) is >= LeastStages and <= MostStages
            && rested.Count(weekend => weekend.Stages == stages) >= LeastFinished * count ? 0 : 1;

        Weekend[] Measure(string name, int rests)
        {
            // Seeds 1 to count make the result repeatable. Sorting by stages lets the report read
            // off the spread: of 200 weekends, those at index 20 and 180 bound the middle four
            // fifths.
            Weekend[] all = [.. Enumerable.Range(1, count).Select(seed => Play(new Random(seed), rests)).OrderBy(end => end.Stages)];
            Console.WriteLine($"{name}: {all.Average(end => end.Stages):0.0} stages (four in five weekends {all[count / 10].Stages} to "
                + $"{all[count * 9 / 10].Stages}), all of them in {100 * all.Count(end => end.Stages == stages) / count} %, "
                + $"{all.Average(end => end.Moves):0} moves, {all.Average(end => end.Tickets):0} tickets, "
                + $"{all.Average(end => end.Rests):0.0} rests");
            return all;
        }
    }

    /// <summary>How much of a path the player knows from last week, or from before starting it over.</summary>
    static bool FindRepeats()
    {
        var challenge = new QChallengeLogic();
        // Counts the stages of 26 comparisons. The loop makes one path more, as week 0 has none
        // before it and only fills the set.
        int old = 0, kept = 0, stages = Weekends * Tables.GetM3StageWeekly().Count;
        HashSet<string> last = [];
        for (int week = 0; week <= Weekends; week++)
        {
            int id = QTimeUtils.TimeToDateInt(new DateTime(2026, 6, 5).AddDays(7 * week));
            string[] path = PathOf(id, 0);
            // Both counts are of pages: those of this path that last week's had too, and those of
            // the path after one reset that are in the path before it. With 20 stages there would
            // be 520 in all, of which at most 86 may repeat in either count.
            if (week > 0) (old, kept) = (old + path.Count(last.Contains), kept + PathOf(id, 1).Count(path.Contains));
            last = [.. path];
        }
        Console.WriteLine($"over {Weekends} weekends {100.0 * old / stages:0} % of the stages are of last week's path, "
            + $"and after starting over {100.0 * kept / stages:0} % of the path before");
        return old <= MostOld * stages && kept <= MostOld * stages;

        // The index depends on the week's id, the stage and the number of resets, and picks one of
        // the stage's pages.
        string[] PathOf(int id, int reset) =>
            [.. Tables.GetM3StageWeekly().entries.Select(stage => stage._M3File[challenge.RandomM3Index(id, stage.Id, reset)]!)];
    }

    /// <summary>Whether each page takes about as many moves as its stage recommends.</summary>
    static bool CheckRecommended()
    {
        const int Purse = 60, Runs = 50;
        int astray = 0;
        Dictionary<string, double> taken = [];
        foreach (QTableM3StageWeekly.Entry stage in Tables.GetM3StageWeekly().entries)
            foreach (string name in stage._M3File.OfType<string>())
            {
                // A page may belong to several stages. It is played only once, but compared with
                // the recommendation of each.
                if (!taken.TryGetValue(name, out double moves))
                {
                    QEraseMapData page = LevelPages.Read(GameContent.Files.ReadText($"Levels/{name}.json")!, name);
                    // Replaces the page's own limit, so that the moves taken can be told from what
                    // is left: 60 - 38 = 22.
                    page.limit = Purse;
                    taken[name] = moves = Purse - BotSeries.Play(page, Runs, 1).MovesLeft;
                }
                // A difference of exactly 3 still passes: with 20 recommended, 23.0 is fine and
                // 23.1 is astray.
                if (Math.Abs(moves - stage.RecommendMoves) <= MostMovesAstray) continue;
                Console.WriteLine($"stage {stage.Id} recommends {stage.RecommendMoves} moves, but page {name} takes {moves:0}");
                astray++;
            }
        Console.WriteLine($"recommended moves: {Tables.GetM3StageWeekly().entries.Sum(stage => stage.RecommendMoves)}");
        return astray == 0;
    }

    /// <summary>
    /// Plays one weekend. The dice choose the page of each stage and seed each of the bot's runs,
    /// so the same seed gives the same weekend.
    /// </summary>
    static Weekend Play(Random dice, int mostRests)
    {
        Weekend sum = default;
        int purse = Config.WeeklyChStartMoves;
        foreach (QTableM3StageWeekly.Entry stage in Tables.GetM3StageWeekly().entries)
        {
            string name = stage._M3File[dice.Next(stage._M3FileCount)]!;
            QEraseMapData page = LevelPages.Read(GameContent.Files.ReadText($"Levels/{name}.json")!, name);
            // The page stays the same until it is won. A lost run uses up the whole purse, so the
            // next round has to begin with a rest or end the weekend.
            for (bool isWon = false; !isWon;)
            {
                if (purse == 0)
                {
                    // Rests are only to be had up to the stage WeeklyChStageClearNum; beyond it an
                    // empty purse ends the weekend, even with rests left.
                    if (sum.Rests == mostRests || stage.Id > Config.WeeklyChStageClearNum) return sum;
                    sum = sum with { Rests = sum.Rests + 1 };
                    purse = Config.WeeklyChMovesRcvNum;
                }
                page.limit = purse;
                BotSeries.Result run = BotSeries.Play(page, 1, dice.Next());
                isWon = run.Wins > 0;
                int left = isWon ? (int)run.MovesLeft : 0;
                // With a purse of 30, a win with 12 left adds 18 moves, and a loss adds all 30.
                sum = sum with { Moves = sum.Moves + purse - left };
                purse = left;
            }
            sum = sum with { Stages = sum.Stages + 1, Tickets = sum.Tickets + stage.RewardTicket };
            // A chest comes after each full group of stages, and its id counts from 1. If a group
            // had 5 stages, the tenth would open chest 2. Its moves go into the purse before the
            // next stage, so they can save a rest after a win with the last move.
            if (sum.Stages % QChallengeHelper.LV_COUNT_PER_BOX != 0) continue;
            QTableWeeklyChallengeChest.Entry gift = Tables.GetWeeklyChallengeChestByID(sum.Stages / QChallengeHelper.LV_COUNT_PER_BOX)!;
            purse += gift.StepNumber;
            sum = sum with { Tickets = sum.Tickets + TicketsToExpect(gift) };
        }
        return sum;
    }

    /// <summary>From the free card.</summary>
    static double TicketsToExpect(QTableWeeklyChallengeChest.Entry gift)
    {
        int slot = Array.IndexOf(gift._RewardItemId, QGameTableTools.GetItemIdOfType(QUserData.ItemType.TICKET));
        // The amount times its share of the weights: 20 tickets with weight 30 of 100 count as 6.
        // Without the cast the division would drop the fraction.
        return slot < 0 ? 0 : (double)gift._RewardNum[slot] * gift._RewardWeight[slot] / gift._RewardWeight.Sum();
    }
}

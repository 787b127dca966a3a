/*
 * Plays the level files of the bench content with the bot, up to four files at once, and prints
 * one line for each with its share of wins and its mean number of shuffles. Seeds run from 0 to
 * runs - 1. Lines appear in the order in which files finish, not by name.
 */
using System.Globalization;
using FernWick.Game;
using QMatch3;

namespace FernWick.Bench;

/// <summary>The bot plays each level many times, with the moves that a player gets.</summary>
static class LevelRuns
{
    const int ExtraMoves = 12;

    public static int Run(string[] args)
    {
        BenchContent.LoadTables();
        int runs = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 20;
        // Further arguments name levels without ".json"; with fewer than two arguments all files
        // are played.
        var files = Directory.GetFiles(Path.Combine(BenchContent.Folder, "Levels"), "*.json")
            .Where(file => args.Length < 2 || args[1..].Contains(Path.GetFileNameWithoutExtension(file)));
        Parallel.ForEach(files.Order(), new ParallelOptions { MaxDegreeOfParallelism = 4 }, file =>
        {
            string name = Path.GetFileNameWithoutExtension(file);
            string text = File.ReadAllText(file);
            int wins = 0, shuffles = 0;
            for (int seed = 0; seed < runs; seed++)
            {
                QEraseRandom.SetSeed(seed);
                QEraseMapData page = LevelPages.Read(text, file);
                // The limit is raised on the page itself, so the text is read into a new page for
                // each seed; otherwise the extra moves would add up.
                page.limit += ExtraMoves;
                var task = new QBotTask(page, null, aiSuccessMode: true) { SecondsPerMove = 3 };
                task.Run();
                if (task.isSuccess) wins++;
                shuffles += task.shuffCount;
            }
            Console.WriteLine($"{name,5}: won {100 * wins / runs,3} %, shuffled {(float)shuffles / runs:0.0} times");
        });
        return 0;
    }
}

using System.Globalization;
using System.Diagnostics;

namespace FernWick.Bench;

/// <summary>Plays the whole game from its first level on and tells how the player and the machine fare.</summary>
static class JourneyBench
{
    const int LevelsPerStart = 7;

    /// <summary>
    /// What a person needs on top of the game's own time, in seconds: for a move, and for a piece of furniture with its story.
    /// </summary>
    const double Thought = 3, Furnishing = 90;

    public static int Run(string[] args)
    {
        int levels = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 60,
            seed = args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : 1;
        string folder = Directory.CreateTempSubdirectory("journey").FullName;
        int told = 0, furniture = 0, inFirstHour = 0;
        double minutes = 0;
        var journey = new Journey(GameContent.Files, folder, seed);
        try
        {
            Console.WriteLine("level tries moves left   won  coins gems furniture beauty rooms  game s  work s home ms   MB");
            for (int i = 1; i <= levels; i++)
            {
                var watch = Stopwatch.StartNew();
                JourneyLevel at = journey.PlayLevel();
                minutes += (at.Seconds + at.Moves * Thought + (at.Furniture - furniture) * Furnishing) / 60;
                furniture = at.Furniture;
                if (minutes <= 60) inFirstHour = i;
                double work = watch.Elapsed.TotalSeconds;
                double memory = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
                Console.WriteLine(
                    $"{at.Level,5} {at.Tries,5} {at.Moves,5} {at.Left,4} {at.Won,5} {at.Coins,6} {at.Gems,4} "
                    + $"{at.Furniture,9} {at.Beauty,6} {at.Rooms,5}"
                    + $" {at.Seconds,7:0} {work,7:0.0} {at.SlowestFrame,7:0.0} {memory,4:0}");
                foreach (string fault in journey.Faults.Skip(told)) Console.WriteLine("  " + fault);
                told = journey.Faults.Count;
                if (i % LevelsPerStart == 0) journey.Restart(TimeSpan.FromHours(14));
            }
            Console.WriteLine($"A person needs about {minutes:0} minutes for this; {inFirstHour} levels in the first hour");
            Console.WriteLine($"Met: {string.Join(' ', journey.Dialogs)}");
            foreach (string fault in journey.Faults.Skip(told)) Console.WriteLine("  " + fault);
            Console.WriteLine($"{journey.Faults.Count} faults");
            return journey.Faults.Count == 0 ? 0 : 1;
        }
        catch (InvalidOperationException e)
        {
            string screen = Path.Combine(Path.GetTempPath(), $"journey-{seed}.txt");
            File.WriteAllText(screen, journey.Screen);
            Console.WriteLine($"{e}\nWhat was on the screen then: {screen}");
            return 1;
        }
        finally
        {
            journey.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }
}

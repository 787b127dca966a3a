using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using FernWick.Engine;
using FernWick.Game;

namespace FernWick.Bench;

/// <summary>
/// Starts the real program at 1280 x 720, and lets it visit all main screens and play a level, round after round. The limits of memory
/// are meant for software OpenGL, where the textures are a part of the process: xvfb-run gives that.
/// </summary>
static partial class EveningBench
{
    const int MostAtHome = 500, MostInLevel = 600, MostGrowth = 20; // MB
    const int MostDrawCalls = 60;
    const double MostSecondsToPicture = 1;

    static readonly (string Name, string Way)[] Screens =
    [
        ("home", "wait 5"),
        ("shop", "click uiShop"),
        ("quests", "click quests"),
        ("chest", "click uiChest"),
        ("seven days", "click sevenDays"),
        ("calendar", "click calendar"),
        ("mail", "click fold\nclick mail"),
        ("rooms", "click uiHome"),
        ("challenge map", "click challenge\nuntil leaveMap\nuntil no haze"),
        ("level", "click uiMatch3\nclick playButton\nuntil QEraseGameDialog\nuntil no QM3GameTargetDisplayDialog"),
    ];

    sealed record Sample(string Screen, int Memory, int Textures, int DrawCalls, int Bytes);

    [GeneratedRegex(@"^Measured (.+): (\d+) MB in memory, (\d+) MB of textures, (\d+) draw calls, (\d+) bytes")]
    private static partial Regex Measured { get; }

    public static int Run(string[] args)
    {
        int rounds = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 15;
        string program = args.Length > 1 ? args[1] : Path.Combine(ContentFiles.FindRoot(), "../src/Desktop/bin/Release/net10.0/FernWick");
        bool isGood = MeasureStart(program);

        string round = string.Concat(Screens.Select(screen =>
            $"{screen.Way}\nwait 2\nmeasure {screen.Name}\n{(screen.Name == "level" ? "play\nwait 5\npass 1 hours\n" : "")}go home\n"));
        var samples = new List<Sample>();
        string steps = $"date 2026-06-05T13:00\nuntil QMainDialog\ngo home\n{string.Concat(Enumerable.Repeat(round, rounds))}quit";
        isGood &= Play(program, steps, ["--speed", "3", "--seed", "1"], (line, _) =>
        {
            if (Measured.Match(line) is not { Success: true, Groups: var found }) return;
            int Number(int group) => int.Parse(found[group].Value, CultureInfo.InvariantCulture);
            samples.Add(new(found[1].Value, Number(2), Number(3), Number(4), Number(5)));
        });
        foreach (var screen in samples.GroupBy(sample => sample.Screen)) isGood &= Judge(screen.Key, [.. screen]);
        return isGood ? 0 : 1;
    }

    static bool MeasureStart(string program)
    {
        double picture = double.NaN, home = double.NaN;
        return Play(program, "date 2026-06-05T13:00\nuntil QMainDialog\nquit", [], (line, seconds) =>
        {
            if (line.Contains("first picture", StringComparison.Ordinal)) picture = seconds;
            if (line.Contains("end load room", StringComparison.Ordinal)) home = seconds;
        }) & Tell(picture <= MostSecondsToPicture, $"start: first picture after {picture:0.00} s, the home after {home:0.00} s");
    }

    /// <summary>
    /// Memory settles in the first five rounds. Growth compares the medians of the next three and of the last three, as a single sample
    /// may or may not hold a texture that is about to be freed.
    /// </summary>
    static bool Judge(string screen, Sample[] samples)
    {
        int[] memory = [.. samples.Select(sample => sample.Memory)];
        int growth = memory.Length > 8 ? memory[^3..].Order().ElementAt(1) - memory[5..8].Order().ElementAt(1) : 0;
        int drawCalls = samples.Max(sample => sample.DrawCalls), bytes = samples.Min(sample => sample.Bytes);
        bool fits = memory.Max() <= (screen == "level" ? MostInLevel : MostAtHome) && growth <= MostGrowth;
        return Tell(fits && drawCalls <= MostDrawCalls && bytes == 0,
            $"{screen}: {drawCalls} draw calls, {bytes} bytes a frame, {samples.Max(sample => sample.Textures)} MB of textures; "
            + $"MB in memory: {string.Join(' ', memory)}");
    }

    static bool Tell(bool isGood, string what)
    {
        Console.WriteLine($"{(isGood ? "good" : "BAD "),-5} {what}");
        return isGood;
    }

    /// <summary>Plays the steps with the player of <see cref="MakePlayer"/>, and hands over each line of the log.</summary>
    static bool Play(string program, string steps, string[] options, Action<string, double> read)
    {
        string folder = Directory.CreateTempSubdirectory("fernwick-evening-").FullName, script = Path.Combine(folder, "evening.txt");
        File.WriteAllText(script, steps);
        MakePlayer(folder);
        string[] arguments = ["--script", script, "--data", folder, "--size", "1280x720", "--silent", "--verbose", .. options];
        var watch = Stopwatch.StartNew();
        using Process game = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true })!;
        while (game.StandardOutput.ReadLine() is { } line) read(line, watch.Elapsed.TotalSeconds);
        game.WaitForExit();
        if (game.ExitCode != 0) return Tell(false, $"the game has failed; its script and log are in {folder}");
        Directory.Delete(folder, recursive: true);
        return true;
    }

    /// <summary>A player for whom all features are open, in a furnished room, who has begun the challenge of Friday, 5 June.</summary>
    static void MakePlayer(string folder)
    {
        using var game = new TestGame(new()
        {
            Folder = folder,
            Date = ScriptTime.UsualDate.AddDays(4),
            Level = 16,
            Record = record => record.ownedHouses.currentHouse!.currentRoom!.iterateFurnitureGroups(Furnish),
        });
        game.CloseDialogs().Press("challenge").Press("start").Wait(2);

        static void Furnish(QFurnitureGroupData group)
        {
            group.decorate();
            group.addOwnedSelectShowId(1);
            group.decorateWith(1);
        }
    }
}

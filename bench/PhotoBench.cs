/*
 * Runs the stages one after another as scripts in one window and reports the longest frame of
 * those that have a name; stages without a name only lead from one measurement to the next. The
 * handler of Stepped takes the times and calls EndStage once the script is over or has a fault.
 * EndStage judges the stage, clears the times and starts the next script or closes the window,
 * which lets window.Run return. One slow stage is enough for exit code 1.
 */
using System.Diagnostics;
using System.Globalization;
using FernWick.Engine;

namespace FernWick.Bench;

/// <summary>The first photos of a run, in a window of 16:9: how long does the longest frame of each step take?</summary>
static class PhotoBench
{
    const double MostMilliseconds = 100;

    static readonly (string Name, string Steps)[] Stages =
    [
        ("", "wait 5\nclick uiPhotoClose\nuntil buttonOne\nwait 1\nclick buttonOne\nwait 2"),
        ("room at rest", "wait 2"),
        ("first photo", "click uiPhotoOpen\nuntil QMainRoomPhotoDialog\nwait 3"),
        ("saving", "click save\nuntil no QMainRoomPhotoDialog\nwait 2"),
        ("", "click uiPhotoClose\nwait 2"),
        ("second photo", "click uiPhotoOpen\nuntil QMainRoomPhotoDialog\nwait 3"),
        ("sharing", "click share\nuntil no QMainRoomPhotoDialog\nwait 2"),
    ];

    public static int Run(string[] args)
    {
        // Only a single argument counts as the height. Multiplying first keeps the width whole:
        // 1080 gives 1920, 720 gives 1280.
        int height = args is [string given] ? int.Parse(given, CultureInfo.InvariantCulture) : 1080;
        using var game = new TestGame(new() { Tables = { ["game_config"] = rows => rows[0]!["hide_ui_unlock_fur_group"] = 0 } });
        World world = game.World;
        var window = new GameWindow(world, new WindowOptions { Size = (height * 16 / 9, height) });
        int stage = 0;
        bool isGood = true;
        var script = new ScriptPlayer(world, "photo", Stages[stage].Steps);
        var frame = Stopwatch.StartNew();
        double longest = 0, busiest = 0, lastBusy = 0;
        world.Stepped += _ =>
        {
            // The frame that ends a stage still counts for it, as the times are taken before
            // EndStage clears them.
            longest = Math.Max(longest, frame.Elapsed.TotalMilliseconds);
            busiest = Math.Max(busiest, ThreadTime.Milliseconds - lastBusy);
            // After the last stage the index equals the length, and a further step must not call
            // EndStage again.
            if (stage < Stages.Length && (script.IsOver || script.Fault is not null)) EndStage();
            lastBusy = ThreadTime.Milliseconds;
            frame.Restart();
        };
        window.Run();
        game.Kill(); // the window has quit it
        return isGood ? 0 : 1;

        void EndStage()
        {
            if (script.Fault is not null) throw new InvalidOperationException(script.Fault);
            if (Stages[stage].Name is { Length: > 0 } name)
            {
                isGood &= longest <= MostMilliseconds;
                Console.WriteLine($"{(longest <= MostMilliseconds ? "good" : "BAD"),-5} {name,-13} longest frame {longest:0} ms, "
                    + $"its own thread busy for at most {busiest:0} ms");
            }
            longest = busiest = 0;
            if (++stage < Stages.Length) script = new ScriptPlayer(world, "photo", Stages[stage].Steps);
            else window.Close();
        }
    }
}

/*
 * Measures the time between two steps of the world while a star moves on a loading screen and the
 * pictures of two rooms are prepared. The handler of Stepped first watches an idle stretch for
 * comparison, then starts the loading, then measures until the window no longer loads and closes
 * it. The counters are captured by that handler and read after window.Run returns. The exit code
 * is 0 if the longest frame kept to the limit, otherwise 1.
 */
using System.Diagnostics;
using FernWick.Engine;

namespace FernWick.Bench;

/// <summary>A loading screen that moves while the pictures of two rooms come in: how long does its longest frame take?</summary>
static class LoadingBench
{
    const double MostMilliseconds = 50;

    public static int Run()
    {
        World world = GameContent.CreateBareWorld();
        using var window = new GameWindow(world, new WindowOptions { Size = (1280, 720) });
        var pictures = world.Get<Pictures>();
        new Node("ground").Stretch().Add<Image>().SetPicture("Pictures/loading");
        var text = new Node("text") { Size = new(600, 80) }.Add<Label>();
        (text.Style, text.Text) = ("title", "Loading");
        var star = new Node("star") { Size = new(128) };
        star.Add<Image>().SetPicture("Icons/star");

        // Names are relative to "Built", without extension and with forward slashes:
        // Built/Rooms/room_kitchen/a.webp becomes Rooms/room_kitchen/a.
        List<Picture> rooms = [.. from room in (string[])["kitchen", "living_room"]
                                  from file in Directory.GetFiles(Path.Combine(ContentFiles.FindRoot(), "Built", "Rooms", "room_" + room),
                                      "*.webp", SearchOption.AllDirectories)
                                  let name = Path.GetRelativePath(Path.Combine(ContentFiles.FindRoot(), "Built"), file)
                                  select pictures.Get(Path.ChangeExtension(name, null).Replace('\\', '/'))];
        int frame = 0, frames = 0;
        long last = 0;
        double before = 0, longest = 0, sum = 0, lastBusy = 0, busiest = 0;
        world.Stepped += _ =>
        {
            star.Position = new(MathF.Sin(frame * 0.05f) * 400, -200);
            long now = Stopwatch.GetTimestamp();
            // The call that finds 120 prepares the pictures and leaves 121 behind, so neither
            // range below counts it. Its timestamp was taken before the preparing, which therefore
            // falls into the first measured frame, the one of the next call.
            if (frame++ == 120) rooms.ForEach(picture => pictures.Prepare(picture));
            if (frame is > 60 and <= 120) before = Math.Max(before, (now - last) * 1000.0 / Stopwatch.Frequency);
            if (frame > 121)
            {
                double time = (now - last) * 1000.0 / Stopwatch.Frequency;
                (longest, sum, frames) = (Math.Max(longest, time), sum + time, frames + 1);
                busiest = Math.Max(busiest, ThreadTime.Milliseconds - lastBusy);
                if (!window.IsLoading) window.Close();
            }
            (last, lastBusy) = (now, ThreadTime.Milliseconds);
        };
        window.Run();
        bool isGood = longest <= MostMilliseconds;
        Console.WriteLine(
            $"{(isGood ? "good" : "BAD "),-5} longest frame while {rooms.Count} pictures load: {longest:0.0} ms "
            + $"({before:0.0} ms before that), on average {sum / frames:0.0} ms in {frames} frames");
        // When no busy time was measured, this line is left out.
        if (busiest > 0)
            Console.WriteLine(
                $"      the most that a frame kept its own thread busy: {busiest:0.0} ms; the rest it waited for others on this machine");
        return isGood ? 0 : 1;
    }
}

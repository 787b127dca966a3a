using System.Text.Json.Nodes;

namespace FernWick.Game.Tests;

public sealed class AnalyticsFileTests
{
    readonly DataFolder _folder = new();

    string FilePath => _folder.PathOf(AnalyticsFile.Name);

    [Fact]
    public void Each_event_is_one_line_of_JSON_even_after_a_line_that_was_cut_short()
    {
        File.WriteAllText(FilePath, """{"time":"2026-""");
        using (var file = new AnalyticsFile(_folder, new SetClock())) file.LogEvent("tap", ("text", "two\nlines"), ("count", 5L));

        Assert.Equal("""{"time":"2026-06-01T12:00:00Z","event":"tap","parameters":{"text":"two\nlines","count":5}}""",
            File.ReadAllLines(FilePath)[1]);
    }

    [Fact]
    public void The_files_stay_small_and_keep_the_newest_events()
    {
        using (var file = new AnalyticsFile(_folder, new SetClock()) { LargestBytes = 1000 })
            for (int i = 0; i < 200; i++) file.LogEvent("tap", ("n", i));

        string[] files = [_folder.PathOf(AnalyticsFile.OlderName), FilePath];
        int[] kept = [.. files.SelectMany(File.ReadLines).Select(line => (int)JsonNode.Parse(line)!["parameters"]!["n"]!)];
        Assert.Equal(files.Order(), Directory.GetFiles(_folder.Root).Order());
        Assert.All(files, path => Assert.InRange(new FileInfo(path).Length, 1, 1000));
        Assert.Equal(Enumerable.Range(200 - kept.Length, kept.Length), kept);
    }

    [Fact]
    public void The_game_plays_on_when_the_file_cannot_be_written()
    {
        if (File.Exists("/dev/full")) File.CreateSymbolicLink(FilePath, "/dev/full");
        else Directory.CreateDirectory(FilePath);
        using var game = new TestGame(new() { Folder = _folder.Root }).Wait(1);
        long gems = game.Record.GetGems();

        game.Send(GameEvents.QGA_TryShowRv.Create(QAdLogic.RvType.gem, false)).Press("watch").Press("collect");

        Assert.Equal(gems + 3, game.Restart().Record.GetGems());
    }

    [Fact]
    public void Nothing_in_the_file_or_at_the_collector_tells_who_plays()
    {
        const string device = "thisdeviceandnoother", name = "Wilhelmina";
        using var collector = new LoopbackServer();
        using var game = new TestGame(new()
        {
            Device = device,
            Folder = _folder.Root,
            Record = record => record.SetUserName(name),
            Settings = new() { BIServer = collector.Address },
        });
        game.Send(GameEvents.QGH_UnlockANewRoom.Create(2)).Send(GameEvents.QGB_SendConsumeGemBi.Create(40, 9, "energy"));
        game.Until(() => !game.World.Get<Requests>().IsBusy).Restart().Send(GameEvents.QGH_UnlockANewRoom.Create(2)).Quit();

        string all = File.ReadAllText(FilePath) + string.Concat(collector.Requests.Select(request => request.Body));
        Assert.All((string[])[device, name, Environment.MachineName + "\"", _folder.Root], secret => Assert.DoesNotContain(secret, all));
        Assert.DoesNotContain(collector.Requests, request => request.HasToken);
        Assert.Contains("""
            "gemBefore":40,"cost":9,"costType":"energy","type":"gem_cost"}
            """, all);

        JsonNode[] rooms = [.. File.ReadLines(FilePath).Where(line => line.Contains("unlock_room")).Select(line => JsonNode.Parse(line)!)];
        Assert.NotEqual((string?)rooms[0]["parameters"]!["uuid"], (string?)rooms[1]["parameters"]!["uuid"]);
    }
}

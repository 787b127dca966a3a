using static FernWick.Game.Tests.UpdateRig;
using Files = System.Collections.Generic.Dictionary<string, (byte[] Bytes, System.DateTime Date)>;

namespace FernWick.Game.Tests;

/// <summary>What a disk or a sudden end can do to downloaded content.</summary>
public sealed class DamagedContentTests
{
    const string ClickSound = "Audio/Sound/button_en.ogg";

    [Theory] // what is hit, and whether the file's date gives it away
    [InlineData("\"init_coin\":", true)]
    [InlineData("\"init_coin\":", false)]
    [InlineData("PK\x05\x06", false)]       // the archive's directory
    public void A_damaged_bundle_gives_way_to_the_packaged_one_and_is_fetched_again(string place, bool isDated)
    {
        using var rig = new UpdateRig();
        rig.Update();
        rig.Game.Restart().Quit();
        Damage(Assert.Single(rig.Cached), place, place[0] == '"' ? place.Length : 0, isDated); // still a number

        rig.Game.Start();
        Assert.Equal(OldCoins, rig.Coins);
        Assert.Empty(rig.Cached);
        rig.Game.Restart();
        rig.Update();
        Assert.Equal(NewCoins, rig.Coins);
    }

    [Fact]
    public void A_damaged_packaged_sound_is_silent_and_logged_once()
    {
        ContentFiles content = PublishedContent.Copy();
        Damage(Path.Combine(content.Root, QGameConfig.OtaName, "sound"), ClickSound, 1500);
        using var game = new TestGame(new() { Content = content });
        int lines = 0;
        void Count(string text, string stack, LogKind kind) => lines += text.Contains("'Sound/button_en' is damaged") ? 1 : 0;
        Log.Written += Count;
        game.Press("uiMatch3").Until<QM3PregameDialog>();
        game.PressBack().Wait(1).Press("uiMatch3").Until<QM3PregameDialog>();
        Log.Written -= Count;
        Assert.Equal(1, lines);
    }

    [Fact]
    public void A_damaged_sound_brings_the_packaged_ones_back()
    {
        using var rig = new UpdateRig();
        rig.Server.Pack("sound", folder => File.Copy($"{folder}/ui_room_unlock_en.ogg", $"{folder}/ui_tips_en.ogg", overwrite: true));
        rig.Update();
        rig.Game.Restart().Quit();
        Damage(rig.Cached.Single(file => file.Contains("sound")), ClickSound, 1500);
        rig.Game.Start().Press("uiMatch3").Until<QM3PregameDialog>();
        Assert.DoesNotContain(rig.Cached, file => file.Contains("sound"));
    }

    [Fact]
    public void Downloaded_tables_without_which_there_is_no_game_give_way()
    {
        using var rig = new UpdateRig(new() { ExpectedErrors = ["item"] });
        rig.Server.Pack("table", folder => File.WriteAllText(Path.Combine(folder, "0", "item_0.json"), "[{"));
        rig.Update();
        Assert.NotEmpty(rig.Game.Restart().Tables.GetItem().entries);
    }

    [Theory]
    [InlineData("resource", null)]
    [InlineData("list_last", null)]
    [InlineData("list", "list.bak")]
    [InlineData("resource", "resource.bak")]
    public void One_lost_manifest_loses_no_content(string manifest, string? movedTo)
    {
        using var rig = new UpdateRig(new() { ExpectedErrors = ["A list of bundles is refused"] });
        rig.Update();
        rig.Game.Restart().Quit();
        string file = Path.Combine(rig.Game.Folder, manifest);
        if (movedTo is null) File.WriteAllText(file, File.ReadAllText(file)[..100]);
        else File.Move(file, Path.Combine(rig.Game.Folder, movedTo));
        Assert.Equal(NewCoins, rig.Game.Start().Tables.GetGameConfigByID(1)!.InitCoin);
    }

    /// <summary>A frame can write several files, so each of them is also tried alone, and as the only one that is missing.</summary>
    [Fact]
    public void The_game_starts_whenever_an_update_was_ended()
    {
        using var rig = new UpdateRig();
        List<Files> states = [Read(rig.Game.Folder)];
        rig.Game.World.Stepped += _ => Note();
        rig.Update();
        rig.Game.Restart();
        Note();
        Assert.InRange(states.Count, 6, 100);

        foreach (Files state in states)
        {
            rig.Game.Kill();
            Write(rig.Game.Folder, state);
            bool isWhole = state.Keys.Any(file => file.Contains("cache") && !Path.HasExtension(file));
            Assert.Equal(isWhole ? NewCoins : OldCoins, rig.Game.Start().Tables.GetGameConfigByID(1)!.InitCoin);
        }

        void Note()
        {
            Files before = states[^1], now = Read(rig.Game.Folder);
            string[] changed = [.. before.Keys.Union(now.Keys).Where(file =>
                !before.ContainsKey(file) || !now.ContainsKey(file) || !before[file].Bytes.SequenceEqual(now[file].Bytes))];
            foreach (string file in changed.Length > 1 ? changed : [])
                states.AddRange(With(before, file, now), With(now, file, before));
            if (changed.Length > 0) states.Add(now);
        }
    }

    /// <summary>Flips one bit near the first place with that text, as a failing disk does.</summary>
    static void Damage(string file, string place, int offset, bool isDated = false)
    {
        DateTime date = File.GetLastWriteTimeUtc(file);
        byte[] bytes = File.ReadAllBytes(file);
        bytes[bytes.AsSpan().IndexOf(System.Text.Encoding.ASCII.GetBytes(place)) + offset] ^= 1;
        File.WriteAllBytes(file, bytes);
        if (!isDated) File.SetLastWriteTimeUtc(file, date);
    }

    static Files With(Files state, string file, Files source) =>
        new(state.Where(entry => entry.Key != file).Concat(source.Where(entry => entry.Key == file)));

    static IEnumerable<string> ContentIn(string folder) => Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
        .Where(file => Path.GetRelativePath(folder, file).Split('.', '_', '/', '\\')[0] is "list" or "resource" or "cache");

    static Files Read(string folder)
    {
        try { return ContentIn(folder).ToDictionary(file => file, file => (File.ReadAllBytes(file), File.GetLastWriteTimeUtc(file))); }
        catch (IOException) { return Read(folder); } // a download has just moved on
    }

    static void Write(string folder, Files state)
    {
        foreach (string file in ContentIn(folder)) File.Delete(file);
        foreach ((string file, (byte[] bytes, DateTime date)) in state)
        {
            File.WriteAllBytes(file, bytes);
            File.SetLastWriteTimeUtc(file, date);
        }
    }
}

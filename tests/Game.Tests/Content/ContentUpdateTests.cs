using FernWick.Server;
using GameEvents;
using static FernWick.Game.Tests.UpdateRig;

namespace FernWick.Game.Tests;

public sealed class ContentUpdateTests
{
    const string Sound = "Sound/ui_tips_en", OtherSound = "Sound/ui_room_unlock_en";

    static float LengthOf(string sound) => QResourceManager.Instance.CreateSync<SoundClip>(sound)!.Length;

    [Fact]
    public void A_published_game_plays_from_its_bundles_and_asks_no_server()
    {
        using var rig = new UpdateRig();
        rig.Announce().Game.Pass(TimeSpan.FromMinutes(1));
        Assert.Equal(OldCoins, rig.Coins);
        Assert.Contains(Playing(rig.Game), path => path.StartsWith("Music/"));
        Assert.All(["table", "sound", "music"], name =>
            Assert.Equal(QResourceStatus.BundleReady, Bundles.CheckAssetState(new QAssetBundleName(name))));
        Assert.Empty(rig.Server.Asked);

        string[] manifests = [Path.Combine(rig.Game.Folder, "resource"), Path.Combine(rig.Game.Folder, "list_last")];
        foreach (string file in manifests) File.SetLastWriteTimeUtc(file, DateTime.UnixEpoch);
        rig.Game.Restart();
        Assert.All(manifests, file => Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(file))); // nothing is written anew

        Assert.Contains(Playing(rig.Game), path => path.StartsWith("Music/"));
        rig.Update(); // that shorter start has left all ready for an update
        Assert.Equal(NewCoins, rig.Coins);
    }

    [Fact]
    public void A_newer_version_comes_tables_first_and_stays_without_the_server()
    {
        string database = Path.Combine(new DataFolder().Root, "server.db");
        using var gameServer = GameServer.Open(database, new ServerSettings { ContentVersion = 83 });
        GameServerHost host = GameServerHost.Start(gameServer, port: 0).Result;
        using var rig = new UpdateRig(new() { Settings = new() { MainServers = [host.Address] } });
        rig.Server.Pack("sound", folder => File.Copy($"{folder}/../{OtherSound}.ogg", $"{folder}/../{Sound}.ogg", overwrite: true))
            .Add("localize_fr", "Localize/fr", "fr_title").Add("challengemap", "Map", "ground")
            .Add("kitchen", "Rooms/room_kitchen", "RoomDialog").Add("bedroom", "Rooms/room_bedroom", "RoomDialog");
        List<string> begun = [];
        Bundles.ResourceUpdateChange += (task, _) =>
            begun.AddRange(task.Status == QTaskStatus.Start ? [task.Info.AssetBundleName.Name] : []);
        Assert.NotEqual(LengthOf(OtherSound), LengthOf(Sound));

        Assert.True(rig.Check());
        rig.Game.Send(ResourceInitPriority.Create()).Wait(0.5);
        Assert.Equal(["list"], rig.Server.Asked);
        rig.Download();
        Assert.Equal(NewCoins, rig.Coins);
        Assert.Equal(["table", "bedroom", "kitchen", "localize_fr", "challengemap", "sound"], begun);
        Assert.Equal(QResourceStatus.BundleReady, Bundles.CheckAssetState("Localize/fr/fr_title"));
        Assert.Equal(LengthOf(OtherSound), LengthOf(Sound)); // the new tables may name sounds that the old bundle lacks

        // The next version changes only the tables again.
        rig.Game.Restart();
        string[] before = rig.Cached;
        rig.Server.List.Version++;
        rig.SetCoins(NewCoins + 1);
        rig.Update();
        Assert.Equal(before.Length + 1, rig.Cached.Length);

        rig.Game.Quit();
        host.DisposeAsync().AsTask().Wait();
        rig.Server.Asked.Clear();
        rig.Game.ExpectError("login");
        rig.Game.Start();
        Assert.Equal((NewCoins + 1, LengthOf(OtherSound)), (rig.Coins, LengthOf(Sound)));
        Assert.Equal(before.Length, rig.Cached.Length);
        Assert.Contains("table", Assert.Single(before.Except(rig.Cached)));
        Assert.Empty(rig.Server.Asked);
    }

    [Fact]
    public void Downloaded_tables_stay_in_force_while_newer_ones_are_only_listed()
    {
        using var rig = new UpdateRig();
        rig.Update();
        rig.Game.Restart();
        rig.Server.List.Version++;
        rig.SetCoins(1);
        Assert.True(rig.Announce().Check());
        rig.Game.Restart();
        Assert.Equal(NewCoins, rig.Coins);
        Assert.Equal("table", Assert.Single(Bundles.ResourceUpdater!.UpdateWaitingInfo).AssetBundleName.Name);
    }

    [Fact]
    public void The_version_is_the_servers_as_long_as_this_program_can_use_it()
    {
        using var game = new TestGame(new() { ExpectedErrors = ["names no version"] });
        (string Version, string OldestProgram, int Chosen)[] logins =
        [
            ("70", "10", 82),   // never older than the packaged one
            ("88", "15", 88),
            ("95", "16", 88),   // meant for a newer program
            ("abc", "15", 88),
        ];
        foreach ((string version, string oldestProgram, int chosen) in logins)
        {
            game.Send(ResourceOtaConfigGot.Create(
                new() { ["ota_version_android"] = version, ["min_native_version_android"] = oldestProgram }));
            Assert.EndsWith($"/{chosen}/android", Bundles.UpdatePrefixUri);
        }
        game.Restart().Send(ResourceUseDefaultOtaConfig.Create()); // a login that fails
        Assert.EndsWith("/88/android", Bundles.UpdatePrefixUri);
    }

    [Fact]
    public void Downloads_wait_for_the_network()
    {
        using var rig = new UpdateRig();
        Assert.True(rig.Announce().Check());
        rig.Game.IsOnline = false;
        rig.Game.Until(() => !Bundles.InternetReachability, 31);
        Bundles.StartUpdateAssetBundle(new("table"));
        rig.Game.IsOnline = true;
        rig.Game.Wait(20);
        Assert.Equal(["list"], rig.Server.Asked);
        rig.Game.Until(() => rig.Coins == NewCoins);
    }

    [Fact]
    public void A_game_that_runs_from_its_source_ignores_what_a_published_one_has_installed()
    {
        using var rig = new UpdateRig();
        rig.Update();
        rig.Game.Restart().Quit();
        using var fromSource = new TestGame(new() { Folder = rig.Game.Folder });
        Assert.Equal(OldCoins, fromSource.Tables.GetGameConfigByID(1)!.InitCoin);
    }

    [Fact]
    public void The_bar_of_the_start_gives_bundles_and_room_their_weights()
    {
        List<float> bar = [];
        using var game = new TestGame(new() { Content = PublishedContent.Files, Services = _ => InitTask.onProgresEvent += bar.Add });
        float total = 5 / bar[1];
        float[] weights = [.. bar.Select(share => MathF.Round(share * total, 2))];
        Assert.Equal([0, 5, 6.25f, 7.5f, 8.75f, 12.5f, 13.75f, 15, 16.25f, 20], weights[..10]);
        Assert.Equal([12, 2, 1, 0], weights[^4..].Select(weight => MathF.Round(total - weight)));
    }

    static IEnumerable<string> Playing(TestGame game)
    {
        List<SoundSource> sources = [];
        game.World.Root.GetAllBelow(sources);
        return sources.Where(source => source.IsPlaying).Select(source => source.Clip!.Path);
    }
}

using System.IO.Compression;
using System.Text;
using static FernWick.Game.Tests.UpdateRig;

namespace FernWick.Game.Tests;

/// <summary>What a server or a network can do wrong.</summary>
public sealed class DownloadFaultTests
{
    static readonly Dictionary<string, Action<ContentServer>> Faults = new()
    {
        ["wrong hash"] = server => server.Files["table"][1000] ^= 1,
        ["too short"] = server => server.Files["table"] = server.Files["table"][..^1],
        ["too long"] = server => server.Files["table"] = [.. server.Files["table"], 0],
        ["missing"] = server => server.Files.TryRemove("table", out _),
        ["no archive"] = server => server.Replace("table", new byte[100]),
        ["entry outside"] = server => server.Replace("table", Archive("../../outside", 10)),
        ["no sound"] = server => server.Replace("table", Archive("Audio/Sound/x.ogg", 10)),
        ["entry too large"] = server => server.Replace("table", Declare(Archive("Tables/x.json", 10), 1 << 30)),
        ["entry larger than it says"] = server => server.Replace("table", Declare(Archive("Tables/x.json", 1 << 20), 100)),
    };

    [Theory]
    [InlineData("wrong hash", "doesn't have the hash")]
    [InlineData("too short", "bytes instead of")]
    [InlineData("too long", "is longer than")]
    [InlineData("missing", "404")]
    [InlineData("no archive", "Central Directory")]
    [InlineData("entry outside", "leaves its folder")]
    [InlineData("no sound", "can't be decoded")]
    [InlineData("entry too large", "more than is allowed")]
    [InlineData("entry larger than it says", "other data than it declares")]
    public void A_bad_bundle_never_comes_into_force(string fault, string reason)
    {
        using var rig = new UpdateRig();
        Faults[fault](rig.Server);
        rig.Update();
        Assert.Contains(reason, Assert.Single(rig.Failures));
        Assert.All(rig.Cached, file => Assert.True(Path.HasExtension(file), "At most an unfinished download is left."));
        Assert.Equal(OldCoins, rig.Game.Restart().Tables.GetGameConfigByID(1)!.InitCoin);
    }

    [Theory] // where the server begins when it is asked for the rest, and how often it has to be asked
    [InlineData(0, 1)]
    [InlineData(null, 1)]       // it knows no ranges
    [InlineData(-10, 2)]        // another part than was asked for
    [InlineData(1 << 24, 2)]    // 416
    public void A_download_that_was_cut_off_goes_on_after_half_a_minute(int? shift, int requests)
    {
        using var rig = new UpdateRig();
        rig.Server.Once["table"] = ContentServer.CutOff;
        rig.Server.RangeStart = asked => asked + shift;
        rig.Update();
        rig.Game.Clock.UtcNow -= TimeSpan.FromDays(1); // the wait doesn't follow the date
        rig.Game.Pass(TimeSpan.FromSeconds(27));
        Assert.Equal((2, OldCoins), (rig.Server.Asked.Count, rig.Coins));

        rig.Game.Until(() => rig.Coins == NewCoins, 3);
        string[] expected = [$"table from {rig.Server.Files["table"].Length / 2}", "table"];
        Assert.Equal(expected[..requests], rig.Server.Asked.Skip(2));
        Assert.Single(rig.Failures);
        Assert.Single(rig.Cached);
    }

    [Fact]
    public void A_list_that_was_cut_off_is_fetched_anew()
    {
        using var rig = new UpdateRig();
        rig.Server.Once["list"] = ContentServer.CutOff;
        Assert.False(rig.Announce().Check());
        Assert.DoesNotContain(Directory.GetFiles(rig.Game.Folder, "list.*"), Path.HasExtension);
        rig.Game.Wait(30);
        Assert.Equal(["list"], rig.Server.Asked);
        rig.Game.Until(() => Bundles.ResourceRecord.Version == 83, 2);
        Assert.Equal(["list", "list"], rig.Server.Asked);
    }

    [Theory]
    [InlineData("<html>", "ParseRemoteList error")]
    [InlineData("""{"Version":84,"AssetBundles":[]}""", "ParseRemoteList error")]
    [InlineData("""{"Version":84,"AssetBundles":[{"Name":"../x"}]}""", "ParseRemoteList error")]
    [InlineData(null, "is longer than")]
    public void A_bad_list_leaves_the_last_good_one_in_force(string? list, string reason)
    {
        using var rig = new UpdateRig(new() { ExpectedErrors = ["A list of bundles is refused"] });
        rig.Update();
        rig.Game.Restart();
        rig.Server.List.Version++;
        rig.Server.Files["list"] = list is null ? new byte[QResourceRecord.LargestText + 1] : Encoding.UTF8.GetBytes(list);
        Assert.False(rig.Announce().Check());
        Assert.Contains(reason, Assert.Single(rig.Failures));
        Assert.Equal((NewCoins, 83u), (rig.Game.Restart().Tables.GetGameConfigByID(1)!.InitCoin, Bundles.ResourceRecord.Version));
    }

    static readonly Dictionary<string, Action<ContentServer>> Lists = new()
    {
        ["a table moved"] = server => server.Add("extra", "Tables/0", "item_0"),
        ["a table for few missing"] = server => server.Add("extra", "Tables/0", "7days_login_0"),
        ["tables renamed"] = server =>
        {
            byte[] tables = server.Files["table"];
            server.Replace("tables", tables);
            foreach (string asset in server.List.AssetsOf(new("table"))) server.List.AssetInfos[asset] = new(asset, new("tables"));
            server.List.AssetBundleInfos.Remove(new("table"));
        },
        ["no sounds"] = server =>
        {
            server.List.RemoveAssetForResourceName(new("sound"));
            server.List.AssetBundleInfos.Remove(new("sound"));
        },
        ["sounds renamed"] = server =>
        {
            server.Replace("sounds", File.ReadAllBytes(Path.Combine(PublishedContent.BundleFolder, "sound")));
            foreach (string asset in server.List.AssetsOf(new("sound"))) server.List.AssetInfos[asset] = new(asset, new("sounds"));
            server.List.AssetBundleInfos.Remove(new("sound"));
        },
        ["dependencies missing"] = server =>
        {
            string asset = server.List.AssetsOf(new("table"))[0];
            server.List.AssetDependencyInfos[asset] = new(asset, ["assets/resources/nowhere", "assets/resources/sound/none"]);
        },
    };

    [Theory] // right after the check, and with all that the list names
    [InlineData("a table moved", false)]
    [InlineData("a table moved", true)]
    [InlineData("a table for few missing", false)]
    [InlineData("tables renamed", false)]
    [InlineData("tables renamed", true)]
    [InlineData("no sounds", false)]
    [InlineData("sounds renamed", false)]
    [InlineData("sounds renamed", true)]
    [InlineData("dependencies missing", false)]
    public void A_well_formed_list_never_keeps_the_game_from_starting(string change, bool isDownloaded)
    {
        using var rig = new UpdateRig(new() { ExpectedErrors = ["Table not found"] });
        rig.Server.Replace("table", File.ReadAllBytes(Path.Combine(PublishedContent.BundleFolder, "table"))); // only the list is new
        Lists[change](rig.Server);
        rig.Announce().Check();
        if (isDownloaded) Bundles.UpdateResources(() => { });
        rig.Game.Until(() => !isDownloaded || Bundles.ResourceUpdater is null).Wait(1);
        Assert.Empty(rig.Failures);
        rig.Game.Restart().Press("uiMatch3").Until<QM3PregameDialog>();
        Assert.Equal(OldCoins, rig.Coins);
    }

    static byte[] Archive(string entry, int zeros)
    {
        var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create))
        using (Stream content = archive.CreateEntry(entry).Open())
            content.Write(new byte[zeros]);
        return bytes.ToArray();
    }

    /// <summary>Writes another unpacked size into the directory of an archive with one entry.</summary>
    static byte[] Declare(byte[] archive, int size)
    {
        BitConverter.TryWriteBytes(archive.AsSpan(archive.AsSpan().LastIndexOf("PK\x01\x02"u8) + 24), size);
        return archive;
    }
}

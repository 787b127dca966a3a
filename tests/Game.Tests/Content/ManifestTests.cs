namespace FernWick.Game.Tests;

public sealed class ManifestTests : IDisposable
{
    const string Hash = "'Hash':'000102030405060708090a0b0c0d0e0f'";

    readonly LoggedErrors _errors = new();

    public ManifestTests() => _errors.Expect("");

    public void Dispose() => _errors.Dispose();

    static string Listing(string bundles) => $"{{'Version':7,'AssetBundles':[{bundles}]}}".Replace('\'', '"');

    [Theory]
    [InlineData("7", "'Object'")]
    [InlineData("{}", "name is invalid")]
    [InlineData("{'Name':'../x'}", "leaves its folder")]
    [InlineData("{'Name':'/x'}", "leaves its folder")]
    [InlineData("{'Name':'C:x'}", "leaves its folder")]
    [InlineData(@"{'Name':'a\\b'}", "leaves its folder")]
    [InlineData("{'Name':'.','Variant':'/x'}", "leaves its folder")]
    [InlineData($"{{'Name':'a',{Hash}}},{{'Name':'a',{Hash}}}", "listed twice")]
    [InlineData($"{{'Name':'a',{Hash},'Assets':[{{'Name':'x.png','DependencyAssets':['x.png']}}]}}", "circle")]
    [InlineData($"{{'Name':'a',{Hash},'Assets':[{{'Name':'w','DependencyAssets':['x']}},"
        + "{'Name':'x','DependencyAssets':['y']},{'Name':'y','DependencyAssets':['z','x']}]}", "circle")]
    public void A_bad_manifest_is_refused_with_one_line(string bundles, string reason)
    {
        Assert.Null(QResourceRecord.Parse(Listing(bundles)));
        Assert.Contains(reason, Assert.Single(_errors.Expected));
    }

    [Fact]
    public void A_manifest_that_would_stall_every_start_is_refused() =>
        A_bad_manifest_is_refused_with_one_line(
            string.Join(',', Enumerable.Range(0, 2000).Select(i => $"{{'Name':'{i}'}}")), "more than 1000 bundles");

    [Fact]
    public void A_manifest_is_saved_as_it_was_read()
    {
        string text = Listing($"{{'Name':'a','Variant':'hd','Length':5,{Hash},'Assets':[{{'Name':'x','DependencyAssets':['y','z']}},"
            + $"{{'Name':'y','DependencyAssets':['z']}}]}},{{'Name':'b','Length':0,{Hash},'Assets':[]}}");
        QResourceRecord record = QResourceRecord.Parse(text)!;
        record.SetReadWritePath(new DataFolder().Root);
        Assert.True(record.Save("list"));
        Assert.Equal("\uFEFF" + text, System.Text.Encoding.UTF8.GetString(File.ReadAllBytes(Path.Combine(record.ReadWritePath, "list"))));
    }

    [Fact]
    public void An_asset_belongs_to_the_first_bundle_that_lists_it_and_has_no_ending()
    {
        QResourceRecord record = QResourceRecord.Parse(Listing($"{{'Name':'a','Length':4294967297,{Hash},'Assets':[{{'Name':'x.png'}}]}},"
            + $"{{'Name':'b',{Hash},'Assets':[{{'Name':'x.ogg'}},{{'Name':'a/v1.2/pic'}}]}}"))!;
        Assert.Equal(["x a", "a/v1 b"], record.AssetInfos.Values.Select(asset => $"{asset.AssetName} {asset.AssetBundleName}"));
        Assert.Equal(1, record.GetABInfo(new("a"))!.Length);
    }

    [Fact]
    public void The_same_files_pack_to_the_same_hash()
    {
        string source = new DataFolder().Root, file = Path.Combine(source, "Tables", "a.json");
        string Pack() => ContentPacker.Pack(new ContentFiles(source), Path.Combine(source, "out"), 1, QAssetBundleDesc.descs).ToJson();
        WholeFile.WriteText(file, "[]");
        string first = Pack();
        File.SetLastWriteTimeUtc(file, DateTime.UnixEpoch);
        Assert.Equal(first, Pack());
        WholeFile.WriteText(file, "{}");
        Assert.NotEqual(first, Pack());
    }

    [Theory]
    [InlineData("a/", "b", "a/b", "file:///a/b")]
    [InlineData("a", "/b", "/b", "file:///b")]
    [InlineData("https://h/a", @"b\c", "https://h/a/b/c", "https://h/a/b/c")]
    public void Paths_are_joined_with_one_slash(string left, string right, string path, string address) =>
        Assert.Equal((path, address), (QPath.GetCombinePath(left, right), QPath.GetRemotePath(left, right)));
}

using System.Text;

namespace FernWick.Game.Tests;

/// <summary>The loader alone, over the packaged bundles. None of them is open at first.</summary>
public sealed class LoadingTests
{
    const string Tips = "Sound/ui_tips_en", Drop = "Sound/m_drop_en", Items = "Tables/0/item_0";

    readonly World _world = new(new SetClock());
    readonly List<string> _heard = [];

    public LoadingTests()
    {
        _world.Provide(PublishedContent.Files);
        new Node("resources").Add<QResourceComponent>();
        Bundles.InitCheckResources(() => { });
    }

    static QResourceManagerEx Bundles => QResourceManagerEx.Instance;

    void Load(string path, int priority = 0, Type? type = null) => Bundles.LoadAsset(path, type,
        new((name, _, _, _) => _heard.Add(name), (name, status, _, _) => _heard.Add($"{name} {status}")), priority);

    void Settle()
    {
        for (int frame = 0; frame < 20; frame++)
        {
            _world.WaitForBackgroundWork();
            _world.Step(0.02);
        }
    }

    [Fact]
    public void Loads_begin_by_priority_and_equal_ones_in_their_order()
    {
        Load("Dialogs/Splash", priority: 1);
        Load("Icons/coin", priority: 5);
        Load("Icons/gem", priority: 5);
        Load("Levels/1", priority: 9);
        Assert.Empty(_heard);
        Settle();
        Assert.Equal(["Levels/1", "Icons/coin", "Icons/gem", "Dialogs/Splash"], _heard);
    }

    [Fact]
    public void Loads_share_their_bundle_and_their_asset()
    {
        Assert.Null(QResourceManager.Instance.CreateSync<SoundClip>(Tips)); // it never opens a bundle
        List<SoundClip?> clips = [];
        foreach (string path in (string[])[Tips, Drop, Tips]) QResourceManager.Instance.CreateAsync<SoundClip>(path, false, clips.Add);
        _world.Step(0.02);
        Assert.True(QLoadResourceAgent.IsResourceLoading("sound") && QLoadResourceAgent.IsAssetLoading(Tips));
        Settle();
        Assert.Equal([Tips, Drop, Tips], clips.Select(clip => clip!.Path));
        Assert.Same(clips[0], clips[2]);
        Assert.Same(clips[0], QResourceManager.Instance.CreateSync<SoundClip>(Tips));
    }

    [Fact]
    public void Every_load_calls_back_once_whatever_fails()
    {
        Bundles.ResourceRecord.GetABInfo(new("sound"))!.SetStorageInReadOnly(false); // there is no such file
        Bundles.UpdateResourceRecord.AssetInfos[QAssetInfo.NameOf("Later")] = new("later", new("later"));
        Bundles.LoadAsset("Icons/gem", null, new((_, _, _, _) => throw new InvalidOperationException("a careless caller")));
        foreach (string path in (string[])["Later", Tips, Drop, "Nothing", "Icons/gem"]) Load(path);
        Load(Items, type: typeof(Picture));
        Bundles.PreloadResources([new QAssetBundleName("sound"), new("sound"), new("unknown")], () => _heard.Add("preload"));
        Settle();
        string[] expected =
            ["Later NotReady", $"{Tips} NotExist", $"{Drop} DependencyError", "Nothing NotExist", "Icons/gem", $"{Items} ChildAssetError",
                "preload"];
        Assert.Equal(expected.Order(), _heard.Order());
    }

    [Fact]
    public void A_task_counts_its_dependencies_as_they_arrive()
    {
        var callbacks = new QLoadAssetCallbacks((_, _, _, _) => { },
            dependency: (asset, needed, loaded, total, _) => _heard.Add($"{asset}: {needed}, {loaded} of {total}"));
        var task = new QLoadAssetTask("room", null, 0, Bundles.ResourceRecord.GetABInfo(new("sound"))!, "room", callbacks, null)
        {
            DependencyAssetNames = ["sofa", "lamp"],
        };
        task.OnLoadDependencyAsset("lamp", new object());
        task.OnLoadDependencyAsset("sofa", new object());
        Assert.Equal(["room: lamp, 1 of 2", "room: sofa, 2 of 2"], _heard);
    }

    [Fact]
    public void A_load_that_is_given_up_keeps_no_other_waiting()
    {
        var pool = new QTaskPool<QLoadResourceTaskBase>();
        var helper = new Node("helper").Add<QLoadResourceAgentHelper>();
        pool.AddAgent(new QLoadResourceAgent(helper, new QResourceHelper(), Bundles.ResourceLoader, new(Bundles.ReadOnlyPath, "", "")));
        var task =
            new QLoadAssetTask(Tips, null, 0, Bundles.GetResourceInfoForAssetName(Tips)!, Tips, new((_, _, _, _) => _heard.Add("?")), null);
        pool.AddTask(task);
        pool.Update(0, 0);
        Assert.Same(task, pool.RemoveTask(task.SerialId));
        Load(Tips);
        Settle();
        Assert.Equal([Tips], _heard);
    }

    [Fact]
    public void A_bundle_can_be_read_into_memory()
    {
        Bundles.ResourceRecord.GetABInfo(new("table"))!.SetLoadType(QLoadType.LoadFromMemory);
        Bundles.LoadBundle(new("table"));
        Settle();
        Assert.Equal(GameContent.ReadText(Items), QResourceManager.Instance.CreateSync<string>(Items));
    }

    [Fact]
    public void What_runs_without_the_manager_finds_the_packaged_files()
    {
        ContentFiles files = QAssetBundleDesc.OpenContent(PublishedContent.Files.Root);
        _world.Provide(files);
        Assert.Equal(GameContent.ReadText(Items), files.ReadText(Items + ".json"));
        Assert.InRange(new SoundClips().Find(Tips)!.Length, 0.05, 5);
    }

    [Fact]
    public void The_speed_is_that_of_the_last_half_minute()
    {
        var counter = new QDownloadCounter(updateInterval: 1, recordInterval: 30);
        counter.RecordDownloadedLength(600);
        counter.Update(2);
        Assert.Equal(300, counter.CurrentSpeed);
        counter.RecordDownloadedLength(60);
        counter.Update(29);
        Assert.Equal(2, counter.CurrentSpeed);
        counter.Update(1);
        Assert.Equal(0, counter.CurrentSpeed);
    }

    [Fact]
    public void A_download_from_a_server_that_stalls_runs_out_of_time()
    {
        using var answer = new ManualResetEventSlim();
        using var server = new WebServer(_ => answer.Wait(5000));
        var downloads = new Node("downloads").Add<QDownloadComponent>();
        downloads.Timeout = 0.3f;
        QDownloadManager.Instance.InternetReachability = true;
        QDownloadManager.Instance.DownloadFailure += (_, e) => _heard.Add(e.ErrorMessage!);
        downloads.AddDownload(_world.Get<DataFolder>().PathOf("file"), server.Url + "/file");
        Settle();
        answer.Set();
        Assert.Equal(["Timeout"], _heard);
        Assert.Equal(3, downloads.FreeAgentCount);
    }

    [Theory] // the server answers with the range that it was asked for
    [InlineData(206, 9L, "bytes=5-9")]
    [InlineData(206, null, "bytes=5-")]
    [InlineData(200, 9L, "failed")] // it knows no ranges
    public void A_part_of_a_file_is_never_mistaken_for_the_whole(int status, long? last, string expected)
    {
        using var server = new WebServer(context =>
        {
            context.Response.StatusCode = status;
            context.Response.OutputStream.Write(Encoding.UTF8.GetBytes(context.Request.Headers["Range"]!));
        });
        var helper = new Node("helper").Add<QDownloadWebRequestAgentHelper>();
        helper.DownloadAgentHelperUpdate += (_, _) => { };
        helper.DownloadAgentHelperComplete += (_, e) => _heard.Add(Encoding.UTF8.GetString(e.GetBytes()));
        helper.DownloadAgentHelperError += (_, _) => _heard.Add("failed");
        helper.Download(server.Url + "/file", 5, last);
        while (_world.Get<Requests>().IsBusy) Thread.Sleep(1);
        Settle();
        Assert.Equal([expected], _heard);
    }
}

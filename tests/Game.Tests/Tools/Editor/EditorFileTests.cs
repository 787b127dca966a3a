using QMatch3;
using QMatch3Editor;

namespace FernWick.Game.Tests;

/// <summary>Loading, saving and the runs over many files: none of them loses a file or the page under edit.</summary>
public sealed class EditorFileTests : IDisposable
{
    static readonly string Level12 = File.ReadAllText(TestEditor.ShippedPage("12"));

    readonly TestEditor _editor = new();

    public void Dispose() => _editor.Dispose();

    static string Changed(Action<QEraseMapData> change)
    {
        QEraseMapData page = LevelPages.Read(Level12, "12");
        change(page);
        return LevelPages.Write(page);
    }

    [Fact]
    public void A_file_that_cannot_be_loaded_changes_nothing()
    {
        _editor.Write("good.json", Level12);
        string before = _editor.Do("click 加载; click good.json; key Enter; cell 4 4").PageText();
        (string Text, string Reason)[] files =
        [
            (Level12[..300], "can't be read"),
            ("""{"name": "a package"}""", "OBJECT is missing"),
            (Changed(page => page.creators.Add(new() { creatorType = 7 })), "creatorType"),
            (Changed(page => page.collectionTarget.genPos.Add(new(40, 0))), "<40,0>"),
        ];
        foreach ((string text, string reason) in files)
        {
            _editor.Write("bad.json", text);
            Assert.Matches($"bad.json.*{reason}", _editor.Do("click 加载; click bad.json; click chooser/OK").Tip);
            Assert.Equal(before, _editor.Do("click tip/OK").PageText());
            Assert.Equal("good.json", _editor.App.Text("fileLabel"));
        }
    }

    [Fact]
    public void What_the_editor_cannot_show_is_named_at_loading()
    {
        _editor.Screen.LoadFile(_editor.Write("odd.json", Changed(page =>
        {
            page.creators[0].elements.Add(new("BALLOON", 1));
            page.creators.Insert(1, new() { elements = [new("JELLY_L1", 20), new("NORMAL_A", 1)] });     // saving would wake the jelly
            page.targets = [new() { name = "NORMAL_A", count = 5 }, new() { name = "NORMAL_B", count = 5 },
                new() { name = "TIRE", count = 77 }];
        })));
        Assert.Matches(@"(?s)creators\[0\].*creators\[1\].*TIRE 77.*3 goals", _editor.Do("wait 0").Tip);
    }

    [Fact]
    public void Saving_asks_before_it_replaces_and_tells_when_it_fails()
    {
        string taken = _editor.Write("temp.json", "precious");
        Assert.Contains("Replace", _editor.Do("click 保存; click chooser/OK").Tip);
        _editor.Do("click tip/NO; fill chooser/name = ../out; click chooser/OK");
        Assert.Contains("no plain file name", _editor.Tip);

        Directory.CreateDirectory(taken + ".new");      // where the unfinished file would go
        _editor.App.ExpectError("could not be written");
        _editor.Do("click tip/OK; fill chooser/name = temp; click chooser/name; key Enter; click tip/OK");
        Assert.Contains("can't be written", _editor.Tip);
        Assert.Equal(("precious", "#新文件"), (File.ReadAllText(taken), _editor.App.Text("fileLabel")));

        Directory.Delete(taken + ".new");
        _editor.Do("click tip/OK; click 保存; click chooser/OK; click tip/OK");
        Assert.Equal(_editor.PageText(), File.ReadAllText(taken));
    }

    [Fact]
    public void A_batch_run_lists_bad_and_lost_pages_and_goes_on()
    {
        _editor.Write("1.json", "{");
        _editor.Write("2.json", Level12);
        _editor.Write("2_2.json", Changed(page => page.targets = [new() { name = "TIRE", count = 99 }]));
        _editor.Do("click pages/AI测试; click 开始跑关; until tip");
        Assert.StartsWith("跑完了\n3 files", _editor.Tip);
        Assert.Matches(@"^fileName: 1 not pass .*\nfileName: 2_2 not pass score\d+ shuffCount\d+\n$",
            File.ReadAllText(Path.Combine(_editor.App.Folder, "batch-report.txt")));
        Assert.Equal(3, Directory.GetFiles(_editor.Folder).Length);
    }

    [Fact]
    public void The_projects_check_scripts_pass_and_bad_ones_are_listed()
    {
        _editor.Do("click pages/AI测试; click 单元测试; until result");
        Assert.Equal("全部通过", _editor.App.Text("result"));

        _editor.Write("page.json", Level12);
        _editor.Write("a.unit", "no script");
        _editor.Write("b.unit", """{"levelName": "../page.json", "actions": [], "goals": []}""");
        _editor.Write("c.unit",
            """{"levelName": "page.json", "description": "won at once", "actions": [], "goals": [{"typeName": "Success"}]}""");
        _editor.Write("d.unit", """{"levelName": "page.json", "actions": [], "goals": []}""");
        _editor.Do($"click 切换目录; fill chooser/folder = {_editor.Folder}; click chooser/OK; click 单元测试; until passed = 进度 : 1/4");
        Assert.Matches("^a.unit: .*\nb.unit: .*no plain file name.\nwon at once$", _editor.App.Text("result"));
    }

    [Fact]
    public void The_check_of_all_levels_offers_to_save_a_changed_page_first()
    {
        string file = _editor.Write("mine.json", Level12);
        _editor.Screen.LoadFile(file);
        Assert.Contains("Save it first?", _editor.Do("fill limit = 77; click 检查所有关卡; click tip/OK").Tip);
        _editor.Do("click tip/OK; until no tip; until tip");
        Assert.Matches(@"^(\d+) of \1 files passed.$", _editor.Tip);
        Assert.Equal(77, PageFile.Read(file).limit);
    }

    [Theory]
    [InlineData(null, "平均剩余步数：6\n剩余步数方差：4\n平均shuff次数：0.5")]
    [InlineData(10, "运行次数：4\n最大步数：6\n最小步数：2\n平均步数：2\n步数方差：4\n平均shuff次数：0.5")]
    public void The_figures_of_a_simulation_come_from_the_games_that_were_won(int? limit, string figures)
    {
        var simulation = new Simulation([new(true, 4, 2), new(true, 8, 0), new(false, 0, 0), new(false, 0, 0)], QMapMode.MOVE, limit);
        Assert.Equal((0.5f, figures), (simulation.WinRate, simulation.Figures));
    }

    [Fact]
    public void The_error_log_takes_a_repeated_exception_once_and_stays_small()
    {
        string path = Path.Combine(_editor.Folder, ErrorLog.FileName);
        var log = new ErrorLog(path);
        for (int frame = 0; frame < 3; frame++) log.Append("Broken", "at A");
        Assert.Equal("Broken\nat A\n\n", File.ReadAllText(path));
        for (int i = 0; i < 100; i++) log.Append($"{i}", new string('x', 10_000));
        Assert.InRange(new FileInfo(path).Length, 1, ErrorLog.MostBytes + 11_000);
    }
}

/*
 * Checks the start itself: the weighted steps of InitTask, the way from splash to login, broken
 * tables, and the reload for another test group. The tests drive a world with a set clock by Step
 * and StepUntil and listen to the events on the way. Tables and the LogError handler are shared by
 * the whole process, so Dispose puts both back after each test.
 */
namespace FernWick.Game.Tests;

/// <summary>They load the tables anew, which all tests share: nothing else may run meanwhile.</summary>
[CollectionDefinition(nameof(WholeGame), DisableParallelization = true)]
public sealed class WholeGame;

[Collection(nameof(WholeGame))]
public sealed class StartTests : IDisposable
{
    readonly World _world = new(new SetClock());
    readonly List<float> _progress = [];
    /// <summary>
    /// Kept before a test replaces it, so that Dispose can restore it.
    /// </summary>
    readonly Action<string> _logError = QTableManager.Instance.LogError;

    public StartTests() => _world.Provide(GameContent.Files);

    public void Dispose()
    {
        QTableManager.Instance.LogError = _logError;
        GameContent.LoadTables();
    }

    [Fact]
    public void The_bar_follows_the_weights_one_step_a_frame()
    {
        InitTask? second = null;
        bool finished = false;
        // The weights add up to 5 + 15 + 44 = 64, so the first step brings the bar to 5 / 64 =
        // 0.078125.
        InitTask.AddTask(task => task.Done(), 5);
        InitTask.AddTask(task => second = task, 15);
        InitTask.AddTask(_ => throw new InvalidOperationException("a step that fails"), 44);
        InitTask.onProgresEvent += _progress.Add;
        InitTask.onFinishEvent += () => finished = true;
        new Node("host").Add<Host>().StartRoutine(InitTask.Execute());

        _world.Step(0.02);
        // The first frame runs only the first step; the second one starts in the next frame.
        Assert.Null(second);
        _world.Step(0.02);
        Assert.Equal([0, 0.078125f], _progress);

        second!.SetProgress(0.25f);
        second.SetProgress(0.5f);
        second.SetProgress(0.75f);
        second.Done();
        _world.Step(0.02);
        // Within a step its share counts in proportion: 0.25 gives (5 + 0.25 × 15) / 64 =
        // 0.13671875, and Done gives 20 / 64 = 0.3125.
        Assert.Equal([0.13671875f, 0.1953125f, 0.25390625f, 0.3125f], _progress.Skip(2));

        _world.Step(0.02);
        _world.Step(0.02);
        // The step that throws counts as done, since otherwise the bar would stop at 0.3125. The
        // finish is told one frame after the bar is full.
        Assert.Equal(1, _progress[^1]);
        Assert.False(finished);
        _world.Step(0.02);
        Assert.True(finished);
    }

    sealed class Host : Component;

    [Fact]
    public void The_game_comes_from_the_splash_to_the_login()
    {
        var heard = new List<string>();
        // Put under Kept so that the ear outlives the change from the splash scene to Main.
        QGameEventComponent ear = QGameEventComponent.Create(new Node("ear", _world.Kept));
        ear.Listen<GameEvents.LoadingFinish>(_ => heard.Add("loaded"));
        ear.Listen<GameEvents.StartLogin>(_ => heard.Add("login"));
        ear.Listen<GameEvents.GameStart>(_ => heard.Add("start"));
        FernWickGame.Begin(_world);

        Assert.True(_world.StepUntil(() => _world.ActiveScene.Name == "Main", 3));
        _world.Step(0.02);
        Assert.NotNull(QGameRuntime.Instance.loginDialog);
        // The login dialog is there before the game logic, which appears only as loading goes on.
        Assert.Null(QGameRuntime.Instance.GetLogic<QGameLogic>());
        Assert.True(_world.StepUntil(() => heard.Count == 3, 5));
        Assert.Equal(["loaded", "login", "start"], heard);
        Assert.True(QGameRuntime.Instance.GetLogic<QGameLogic>()!.IsActive);
        Assert.True(_world.StepUntil(() => _world.Kept.Find("Splash") is null, 2));
    }

    [Theory]
    [InlineData("share", true)]
    [InlineData("item", false)]     // nothing works without it
    public void A_broken_table_is_named_and_ends_the_start_only_when_it_must(string table, bool starts)
    {
        var faults = new List<string>();
        FernWickGame.Begin(_world);
        // Empties the shared table, so that rows from an earlier load can't stand in for the
        // broken file.
        QTableManager.Instance.LoadOneTable(table, "[]");
        QTableManager.Instance.LogError = faults.Add;
        // Only the first file of this table is broken; the others are read as usual. It is set
        // before the first step, so the start already reads through it.
        QTableManager.Instance.ReadText = path => path.EndsWith($"/{table}_0") ? "[{]" : GameContent.ReadText(path);
        bool started = false;
        QGameEventComponent.Create(new Node("ear", _world.Kept)).Listen<GameEvents.GameStart>(_ => started = true);

        // A lost "share" still leads to GameStart, while a lost "item" must keep it away for all 8
        // seconds.
        Assert.Equal(starts, _world.StepUntil(() => started, 8));
        Assert.Contains(table, Assert.Single(faults));
        if (starts) return;
        Node fault = _world.Kept.Find("StartFault")!;
        // The fault panel names the table, and its quit button is the way out checked next.
        Assert.Equal(table, fault.Get<StartFault>()!.details.Text);
        fault.FindDeep("quit")!.Get<Button>()!.Click();
        Assert.True(_world.Get<Platform>().IsQuitting);
    }

    [Fact]
    public void Another_test_group_loads_the_tables_anew_once()
    {
        int reloads = 0;
        FernWickGame.Begin(_world);
        QGameRuntime game = QGameRuntime.Instance;
        game.GetEventComp().Listen<GameEvents.GroupTableReloaded>(_ => reloads++);
        _world.Step(0.02);
        Assert.Equal((0, 0), (game.currentABTestGroup, reloads));

        // Setting the present group 0 reloads nothing, the change to 2 reloads once, and the
        // second 2 adds nothing.
        foreach (int group in (int[])[0, 2, 2]) game.currentABTestGroup = group;
        Assert.Equal((2, 1), (game.currentABTestGroup, reloads));
        // A filled row shows that the tables have content again after the reload.
        Assert.NotEqual(0, QTableManager.Instance.GetGameConfigByID(1)!.Id);
    }
}

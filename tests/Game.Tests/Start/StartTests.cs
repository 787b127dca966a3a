using System.Reflection;
using GameEvents;

namespace FernWick.Game.Tests;

public sealed class StartTests
{
    readonly World _world = new(new SetClock());
    readonly List<float> _progress = [];

    [Fact]
    public void The_bar_follows_the_weights_one_step_a_frame()
    {
        InitTask? second = null;
        bool finished = false;
        InitTask.AddTask(task => task.Done(), 5);
        InitTask.AddTask(task => second = task, 15);
        InitTask.AddTask(_ => throw new InvalidOperationException("a step that fails"), 44);
        InitTask.onProgresEvent += _progress.Add;
        InitTask.onFinishEvent += () => finished = true;
        new Node("host").Add<Host>().StartRoutine(InitTask.Execute());

        _world.Step(0.02);
        Assert.Null(second);
        _world.Step(0.02);
        Assert.Equal([0, 0.078125f], _progress);

        second!.SetProgress(0.25f);
        second.SetProgress(0.5f);
        second.SetProgress(0.75f);
        second.Done();
        _world.Step(0.02);
        Assert.Equal([0.13671875f, 0.1953125f, 0.25390625f, 0.3125f], _progress.Skip(2));

        _world.Step(0.02);
        _world.Step(0.02);
        Assert.Equal(1, _progress[^1]);
        Assert.False(finished);
        _world.Step(0.02);
        Assert.True(finished);
    }

    sealed class Host : Component;

    [Fact]
    public void The_game_comes_from_the_splash_to_the_login()
    {
        using var game = new TestGame(new() { WaitsForHome = false });
        var heard = new List<string>();
        QEventManager.Instance.Listen<LoadingFinish>(_ => heard.Add("loaded"));
        QEventManager.Instance.Listen<StartLogin>(_ => heard.Add("login"));
        QEventManager.Instance.Listen<GameStart>(_ => heard.Add("start"));

        game.Until(() => game.World.ActiveScene.Name == "Main", 3).Step();
        Assert.NotNull(QGameRuntime.Instance.loginDialog);
        Assert.Null(QGameRuntime.Instance.GetLogic<QGameLogic>());
        game.Until(() => heard.Count == 3);
        Assert.Equal(["loaded", "login", "start"], heard);
        Assert.True(game.Logic<QGameLogic>().IsActive);
        game.Until(() => !game.Shows("Splash"), 2);
    }

    [Fact]
    public void Every_logic_that_listens_is_among_the_features()
    {
        using var game = new TestGame();
        // QNetworkLogic serves the socket clients, which the game doesn't use.
        IEnumerable<Type> listening = typeof(QLogicBase).Assembly.GetTypes().Where(type => !type.IsAbstract && type != typeof(QNetworkLogic)
            && type.GetMethod("registerEvents", BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly) is not null);
        Assert.All(listening, type => Assert.True(game.Shows(type.Name), $"{type.Name} is missing in Start/Features.cs."));
    }

    [Theory]
    [InlineData("share", true)]
    [InlineData("item", false)]     // nothing works without it
    public void A_broken_table_is_named_and_ends_the_start_only_when_it_must(string table, bool starts)
    {
        using var game = new TestGame(new() { WaitsForHome = false, ExpectedErrors = [table] });
        game.Tables.ReadText = path => path.EndsWith($"/{table}_0", StringComparison.Ordinal) ? "[{]" : GameContent.ReadText(path);
        List<DateTime> started = game.Hear<GameStart>();

        Assert.Equal(starts, game.ComesTrue(() => started.Count > 0, 15));
        Assert.StartsWith($"Tables/0/{table}_0", game.Errors[0]);
        if (starts) return;
        Assert.Equal(table, game.Find<StartFault>()!.details.Text);
        game.Press("StartFault/quit");
        Assert.True(game.World.Get<Platform>().IsQuitting);
    }

    [Fact]
    public void Another_test_group_loads_the_tables_anew_once()
    {
        using var game = new TestGame();
        List<DateTime> reloads = game.Hear<GroupTableReloaded>();
        QGameRuntime runtime = QGameRuntime.Instance;
        Assert.Equal(0, runtime.currentABTestGroup);

        foreach (int group in (int[])[0, 2, 2]) runtime.currentABTestGroup = group;
        Assert.Equal((2, 1), (runtime.currentABTestGroup, reloads.Count));
        Assert.NotEqual(0, game.Tables.GetGameConfigByID(1)!.Id);
    }
}
